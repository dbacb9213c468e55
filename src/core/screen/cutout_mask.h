#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/drawing/texture.h"
#include "engine/interface/rectangle.h"

/// The white cover with a soft hole that help messages lay over everything but the thing they speak of.
namespace UtilsMath {

/// From the lower left pixel.
struct PixelRect {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const PixelRect&) const = default;
};

/// Cuts a hole over `cutout` into a mask that is stretched over the screen. With a `shape` only its pixels
/// with an alpha above `threshold` (0 to 255) become hole. The caller keeps `mask` and `working_rect` for the
/// next call, which closes this hole again; a missing mask is made.
void CreateCutoutSprite(engine::Rectangle& cutout, const engine::Sprite* shape, float threshold,
                        PixelRect& working_rect, std::shared_ptr<engine::Texture>& mask);

/// Grows the rectangle on every side, as far as the texture reaches.
void ClampExpandRect(PixelRect& rect, int additional_size, int texture_width, int texture_height);

/// Mixes each pixel of `rect` with its neighbours up to `radius` - 1 away. Pixels are red, green, blue and
/// alpha, row by row; those outside of `rect` are read but never written.
void Blur(std::span<std::uint8_t> pixels, int width, int height, const PixelRect& rect, int radius,
          int iterations);

}  // namespace UtilsMath
