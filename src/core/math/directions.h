#pragma once

#include <limits>

#include "core/engine_types.h"

/// Which way things face and go, and the angles between such ways, in degrees.
namespace UtilsMath {

/// The smallest float above 0.
inline constexpr float kEpsilon = std::numeric_limits<float>::denorm_min();

inline float SqrLength(Vec3 v) {
    return v.x * v.x + v.y * v.y + v.z * v.z;
}
/// Of length 1; zero when the vector is too short to have a direction.
Vec3 Normalized(Vec3 v);

/// From 0 to 180; 0 when one of them has no length.
float Angle(Vec3 a, Vec3 b);
/// Seen from above, from -180 to 180: positive leads to the right.
float SignedAngle(Vec3 from, Vec3 to);
/// About the up axis, to the right.
Vec3 Turned(Vec3 v, float angle);

}  // namespace UtilsMath
