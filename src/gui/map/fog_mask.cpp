/*
 * Keeps the explored area as one byte per pixel and packs it into bits for the save game. Every
 * change goes into the same texture, so whoever shows it needs no new one.
 */
#include "gui/map/fog_mask.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>

#include "core/files/data_stream.h"

namespace {

constexpr std::uint8_t kOpen = 255;
// 256 * 256 / 8 - 1 = 8191 bytes. Load leaves the last eight pixels, the end of the top row, as
// they were.
constexpr std::size_t kSavedBytes = FogMask::kSize * FogMask::kSize / 8 - 1;

std::size_t index_of(int x, int y) {
    return static_cast<std::size_t>(x + FogMask::kSize * y);
}

}  // namespace

void FogMask::Clear() {
    std::ranges::fill(texture->Edit(), 0);
}

void FogMask::Open(Vec2Int center, int radius) {
    // Clamped to the mask; a circle whose square lies wholly outside gives low above high and
    // opens nothing.
    const Vec2Int low = glm::max(center - radius, 0), high = glm::min(center + radius, kSize - 1);
    if (low.x > high.x || low.y > high.y) return;
    const auto pixels = texture->EditRows(low.y, high.y - low.y + 1);
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x) {
            const int dx = x - center.x, dy = y - center.y;
            if (dx * dx + dy * dy < radius * radius) pixels[index_of(x, y)] = kOpen;
        }
}

// Both coordinates must lie within 0 to 255, as nothing is checked here: x = 256 would read the
// next row.
bool FogMask::IsOpen(Vec2Int pixel) const {
    return texture->Pixels()[index_of(pixel.x, pixel.y)] != 0;
}

void FogMask::Save(DataStream& stream) const {
    const auto pixels = texture->Pixels();
    for (std::size_t i = 0; i < kSavedBytes; ++i) {
        // The lowest bit is the first pixel: with only the first and third of eight open, the byte
        // is 5. Load must keep this order.
        unsigned bits = 0;
        for (unsigned bit = 0; bit < 8; ++bit)
            if (pixels[8 * i + bit] != 0) bits |= 1u << bit;
        stream.WriteByte(static_cast<std::uint8_t>(bits));
    }
}

bool FogMask::Load(DataStream& stream) {
    const auto pixels = texture->Edit();
    for (std::size_t i = 0; i < kSavedBytes; ++i) {
        std::uint8_t bits = 0;
        if (!stream.ReadByte(bits)) return false;
        for (unsigned bit = 0; bit < 8; ++bit) pixels[8 * i + bit] = bits >> bit & 1 ? kOpen : 0;
    }
    return true;
}
