#pragma once

#include "engine/drawing/quads.h"
#include "engine/drawing/sprite.h"

namespace engine {

/// A picture that stands in the world, its middle at the object.
class SpriteShape : public Component, public QuadSource {
public:
    Asset<Sprite> sprite;
    float height = 1;  // metres; the width follows the picture
    Color color;
    float glow = 1;
    bool facesCamera = true;  // else it is seen from behind the object, looking along its forward

    void Describe(Fields& fields) override;
    void Enabled() override { enlist(); }
    void Disabled() override { leave_list(); }

    const SceneObject* Place() const override { return &Object(); }
    const Texture* GetTexture() const override { return sprite ? sprite->texture.get() : nullptr; }
    void AddTriangles(const Eye& eye, std::vector<QuadVertex>& triangles) const override;
};

}  // namespace engine
