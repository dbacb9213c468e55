#include "core/texts/json_reader.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace JsonReader;
using Pairs = std::vector<std::pair<std::string, std::string>>;

namespace {

Pairs pairs_of(const Dictionary& dictionary) {
    return {dictionary.begin(), dictionary.end()};
}

}  // namespace

TEST(JsonReader, ReadsFlatObjectsLeniently) {
    struct Case {
        const char* json;
        Pairs expected;
    };
    const Case cases[] = {
        {R"({"a": "1", "b": "x y"})", {{"a", "1"}, {"b", "x y"}}},
        {"\xEF\xBB\xBF{\n\"a\": \"1\",\r\n\t\"b\": \"x\ny\"\n}", {{"a", "1"}, {"b", "xy"}}},
        {"{a: 12, b: true, c: null, d: tr ue}", {{"a", "12"}, {"b", "true"}, {"c", "null"}, {"d", "true"}}},
        {R"({"a": "\n\u0041\q\"\/\\", "b": "\u0416\u20ac\ud83d\ude00\ud83d"})",
         {{"a", "\nAq\"/\\"}, {"b", "Ж€😀\uFFFD"}}},
        {R"({"a": "1" "b": "2"})", {{"1b", "2"}}},
        {R"({"a": "1", "b": "2")", {{"a", "1"}}},
        {R"({"a": "", "b": , c})", {{"a", ""}, {"", "c"}}},
        {"{// \"x\": 1,\n\"a\": \"http://b\", c: 1/2}// end", {{"a", "http://b"}, {"c", "1/2"}}},
        {R"({"a": {"b": [1]}, "c": 2})", {{"b", "[1]"}, {"c", "2"}}},
        {"{a: \\é1}", {{"a", "1"}}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.json);
        Dictionary result;
        Parse(c.json, result);
        EXPECT_EQ(pairs_of(result), c.expected);
    }
}

TEST(JsonReader, NamesARepeatedKeyAndTheLineOfABrokenEscape) {
    struct Case {
        const char* json;
        const char* named;
    };
    const Case cases[] = {
        {R"({"a": 1, "a": 2})", "\"a\""},         {"{\"a\": 1,\n\"b\": \"\\u12", "line 2"},
        {R"({"a": 1, "b": "\u12g4"})", "line 1"}, {R"({"a": 1, "b": "\ud83d\u+123"})", "line 1"},
        {"{\"a\": 1, \"b\\", "line 1"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.json);
        Dictionary result;
        try {
            Parse(c.json, result);
            ADD_FAILURE();
        } catch (const std::invalid_argument& error) {
            EXPECT_NE(std::string(error.what()).find(c.named), std::string::npos) << error.what();
        }
        EXPECT_EQ(pairs_of(result), (Pairs{{"a", "1"}}));
    }
}

TEST(JsonReader, SurvivesDamagedTexts) {
    const std::string good =
        "\xEF\xBB\xBF{\"a\\u00e9\\ud83d\\ude00\": \"1\\n\", // c\n b: \\x2, \"é\": \"\"}";
    for (std::size_t at = 0; at < good.size(); ++at) {
        for (const char* damage : {"", "\\", "\"", "\xEF", "u", "/"}) {
            for (const auto& rest : {std::string(), good.substr(at + 1)}) {
                Dictionary result;
                try {
                    Parse(good.substr(0, at) + damage + rest, result);
                } catch (const std::invalid_argument&) {
                }
                EXPECT_LE(result.size(), 4u);
            }
        }
    }
}

TEST(JsonDocument, WritesItsPairsInOrder) {
    JsonDocument document;
    EXPECT_EQ(document.CreateString(), "{\n}\n");
    document.SetNodeValue("x", "0");
    document.SetNodeValue("gone", "");
    document.SetNodeValue("y", "2");
    document.SetNodeValue("x", "1");
    EXPECT_TRUE(document.RemoveNode("gone"));
    EXPECT_FALSE(document.RemoveNode("gone"));
    EXPECT_EQ(document.CreateString(), "{\n\"x\": \"1\",\n\"y\": \"2\"\n}\n");
    Dictionary dictionary;
    dictionary["y"] = "old";
    document.ToDictionary(dictionary);
    EXPECT_EQ(pairs_of(dictionary), (Pairs{{"y", "2"}, {"x", "1"}}));
}
