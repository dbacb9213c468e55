#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/drawing/active_list.h"
#include "engine/drawing/batch.h"
#include "engine/scene/scene_object.h"

namespace engine {

struct QuadVertex {
    Vec3 position;
    Vec2 uv;
    std::uint32_t color = 0xffffffff;
    Vec2 light{1, 0};  // how bright, and from 0 (covers) to 1 (adds to) what is behind
};

/// Flat things in the world that a camera sees above the solid ones: particles, sprites, texts.
class QuadSource : public ActiveList<QuadSource> {
public:
    /// Where the camera stands and which way it looks.
    struct Eye {
        Vec3 place, right, up, forward;
    };
    /// Says on which layer it is and how far away. Null: every camera sees it, above the others.
    virtual const SceneObject* Place() const = 0;
    /// Null for plain colour.
    virtual const Texture* GetTexture() const = 0;
    /// Else it shows through walls.
    virtual bool IsHiddenBySolids() const { return true; }
    /// Texts are drawn onto the finished picture, sharp and in their own colour whatever the light. Solids
    /// always hide them. Where several cameras make one picture, only the last one shows them.
    virtual bool IsText() const { return false; }
    /// Where it can be seen at most; it is left out while that is not in view.
    virtual std::optional<Bounds> Reach() const { return {}; }
    /// Just before it is drawn.
    virtual void Prepare() {}
    /// Three vertices for each triangle; either side shows.
    virtual void AddTriangles(const Eye& eye, std::vector<QuadVertex>& triangles) const = 0;

protected:
    ~QuadSource() = default;
};

/// Two triangles from the lower left corner and the two edges that begin there; `uv` in parts of a texture.
void AddQuad(std::vector<QuadVertex>& triangles, Vec3 corner, Vec3 right, Vec3 up, const Rect& uv,
             std::uint32_t color, Vec2 light);

/// Where a sprite lies in its texture, in parts of it.
Rect PartOfTexture(const Sprite& sprite);

}  // namespace engine
