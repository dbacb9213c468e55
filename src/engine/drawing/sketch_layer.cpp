/*
 * Works on whole layers and masks: softens, stacks, shades, outlines and at last writes bytes.
 * Shading and outlining first copy the alpha into a mask with an empty margin, so they can look
 * past the used area without tests and aren't disturbed by their own writing. Nearly all loops run
 * over the used area alone, so whoever paints pixels must widen it as well, or later steps pass
 * them over.
 */
#include "engine/drawing/sketch_layer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine::Sketch {
namespace {

/// How far each of the three boxes reaches that together come close to a bell curve.
int box_reach(float radius) {
    // Rounds to the nearest whole: a radius of 5 gives 3.5 and so 3. At least 1, so even a tiny
    // radius softens a little.
    return std::max(1, static_cast<int>(radius * 0.6f + 0.5f));
}

/// Each pixel becomes the mean of those up to `reach` above and below it.
void soften_columns(const std::vector<float>& from, std::vector<float>& to, int width, int height,
                    int reach) {
    const float share = 1 / static_cast<float>(2 * reach + 1);
    const std::vector<float> nothing(static_cast<std::size_t>(width));
    const auto row = [&](int y) {
        return y < 0 || y >= height ? nothing.data() : &from[static_cast<std::size_t>(y * width)];
    };
    // All columns at once, since a row of sums is quicker than one sum after the other.
    std::vector<float> sums(static_cast<std::size_t>(width));
    float* sum = sums.data();
    // The window of row 0 without its last row, which enters in the loop below: with reach 2, rows
    // 0 and 1 are summed here and row 2 comes in at y = 0. Rows outside count as empty.
    for (int y = 0; y < reach; ++y)
        for (int x = 0; x < width; ++x) sum[x] += row(y)[x];
    for (int y = 0; y < height; ++y) {
        const float *entering = row(y + reach), *leaving = row(y - reach);
        float* out = &to[static_cast<std::size_t>(y * width)];
        for (int x = 0; x < width; ++x) {
            const float all = sum[x] + entering[x];
            out[x] = all * share;
            sum[x] = all - leaving[x];
        }
    }
}

}  // namespace

void Area::Add(const Area& other) {
    if (other.Width() <= 0 || other.Height() <= 0) return;
    if (Width() <= 0) *this = other;
    *this = {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
             std::max(bottom, other.bottom)};
}

int BlurReach(float radius) {
    // Three boxes each carry a pixel one reach further, 9 in all for a radius of 5. A mask with a
    // smaller margin loses the end of its soft edge.
    return 3 * box_reach(radius);
}

void Blur(Mask& mask, float radius) {
    const int reach = box_reach(radius);
    int width = mask.area.Width(), height = mask.area.Height();
    std::vector<float> other(mask.pixels.size());
    for (int side = 0; side < 2; ++side) {
        soften_columns(mask.pixels, other, width, height, reach);
        soften_columns(other, mask.pixels, width, height, reach);
        soften_columns(mask.pixels, other, width, height, reach);
        // Stored with rows and columns exchanged, so the second round softens the other direction
        // with the same code and turns the mask back. Width and height must swap along with it.
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                mask.pixels[static_cast<std::size_t>(x * height + y)] =
                    other[static_cast<std::size_t>(y * width + x)];
        std::swap(width, height);
    }
}

void Layer::Cover(const Layer& above) {
    used.Add(above.used);
    // One pair of coordinates serves both layers, so they must be equally large.
    for (int y = above.used.top; y < above.used.bottom; ++y)
        for (int x = above.used.left; x < above.used.right; ++x)
            Row(y)[x] = above.Row(y)[x] + Row(y)[x] * (1 - above.Row(y)[x].a);
}

void Layer::Illuminate(float strength, float scale) {
    constexpr float kSoft = 3.2f, kShift = 1.7f;  // units
    const Vec3 light(1, 0.95f, 0.8f), shade(0.13f, 0.06f, 0.1f);
    const int shift = std::max(1, static_cast<int>(kShift * scale + 0.5f));
    // A margin as wide as the shift keeps both lookups below within the mask.
    Mask solid = body(shift);
    Blur(solid, kSoft * scale);
    for (int y = used.top; y < used.bottom; ++y) {
        for (int x = used.left; x < used.right; ++x) {
            Vec4& pixel = Row(y)[x];
            if (pixel.a <= 0) continue;
            // At an upper left edge the lower right side is solid and the upper left isn't, so the
            // result is positive and means light. Deep inside both are alike and the colour stays.
            const float open = solid(x + shift, y + shift) - solid(x - shift, y - shift);
            const float share = std::min(std::abs(open) * strength, 1.0f);
            pixel = Vec4(glm::mix(Vec3(pixel), (open > 0 ? light : shade) * pixel.a, share), pixel.a);
        }
    }
}

void Layer::Surround(float line, const Color& color) {
    const int reach = static_cast<int>(std::ceil(line)) + 1;
    const Mask solid = body(reach + 1);
    const int row = solid.area.Width();
    // How far ahead in the mask, and what a full pixel lends there.
    std::vector<std::pair<int, float>> near;
    for (int y = -reach; y <= reach; ++y) {
        for (int x = -reach; x <= reach; ++x) {
            const float distance = std::sqrt(static_cast<float>(x * x + y * y));
            // The rim fades over one pixel: with a line of 3, a distance of 2.5 lends 1, 3 lends
            // 0.5 and 3.5 nothing.
            const float lent = std::clamp(line + 0.5f - distance, 0.0f, 1.0f);
            if (lent > 0) near.emplace_back(y * row + x, lent);
        }
    }
    Mask contour = solid;
    for (int y = used.top; y < used.bottom; ++y) {
        const float* own = &solid.pixels[solid.Index(used.left, y)];
        float* out = &contour.pixels[solid.Index(used.left, y)];
        for (int x = used.left; x < used.right; ++x, ++own, ++out) {
            // When no neighbour is less solid, one of them does more for any other pixel.
            if (std::min({own[-1], own[1], own[-row], own[row]}) >= *own) continue;
            for (const auto& [ahead, lent] : near) out[ahead] = std::max(out[ahead], lent * *own);
        }
    }
    // Widened only now, since the loop above needs the old area.
    used = around(reach);
    for (int y = used.top; y < used.bottom; ++y) {
        for (int x = used.left; x < used.right; ++x) {
            Vec4& above = Row(y)[x];
            // Only what the picture leaves open takes the contour, which so lies beneath it and
            // shows through half-covered edges.
            const float share = contour(x, y) * color.a * (1 - above.a);
            if (share > 0) above += Vec4(color.r, color.g, color.b, 1) * share;
        }
    }
}

void Layer::Write(std::span<std::uint8_t> bytes) const {
    const Area area = around(1);
    for (int y = area.top; y < area.bottom; ++y) {
        const Vec4* row = Row(y);
        const Vec4 *above = Row(std::max(y - 1, 0)), *below = Row(std::min(y + 1, height - 1));
        const auto column = [&](int x) { return above[x] + row[x] + below[x]; };
        Vec4 left(0), here = column(area.left);
        std::uint8_t* to = &bytes[4 * static_cast<std::size_t>((height - 1 - y) * width + area.left)];
        for (int x = area.left; x < area.right; ++x, to += 4) {
            const Vec4 right = x + 1 < area.right ? column(x + 1) : Vec4(0);
            // Empty pixels take the colour beside them, or a smaller picture would get dark edges.
            Vec4 color = row[x].a > 0 ? row[x] : left + here + right;
            left = here;
            here = right;
            if (color.a <= 0) continue;
            // Undoes the multiplication by alpha: red 0.25 at alpha 0.5 becomes 0.25 * 510 =
            // 127.5, stored as 128. An empty pixel divides by the alpha of its neighbours' sum,
            // then gets its own alpha of 0.
            color *= 255 / color.a;
            color.a = row[x].a * 255;
            for (int c = 0; c < 4; ++c) to[c] = static_cast<std::uint8_t>(std::min(color[c], 255.0f) + 0.5f);
        }
    }
}

Area Layer::around(int margin) const {
    return {std::max(used.left - margin, 0), std::max(used.top - margin, 0),
            std::min(used.right + margin, width), std::min(used.bottom + margin, height)};
}

Mask Layer::body(int margin) const {
    Mask mask({used.left - margin, used.top - margin, used.right + margin, used.bottom + margin});
    for (int y = used.top; y < used.bottom; ++y)
        for (int x = used.left; x < used.right; ++x) mask.pixels[mask.Index(x, y)] = Row(y)[x].a;
    return mask;
}

}  // namespace engine::Sketch
