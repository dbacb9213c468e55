#include "core/texts/xml_extensions.h"

#include <gtest/gtest.h>

#include <limits>

#include "core/assets/asset_load_exception.h"
#include "core/documents.h"
#include "core/math/utils_math.h"
#include "engine/base/xml_audit.h"

using namespace XmlExtensions;

namespace {

constexpr float kInfinity = std::numeric_limits<float>::infinity();

/// The text stands inside the element and in its attribute "a".
XmlNode with_text(const std::string& text) {
    XmlNode element;
    element.name = "e";
    element.attributes = {{"a", text}};
    XmlNode& inside = element.children.emplace_back();
    inside.name = "#text";
    inside.value = text;
    return element;
}

}  // namespace

TEST(XmlValues, ReadIntegersOrGiveTheDefault) {
    struct Case {
        const char* text;
        int as_int, as_byte;
    };
    const Case cases[] = {
        {"12", 12, 12},  {" 12\v", 12, 12}, {"+12", 12, 12}, {"-0", 0, 0},         {"-1", -1, 7},
        {"256", 256, 7}, {"12.0", 7, 7},    {"1e3", 7, 7},   {"0x10", 7, 7},       {"", 7, 7},
        {"1 2", 7, 7},   {"+-1", 7, 7},     {"1,000", 7, 7}, {"2147483648", 7, 7},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        const XmlNode element = with_text(c.text);
        EXPECT_EQ(GetAttributeInt(element, "a", 7), c.as_int);
        EXPECT_EQ(GetAttributeByte(element, "a", 7), c.as_byte);
        EXPECT_EQ(GetValueInt(element, 7), c.as_int);
    }
    EXPECT_EQ(GetAttributeUlong(ParseDocument("<e a='18446744073709551615'/>"), "a"), 18446744073709551615u);
}

TEST(XmlValues, ReadFractionsInTwoForms) {
    struct Case {
        const char* text;
        float as_float, as_component;
    };
    const Case cases[] = {
        {"1.5", 1.5f, 1.5f},     {" +1.5\n", 1.5f, 1.5f},
        {".5e1", 5, 5},          {"1,5", 7, 15},
        {"1,000.5", 7, 1000.5f}, {"1.0,5", 7, 7},
        {"-INF", -kInfinity, 7}, {"Infinity", kInfinity, kInfinity},
        {"inf", 7, 7},           {"1e50", 7, 7},
        {"1e-50", 0, 0},         {"\v1", 7, 1},
        {"nan", 7, 7},           {"", 7, 7},
        {"1.5f", 7, 7},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        EXPECT_EQ(GetValueFloat(with_text(c.text), 7), c.as_float);
        EXPECT_EQ(UtilsMath::ParseVector2(std::string(c.text) + "|7", Vec2(7), '|').x, c.as_component);
    }
}

TEST(XmlValues, ReadVectorsWholeOrNotAtAll) {
    const Vec3 fallback(7);
    EXPECT_EQ(GetValueVector3(with_text("1 2 3"), fallback), Vec3(1, 2, 3));
    for (const char* text : {"1  2 3", " 1 2 3", "1 2", "1 2 3 4", "1 2 x", ""})
        EXPECT_EQ(GetValueVector3(with_text(text), fallback), fallback) << text;
    EXPECT_EQ(GetValueColor(with_text("2 -1 0.5"), {}), (Color{1, 0, 0.5f, 1}));
    EXPECT_EQ(GetValueColor(with_text("0.1 0.2 0.3 0.4 junk"), {}), (Color{0.1f, 0.2f, 0.3f, 0.4f}));
    EXPECT_EQ(GetValueVector2Int(with_text("2.5 3.5"), Vec2Int(7)), Vec2Int(2, 4));
    EXPECT_EQ(GetValueVector2Int(with_text("-2.5 NaN"), Vec2Int(7)), Vec2Int(7));
    const Quat rotation = GetValueQuaternion(with_text("1 2 3 4"), Quat());
    EXPECT_EQ(rotation.x, 1);
    EXPECT_EQ(rotation.w, 4);
}

TEST(XmlValues, ReadTruthValuesTextsAndRanges) {
    const XmlNode element =
        ParseDocument("<e yes=' TRUE ' one='1' text=' a ' empty='' range='#ul:5-1'>a<b>b</b></e>");
    EXPECT_TRUE(GetAttributeBool(element, "yes"));
    EXPECT_TRUE(GetAttributeBool(element, "one", true));
    EXPECT_EQ(GetAttributeString(element, "text", "x"), " a ");
    EXPECT_EQ(GetAttributeString(element, "empty", "x"), "");
    EXPECT_EQ(GetAttributeString(element, "missing"), "");
    EXPECT_EQ(GetAttributeRangeUlong(element, "range", {}), (RangeUlong{1, 5}));
    EXPECT_EQ(GetAttributeRangeInt(element, "range", {8, 9}), (RangeInt{8, 9}));
    EXPECT_EQ(GetValueString(element), "ab");
}

TEST(XmlFind, TakesTheFirstOfTheDocumentAtAnyDepth) {
    const XmlNode a = ParseDocument("<A><B><C n='1'/></B><C n='2'/></A>");
    EXPECT_EQ(GetAttributeInt(*Find(a, "C"), "n"), 1);
    EXPECT_EQ(GetAttributeInt(*Find(a, "C", false), "n"), 2);
    EXPECT_EQ(Find(a, "A"), &a);
    EXPECT_EQ(Find(a, "D"), nullptr);
}

TEST(XmlWriting, ReplacesAttributesAndReadsBack) {
    XmlNode root = ParseDocument("<root at='old' b='2'/>");
    const Vec3 value(0.1f, -kInfinity, -0.0f);
    SetAttributeVector3(root, "at", value);
    ASSERT_EQ(root.attributes.size(), 2u);
    EXPECT_EQ(root.attributes[1].value, "0.1 -INF -0");
    ASSERT_TRUE(AppendChild(root, "child"));
    EXPECT_TRUE(Find(root, "child"));
    XmlNode text = with_text("a").children[0];
    EXPECT_EQ(AppendChild(text, "child"), nullptr);
}

TEST(AssetLoadException, ListsTheOutermostContextFirst) {
    try {
        try {
            throw AssetLoadException("A");
        } catch (AssetLoadException& error) {
            error.AddMessage("B");
            throw;
        }
    } catch (const std::exception& error) {
        EXPECT_STREQ(error.what(), "B\nA\n");
    }
}

TEST(XmlExtensions, AnAuditTellsOfMisspeltAndUnreadableValues) {
    const XmlNode item =
        ParseDocument("<Info id='1'>\n<Weihgt>2</Weihgt>\n<Price vlaue='5'/>\n<Damage>3-4</Damage></Info>");
    const engine::XmlAudit audit;
    XmlExtensions::GetAttributeInt(item, "id");
    XmlExtensions::GetAttributeUlong(*XmlExtensions::Find(item, "Price"), "value");
    XmlExtensions::GetValueRangeUlong(*XmlExtensions::Find(item, "Damage"), {});
    EXPECT_EQ(audit.Findings(item),
              (std::vector<std::string>{"4: <Damage> '3-4' can't be read", "2: <Weihgt> is read by nobody",
                                        "3: <Price> has no value 'vlaue'"}));
}
