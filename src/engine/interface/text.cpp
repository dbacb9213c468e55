/*
 * Lays out coloured writing, turns it into a list of glyph rectangles in pixels and draws these
 * from the shared sheet. Setters that change the layout only clear is_parsed; colored then parses
 * again and voids both the glyphs and the remembered lengths. It therefore has to run before any
 * of those caches is trusted. Colours are looked up in Draw, so a new colour needs no new glyphs.
 */
#include "engine/interface/text.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/canvas.h"
#include "engine/interface/painter.h"
#include "engine/interface/sheet.h"
#include "engine/templates/fields.h"

namespace engine {

void Text::Describe(Fields& fields) {
    fields("text", content);
    fields("font", font);
    fields("size", style.size);
    fields("color", color);
    fields("align", style.align);
    fields("wrap", style.wrap);
    fields("smallestSize", style.smallest_size);
    fields("lineSpacing", style.line_spacing);
    fields("strikeThrough", strike_through);
    fields("outlineColor", outline_color);
    fields("outlineWidth", outline_width);
    fields("hits", hits);
}

void Text::SetContent(std::string_view text) {
    if (content == text) return;
    content = text;
    // Stands for every cache of this text, not just for the parsed form.
    is_parsed = false;
}

void Text::SetFont(Asset<Font> value) {
    font = std::move(value);
    is_parsed = false;
}

void Text::SetSize(float value) {
    style.size = value;
    is_parsed = false;
}

void Text::SetAlign(At value) {
    style.align = value;
    is_parsed = false;
}

const Asset<Font>& Text::font_in_use() {
    // A lasting empty asset, so that a reference can be returned even without a font or canvas.
    static const Asset<Font> none;
    if (font) return font;
    const auto* canvas = Object().FindAbove<Canvas>(Inactive::Included);
    return canvas ? canvas->Font() : none;
}

const ColoredText& Text::colored() {
    if (!is_parsed) {
        parsed = ColoredText::Parse(content);
        is_parsed = true;
        // Zero matches no real scale, and -1 no length, so both are worked out again when next
        // needed.
        made_scale = 0;
        preferred_width = preferred_height = -1;
    }
    return parsed;
}

Vec2 Text::PreferredSize(float width_limit) {
    const Asset<Font>& used = font_in_use();
    if (!used) return {0, 0};
    TextStyle free = style;
    // Measures at the wanted size, not at one reduced to fit a box, and breaks lines only when
    // there is a width to break at.
    free.smallest_size = 0;
    free.wrap = style.wrap && width_limit > 0;
    return TextLayout::Arrange(colored(), *used, free, {width_limit, 0}).extent;
}

float Text::PreferredLength(int axis) {
    // Called for its side effect: after a change it resets the lengths that are tested below.
    colored();
    if (axis == 0) {
        if (preferred_width < 0) preferred_width = std::ceil(PreferredSize().x);
        return preferred_width;
    }
    // The height depends on the width of the last layout, so that has to be settled first. A
    // remembered height holds only for the width it was computed for.
    const float width = Node().PlacedRect().width;
    if (preferred_height < 0 || height_for_width != width) {
        height_for_width = width;
        preferred_height = std::ceil(PreferredSize(width).y);
    }
    return preferred_height;
}

void Text::make_glyphs(float pixels_per_unit, Vec2 box) {
    // Comes before the comparison, because parsing again sets made_scale to 0 and so forces new
    // glyphs.
    const ColoredText& text = colored();
    if (made_scale == pixels_per_unit && made_box == box && sheet_generation == Sheet::Generation()) return;
    made_scale = pixels_per_unit;
    made_box = box;
    sheet_generation = Sheet::Generation();  // if the sheet runs full below, all is made again
    glyphs.clear();
    const Asset<Font>& used = font_in_use();
    if (!used) return;
    const TextLayout layout = TextLayout::Arrange(text, *used, style, box);
    const float pixels = layout.size * pixels_per_unit;
    const auto add = [&](const TextLayout::Letter& letter, float outline, int own_color) {
        // Letters stand on whole pixels, and on quarters along the line: sharp, and evenly spaced.
        const float x = std::round(letter.place.x * pixels_per_unit * 4) / 4;
        const float column = std::floor(x), line = std::round(letter.place.y * pixels_per_unit);
        const auto& area =
            Sheet::FindLetter(used, letter.letter, pixels, static_cast<int>((x - column) * 4), outline);
        // Skips letters without a picture, among them those too large for the sheet.
        if (area.size.x > 0)
            glyphs.push_back({{column + area.offset.x, line + area.offset.y, area.size.x, area.size.y},
                              area.uv,
                              own_color});
    };
    // All outlines go in before the first letter, so no outline covers a neighbouring letter.
    if (outline_width > 0)
        for (const auto& letter : layout.letters) add(letter, outline_width * pixels_per_unit, -2);
    for (const auto& letter : layout.letters) add(letter, 0, letter.color);
    if (strike_through) {
        // One pixel for each 14 of the letter size, so 28 gives 2, and small writing still gets a
        // full pixel.
        const float thick = std::max(1.0f, std::round(pixels / 14));
        const Vec2 white = Sheet::White();
        for (const auto& line : layout.lines)
            glyphs.push_back({{line.start.x * pixels_per_unit,
                               std::round((line.start.y + layout.size * 0.27f) * pixels_per_unit),
                               line.length * pixels_per_unit, thick},
                              {white.x, white.y, 0, 0},
                              -1});
    }
}

void Text::Draw(Painter& painter, const NodeState& state) {
    if (content.empty()) return;
    const Rect own = Node().PlacedRect();
    make_glyphs(state.pixels_per_unit, {own.width, own.height});
    // Also covers a text without a font, for which make_glyphs leaves the list empty.
    if (glyphs.empty()) return;
    const Turn node = TurnOf(Object());
    // Glyph places are already in pixels, so the node's axes are divided by the scale that went
    // into them.
    Turn turn{node.right / state.pixels_per_unit, node.up / state.pixels_per_unit, node({own.x, own.y})};
    // Upright and at its natural size, the text is set on whole pixels, so that the letters'
    // pixels meet those of the screen. The tolerance absorbs rounding in the matrices.
    if (turn.IsUpright() && std::abs(turn.right.x - 1) < 0.001f)
        turn = {{1, 0}, {0, 1}, glm::round(turn.origin)};

    BatchVertex* to = painter.Add(glyphs.size() * 6, &Sheet::Picture());
    // No glyph carries -3, so the first one always packs its colour. After that a run of equal
    // colours is packed once.
    int packed_for = -3;
    std::uint32_t packed = 0;
    for (const Glyph& glyph : glyphs) {
        if (glyph.color != packed_for) {
            packed_for = glyph.color;
            Color own_color = glyph.color == -2   ? outline_color
                              : glyph.color == -1 ? color
                                                  : parsed.colors[static_cast<std::size_t>(glyph.color)];
            // A part with alpha 0.8 in a text with alpha 0.5 is drawn with 0.4. The text's own
            // colour is left out, or its alpha would count twice.
            if (glyph.color != -1) own_color.a *= color.a;  // a text fades as a whole
            packed = Pack(Times(own_color, state.tint));
        }
        Painter::FillRect(to, turn, glyph.place, glyph.uv, packed);
        to += 6;
    }
}

}  // namespace engine
