#pragma once

#include <cstdint>

#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

/// The vector types of the engine. The world is left-handed: x right, y up, z forward.
/// Angles are degrees; a positive turn about y leads from forward to right.
namespace engine {

using Vec2 = glm::vec2;
using Vec2Int = glm::ivec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;  // its constructor takes w first
using Mat4 = glm::mat4;

/// Red, green, blue and alpha from 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
};

/// As vertices hold a colour: bytes red, green, blue, alpha in memory order.
std::uint32_t Pack(const Color& color);

/// From the lower left corner, as interface and viewport rectangles are.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;
    Vec2 Middle() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vec2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
};

struct Bounds {
    Vec3 center{0}, extents{0};  // extents: half the size
    static Bounds Between(Vec3 low, Vec3 high) { return {(low + high) * 0.5f, (high - low) * 0.5f}; }
    Vec3 Min() const { return center - extents; }
    Vec3 Max() const { return center + extents; }
};

inline constexpr Vec3 kForward{0, 0, 1};
inline constexpr Vec3 kRight{1, 0, 0};
inline constexpr Vec3 kUp{0, 1, 0};
inline constexpr Quat kNoRotation{1, 0, 0, 0};

/// Turns about z, then x, then y.
Quat FromEuler(Vec3 degrees);
/// The angles that FromEuler turns back into `rotation`, each from 0 up to 360.
Vec3 ToEuler(Quat rotation);

/// The rotation whose forward points along `direction`; no rotation for a direction without length.
Quat LookRotation(Vec3 direction, Vec3 up = kUp);

/// The upright box around one that the matrix has turned, scaled and moved.
Bounds BoundsAround(const Mat4& matrix, const Bounds& box);

Mat4 PoseMatrix(Vec3 position, Quat rotation, Vec3 scale);

}  // namespace engine
