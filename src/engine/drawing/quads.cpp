#include "engine/drawing/quads.h"

namespace engine {

void AddQuad(std::vector<QuadVertex>& triangles, Vec3 corner, Vec3 right, Vec3 up, const Rect& uv,
             std::uint32_t color, Vec2 light) {
    const QuadVertex lower_left{corner, {uv.x, uv.y}, color, light};
    const QuadVertex lower_right{corner + right, {uv.x + uv.width, uv.y}, color, light};
    const QuadVertex upper_left{corner + up, {uv.x, uv.y + uv.height}, color, light};
    const QuadVertex upper_right{corner + right + up, {uv.x + uv.width, uv.y + uv.height}, color, light};
    triangles.insert(triangles.end(),
                     {lower_left, lower_right, upper_right, lower_left, upper_right, upper_left});
}

Rect PartOfTexture(const Sprite& sprite) {
    const auto width = static_cast<float>(sprite.texture->Width());
    const auto height = static_cast<float>(sprite.texture->Height());
    return {sprite.area.x / width, sprite.area.y / height, sprite.area.width / width,
            sprite.area.height / height};
}

}  // namespace engine
