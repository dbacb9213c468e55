/*
 * Answers spatial questions by combining vector arithmetic with the physics ray, the current
 * camera or a collider's own space.
 */
#include "core/math/scene_math.h"

#include "engine/physics/physics.h"

Vec3 UtilsMath::CorrectGroundPoint(Vec3 point) {
    // Starting 5 above and reaching 10 down covers 5 on either side of the point.
    const auto ground = engine::Physics::Ray(point + 5.0f * engine::kUp, -engine::kUp, 10, {ground_layer});
    if (!ground) return point;
    const Vec3 way = ground->point - point;
    // The limit is a squared length, so ground within about 3 cm leaves the point unchanged.
    return glm::dot(way, way) < 0.001f ? point : ground->point;
}

bool UtilsMath::IsWorldPointAtScreen(Vec3 point) {
    const engine::Camera* camera = current_camera;
    if (!camera) return false;
    const Vec3 seen = camera->WorldToViewport(point);
    // The test of z rejects points behind the camera, whose x and y may still fall within the
    // view.
    return seen.x >= 0 && seen.x <= 1 && seen.y >= 0 && seen.y <= 1 && seen.z >= 0;
}

Vec3 UtilsMath::GetThrowingMotionPoint(Vec3 start_position, Vec3 start_speed, float t) {
    return start_position + start_speed * t + engine::Physics::Gravity() * (t * t / 2);
}

bool BoxColliderExtension::IsPointInside(const engine::BoxCollider& box, Vec3 point) {
    // In the box's own space the absolute offset folds both sides together, leaving one comparison
    // with half the size per axis.
    const Vec3 from_center = glm::abs(box.Object().ToLocal(point) - box.Center());
    return glm::all(glm::lessThanEqual(from_center, box.Size() / 2.0f));
}
