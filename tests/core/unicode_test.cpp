/*
 * Checks lower-casing of accented Latin and Cyrillic letters, and that other characters stay.
 */
#include "core/texts/unicode.h"

#include <gtest/gtest.h>

TEST(Unicode, LowersTheLettersOfTheGamesLanguages) {
    constexpr const char* cases[][2] = {
        {"Level 9 {A}", "level 9 {a}"},     {"STÄRKE, ÉPÉE, FORÇA 3×3", "stärke, épée, força 3×3"},
        {"ŻÓŁĆ ŹŃĘ ĽŇ Ÿ", "żółć źńę ľň ÿ"}, {"УРОВЕНЬ ЁЖ", "уровень ёж"},
        {"ß ÷ ı 剣", "ß ÷ ı 剣"},
    };
    for (const auto& [text, lower] : cases) {
        EXPECT_EQ(Unicode::ToLower(text), lower);
        // Text that is already lower case must come back unchanged.
        EXPECT_EQ(Unicode::ToLower(lower), lower);
    }
}
