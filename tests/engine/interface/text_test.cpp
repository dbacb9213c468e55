/*
 * Checks how texts become placed letters, in two steps: ColoredText::Parse turns markup into
 * letters with colours, and TextLayout::Arrange puts them into a box. The layout tests measure
 * with the game's font and derive most of their box widths from it, so they hold for other letter
 * widths too. LinesOf turns a layout back into a string, which makes line breaks easy to compare.
 */
#include "engine/interface/text_layout.h"

#include <gtest/gtest.h>

#include "engine/interface/text_font.h"

using namespace engine;

namespace {

const Font& TextFont() {
    // Read on first use and then shared by the layout tests, so the file is parsed once.
    static const Font font(TextFontFile());
    return font;
}

/// The lines as they are written, joined by "|".
std::string LinesOf(const TextLayout& layout) {
    std::string lines;
    float y = layout.letters.empty() ? 0 : layout.letters.front().place.y;
    for (const auto& letter : layout.letters) {
        // A change of height marks a new line. This relies on the letters of one line having
        // exactly the same y. Spaces do not show up here, hence "anoldkey" for "an old key".
        if (letter.place.y != y) lines += '|';
        y = letter.place.y;
        lines += static_cast<char>(letter.letter);
    }
    return lines;
}

}  // namespace

TEST(ColoredTextTest, TagsColourWhatLiesBetweenThem) {
    struct Case {
        const char* text;
        const char* letters;
        std::vector<int> colors;  // of each letter
    };
    // The numbers are indices into the parsed colours, with -1 for none. A closing tag returns to
    // the colour around it, and an unclosed one colours to the end. Tags that cannot be understood
    // stay as text, letter by letter.
    const Case cases[] = {
        {"a<color=#ff0000ff>b</color>c", "abc", {-1, 0, -1}},
        {"<color=#ff0000>a<color=#00ff0080>b</color>c</color>", "abc", {0, 1, 0}},
        {"<color=#ff0000>a", "a", {0}},
        {"</color>a", "</color>a", std::vector<int>(9, -1)},
        {"<color=#zz>a", "<color=#zz>a", std::vector<int>(12, -1)},
        {"<color=", "<color=", std::vector<int>(7, -1)},
        {"3 < 4", "3 < 4", std::vector<int>(5, -1)},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        const auto parsed = ColoredText::Parse(c.text);
        std::string letters;
        std::vector<int> colors;
        for (const auto& letter : parsed.letters) {
            letters += static_cast<char>(letter.letter);
            colors.push_back(letter.color);
        }
        EXPECT_EQ(letters, c.letters);
        EXPECT_EQ(colors, c.colors);
    }
    EXPECT_EQ(ColoredText::Parse(cases[1].text).colors[1], (Color{0, 1, 0, 128 / 255.0f}));
    const auto foreign = ColoredText::Parse("\xd0\xaf\xe2\x82\xac\xff\xe2\x82");  // the end is broken
    // Two whole characters, one for the stray byte and one for each of the two bytes of the
    // cut-off character: 1 + 1 + 1 + 2 = 5.
    ASSERT_EQ(foreign.letters.size(), 5u);
    EXPECT_EQ(foreign.letters[0].letter, U'\u042f');
    EXPECT_EQ(foreign.letters[1].letter, U'\u20ac');
    EXPECT_EQ(foreign.letters[2].letter, 0xfffdu);
}

TEST(TextLayoutTest, WordsMoveToTheNextLine) {
    const auto width_of = [](const char* text) {
        // Without wrapping the box does not matter, and the extent is the width of the text on one
        // line.
        return TextLayout::Arrange(ColoredText::Parse(text), TextFont(), {.wrap = false}, {0, 0}).extent.x;
    };
    struct Case {
        const char* text;
        float width;
        const char* lines;
    };
    // A space at a break takes no width, so "an old" fits exactly. A word moves down whole if it
    // fits on a line of its own and is cut otherwise. Even at width 0 a line takes one letter, or
    // the layout could not go on.
    const Case cases[] = {
        {"an old key", width_of("an old key"), "anoldkey"},
        {"an old key", width_of("an old key") - 1, "anold|key"},
        {"an old key", width_of("an old"), "anold|key"},
        {"an\nold key", 1000, "an|oldkey"},
        {"watchtower", width_of("watch"), "watch|tower"},
        {"a watchtower", width_of("watchtower"), "a|watchtower"},
        {"an  ", width_of("an"), "an"},
        {"", 100, ""},
        {"ab", 0, "a|b"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        EXPECT_EQ(LinesOf(TextLayout::Arrange(ColoredText::Parse(c.text), TextFont(), {}, {c.width, 100})),
                  c.lines);
    }
}

TEST(TextLayoutTest, LongTextsShrinkIntoTheirBox) {
    const auto text = ColoredText::Parse("Enchanted watchtower");
    const auto size_in = [&](Vec2 box) {
        const auto layout = TextLayout::Arrange(text, TextFont(), {.size = 30, .smallest_size = 10}, box);
        // At the smallest size the text may stick out of its box, so the bounds hold just above
        // it.
        if (layout.size > 10) {
            EXPECT_LE(layout.extent.x, box.x + 1);
            EXPECT_LE(layout.extent.y, box.y + 1);
        }
        return layout.size;
    };
    EXPECT_EQ(size_in({400, 40}), 30);
    const float on_one_line = size_in({200, 30}), on_two = size_in({200, 70});
    EXPECT_LT(on_one_line, on_two);
    EXPECT_LT(on_two, 30);  // the longer word is wider than the box
    EXPECT_EQ(size_in({20, 20}), 10);
}

TEST(TextLayoutTest, LinesAreAlignedInTheBox) {
    const auto text = ColoredText::Parse("ab");
    const auto first = [&](At align) {
        return TextLayout::Arrange(text, TextFont(), {.align = align}, {200, 100}).letters.front().place;
    };
    const Vec2 low = first(At::BottomLeft), middle = first(At::Center), high = first(At::TopRight);
    EXPECT_EQ(low.x, 0);
    // With w for the text's width, the right edge leaves 200 - w before the first letter and the
    // centre leaves half of that.
    EXPECT_NEAR(middle.x * 2, high.x, 0.01f);
    EXPECT_NEAR(middle.y * 2, low.y + high.y, 0.01f);
}
