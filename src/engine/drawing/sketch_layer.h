#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/math.h"

namespace engine::Sketch {

/// A rectangle of pixels; right and bottom lie outside.
struct Area {
    int left = 0, top = 0, right = 0, bottom = 0;
    int Width() const { return right - left; }
    int Height() const { return bottom - top; }
    void Add(const Area& other);
};

/// How much of each pixel is covered, 0 to 1, in some part of a layer.
struct Mask {
    Area area;
    std::vector<float> pixels;
    explicit Mask(const Area& where)
        : area(where),
          pixels(static_cast<std::size_t>(where.Width()) * static_cast<std::size_t>(where.Height())) {}
    std::size_t Index(int x, int y) const {
        return static_cast<std::size_t>((y - area.top) * area.Width() + x - area.left);
    }
    float operator()(int x, int y) const { return pixels[Index(x, y)]; }
};

/// Colours multiplied by their alpha, so that blurring and mixing need no care.
struct Layer {
    int width, height;
    Area used;  // all else is empty
    std::vector<Vec4> pixels;
    Layer(int w, int h)
        : width(w), height(h), pixels(static_cast<std::size_t>(w) * static_cast<std::size_t>(h)) {}
    Vec4* Row(int y) { return &pixels[static_cast<std::size_t>(y * width)]; }
    const Vec4* Row(int y) const { return &pixels[static_cast<std::size_t>(y * width)]; }

    void Cover(const Layer& above);
    /// Rounds all of it off: edges toward the upper left catch warm light, those opposite lie in shade.
    /// `scale` is in pixels per unit.
    void Illuminate(float strength, float scale);
    /// Draws a contour of even width around everything.
    void Surround(float line, const Color& color);
    /// As a texture has it: the lowest row first, and colours not multiplied by their alpha.
    void Write(std::span<std::uint8_t> bytes) const;

private:
    /// What is used and `margin` pixels around it, as far as the layer reaches.
    Area around(int margin) const;
    /// What covers the layer, with `margin` pixels of nothing around it.
    Mask body(int margin) const;
};

void Blur(Mask& mask, float radius);
/// How far a blur carries what it softens, in pixels.
int BlurReach(float radius);

}  // namespace engine::Sketch
