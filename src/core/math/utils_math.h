#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/engine_types.h"
#include "core/texts/ranges.h"

/// The rules of number and space that several parts of the game share. Angles are degrees unless their name
/// says otherwise; the ground is the plane of x and z.
namespace UtilsMath {

// Towards a target, never past it.
float Move(float value, float target, float speed);
Vec2 Move(Vec2 from, Vec2 to, float speed);
Vec3 Move(Vec3 from, Vec3 to, float speed);

/// How far a value is on the way from one end to the other, from 0 to 1; 0 when they are the same.
float ShareOf(float value, float from, float to);

/// Level and of length 1; zero when the vector is upright.
Vec3 GetMoveDirectionVector(Vec3 vector);
inline Vec2 GetGroundedVector(Vec3 vector) {
    return {vector.x, vector.z};
}
template <class T>
constexpr T Sqr(T v) {
    return v * v;
}

float NormalizeAngle(float angle);     // above -180, up to 180
float NormalizeAngle360(float angle);  // from 0, below 360
Vec3 RotateVector(Vec3 v, Quat rotation);
Vec3 RotateVector(Vec3 v, Vec3 axis, float angle);
Vec2 RotateVector2D(Vec2 vector, float radians);  // counter-clockwise

Vec3 GetSegmentNearestPoint(Vec3 segment_start, Vec3 segment_end, Vec3 position);
/// `point` receives the nearest point.
float GetSegmentDistance(Vec3 segment_start, Vec3 segment_end, Vec3 position, Vec3& point);
float GetSegmentSqrDistance(Vec3 segment_start, Vec3 segment_end, Vec3 position, Vec3& point);

/// Misses only circles beside or wholly behind the start. The direction has length 1.
bool RayCircleCast(Vec2 center, float radius, Vec2 ray_start, Vec2 ray_direction);
/// The plane holds the points p with a·x + b·y + c·z + d = 0. `point` is zero when the ray misses it.
bool PlaneRayIntersection(Vec4 plane, Vec3 ray_start, Vec3 ray_direction, Vec3& point);

/// Prices in the shops are multiples of 5, 10 or 100.
std::uint64_t RoundPrice(std::uint64_t price);
/// Changes by at least 1 if the change is more than half; 0.15 adds 15 %. Keeps to the limits of the type.
std::uint64_t AddPercentToUlong(std::uint64_t value, float percent);
/// `value` moved at random by up to `spread` in either direction.
std::uint64_t GetUlongWithSpread(std::uint64_t value, std::int32_t spread, std::uint64_t min_value,
                                 std::uint64_t max_value);
RangeUlong GetRangeUlongWithSpread(std::uint64_t value, std::uint64_t spread, std::uint64_t min_value,
                                   std::uint64_t max_value);

enum class TimeStringType {
    Long,       // 1h 02m 00s
    Short,      // without seconds or minutes that are 0 at its end: 1h 02m
    NoSeconds,  // 1h 02m also when there are some
};
/// Less than a minute is always written in seconds.
std::string GetTimeText(double time, TimeStringType string_type);

// Components between single split characters; anything else gives the whole default.
Vec2 ParseVector2(std::string_view vector_string, Vec2 fallback, char split_char = ' ');
Vec3 ParseVector3(std::string_view vector_string, Vec3 fallback, char split_char = ' ');
/// x, y, z, w.
Quat ParseQuaternion(std::string_view vector_string, Quat fallback, char split_char = ' ');
/// Red, green, blue and, if given, alpha, each kept between 0 and 1.
Color ParseColor(std::string_view color_string, Color fallback, char split_char = ' ');
/// Rounds; halves go to the even neighbour.
Vec2Int ParseVector2Int(std::string_view vector_string, Vec2Int fallback, char split_char = ' ');

}  // namespace UtilsMath
