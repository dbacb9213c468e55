/*
 * Tests points, segments and circles against a rectangle in x and z, and finds the nearest point
 * of its border. Min must hold the smaller coordinates, or Inside finds nothing. The segment test
 * goes from cheap to dear: ends inside, both ends beyond one side, and only then the crossings
 * with the four border lines.
 */
#include "core/math/bound_box_2d.h"

#include <array>
#include <cmath>
#include <limits>

#include "core/math/utils_math.h"

namespace {

/// Whether a line from `a` to `b` steps over `border`.
bool steps_over(float a, float b, float border) {
    // A value on the border counts as below it, so a line that ends there from above steps over,
    // and one from below doesn't.
    return (a <= border) != (b <= border);
}

}  // namespace

float BoundBox2D::Square() const {
    // The area; swapped corners give the same number.
    return std::abs((Max.x - Min.x) * (Max.z - Min.z));
}

bool BoundBox2D::Inside(Vec3 point) const {
    return Min.x < point.x && point.x < Max.x && Min.z < point.z && point.z < Max.z;
}

bool BoundBox2D::Cross(Vec3 start, Vec3 end) const {
    if (Inside(start) || Inside(end)) return true;
    if ((start.x < Min.x && end.x < Min.x) || (start.x > Max.x && end.x > Max.x)) return false;
    if ((start.z < Min.z && end.z < Min.z) || (start.z > Max.z && end.z > Max.z)) return false;

    const float dx = end.x - start.x;
    const float dz = end.z - start.z;
    // Straight lines along an axis are settled first, since the functions below divide by dx and
    // dz.
    if (dx == 0) return steps_over(start.z, end.z, Max.z) || steps_over(start.z, end.z, Min.z);
    if (dz == 0) return steps_over(start.x, end.x, Max.x) || steps_over(start.x, end.x, Min.x);
    // Where the segment's line has the given z. From (0, 0) to (4, 2) in x and z, z = 1 gives x =
    // 0 + 4 * 1 / 2 = 2.
    const auto x_at = [&](float z) { return start.x + dx * (z - start.z) / dz; };
    const auto z_at = [&](float x) { return start.z + dz * (x - start.x) / dx; };
    const auto within = [](float value, float min, float max) { return min < value && value < max; };
    return within(x_at(Max.z), Min.x, Max.x) || within(x_at(Min.z), Min.x, Max.x) ||
           within(z_at(Max.x), Min.z, Max.z) || within(z_at(Min.x), Min.z, Max.z);
}

// Compares squares, which saves the root, and touching counts. For a corner at (0, 0), a centre at
// (-3, -4) and radius 5, 9 + 16 <= 25 is true.
bool BoundBox2D::Cross(Vec3 center, float radius) const {
    const float x = center.x < Min.x ? Min.x : Max.x;
    const float z = center.z < Min.z ? Min.z : Max.z;
    return UtilsMath::Sqr(center.x - x) + UtilsMath::Sqr(center.z - z) <= UtilsMath::Sqr(radius);
}

Vec3 BoundBox2D::Nearest(Vec3 point) const {
    const Vec3 far_left{Min.x, 0, Max.z};
    const Vec3 near_right{Max.x, 0, Min.z};
    const std::array<std::array<Vec3, 2>, 4> edges{
        {{Min, far_left}, {Min, near_right}, {Max, near_right}, {Max, far_left}}};
    Vec3 nearest{0};
    float shortest = std::numeric_limits<float>::infinity();
    for (const auto& [start, end] : edges) {
        Vec3 candidate;
        const float distance = UtilsMath::GetSegmentSqrDistance(start, end, point, candidate);
        // On a tie the earlier edge wins: a point in the middle of a square on the ground gets the
        // edge at Min.x.
        if (distance >= shortest) continue;
        shortest = distance;
        nearest = candidate;
    }
    return nearest;
}
