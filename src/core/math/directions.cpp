/*
 * Works with directions as vectors and degrees. SignedAngle and Turned look at the ground only and
 * agree in sense: from +z to +x is +90, and turning +z by 90 gives +x.
 */
#include "core/math/directions.h"

#include <cmath>

namespace UtilsMath {

Vec3 Normalized(Vec3 v) {
    const float length = std::sqrt(SqrLength(v));
    return length > 0.00001f ? v / length : Vec3(0);
}

float Angle(Vec3 a, Vec3 b) {
    // Vectors too short to have a direction give 0.
    if (SqrLength(a) * SqrLength(b) < 1e-30f) return 0;
    return glm::degrees(std::atan2(glm::length(glm::cross(a, b)), glm::dot(a, b)));
}

float SignedAngle(Vec3 from, Vec3 to) {
    const float aside = from.z * to.x - from.x * to.z;
    const float ahead = from.x * to.x + from.z * to.z;
    return aside == 0 && ahead == 0 ? 0 : glm::degrees(std::atan2(aside, ahead));
}

Vec3 Turned(Vec3 v, float angle) {
    const float sine = std::sin(glm::radians(angle)), cosine = std::cos(glm::radians(angle));
    return {v.x * cosine + v.z * sine, v.y, v.z * cosine - v.x * sine};
}

}  // namespace UtilsMath
