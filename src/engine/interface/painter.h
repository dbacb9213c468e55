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

/// What triangles are filled with.
struct Paint {
    const Texture* texture;
    BatchLook look;
    Color glow{0, 0, 0, 0};

    Paint(const Texture* shown)
        : texture(shown),
          look(shown->GetKind() == Texture::Kind::Coverage ? BatchLook::Coverage : BatchLook::Picture) {}
    bool operator==(const Paint&) const = default;
};

/// Collects the triangles of all canvases. Neighbours that look alike become one batch.
class Painter {
public:
    void Clear();
    /// All triangles that follow are cut off at this rectangle of pixels.
    void SetClip(const std::optional<Rect>& pixels) { clip = pixels; }
    /// Room for so many vertices; fill all of them at once.
    BatchVertex* Add(std::size_t count, const Paint& paint);
    /// Writes the six vertices of one rectangle.
    static void FillRect(BatchVertex* to, const Turn& turn, const Rect& place, const Rect& uv,
                         std::uint32_t color) {
        const float right = place.x + place.width, top = place.y + place.height;
        const float uv_right = uv.x + uv.width, uv_top = uv.y + uv.height;
        to[0] = {turn({place.x, place.y}), {uv.x, uv.y}, color};
        to[1] = {turn({place.x, top}), {uv.x, uv_top}, color};
        to[2] = {turn({right, top}), {uv_right, uv_top}, color};
        to[3] = to[0];
        to[4] = to[2];
        to[5] = {turn({right, place.y}), {uv_right, uv.y}, color};
    }
    /// Both rectangles from their lower left; `uv` in parts of the texture.
    void AddRect(const Turn& turn, const Rect& place, const Rect& uv, const Paint& paint,
                 std::uint32_t color) {
        FillRect(Add(6, paint), turn, place, uv, color);
    }

    std::span<const Batch> Finish();

private:
    struct Run {
        std::size_t begin;
        Paint paint;
        std::optional<Rect> clip;
    };
    std::vector<BatchVertex> vertices;
    std::vector<Run> runs;
    std::vector<Batch> batches;
    std::optional<Rect> clip;
};

}  // namespace engine
