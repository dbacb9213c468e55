#include "engine/drawing/sprite_shape.h"

#include "engine/templates/fields.h"

namespace engine {

void SpriteShape::Describe(Fields& fields) {
    fields("sprite", sprite);
    fields("height", height);
    fields("color", color);
    fields("glow", glow);
    fields("facesCamera", facesCamera);
}

void SpriteShape::AddTriangles(const Eye& eye, std::vector<QuadVertex>& triangles) const {
    const float shape = sprite && sprite->area.height > 0 ? sprite->area.width / sprite->area.height : 1;
    const Vec3 scale = Object().Scale();
    const Vec3 right = (facesCamera ? eye.right : Object().Right()) * height * shape * scale.x;
    const Vec3 up = (facesCamera ? eye.up : Object().Up()) * height * scale.y;
    AddQuad(triangles, Object().Position() - (right + up) * 0.5f, right, up,
            sprite ? PartOfTexture(*sprite) : Rect{0, 0, 1, 1}, Pack(color), {glow, 0});
}

}  // namespace engine
