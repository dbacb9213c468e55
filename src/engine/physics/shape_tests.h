#pragma once

#include <optional>

#include <btBulletCollisionCommon.h>

/// Whether and where shapes meet, one pair at a time. At most one of a pair is made of triangles.
namespace engine {

struct ShapeHit {
    btVector3 point, normal;
    float fraction = 1;  // of the way
};

bool Overlap(const btConvexShape& a, const btTransform& place_a, const btCollisionShape& b,
             const btTransform& place_b);
/// From `b` to `a`, of length 1, and the room between them; less than none while they overlap.
struct ShapeGap {
    btVector3 normal;
    float width = 0;
};
std::optional<ShapeGap> GapBetween(const btConvexShape& a, const btTransform& place_a, const btConvexShape& b,
                                   const btTransform& place_b);
/// Both are empty when the shape contains the start.
std::optional<ShapeHit> RayHit(const btVector3& from, const btVector3& to, const btCollisionShape& shape,
                               const btTransform& place);
std::optional<ShapeHit> SweepHit(const btConvexShape& swept, const btTransform& from, const btVector3& way,
                                 const btCollisionShape& shape, const btTransform& place);

}  // namespace engine
