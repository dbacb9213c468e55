#pragma once

#include <array>

#include "engine/base/math.h"

namespace engine {

class Atmosphere;
class Camera;

/// What the shaders know of one camera's view; laid out as the block `View` in shaders.cpp.
struct ViewBlock {
    static constexpr int kMostLamps = 16;

    Mat4 view_projection{1};
    Mat4 shadow_map{1};
    Vec4 eye{0};
    Vec4 sky_light{0}, ground_light{0};
    Vec4 sun_direction{0}, sun_color{0};
    Vec4 fog_color{0}, fog_start{0};
    Vec4 lamp_place[kMostLamps] = {};
    Vec4 lamp_color[kMostLamps] = {};
    glm::ivec4 lamp_count{0};  // y: 1 when the floor has its shade
    Mat4 view_before{1};       // for what moves in a picture that is enlarged
};

/// The six sides of what a camera or a shadow map can see.
class Frustum {
public:
    explicit Frustum(const Mat4& view_projection);
    bool Sees(const Bounds& bounds) const;

private:
    std::array<Vec4, 6> planes;
};

/// The part of the scene before a camera that deserves shadows.
struct SeenArea {
    Vec3 center;
    float radius;
};
SeenArea FindSeenArea(const Camera& camera, float distance);

/// Colours are written as the screen shows them; light adds up in another scale.
Vec3 ToLight(Color color);

/// Everything but the shadow map.
ViewBlock LookThrough(const Camera& camera, const Atmosphere& air, const SeenArea& area);

}  // namespace engine
