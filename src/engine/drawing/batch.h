#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "engine/base/math.h"
#include "engine/drawing/texture.h"

namespace engine {

/// How the pixels of an interface batch come about.
enum class BatchLook : std::uint8_t {
    Picture,   // texture times colour; plain colour without a texture
    Coverage,  // the texture's one channel is the colour's alpha
    Uncovered  // as above, but the colour shows where the texture is empty
};

struct BatchVertex {
    Vec2 position;                     // in pixels from the lower left corner of the window
    Vec2 uv{0, 0};                     // 0, 0 is the lower left corner of the texture
    std::uint32_t color = 0xffffffff;  // bytes red, green, blue, alpha in memory order
};

/// Triangles of the interface that look alike. Later batches cover earlier ones; either side of a triangle
/// shows. Everything referred to need only live until DrawInterface returns.
struct Batch {
    std::span<const BatchVertex> vertices;  // three for each triangle
    const Texture* texture = nullptr;
    std::optional<Rect> clip{};  // in pixels; nothing outside it is drawn
    BatchLook look = BatchLook::Picture;
    Color glow{0, 0, 0, 0};  // added to the colour of every pixel
};

}  // namespace engine
