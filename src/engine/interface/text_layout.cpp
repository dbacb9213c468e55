/*
 * Turns a marked-up string into coloured letters and places them in a box. Parse strips the colour
 * tags and gives each letter an index into the colours. Arrange then has fit_lines choose the
 * letter size and break the rows, and walks those rows to place the letters. Until that last step
 * lengths are in units of the letter size, so one measurement serves at any size. Breaking and
 * placing both measure through width_of, which keeps a row's length equal to the sum of the steps
 * between its letters.
 */
#include "engine/interface/text_layout.h"

#include <algorithm>
#include <utility>

#include "engine/base/utf8.h"
#include "engine/base/values.h"

namespace engine {
namespace {

struct Row {
    std::size_t begin, end;  // without the blank it was broken at
    float length;
};

// breaks_words records that a word had to be cut, which fit_lines counts as not fitting even if
// the rows stay inside the box.
struct Rows {
    std::vector<Row> rows;
    bool breaks_words = false;
    float Longest() const {
        float length = 0;
        for (const Row& row : rows) length = std::max(length, row.length);
        return length;
    }
};

// The first letter of a row gets no kerning, because the letter before it stands on another row.
float width_of(const ColoredText& text, const Font& font, std::size_t i, std::size_t line_begin) {
    const char32_t letter = text.letters[i].letter;
    const float kerning = i > line_begin ? font.Kerning(text.letters[i - 1].letter, letter) : 0;
    return font.Advance(letter) + kerning;
}

/// `width` and all lengths are parts of the letters' size.
Rows break_lines(const ColoredText& text, const Font& font, float width) {
    Rows broken;
    auto& lines = broken.rows;
    const std::size_t count = text.letters.size();
    std::size_t begin = 0;
    while (true) {
        float length = 0, length_at_blank = 0;
        std::size_t i = begin, blank = begin;
        for (; i < count && text.letters[i].letter != '\n'; ++i) {
            if (text.letters[i].letter == ' ') {
                blank = i;
                length_at_blank = length;
            }
            const float wide = width_of(text, font, i, begin);
            // A blank may hang over the edge without breaking the row. The test i > begin lets a
            // row take at least one letter, however narrow the box; without it the loop would
            // never move on.
            if (length + wide > width && text.letters[i].letter != ' ' && i > begin) break;
            length += wide;
        }
        if (i < count && text.letters[i].letter != '\n') {
            if (blank > begin) {  // the word that is too much goes to the next line
                lines.push_back({begin, blank, length_at_blank});
                begin = blank + 1;
            } else {  // a word longer than the line
                lines.push_back({begin, i, length});
                begin = i;
                broken.breaks_words = true;
            }
            continue;
        }
        lines.push_back({begin, i, length});
        // Even an empty text leaves with one empty row, and so does the end of a text after a
        // final line break. height_of relies on this when it subtracts 1 from the number of rows.
        if (i == count) return broken;
        begin = i + 1;
    }
}

float line_height(const Font& font, const TextStyle& style) {
    return font.LineHeight() * style.line_spacing;
}

float height_of(const Rows& lines, const Font& font, const TextStyle& style) {
    return font.Ascent() + font.Descent() +
           static_cast<float>(lines.rows.size() - 1) * line_height(font, style);
}

/// Lowers the size as far as it must and may.
Rows fit_lines(const ColoredText& text, const Font& font, const TextStyle& style, Vec2 box, float& size) {
    constexpr float kNoLimit = 1e9f;
    const auto lines_at = [&](float letter_size) {
        // A box that was made to measure must hold its text in spite of rounding.
        return break_lines(text, font, style.wrap ? (box.x + 0.01f) / letter_size : kNoLimit);
    };
    const auto fits = [&](const Rows& lines, float letter_size) {
        return !lines.breaks_words && height_of(lines, font, style) * letter_size <= box.y + 0.5f &&
               lines.Longest() * letter_size <= box.x + 0.5f;
    };
    Rows lines = lines_at(size);
    if (style.smallest_size <= 0 || style.smallest_size >= size || fits(lines, size)) return lines;
    // Halves the gap between a size that is accepted and one that is too large. From 24 with a
    // smallest size of 8 it tries 16 first, then 20 if that fits or 12 if not. The smallest size
    // itself is not tested, so the text may still overflow there.
    float too_large = std::exchange(size, style.smallest_size);
    while (too_large - size > 0.5f) {
        const float middle = (size + too_large) / 2;
        (fits(lines_at(middle), middle) ? size : too_large) = middle;
    }
    return lines_at(size);
}

}  // namespace

ColoredText ColoredText::Parse(std::string_view text) {
    constexpr std::string_view kOpen = "<color=", kClose = "</color>";
    ColoredText parsed;
    // The -1 at the bottom is the text's own colour and is not popped, so back() has a value
    // throughout. A closing tag with nothing open stays as text.
    std::vector<int> open{-1};
    while (!text.empty()) {
        if (text.starts_with(kClose) && open.size() > 1) {
            open.pop_back();
            text.remove_prefix(kClose.size());
            continue;
        }
        if (text.starts_with(kOpen)) {
            const std::size_t end = text.find('>');
            Color color;
            if (end != std::string_view::npos && text[kOpen.size()] == '#' &&
                ParseValue(text.substr(kOpen.size(), end - kOpen.size()), color)) {
                open.push_back(static_cast<int>(parsed.colors.size()));
                parsed.colors.push_back(color);
                text.remove_prefix(end + 1);
                continue;
            }
        }
        parsed.letters.push_back({TakeCharacter(text), open.back()});
    }
    return parsed;
}

TextLayout TextLayout::Arrange(const ColoredText& text, const Font& font, const TextStyle& style, Vec2 box) {
    TextLayout layout;
    layout.size = std::max(style.size, 1.0f);
    // Must come before the extent is computed, since it may lower layout.size.
    const Rows lines = fit_lines(text, font, style, box, layout.size);
    layout.extent = Vec2(lines.Longest(), height_of(lines, font, style)) * layout.size;
    // The remainder by 3 gives the column and the quotient the row, each turned into 0, 0.5 or 1.
    // The value 5 gives right = 1 and down = 0.5: at the right edge, halfway down.
    const int word = std::min(static_cast<int>(style.align), 8);
    const float right = static_cast<float>(word % 3) / 2, down = static_cast<float>(word / 3) / 2;
    float y = box.y - (box.y - layout.extent.y) * down - font.Ascent() * layout.size;
    for (const Row& line : lines.rows) {
        float x = (box.x - line.length * layout.size) * right;
        layout.lines.push_back({{x, y}, line.length * layout.size});
        for (std::size_t i = line.begin; i < line.end; ++i) {
            const auto& letter = text.letters[i];
            const float wide = width_of(text, font, i, line.begin) * layout.size;
            // The step includes kerning but the letter's own advance does not, so x + wide - own
            // moves the letter by the kerning alone.
            const float own = font.Advance(letter.letter) * layout.size;
            if (letter.letter != ' ')
                layout.letters.push_back({letter.letter, letter.color, {x + wide - own, y}});
            x += wide;
        }
        y -= line_height(font, style) * layout.size;
    }
    return layout;
}

}  // namespace engine
