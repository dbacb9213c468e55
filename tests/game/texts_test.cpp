#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <string>

#include "core/documents.h"
#include "core/texts/json_reader.h"

namespace {

using Words = std::set<std::string>;

std::string text_of(const std::filesystem::path& file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

bool looks_like_a_key(const std::string& word) {
    return word.size() > 2 && std::islower(word.front()) &&
           word.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_.") == std::string::npos;
}

/// The game's texts, and all words of data and code that may be their keys.
struct Texts : testing::Test {
    Texts() {
        JsonReader::Dictionary texts;
        JsonReader::Parse(text_of("data/Localization/texts_eng.json"), texts);
        for (const auto& [key, text] : texts) keys.insert(key);
        for (const engine::XmlNode& document : ShippedDocuments("")) read_data(document);
        for (const auto& file : std::filesystem::recursive_directory_iterator("src"))
            if (file.is_regular_file()) read_code(text_of(file));
    }

    /// The code builds some keys from a beginning or an end.
    static bool Names(const std::string& word, const std::string& key) {
        return key.starts_with(word) || key.ends_with(word);
    }

    Words keys;
    Words in_data, in_code;
    Words keys_in_data, keys_in_code;  // those that can be nothing else

private:
    void read_data(const engine::XmlNode& node) {
        for (const engine::XmlAttribute& attribute : node.attributes) note(attribute.name, attribute.value);
        for (const engine::XmlNode& child : node.children)
            child.IsElement() ? read_data(child) : note(node.name, child.value);
    }

    void note(const std::string& name, std::string value) {
        static const Words kOtherKeys = {"Key", "enemyKey", "chestKey", "needMarkKey"};
        static const Words kTexts = {"title", "info", "Title", "ShortTitle", "Info", "DrinkMessages"};
        const bool is_text = kTexts.contains(name) || (!kOtherKeys.contains(name) &&
                                                       (name.ends_with("Key") || name.ends_with("Keys")));
        std::ranges::replace(value, ',', ' ');
        std::istringstream words(value);
        for (std::string word; words >> word;) {
            in_data.insert(word);
            if (is_text && looks_like_a_key(word)) keys_in_data.insert(word);
        }
    }

    void read_code(const std::string& code) {
        std::istringstream lines(code);
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with('#') || line.starts_with("//")) continue;
            std::istringstream parts(line);
            for (std::string before, word;
                 std::getline(parts, before, '"') && std::getline(parts, word, '"');) {
                in_code.insert(word);
                if (looks_like_a_key(word) && (asks_for_a_text(before) || begins_as_keys_do(word)))
                    keys_in_code.insert(word);
            }
        }
    }

    static bool asks_for_a_text(const std::string& before) {
        return before.ends_with("Translated(") || before.ends_with("Translate(") ||
               before.ends_with("Window(") ||
               (before.ends_with("Message(") && before.find("Show") != std::string::npos) ||
               before.find("SetTextKey(") != std::string::npos;
    }

    bool begins_as_keys_do(const std::string& word) const {
        const std::size_t dot = word.find('.');
        return dot != std::string::npos && std::ranges::any_of(keys, [&](const std::string& key) {
                   return key.starts_with(word.substr(0, dot + 1));
               });
    }
};

}  // namespace

TEST_F(Texts, EveryKeyThatDataOrCodeNamesHasOne) {
    for (const std::string& key : keys_in_data) EXPECT_TRUE(keys.contains(key)) << key;
    for (const std::string& word : keys_in_code)
        EXPECT_TRUE(std::ranges::any_of(keys, [&](const auto& key) { return Names(word, key); })) << word;
}

TEST_F(Texts, NoneIsLeftThatNothingNames) {
    const auto is_piece = [](const std::string& word) {
        return word.size() > 5 && (word.starts_with('_') || word.ends_with('_') || word.ends_with('.'));
    };
    for (const std::string& key : keys)
        EXPECT_TRUE(in_data.contains(key) || in_code.contains(key) ||
                    std::ranges::any_of(in_code,
                                        [&](const auto& word) { return is_piece(word) && Names(word, key); }))
            << key;
}
