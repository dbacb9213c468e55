#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/interface/font.h"
#include "engine/interface/rectangle.h"

namespace engine {

struct TextStyle {
    float size = 24;
    At align = At::Left;      // one of the nine places
    bool wrap = true;         // at the right edge
    float smallest_size = 0;  // above 0 the text shrinks down to this until it fits
    float line_spacing = 1;
};

/// Letters with their colours. `<color=#RRGGBBAA>` (or without alpha) up to `</color>` colours a part of the
/// text; such parts may lie inside each other. Anything else in angle brackets is text.
struct ColoredText {
    struct Letter {
        char32_t letter;
        int color;  // of `colors`, or -1 for the text's own
    };
    std::vector<Letter> letters;
    std::vector<Color> colors;

    static ColoredText Parse(std::string_view text);
};

/// Where each letter of a text stands in its box.
struct TextLayout {
    struct Letter {
        char32_t letter;
        int color;
        Vec2 place;  // of its start on the line, from the lower left of the box
    };
    std::vector<Letter> letters;  // visible ones
    struct Line {
        Vec2 start;
        float length;
    };
    std::vector<Line> lines;
    float size = 0;  // of the letters, after shrinking
    Vec2 extent{0};  // what the text takes up

    static TextLayout Arrange(const ColoredText& text, const Font& font, const TextStyle& style, Vec2 box);
};

}  // namespace engine
