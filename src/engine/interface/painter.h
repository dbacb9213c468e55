#pragma once

#include <vector>

#include "engine/drawing/batch.h"
#include "engine/scene/scene_object.h"

namespace engine {

/// Turns points of one node's own coordinates into pixels.
struct Turn {
    Vec2 right, up, origin;
    Vec2 operator()(Vec2 p) const { return right * p.x + up * p.y + origin; }
    /// Neither turned nor mirrored nor scaled otherwise than evenly.
    bool IsUpright() const { return right.y == 0 && up.x == 0 && right.x == up.y && right.x > 0; }
};

Turn TurnOf(const SceneObject& object);

/// Collects the triangles of all canvases. Neighbours that look alike become one batch.
class Painter {
public:
    void Clear();
    /// All triangles that follow are cut off at this rectangle of pixels.
    void SetClip(const std::optional<Rect>& pixels) { clip = pixels; }
    /// Room for so many vertices of one texture; null means plain colour. Fill all of them at once.
    BatchVertex* Add(std::size_t count, const Texture* texture);
    /// Both rectangles from their lower left; `uv` in parts of the texture.
    void AddRect(const Turn& turn, const Rect& place, const Rect& uv, const Texture* texture,
                 std::uint32_t color);

    std::span<const Batch> Finish();

private:
    struct Run {
        std::size_t begin;
        const Texture* texture;
        std::optional<Rect> clip;
    };
    std::vector<BatchVertex> vertices;
    std::vector<Run> runs;
    std::vector<Batch> batches;
    std::optional<Rect> clip;
};

/// Bytes as vertices hold them.
std::uint32_t Pack(const Color& color);

}  // namespace engine
