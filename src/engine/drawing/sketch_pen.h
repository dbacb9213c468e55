#pragma once

#include <span>
#include <string_view>
#include <vector>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_STROKER_H

#include "engine/drawing/sketch.h"
#include "engine/drawing/sketch_layer.h"
#include "engine/drawing/sketch_outline.h"

namespace engine::Sketch {

struct Transform {
    Vec2 right{1, 0}, down{0, 1}, origin{0};
    Vec2 operator()(Vec2 p) const { return right * p.x + down * p.y + origin; }
    Transform operator*(const Transform& inner) const;
    float Scale() const;
};

/// Draws the shapes of one sprite.
class Pen {
public:
    Pen(const Sketchbook& sketchbook, int w, int h);
    ~Pen();
    Pen(const Pen&) = delete;
    Pen& operator=(const Pen&) = delete;

    /// All that the element holds. Throws XmlError.
    void DrawAll(const XmlNode& parent, const Transform& outer, Layer& layer, int depth = 0);

private:
    void draw_group(const XmlNode& node, TextElement& element, const Transform& transform, Layer& layer,
                    int depth);
    void finish_group(TextElement& element, Layer& group, float scale) const;
    void draw_shape(const XmlNode& node, TextElement& element, const Transform& transform, Layer& layer);

    Mask cover(const Outline& outline, float line_width, int margin);
    void draw_area(const Outline& outline, std::span<FT_Vector> points, FT_Bitmap& bitmap);
    void draw_line(const Outline& outline, float line_width, std::span<FT_Vector> points, FT_Bitmap& bitmap);

    std::vector<Color> read_colors(TextElement& element, std::string_view attribute) const;
    Color color_of(const TextElement& element, std::string_view word) const;

    const Sketchbook& book;
    int width, height;
    FT_Library library = nullptr;
    FT_Stroker stroker = nullptr;
};

}  // namespace engine::Sketch
