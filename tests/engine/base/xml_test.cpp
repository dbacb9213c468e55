#include "engine/base/xml.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Xml, KeepsTextCommentsAndLinesButNoWhiteSpace) {
    XmlError error;
    const auto root = ParseXml(
        "\xEF\xBB\xBF<?xml version='1.0'?>\r\n"
        "<Town name='Oak &amp; Elm'>\r\n"
        "  <!-- two\n lines -->\n"
        "  <Store>a<b>b</b><![CDATA[<c>]]></Store>\n"
        "  <Empty/>\n"
        "</Town>\n<!-- end -->",
        error);
    ASSERT_TRUE(root) << error.text;
    EXPECT_EQ(*root->Attribute("name"), "Oak & Elm");
    EXPECT_EQ(root->Attribute("Name"), nullptr);
    EXPECT_EQ(root->line, 2);
    ASSERT_EQ(root->children.size(), 3u);
    EXPECT_EQ(root->children[0].name, "#comment");
    EXPECT_EQ(root->children[0].value, " two\n lines ");
    EXPECT_EQ(root->InnerText(), "ab<c>");
    EXPECT_EQ(root->Child("Store")->line, 5);
    EXPECT_EQ(root->Child("Empty")->line, 6);
    EXPECT_EQ(root->Child("b"), nullptr);
}

TEST(Xml, IsWrittenSoThatItReadsBack) {
    const std::string awkward = " <&>\"'\t\r\n]]> \u00e4 \U0001f600 ";
    const auto text = [](const std::string& value) { return XmlNode{"#text", value, {}, {}}; };
    XmlNode root{"config", "", {{"name", awkward}, {"empty", ""}}, {}};
    root.children.push_back({"lang", "", {}, {text(awkward)}});
    root.children.push_back({"p", "", {}, {text("a "), XmlNode{"b", "", {}, {text("b")}}, text(" c")}});

    const auto expect_same = [](const auto& self, const XmlNode& a, const XmlNode& b) -> void {
        EXPECT_EQ(a.name, b.name);
        EXPECT_EQ(a.value, b.value);
        ASSERT_EQ(a.attributes.size(), b.attributes.size());
        for (std::size_t i = 0; i < a.attributes.size(); ++i) {
            EXPECT_EQ(a.attributes[i].name, b.attributes[i].name);
            EXPECT_EQ(a.attributes[i].value, b.attributes[i].value);
        }
        ASSERT_EQ(a.children.size(), b.children.size());
        for (std::size_t i = 0; i < a.children.size(); ++i) self(self, a.children[i], b.children[i]);
    };
    XmlError error;
    const auto read = ParseXml(WriteXml(root), error);
    ASSERT_TRUE(read) << error.text << WriteXml(root);
    expect_same(expect_same, root, *read);
}

TEST(Xml, SaysWhereATextIsBroken) {
    struct Case {
        std::string text;
        int line;
    };
    std::string deep;
    for (int i = 0; i < 100'000; ++i) deep += "<a>";
    for (int i = 0; i < 100'000; ++i) deep += "</a>";
    const Case cases[] = {
        {"", 1},
        {"<!-- nothing -->", 1},
        {"<a>\n<b>\n</a>", 3},
        {"<a/>\n<b/>", 2},
        {"<a/>\n\nmore", 3},
        {"<a>\n<b x='1' y='' x='2'/></a>", 2},
        {"<a", 1},
        {deep, 1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text.substr(0, 40));
        XmlError error;
        EXPECT_FALSE(ParseXml(c.text, error));
        EXPECT_EQ(error.line, c.line) << error.text;
        EXPECT_FALSE(error.text.empty());
    }
}

TEST(Xml, SurvivesDamagedTexts) {
    const std::string good =
        "<?xml version='1.0'?><!DOCTYPE a [<!ELEMENT a ANY>]><a x='&lt;1'>t<!-- c --><b/><![CDATA[d]]></a>";
    XmlError error;
    ASSERT_TRUE(ParseXml(good, error));
    for (std::size_t at = 0; at < good.size(); ++at) {
        EXPECT_FALSE(ParseXml(good.substr(0, at), error)) << at;
        for (const char byte : {'\0', '<', '>', '&', '\n', '\xff'}) {
            std::string damaged = good;
            damaged[at] = byte;
            XmlError damage;
            const auto root = ParseXml(damaged, damage);
            EXPECT_TRUE(root || damage.line >= 1);
        }
    }
}
