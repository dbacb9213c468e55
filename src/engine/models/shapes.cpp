/*
 * Turns sizes, profiles and outlines into vertices with normals and the triangles between them.
 * Lathes, spheres and tubes become a row of LoftRing that loft_rings covers with a skin, while
 * boxes, prisms and courses place their points themselves. Where an edge should show, a point is
 * doubled, and Follows tells which neighbour gives each of the two its normal. add_triangle drops
 * whatever has collapsed, so poles, bevels of 0 and doubled rings need no case of their own.
 * Corners are ordered so that the cross product of a triangle's first two edges points outward,
 * which MakeFlat relies on.
 */
#include "engine/models/shapes.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include <glm/geometric.hpp>

namespace engine {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;
// 0.8 is a turn of about 37 degrees: gentler bends stay one smooth point, sharper ones are cut in
// two.
constexpr float kCorner = 0.8f;  // cosine of the turn from which on a bend counts as an edge
constexpr float kTiny = 1e-6f;

/// Which neighbours a point takes its normal from. An edge has two points, one for each of its faces.
enum class Follows { Both, Before, After };

// A vector too short to have a direction gives zero rather than a division by almost nothing, so
// callers can add the result up without a check.
Vec3 direction(Vec3 v) {
    const float length = glm::length(v);
    return length > kTiny ? v / length : Vec3(0);
}

Vec2 direction(Vec2 v) {
    const float length = glm::length(v);
    return length > kTiny ? v / length : Vec2(0);
}

// Positions are compared exactly, so points meant to coincide must be computed alike. Of a quad
// that touches a pole, one triangle is dropped here and the other stays.
void add_triangle(Solid& shape, std::uint32_t a, std::uint32_t b, std::uint32_t c) {
    const Vec3 pa = shape.vertices[a].position, pb = shape.vertices[b].position,
               pc = shape.vertices[c].position;
    if (pa == pb || pb == pc || pc == pa) return;
    shape.indices.insert(shape.indices.end(), {a, b, c});
}

// The corners go around the face in order; the cut runs from a to c.
void add_quad(Solid& shape, std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    add_triangle(shape, a, b, c);
    add_triangle(shape, a, c, d);
}

struct LinePoint {
    Vec2 point;
    Follows follows = Follows::Both;
};

/// Cuts every corner of a line by up to `bevel`.
std::vector<LinePoint> cut_corners(std::span<const Vec2> line, bool closed, float bevel) {
    std::vector<LinePoint> result;
    const std::size_t count = line.size();
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 point = line[i];
        if (!closed && (i == 0 || i + 1 == count)) {
            result.push_back({point});
            continue;
        }
        const Vec2 to_before = line[(i + count - 1) % count] - point,
                   to_after = line[(i + 1) % count] - point;
        if (glm::dot(-direction(to_before), direction(to_after)) > kCorner) {
            result.push_back({point});
            continue;
        }
        // At most 45% of either side is taken, so the cuts from both its ends can't meet: a side
        // of length 1 with a bevel of 0.6 is cut at 0.45 and 0.55.
        const float cut = std::min({bevel, glm::length(to_before) * 0.45f, glm::length(to_after) * 0.45f});
        result.push_back({point + direction(to_before) * cut, Follows::Before});
        result.push_back({point + direction(to_after) * cut, Follows::After});
    }
    return result;
}

struct LoftRing {
    Vec3 center, u, v;  // half axes
    Follows follows = Follows::Both;
};

/// A point of the unit circle, pushed toward its square.
Vec2 circle_point(float turn, float squareness) {
    const float c = std::cos(turn * 2 * kPi), s = std::sin(turn * 2 * kPi);
    if (squareness == 2) return {c, s};
    const float exponent = 2 / squareness;
    return {std::copysign(std::pow(std::abs(c), exponent), c),
            std::copysign(std::pow(std::abs(s), exponent), s)};
}

/// Joins rings that follow one another upward (v, up and u are turned as z, y and x are).
Solid loft_rings(std::span<const LoftRing> rings, float squareness, int sides) {
    Solid shape;
    const int count = static_cast<int>(rings.size());
    const auto at = [&](int ring, int side) -> Vec3 {
        const LoftRing& r = rings[static_cast<std::size_t>(ring)];
        // Half a step off the axes, so that few sides still look symmetrical and stand on a flat edge.
        const Vec2 p =
            circle_point((static_cast<float>(side) + 0.5f) / static_cast<float>(sides), squareness);
        return r.center + r.u * p.x + r.v * p.y;
    };
    // A pole is a ring whose opposite points coincide exactly. It has no way around it, so that is
    // borrowed from the neighbouring ring.
    const auto is_pole = [&](int ring) { return at(ring, 0) == at(ring, sides / 2); };
    for (int i = 0; i < count; ++i) {
        const Follows follows = rings[static_cast<std::size_t>(i)].follows;
        const int around_ring = !is_pole(i) ? i : i == 0 ? 1 : i - 1;
        for (int k = 0; k < sides; ++k) {
            const Vec3 here = at(i, k);
            Vec3 along{0};
            // A ring that follows only one neighbour leaves the other out here, which keeps its
            // normal from blending across the edge. The first ring has nothing before it and the
            // last nothing after it.
            if (i > 0 && follows != Follows::After) along += direction(here - at(i - 1, k));
            if (i + 1 < count && follows != Follows::Before) along += direction(at(i + 1, k) - here);
            const Vec3 around = at(around_ring, k + 1) - at(around_ring, k - 1);
            Vec3 normal = direction(glm::cross(along, around));
            // All points of such a pole share one normal along the axis. A pole that follows one
            // side skips this and keeps a normal for each side, as the tip of a cone needs.
            if (is_pole(i) && follows == Follows::Both) {  // the top of a dome
                const LoftRing& r = rings[static_cast<std::size_t>(around_ring)];
                normal = direction(glm::cross(r.v, r.u)) * (i == 0 ? -1.0f : 1.0f);
            }
            shape.vertices.push_back({here, normal});
        }
    }
    const auto index = [&](int ring, int side) {
        // The last side joins the first again, so k + 1 may reach `sides`.
        return static_cast<std::uint32_t>(ring * sides + side % sides);
    };
    for (int i = 0; i + 1 < count; ++i)
        for (int k = 0; k < sides; ++k)
            add_quad(shape, index(i, k), index(i + 1, k), index(i + 1, k + 1), index(i, k + 1));
    return shape;
}

/// Cuts ears off a polygon that runs clockwise.
std::vector<std::uint32_t> triangulate(const std::vector<Vec2>& points) {
    std::vector<std::uint32_t> rest(points.size()), triangles;
    for (std::uint32_t i = 0; i < rest.size(); ++i) rest[i] = i;
    // Positive where the way turns left. In a clockwise polygon that is a corner pointing inward,
    // which can't be an ear.
    const auto bend = [&](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        const Vec2 ab = points[b] - points[a], bc = points[c] - points[b];
        return ab.x * bc.y - ab.y * bc.x;
    };
    while (rest.size() > 2) {
        const std::size_t count = rest.size();
        std::size_t ear = 0;  // an outline that crosses itself has none: then any corner will do
        for (std::size_t i = 0; i < count; ++i) {
            const auto a = rest[(i + count - 1) % count], b = rest[i], c = rest[(i + 1) % count];
            const float turn = bend(a, b, c);
            if (turn > 0) continue;
            // A corner on a straight line can always go, whatever else lies on that line.
            const bool blocked = turn < 0 && std::ranges::any_of(rest, [&](std::uint32_t p) {
                                     return p != a && p != b && p != c && bend(a, b, p) <= 0 &&
                                            bend(b, c, p) <= 0 && bend(c, a, p) <= 0;
                                 });
            if (blocked) continue;
            ear = i;
            break;
        }
        triangles.insert(triangles.end(),
                         {rest[(ear + count - 1) % count], rest[ear], rest[(ear + 1) % count]});
        rest.erase(rest.begin() + static_cast<std::ptrdiff_t>(ear));
    }
    return triangles;
}

/// Leads from b to c through a row of values and never beyond them.
float smooth_step(float a, float b, float c, float d, float t) {
    const auto slope = [](float before, float after) {
        return before * after > 0 ? 2 * before * after / (before + after) : 0;
    };
    const float way = c - b;
    const float start = a == b ? way : slope(b - a, way), end = c == d ? way : slope(way, d - c);
    return b + t * (start + t * (3 * way - 2 * start - end + t * (start + end - 2 * way)));
}

Vec2 left_of(Vec2 v) {
    return {-v.y, v.x};
}

/// The same way with so many rings for each of the given ones.
std::vector<TubeRing> smoothed(std::span<const TubeRing> rings, int steps) {
    const int count = static_cast<int>(rings.size());
    const auto ring_at = [&](int i) -> const TubeRing& { return rings[static_cast<std::size_t>(i)]; };
    std::vector<TubeRing> way;
    for (int i = 0; i + 1 < count; ++i)
        for (int step = 0; step < steps; ++step) {
            const float t = static_cast<float>(step) / static_cast<float>(steps);
            // At the ends the outermost ring stands in for the missing neighbour, and smooth_step
            // recognises this by the equal values.
            const TubeRing &a = ring_at(std::max(i - 1, 0)), &b = ring_at(i), &c = ring_at(i + 1),
                           &d = ring_at(std::min(i + 2, count - 1));
            TubeRing& ring = way.emplace_back();
            for (int axis = 0; axis < 3; ++axis)
                ring.center[axis] =
                    smooth_step(a.center[axis], b.center[axis], c.center[axis], d.center[axis], t);
            for (int axis = 0; axis < 2; ++axis)
                ring.size[axis] = smooth_step(a.size[axis], b.size[axis], c.size[axis], d.size[axis], t);
        }
    // `t` stays below 1, so the last ring is never reached by the steps and has to be added.
    way.push_back(ring_at(count - 1));
    return way;
}

/// Each stands across the way.
std::vector<LoftRing> rings_along(std::span<const TubeRing> way) {
    std::vector<LoftRing> loft;
    Vec3 u{0};  // each ring takes it over from the last, so that the skin doesn't twist in bends
    for (std::size_t i = 0; i < way.size(); ++i) {
        const Vec3 before = way[i > 0 ? i - 1 : 0].center,
                   after = way[std::min(i + 1, way.size() - 1)].center;
        // Inside the way this is the line from the previous centre to the next, so at a bend the
        // ring stands midway between both directions.
        const Vec3 axis = direction(after - before);
        // Any start will do that isn't nearly parallel to the way, because the next line removes
        // the part along it and something must be left over.
        if (i == 0) u = std::abs(axis.x) < 0.9f ? kRight : kForward;
        u = direction(u - axis * glm::dot(u, axis));
        // Sizes are full widths but a LoftRing holds half axes. The order of the cross product
        // gives v the turn that loft_rings expects; swapped, the skin would face inward.
        loft.push_back({way[i].center, u * way[i].size.x * 0.5f, glm::cross(u, axis) * way[i].size.y * 0.5f});
    }
    return loft;
}

/// Rings that shrink over the last one, then the pole. A tube that ends in a point needs none.
std::vector<LoftRing> cap_on(const LoftRing& last, Vec3 outward, TubeEnd end, Follows rim_follows) {
    if (glm::length(last.u) < kTiny) return {};
    if (end == TubeEnd::Flat)
        return {{last.center, last.u, last.v, rim_follows}, {last.center, Vec3(0), Vec3(0)}};
    std::vector<LoftRing> cap;
    const float height = std::min(glm::length(last.u), glm::length(last.v));
    // Angles in radians: the two rings keep 88% and 54% of the width, at 48% and 84% of the
    // height.
    for (const float angle : {0.5f, 1.0f}) {
        const float narrow = std::cos(angle);
        cap.push_back({last.center + outward * height * std::sin(angle), last.u * narrow, last.v * narrow});
    }
    cap.push_back({last.center + outward * height, Vec3(0), Vec3(0)});
    return cap;
}

// The sum is twice the signed area, positive for an outline that runs counterclockwise. The unit
// square (0,0) (1,0) (1,1) (0,1) gives 2 and is reversed.
std::vector<Vec2> clockwise(std::span<const Vec2> outline) {
    std::vector<Vec2> line(outline.begin(), outline.end());
    float area = 0;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const Vec2 a = line[i], b = line[(i + 1) % line.size()];
        area += a.x * b.y - a.y * b.x;
    }
    if (area > 0) std::ranges::reverse(line);
    return line;
}

/// What a bevelled prism needs of its outline, point by point.
struct PrismRim {
    std::vector<Vec2> face;     // moved inward by the bevel
    std::vector<Vec2> outward;  // normals of its sides
};

/// The outline runs clockwise, so left is outside.
PrismRim rim_of(const std::vector<LinePoint>& points, float bevel) {
    const std::size_t count = points.size();
    const auto normal_to = [&](std::size_t from, std::size_t to) {
        return left_of(direction(points[to].point - points[from].point));
    };
    PrismRim rim;
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 before = normal_to((i + count - 1) % count, i), after = normal_to(i, (i + 1) % count);
        // Moving a point by this times the bevel moves both its sides by the bevel. At a right
        // angle the normals (-1,0) and (0,1) give (-1,1). The floor of 0.4 limits how far a sharp
        // tip travels, where the divisor would approach 0.
        const Vec2 miter = (before + after) / std::max(1 + glm::dot(before, after), 0.4f);
        rim.face.push_back(points[i].point - miter * bevel);
        rim.outward.push_back(points[i].follows == Follows::Before  ? before
                              : points[i].follows == Follows::After ? after
                                                                    : direction(before + after));
    }
    // At a sharp tip the lines that moved inward have crossed: there they meet in one point.
    for (std::size_t i = 0; i < count; ++i) {
        const std::size_t next = (i + 1) % count;
        if (glm::dot(rim.face[next] - rim.face[i], points[next].point - points[i].point) < 0)
            rim.face[i] = rim.face[next] = (rim.face[i] + rim.face[next]) * 0.5f;
    }
    return rim;
}

}  // namespace

// The state moves on by a fixed odd step and its bits are then mixed. Whole numbers wrap alike
// everywhere, and the upper 24 bits fit a float exactly: divided by 2^23 they run from 0 to just
// under 2, so the result never quite reaches 1. Each call moves the state, so the order of calls
// decides who gets which number.
float ShapeRandom::Next() {
    state += 0x9e3779b9u;
    std::uint32_t x = state;
    x = (x ^ (x >> 16)) * 0x85ebca6bu;
    x = (x ^ (x >> 13)) * 0xc2b2ae35u;
    x ^= x >> 16;
    return static_cast<float>(x >> 8) / static_cast<float>(1 << 23) - 1;
}

Solid MakeBox(Vec3 size, float bevel, Vec2 taper) {
    const Vec3 half = size * 0.5f;
    // Stays below half of the smallest side, so that some of every face remains.
    bevel = std::min({bevel, half.x * 0.9f, half.y * 0.9f, half.z * 0.9f});
    Solid shape;
    // The bits of a corner's number are its sides: bit 0 for x, 1 for y, 2 for z, and a set bit
    // means the positive side.
    const auto sign = [](int corner, int axis) { return corner >> axis & 1 ? 1.0f : -1.0f; };
    // Each corner has three points, one for each of its faces.
    for (int corner = 0; corner < 8; ++corner)
        for (int face = 0; face < 3; ++face) {
            Vec3 position;
            // A point reaches the full half size only along the axis of its own face. With size 2
            // and bevel 0.1, corner 7 has (1, 0.9, 0.9) for the x face.
            for (int axis = 0; axis < 3; ++axis)
                position[axis] = sign(corner, axis) * (half[axis] - (axis == face ? 0 : bevel));
            const float up = size.y > 0 ? position.y / size.y + 0.5f : 0;
            position.x *= glm::mix(1.0f, taper.x, up);
            position.z *= glm::mix(1.0f, taper.y, up);
            shape.vertices.push_back({position, Vec3(0)});
        }
    const auto index = [](int corner, int face) { return static_cast<std::uint32_t>(corner * 3 + face); };
    const auto add = [&](std::array<std::uint32_t, 4> q, Vec3 outward) {
        const auto p = [&](int i) { return shape.vertices[q[static_cast<std::size_t>(i)]].position; };
        // Callers give the corners around the quad in either direction; a wrong one is turned
        // about here.
        if (glm::dot(glm::cross(p(1) - p(0), p(2) - p(0)), outward) < 0) std::swap(q[1], q[3]);
        add_quad(shape, q[0], q[1], q[2], q[3]);
    };
    for (int face = 0; face < 3; ++face) {
        const int a = 1 << (face + 1) % 3, b = 1 << (face + 2) % 3;
        for (const int side : {0, 1 << face}) {
            Vec3 outward{0};
            outward[face] = side ? 1.0f : -1.0f;
            add({index(side, face), index(side | a, face), index(side | a | b, face), index(side | b, face)},
                outward);
            const auto p = [&](int corner) { return shape.vertices[index(corner, face)].position; };
            // Taken from the diagonals because a taper makes the sides lean and can shrink one
            // edge to nothing.
            Vec3 normal = direction(glm::cross(p(side | a) - p(side | b), p(side | a | b) - p(side)));
            if (glm::dot(normal, outward) < 0) normal = -normal;
            for (const int corner : {side, side | a, side | b, side | a | b})
                shape.vertices[index(corner, face)].normal = normal;
        }
        // The strips along this axis join the other two faces.
        const int f = (face + 1) % 3, g = (face + 2) % 3;
        for (const int corner : {0, a, b, a | b}) {
            const int end = corner | 1 << face;
            Vec3 outward{0};
            outward[f] = sign(corner, f);
            outward[g] = sign(corner, g);
            add({index(corner, f), index(end, f), index(end, g), index(corner, g)}, outward);
        }
    }
    for (int corner = 0; corner < 8; ++corner) {
        const Vec3 outward{sign(corner, 0), sign(corner, 1), sign(corner, 2)};
        const bool odd = outward.x * outward.y * outward.z < 0;
        // Corners with an odd number of negative sides are mirror images, so their order has to be
        // exchanged to face outward.
        add_triangle(shape, index(corner, 0), index(corner, odd ? 2 : 1), index(corner, odd ? 1 : 2));
    }
    return shape;
}

Solid MakeLathe(std::span<const Vec2> profile, int sides, float bevel) {
    std::vector<Vec2> line(profile.begin(), profile.end());
    // An end away from the axis gets a point on the axis at the same height, which makes a level
    // lid. The profile must hold at least one point.
    if (line.front().x > 0) line.insert(line.begin(), {0, line.front().y});
    if (line.back().x > 0) line.push_back({0, line.back().y});
    std::vector<LoftRing> rings;
    for (const LinePoint& p : cut_corners(line, false, bevel))
        rings.push_back({{0, p.point.y, 0}, {p.point.x, 0, 0}, {0, 0, p.point.x}, p.follows});
    // A steep end is a tip, a level one the top of a dome.
    const auto steep = [](Vec2 tip, Vec2 next) {
        return std::abs(tip.y - next.y) > std::abs(tip.x - next.x) * 0.6f;
    };
    // The limit is a slope of 0.6, about 31 degrees. A cone from (0.5, 0) to (0, 1) has a steep
    // upper end and keeps a normal for each side at its tip, while a level lid shares one along
    // the axis.
    if (steep(line[0], line[1])) rings.front().follows = Follows::After;
    if (steep(line.back(), line[line.size() - 2])) rings.back().follows = Follows::Before;
    return loft_rings(rings, 2, sides);
}

Solid MakeSphere(Vec3 size, float squareness, int sides) {
    const Vec3 half = size * 0.5f;
    const int rows = std::max(3, sides / 2);
    std::vector<LoftRing> rings;
    for (int i = 0; i <= rows; ++i) {
        const float turn = (static_cast<float>(i) / static_cast<float>(rows) - 0.5f) * 0.5f;
        Vec2 p = circle_point(turn, squareness);
        // Set exactly, since the cosine of a quarter turn leaves a small remainder. A squareness
        // above 2 would enlarge it, and the ring would not be taken for a pole.
        if (i == 0 || i == rows) p = {0, i == 0 ? -1.0f : 1.0f};
        rings.push_back({{0, p.y * half.y, 0}, {p.x * half.x, 0, 0}, {0, 0, p.x * half.z}});
    }
    return loft_rings(rings, squareness, sides);
}

// Needs two rings and one step or more, because the direction of each end comes from two
// neighbouring rings.
Solid MakeTube(std::span<const TubeRing> rings, float squareness, int sides, int steps, TubeEnd end) {
    std::vector<LoftRing> loft = rings_along(smoothed(rings, steps));
    const auto out_of = [](const LoftRing& from, const LoftRing& to) {
        return direction(to.center - from.center);
    };
    auto head = cap_on(loft.front(), out_of(loft[1], loft[0]), end, Follows::Before);
    const auto tail = cap_on(loft.back(), out_of(loft[loft.size() - 2], loft.back()), end, Follows::After);
    // Done before the caps are inserted, while front and back are still the ends of the skin.
    // Round ends keep Both, so the skin runs smoothly into the dome.
    if (end == TubeEnd::Flat) {
        if (!head.empty()) loft.front().follows = Follows::After;
        if (!tail.empty()) loft.back().follows = Follows::Before;
    }
    std::ranges::reverse(head);
    loft.insert(loft.begin(), head.begin(), head.end());
    loft.insert(loft.end(), tail.begin(), tail.end());
    return loft_rings(loft, squareness, sides);
}

Solid MakePrism(std::span<const Vec2> outline, float depth, float bevel) {
    const auto points = cut_corners(clockwise(outline), true, bevel);
    const std::size_t count = points.size();
    const auto [face, outward] = rim_of(points, bevel);
    const float half = depth * 0.5f, drop = std::min(bevel, half * 0.9f);
    Solid shape;
    // Four vertices for each point: front face, front and back edge of the side, back face. Point
    // 2 owns 8 to 11. The strips between these rows are front bevel, side and back bevel.
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 here = points[i].point;
        shape.vertices.push_back({Vec3(face[i], half), kForward});
        shape.vertices.push_back({Vec3(here, half - drop), Vec3(outward[i], 0)});
        shape.vertices.push_back({Vec3(here, drop - half), Vec3(outward[i], 0)});
        shape.vertices.push_back({Vec3(face[i], -half), -kForward});
    }
    for (std::size_t i = 0; i < count; ++i) {
        const auto a = static_cast<std::uint32_t>(i * 4), b = static_cast<std::uint32_t>((i + 1) % count * 4);
        for (std::uint32_t row = 0; row < 3; ++row)
            add_quad(shape, a + row, b + row, b + row + 1, a + row + 1);
    }
    // The moved points are triangulated, not the outline, and both faces share the result; the
    // back takes the opposite order to face away.
    const auto triangles = triangulate(face);
    for (std::size_t i = 0; i < triangles.size(); i += 3) {
        const std::uint32_t a = triangles[i] * 4, b = triangles[i + 1] * 4, c = triangles[i + 2] * 4;
        add_triangle(shape, a, c, b);
        add_triangle(shape, a + 3, b + 3, c + 3);
    }
    return shape;
}

Solid MakeCourses(const Courses& courses, ShapeRandom& random) {
    Solid shape;
    const Vec2 low = courses.size * -0.5f;
    // The height is divided evenly among whole courses: 1 high with pieces of 0.3 gives 3 courses
    // of 0.33.
    const int rows = std::max(1, static_cast<int>(std::lround(courses.size.y / courses.piece.y)));
    const float height = courses.size.y / static_cast<float>(rows);
    const auto add_piece = [&](float left, float right, float bottom) {
        // Both numbers are drawn even when their factor is 0, so changing `vary` or `uneven`
        // leaves the lengths of the pieces as they were.
        const float shade = 1 + random.Next() * courses.vary;
        const float depth = courses.depth * (1 + random.Next() * courses.uneven);
        const Vec2 a{left, bottom}, b{right, bottom + height};
        // At most 30% of the width on each side, so a narrow piece keeps a front.
        const float rim = std::min(courses.gap, (right - left) * 0.3f);
        const auto first = static_cast<std::uint32_t>(shape.vertices.size());
        // Each corner gives two vertices, the dark one in the joint at depth 0 and then the raised
        // one. There is no back.
        for (int corner = 0; corner < 4; ++corner) {  // lower left, upper left, upper right, lower right
            const bool is_right = corner >= 2, is_top = corner == 1 || corner == 2;
            const Vec2 outer{is_right ? b.x : a.x, is_top ? b.y : a.y};
            const Vec2 outward{is_right ? 1.0f : -1.0f, is_top ? 1.0f : -1.0f};
            const float out = depth + (is_top ? 0 : courses.lap);
            shape.vertices.push_back({Vec3(outer, 0), direction(Vec3(outward, 1)), courses.joint * shade});
            shape.vertices.push_back(
                {Vec3(outer - outward * rim, out), direction(Vec3(outward * 0.12f, 1)), shade});
        }
        for (std::uint32_t k = 0; k < 4; ++k) {
            const std::uint32_t here = first + k * 2, next = first + (k + 1) % 4 * 2;
            add_quad(shape, here, here + 1, next + 1, next);
        }
        add_quad(shape, first + 7, first + 5, first + 3, first + 1);
    };
    for (int row = 0; row < rows; ++row) {
        const float bottom = low.y + height * static_cast<float>(row);
        const float end = low.x + courses.size.x;
        float left = low.x;
        // Odd courses begin with half a piece, so that joints don't stand above one another. A
        // width of 1 with pieces of 0.5 gives 0.5 0.5, then 0.25 0.5 0.25.
        float length = courses.piece.x * (row % 2 ? 0.5f : 1.0f);
        while (left < end) {
            float right = left + length * (1 + random.Next() * courses.irregular);
            // A rest under 35% of a piece joins this one. It also cuts off a piece that runs past
            // the end, and makes `left` meet `end` exactly so that the loop stops.
            if (end - right < courses.piece.x * 0.35f) right = end;
            add_piece(left, right, bottom);
            left = right;
            length = courses.piece.x;
        }
    }
    return shape;
}

// Shared vertices are copied for each triangle, keeping their shade, so there are as many vertices
// as indices afterwards.
void MakeFlat(Solid& shape) {
    std::vector<SolidVertex> vertices;
    for (std::size_t i = 0; i < shape.indices.size(); i += 3) {
        SolidVertex corner[3];
        for (std::size_t k = 0; k < 3; ++k) corner[k] = shape.vertices[shape.indices[i + k]];
        const Vec3 normal = direction(
            glm::cross(corner[1].position - corner[0].position, corner[2].position - corner[0].position));
        for (SolidVertex& vertex : corner) {
            vertex.normal = normal;
            vertices.push_back(vertex);
        }
    }
    shape.vertices = std::move(vertices);
    for (std::uint32_t i = 0; i < shape.indices.size(); ++i) shape.indices[i] = i;
}

}  // namespace engine
