#pragma once

#include <string>
#include <vector>

#include "engine/interface/node_part.h"
#include "engine/interface/text_layout.h"

namespace engine {

/// Writing inside a node's rectangle. Parts of it may be coloured: "<color=#d8a648ff>24</color> gold".
class Text : public NodePart {
public:
    const std::string& Content() const { return content; }
    void SetContent(std::string_view text);
    Color GetColor() const { return color; }
    void SetColor(const Color& value) { color = value; }
    void SetFont(Asset<Font> value);
    float Size() const { return style.size; }
    void SetSize(float value);
    void SetAlign(At value);
    void SetStrikeThrough(bool on) { strike_through = on; }

    /// Without a limit it stays on the lines it is written in.
    Vec2 PreferredSize(float width_limit = 0);

    void Describe(Fields& fields) override;
    void Draw(Painter& painter, const NodeState& state) override;
    bool TakesHits() const override { return hits; }
    float PreferredLength(int axis) override;

private:
    /// A letter's picture. In pixels from the lower left of the box when that is drawn upright.
    struct Glyph {
        Rect place, uv;
        int color;  // -2: the outline's
    };
    const Asset<Font>& font_in_use();
    const ColoredText& colored();
    void make_glyphs(float pixels_per_unit, Vec2 box);

    std::string content;
    Asset<Font> font;
    TextStyle style;
    Color color;
    bool strike_through = false;
    Color outline_color{0, 0, 0, 1};
    float outline_width = 0;
    bool hits = false;

    bool is_parsed = false;
    ColoredText parsed;
    // What the glyphs were made for.
    unsigned sheet_generation = 0;
    float made_scale = 0;
    Vec2 made_box{0};
    std::vector<Glyph> glyphs;
    // The last answers of PreferredLength.
    float preferred_width = -1, preferred_height = -1, height_for_width = 0;
};

}  // namespace engine
