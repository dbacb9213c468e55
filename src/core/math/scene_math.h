#pragma once

#include "core/engine_types.h"
#include "core/math/utils_math.h"
#include "engine/drawing/camera.h"
#include "engine/physics/collider.h"

/// Questions of place that need the ground, the camera or a collider.
namespace UtilsMath {

/// What the player walks on. The game's layers set it.
inline int ground_layer = 6;
/// The camera that the player looks through; null when there is none. The game's cameras set it.
inline engine::Ref<engine::Camera> current_camera;

/// The ground at most 5 m above or below the point; the point itself when there is none or it lies there.
Vec3 CorrectGroundPoint(Vec3 point);
/// Whether the player's camera sees it, walls aside.
bool IsWorldPointAtScreen(Vec3 point);
/// For the rays of cameras.
inline bool PlaneRayIntersection(Vec4 plane, const engine::Ray& ray, Vec3& point) {
    return PlaneRayIntersection(plane, ray.from, ray.direction, point);
}
/// Where something thrown is after `t` seconds.
Vec3 GetThrowingMotionPoint(Vec3 start_position, Vec3 start_speed, float t);

}  // namespace UtilsMath

namespace BoxColliderExtension {

/// The borders count as inside.
bool IsPointInside(const engine::BoxCollider& box, Vec3 point);

}  // namespace BoxColliderExtension

namespace Matrix4x4Extention {

inline Vec3 GetPosition(const Mat4& matrix) {
    return Vec3(matrix[3]);
}

}  // namespace Matrix4x4Extention
