/*
 * Collects stateless helpers for movement, angles, segments, rays, prices, spreads, time texts and
 * parsing. The public vector overloads of `Move` share one template, and the parsers share a path
 * that splits the text, converts an exact number of pieces and falls back as a whole if one fails.
 * Distances to a segment build on its nearest point, and a random spread takes an end of the same
 * clamped range that callers can ask for directly. Only the random spread draws from a stream,
 * which is `Main`.
 */
#include "core/math/utils_math.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <vector>

#include "core/math/amounts.h"
#include "core/math/directions.h"
#include "core/math/game_random.h"
#include "core/texts/localization.h"
#include "core/texts/number_forms.h"
#include "engine/base/numbers.h"

namespace UtilsMath {
namespace {

template <class Vector>
Vector move(Vector from, Vector to, float speed) {
    const Vector way = to - from;
    const float length = glm::length(way);
    if (length <= kEpsilon) return to;
    const Vector direction = length > 0.00001f ? way / length : Vector(0);
    Vector moved = from + direction * speed;
    // Each component that overshot is set to its target. From 0 to 3 with speed 5, the step
    // reaches 5 and is brought back to 3.
    for (int i = 0; i < Vector::length(); ++i)
        if ((from[i] < to[i] && moved[i] > to[i]) || (from[i] > to[i] && moved[i] < to[i])) moved[i] = to[i];
    return moved;
}

std::string two_digits(std::uint64_t number) {
    return (number < 10 ? "0" : "") + std::to_string(number);
}

// Keeps empty pieces: two separators in a row or one at the end yield an empty piece, and empty
// text yields a single one. The count of pieces therefore reveals stray separators. The views
// point into the given text and must not outlive it.
std::vector<std::string_view> split(std::string_view text, char split_char) {
    std::vector<std::string_view> pieces;
    for (;;) {
        const std::size_t end = text.find(split_char);
        pieces.push_back(text.substr(0, end));
        if (end == std::string_view::npos) return pieces;
        text.remove_prefix(end + 1);
    }
}

/// Nothing unless there are exactly `Count` pieces and all are numbers.
template <std::size_t Count>
std::optional<std::array<float, Count>> parse_components(const std::vector<std::string_view>& pieces) {
    if (pieces.size() != Count) return {};
    std::array<float, Count> components;
    for (std::size_t i = 0; i < Count; ++i) {
        const auto component = NumberForms::ParseComponent(pieces[i]);
        if (!component) return {};
        components[i] = *component;
    }
    return components;
}

}  // namespace

float Move(float value, float target, float speed) {
    if (value < target) return std::min(value + speed, target);
    if (value > target) return std::max(value - speed, target);
    return target;
}

Vec2 Move(Vec2 from, Vec2 to, float speed) {
    return move(from, to, speed);
}
Vec3 Move(Vec3 from, Vec3 to, float speed) {
    return move(from, to, speed);
}

float ShareOf(float value, float from, float to) {
    // Equal ends would divide by zero. Reversed ends work too: 4 on the way from 10 to 0 gives
    // 0.6.
    return from == to ? 0 : std::clamp((value - from) / (to - from), 0.f, 1.f);
}

Vec3 GetMoveDirectionVector(Vec3 vector) {
    // The height is dropped before normalizing, so a steep vector still gives a level direction of
    // full length.
    return Normalized({vector.x, 0, vector.z});
}

float NormalizeAngle(float angle) {
    // The remainder keeps the sign of the angle and lies between -360 and 360, so a single
    // correction is enough: 270 becomes -90, and -180 becomes 180.
    const float rest = std::fmod(angle, 360.0f);
    if (rest > 180) return rest - 360;
    if (rest <= -180) return rest + 360;
    return rest;
}

float NormalizeAngle360(float angle) {
    float rest = std::fmod(angle, 360.0f);
    if (rest < 0) rest += 360;
    return rest < 360 ? rest : 0;  // a tiny negative angle rounds up to the full circle
}

Vec3 RotateVector(Vec3 v, Quat rotation) {
    return rotation * v;
}

Vec3 RotateVector(Vec3 v, Vec3 axis, float angle) {
    // A rotation quaternion needs an axis of length 1, so callers may pass one of another length.
    return glm::angleAxis(glm::radians(angle), Normalized(axis)) * v;
}

Vec2 RotateVector2D(Vec2 vector, float radians) {
    const float cos = std::cos(radians);
    const float sin = std::sin(radians);
    return {vector.x * cos - vector.y * sin, vector.y * cos + vector.x * sin};
}

Vec3 GetSegmentNearestPoint(Vec3 segment_start, Vec3 segment_end, Vec3 position) {
    const Vec3 way = segment_end - segment_start;
    // `along` is scaled by the segment's length and is compared with the squared length, which
    // saves a root. On a segment from 0 to 10, position 4 gives 40 of 100, thus 0.4 of the way. A
    // segment without length gives 0 and returns its start before the division.
    const float along = glm::dot(way, position - segment_start);
    if (along <= 0) return segment_start;
    const float whole = glm::dot(way, way);
    if (along >= whole) return segment_end;
    return segment_start + way * (along / whole);
}

float GetSegmentDistance(Vec3 segment_start, Vec3 segment_end, Vec3 position, Vec3& point) {
    return std::sqrt(GetSegmentSqrDistance(segment_start, segment_end, position, point));
}

float GetSegmentSqrDistance(Vec3 segment_start, Vec3 segment_end, Vec3 position, Vec3& point) {
    point = GetSegmentNearestPoint(segment_start, segment_end, position);
    const Vec3 way = position - point;
    return glm::dot(way, way);
}

bool RayCircleCast(Vec2 center, float radius, Vec2 ray_start, Vec2 ray_direction) {
    const Vec2 way = center - ray_start;
    const float nearest = glm::dot(way, ray_direction);  // along the ray
    // By Pythagoras, this is the squared distance from the centre to the ray's whole line.
    const float sqr_height = glm::dot(way, way) - Sqr(nearest);
    if (sqr_height > Sqr(radius)) return false;
    // Tests the farther crossing, so a ray that starts inside the circle hits as well.
    return nearest + std::sqrt(Sqr(radius) - sqr_height) >= 0;
}

bool PlaneRayIntersection(Vec4 plane, Vec3 ray_start, Vec3 ray_direction, Vec3& point) {
    point = Vec3(0);
    const Vec3 normal(plane);
    const float approach = glm::dot(normal, ray_direction);
    // A ray parallel to the plane has no single crossing and would divide by zero; one lying
    // within the plane is also a miss.
    if (std::abs(approach) < kEpsilon) return false;
    // Counted in lengths of the direction, which need not be 1. A negative result means the plane
    // lies behind the start.
    const float distance = -(plane.w + glm::dot(normal, ray_start)) / approach;
    if (distance < 0) return false;
    point = ray_start + ray_direction * distance;
    return true;
}

std::uint64_t RoundPrice(std::uint64_t price) {
    // Even a price of 0 becomes 5.
    if (price < 6) return 5;
    const std::uint64_t step = price < 1000 ? 5 : price < 5000 ? 10 : 100;
    const std::uint64_t steps = price / step;
    // Doubling the rest compares it with half a step without fractions. At step 10, 1005 goes down
    // to 1000 because 100 steps are even, while 1015 goes up to 1020.
    const std::uint64_t twice_rest = price % step * 2;
    const bool up =
        twice_rest > step || (twice_rest == step && steps % 2 == 1);  // halves go to the even price
    return (steps + up) * step;
}

std::uint64_t AddPercentToUlong(std::uint64_t value, float percent) {
    const float change = static_cast<float>(static_cast<double>(value)) * percent;
    // The negated test also returns the value unchanged when the percentage is not a number.
    if (!(std::abs(change) > 0.5f)) return value;
    // The lower limit of 1 ensures that a change just above half, such as 0.6, has an effect.
    const std::uint64_t amount =
        std::max<std::uint64_t>(1, *engine::ToInteger<std::uint64_t>(std::abs(change)));
    return change < 0 ? Amounts::Subtract(value, amount) : Amounts::Add(value, amount);
}

std::uint64_t GetUlongWithSpread(std::uint64_t value, std::int32_t spread, std::uint64_t min_value,
                                 std::uint64_t max_value) {
    // The upper bound is left out of the draw, hence the 1: a spread of 3 gives -3 to 3.
    const std::int64_t offset = GameRandom::Rand(-spread, spread + 1, GameRandom::Main);
    const auto distance = static_cast<std::uint64_t>(std::abs(offset));
    const RangeUlong reached = GetRangeUlongWithSpread(value, distance, min_value, max_value);
    // The sign picks the end of the range and the distance sets its width, so offsets that would
    // pass a limit land on it.
    return offset < 0 ? reached.Min : reached.Max;
}

RangeUlong GetRangeUlongWithSpread(std::uint64_t value, std::uint64_t spread, std::uint64_t min_value,
                                   std::uint64_t max_value) {
    // Unsigned numbers wrap below 0, so each subtraction is guarded by a comparison. The upper end
    // is capped before the spread is added, which prevents overflow: 98 with spread 5 and maximum
    // 100 becomes 95 + 5.
    return {value < spread ? min_value : std::max(value - spread, min_value),
            max_value < spread ? max_value : std::min(value, max_value - spread) + spread};
}

std::string GetTimeText(double time, TimeStringType string_type) {
    // A time that cannot be converted counts as 0 and is written as zero seconds.
    const std::uint64_t total = engine::ToInteger<std::uint64_t>(time).value_or(0);
    const std::uint64_t hours = total / 3600;
    const std::uint64_t minutes = total / 60 % 60;
    const std::uint64_t seconds = total % 60;
    const bool is_short = string_type == TimeStringType::Short;
    const std::string seconds_unit = Localization::Translate("time_seconds_short", "s");
    if (total < 60) return std::to_string(seconds) + seconds_unit;

    std::string text;
    if (hours > 0) text = std::to_string(hours) + Localization::Translate("time_hour_short", "h");
    // Minutes are padded only after hours. The short form leaves out zero minutes even when
    // seconds follow, so 3605 seconds become "1h 05s" with the default units.
    if (!is_short || minutes > 0)
        text += (hours > 0 ? ' ' + two_digits(minutes) : std::to_string(minutes)) +
                Localization::Translate("time_minute_short", "m");
    if (string_type == TimeStringType::Long || (is_short && seconds > 0))
        text += ' ' + two_digits(seconds) + seconds_unit;
    return text;
}

Vec2 ParseVector2(std::string_view vector_string, Vec2 fallback, char split_char) {
    const auto c = parse_components<2>(split(vector_string, split_char));
    return c ? Vec2((*c)[0], (*c)[1]) : fallback;
}

Vec3 ParseVector3(std::string_view vector_string, Vec3 fallback, char split_char) {
    const auto c = parse_components<3>(split(vector_string, split_char));
    return c ? Vec3((*c)[0], (*c)[1], (*c)[2]) : fallback;
}

Quat ParseQuaternion(std::string_view vector_string, Quat fallback, char split_char) {
    const auto c = parse_components<4>(split(vector_string, split_char));
    // The constructor takes w first, while the text has it last.
    return c ? Quat((*c)[3], (*c)[0], (*c)[1], (*c)[2]) : fallback;
}

Color ParseColor(std::string_view color_string, Color fallback, char split_char) {
    auto pieces = split(color_string, split_char);
    // Three components get full alpha, and those after the fourth are dropped before parsing, so
    // unlike in the other parsers, extra ones do no harm.
    if (pieces.size() == 3) pieces.push_back("1");
    if (pieces.size() > 4) pieces.resize(4);
    const auto c = parse_components<4>(pieces);
    if (!c) return fallback;
    const auto part = [&](std::size_t i) { return std::clamp((*c)[i], 0.0f, 1.0f); };
    return {part(0), part(1), part(2), part(3)};
}

Vec2Int ParseVector2Int(std::string_view vector_string, Vec2Int fallback, char split_char) {
    const auto c = parse_components<2>(split(vector_string, split_char));
    if (!c) return fallback;
    // In the default rounding mode 2.5 becomes 2 and 3.5 becomes 4. If either number does not fit
    // an int, the whole fallback is returned.
    const auto x = engine::ToInteger<int>(std::nearbyint((*c)[0]));
    const auto y = engine::ToInteger<int>(std::nearbyint((*c)[1]));
    return x && y ? Vec2Int(*x, *y) : fallback;
}

}  // namespace UtilsMath
