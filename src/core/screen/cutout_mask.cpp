#include "core/screen/cutout_mask.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <vector>

#include "core/engine_types.h"
#include "engine/base/numbers.h"
#include "engine/interface/interface.h"

namespace UtilsMath {
namespace {

constexpr int kMaskSize = 256;
constexpr int kSoftBorder = 5;

using Pixel = std::array<std::uint8_t, 4>;
constexpr Pixel kCovered{255, 255, 255, 255};
constexpr Pixel kHole{255, 255, 255, 0};

std::size_t offset(int x, int y, int width) {
    return 4 * (static_cast<std::size_t>(y) * width + x);
}

void set_pixel(engine::Texture& mask, std::span<std::uint8_t> pixels, int x, int y, const Pixel& pixel) {
    std::ranges::copy(pixel, pixels.begin() + static_cast<std::ptrdiff_t>(offset(x, y, mask.Width())));
}

void fill(engine::Texture& mask, const PixelRect& rect, const Pixel& pixel) {
    const auto pixels = mask.Edit();
    for (int y = rect.y; y < rect.y + rect.height; ++y) {
        for (int x = rect.x; x < rect.x + rect.width; ++x) set_pixel(mask, pixels, x, y, pixel);
    }
}

/// Halves go to the even number.
int round_to_int(float value) {
    return engine::ToInteger<int>(std::nearbyint(value)).value_or(0);
}

/// Where the `step`-th of `steps` columns of the hole lies in a picture that begins at `start`.
int source_pixel(float start, float length, float steps, int step) {
    const int last = round_to_int(start + length) - 1;
    return std::min(round_to_int(start + length / steps * static_cast<float>(step)), last);
}

void cut_shape(engine::Texture& mask, const PixelRect& hole, Vec2 exact_size, const engine::Sprite& shape,
               float threshold) {
    const auto source = shape.texture->Pixels();
    const auto pixels = mask.Edit();
    for (int row = 0; row < hole.height; ++row) {
        const int y = source_pixel(shape.area.y, shape.area.height, exact_size.y, row);
        for (int column = 0; column < hole.width; ++column) {
            const int x = source_pixel(shape.area.x, shape.area.width, exact_size.x, column);
            const std::uint8_t alpha = source[offset(x, y, shape.texture->Width()) + 3];
            if (alpha > threshold) set_pixel(mask, pixels, hole.x + column, hole.y + row, kHole);
        }
    }
}

void blur_pixels(std::span<std::uint8_t> pixels, int width, int height, const PixelRect& rect, int blur_size,
                 bool horizontal) {
    std::vector<Pixel> blurred;
    blurred.reserve(static_cast<std::size_t>(rect.width) * rect.height);
    const int length = horizontal ? width : height;
    for (int y = rect.y; y < rect.y + rect.height; ++y) {
        for (int x = rect.x; x < rect.x + rect.width; ++x) {
            std::array<int, 4> sum{};
            int count = 0;
            const auto add = [&](int place) {
                const std::size_t at = horizontal ? offset(place, y, width) : offset(x, place, width);
                for (std::size_t i = 0; i < 4; ++i) sum[i] += pixels[at + i];
                ++count;
            };
            // The pixel itself counts twice, except at the lower edge.
            const int center = horizontal ? x : y;
            for (int place = center; place < std::min(center + blur_size, length); ++place) add(place);
            for (int place = center; place > std::max(center - blur_size, 0); --place) add(place);

            Pixel& pixel = blurred.emplace_back();
            for (std::size_t i = 0; i < 4; ++i)
                pixel[i] = static_cast<std::uint8_t>(
                    round_to_int(static_cast<float>(sum[i]) / static_cast<float>(count)));
        }
    }
    auto next = blurred.begin();
    for (int y = rect.y; y < rect.y + rect.height; ++y) {
        for (int x = rect.x; x < rect.x + rect.width; ++x)
            std::ranges::copy(*next++, pixels.begin() + static_cast<std::ptrdiff_t>(offset(x, y, width)));
    }
}

}  // namespace

void CreateCutoutSprite(engine::Rectangle& cutout, const engine::Sprite* shape, float threshold,
                        PixelRect& working_rect, std::shared_ptr<engine::Texture>& mask) {
    if (mask) {
        fill(*mask, working_rect, kCovered);
    } else {
        mask = std::make_shared<engine::Texture>(kMaskSize, kMaskSize);
        fill(*mask, {0, 0, kMaskSize, kMaskSize}, kCovered);
    }

    const Vec2 mask_per_screen = static_cast<float>(kMaskSize) / engine::Interface::ScreenSize();
    const Vec2 size = mask_per_screen * cutout.Size() * cutout.Object().Scale().x;
    const Vec2 corner = mask_per_screen * Vec2(cutout.Object().Position()) - size * cutout.Pivot();
    PixelRect hole{std::max(round_to_int(corner.x), 0), std::max(round_to_int(corner.y), 0),
                   round_to_int(size.x), round_to_int(size.y)};
    hole.width = std::min(hole.width, kMaskSize - hole.x);
    hole.height = std::min(hole.height, kMaskSize - hole.y);
    if (hole.width <= 0 || hole.height <= 0) {  // beyond the edge of the screen
        working_rect = {};
        return;
    }

    if (shape) {
        cut_shape(*mask, hole, size, *shape, threshold);
    } else {
        fill(*mask, hole, kHole);
    }
    working_rect = hole;
    ClampExpandRect(working_rect, kSoftBorder, kMaskSize, kMaskSize);
    Blur(mask->Edit(), kMaskSize, kMaskSize, working_rect, kSoftBorder, 1);
}

void ClampExpandRect(PixelRect& rect, int additional_size, int texture_width, int texture_height) {
    rect.x = std::max(rect.x - additional_size, 0);
    rect.y = std::max(rect.y - additional_size, 0);
    rect.width = std::min(rect.width + 2 * additional_size, texture_width - rect.x);
    rect.height = std::min(rect.height + 2 * additional_size, texture_height - rect.y);
}

void Blur(std::span<std::uint8_t> pixels, int width, int height, const PixelRect& rect, int radius,
          int iterations) {
    for (int i = 0; i < iterations; ++i) {
        blur_pixels(pixels, width, height, rect, radius, true);
        blur_pixels(pixels, width, height, rect, radius, false);
    }
}

}  // namespace UtilsMath
