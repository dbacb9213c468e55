#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/math.h"

/// The raw matter of models: closed surfaces around the origin. Edges look rounded because each is a narrow
/// strip whose normals lead from one face to the next; that costs few triangles.
namespace engine {

struct SolidVertex {
    Vec3 position, normal;
    float shade = 1;  // darkens the colour, as between stones
};

struct Solid {
    std::vector<SolidVertex> vertices;
    std::vector<std::uint32_t> indices;  // clockwise seen from outside
};

/// The same numbers on every machine.
class ShapeRandom {
public:
    explicit ShapeRandom(std::uint32_t seed) : state(seed) {}
    float Next();  // from -1 to 1

private:
    std::uint32_t state;
};

/// `taper` scales the upper end.
Solid MakeBox(Vec3 size, float bevel, Vec2 taper);

/// Turns a line of points (radius, height) about y, from the lowest to the highest. Open ends are closed.
Solid MakeLathe(std::span<const Vec2> profile, int sides, float bevel);

/// A squareness of 2 is an ellipsoid; the higher, the more it fills its box.
Solid MakeSphere(Vec3 size, float squareness, int sides);

struct TubeRing {
    Vec3 center{0};
    Vec2 size{0};  // width along x, and across
};

enum class TubeEnd { Flat, Round };

/// A skin over rings that stand across the way through their centres, with `steps` smooth steps from ring
/// to ring.
Solid MakeTube(std::span<const TubeRing> rings, float squareness, int sides, int steps, TubeEnd end);

/// An outline of points (x, y), extruded along z.
Solid MakePrism(std::span<const Vec2> outline, float depth, float bevel);

/// Stones, planks or tiles that cover a rectangle and face forward.
struct Courses {
    Vec2 size{1};
    Vec2 piece{0.5f, 0.25f};  // mean length, height of a course
    float gap = 0.02f;
    float depth = 0.03f;  // how far pieces stand out of their joints
    float uneven = 0;     // how much the depth differs
    float irregular = 0;  // how much the lengths differ, up to 1
    float lap = 0;        // how much further the lower edge stands out, as tiles on a roof do
    float vary = 0;       // how much the lightness differs
    float joint = 0.35f;  // lightness of the joints
};
Solid MakeCourses(const Courses& courses, ShapeRandom& random);

/// Every triangle gets a face of its own.
void MakeFlat(Solid& shape);

}  // namespace engine
