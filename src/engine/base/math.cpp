#include "engine/base/math.h"

#include <cmath>

#include <glm/gtc/matrix_transform.hpp>

namespace engine {
namespace {

float positive_degrees(float radians) {
    const float degrees = std::fmod(glm::degrees(radians), 360.0f);
    return degrees < 0 ? degrees + 360.0f : degrees;
}

}  // namespace

std::uint32_t Pack(const Color& color) {
    const auto byte = [](float part) {
        return static_cast<std::uint32_t>(glm::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
    };
    return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

Quat FromEuler(Vec3 degrees) {
    const Vec3 half = glm::radians(degrees) * 0.5f;
    const Quat x(std::cos(half.x), std::sin(half.x), 0, 0);
    const Quat y(std::cos(half.y), 0, std::sin(half.y), 0);
    const Quat z(std::cos(half.z), 0, 0, std::sin(half.z));
    return y * x * z;
}

Vec3 ToEuler(Quat rotation) {
    const glm::mat3 m = glm::mat3_cast(glm::normalize(rotation));  // m[column][row]
    const float sin_x = glm::clamp(-m[2][1], -1.0f, 1.0f);
    if (std::abs(sin_x) > 0.99999f) {
        // Looking straight up or down, y and z turn about the same axis: y takes it all.
        const float y = std::atan2(-m[0][2], m[0][0]);
        return {positive_degrees(std::asin(sin_x)), positive_degrees(y), 0};
    }
    return {positive_degrees(std::asin(sin_x)), positive_degrees(std::atan2(m[2][0], m[2][2])),
            positive_degrees(std::atan2(m[0][1], m[1][1]))};
}

Quat LookRotation(Vec3 direction, Vec3 up) {
    const float length = glm::length(direction);
    if (length < 1e-6f) return kNoRotation;
    const Vec3 forward = direction / length;
    Vec3 right = glm::cross(up, forward);
    if (glm::dot(right, right) < 1e-10f)
        right = glm::cross(std::abs(forward.y) < 0.9f ? kUp : kForward, forward);
    right = glm::normalize(right);
    return glm::normalize(glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward)));
}

Bounds BoundsAround(const Mat4& matrix, const Bounds& box) {
    return {Vec3(matrix * Vec4(box.center, 1)), glm::abs(Vec3(matrix[0])) * box.extents.x +
                                                    glm::abs(Vec3(matrix[1])) * box.extents.y +
                                                    glm::abs(Vec3(matrix[2])) * box.extents.z};
}

Mat4 PoseMatrix(Vec3 position, Quat rotation, Vec3 scale) {
    const glm::mat3 turned = glm::mat3_cast(rotation);
    return Mat4(Vec4(turned[0] * scale.x, 0), Vec4(turned[1] * scale.y, 0), Vec4(turned[2] * scale.z, 0),
                Vec4(position, 1));
}

}  // namespace engine
