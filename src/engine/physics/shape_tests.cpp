/*
 * Answers overlap, gap, ray and sweep questions for one pair of shapes with Bullet's narrow-phase
 * tools, without a collision world. Overlap and SweepHit share overlap_deeper_than, which tests a
 * convex shape directly and a mesh triangle by triangle, each with its own tolerance. Rays and
 * sweeps collect their nearest hit in small callbacks, which turn normals into world space.
 * Fractions are parts of the given way, from 0 at its start to 1 at its end.
 */
#include "engine/physics/shape_tests.h"

#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpaPenetrationDepthSolver.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkPairDetector.h>
#include <BulletCollision/NarrowPhaseCollision/btPointCollector.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <LinearMath/btAabbUtil2.h>

namespace engine {
namespace {

/// Shapes that only touch don't overlap.
constexpr float kTouching = 1e-4f;
/// Whoever leans on a wall stands a little in it. His sweeps must find that wall all the same.
constexpr float kLeaning = 0.01f;

/// Bullet's tests want an object to name in their answers.
btCollisionObject& no_object() {
    // One shared object is enough, as the hits given to callers don't name it.
    static btCollisionObject nobody;
    return nobody;
}

// True when the shapes are more than `depth` into each other. Two spheres of radius 0.5 whose
// centres are 0.995 apart overlap at a depth of 0.0001 (0.995 < 0.9999), but not at 0.01 (0.995 >
// 0.99). Cores that meet count as overlapping whatever the depth.
bool convex_overlap(const btConvexShape& a, const btTransform& place_a, const btConvexShape& b,
                    const btTransform& place_b, float depth) {
    btGjkEpaSolver2::sResults result;
    // GJK needs a direction to start in, and shapes with the same origin give none, hence the x
    // axis.
    const btVector3 guess = place_b.getOrigin() - place_a.getOrigin();
    // The distance is that of the cores; a sphere's core is a point, its radius is all margin.
    if (!btGjkEpaSolver2::Distance(&a, place_a, &b, place_b, guess.fuzzyZero() ? btVector3(1, 0, 0) : guess,
                                   result))
        return true;
    return result.distance < a.getMarginNonVirtual() + b.getMarginNonVirtual() - depth;
}

struct AnyTriangle final : btTriangleCallback {
    const btConvexShape& shape;
    const btTransform& place;
    const btTransform& mesh_place;
    float depth;
    bool found = false;

    AnyTriangle(const btConvexShape& s, const btTransform& p, const btTransform& m, float d)
        : shape(s), place(p), mesh_place(m), depth(d) {}
    void processTriangle(btVector3* corners, int, int) override {
        if (found) return;
        btTriangleShape triangle(corners[0], corners[1], corners[2]);
        // Triangles would otherwise get Bullet's default margin, and the mesh would be thicker
        // than it is drawn.
        triangle.setMargin(0);
        found = convex_overlap(shape, place, triangle, mesh_place, depth);
    }
};

struct NearestOnRay final : btCollisionWorld::RayResultCallback {
    btVector3 normal;
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool in_world_space) override {
        // The triangles of a mesh come in no order of distance, so a later hit counts just when it
        // is nearer.
        if (result.m_hitFraction >= m_closestHitFraction) return m_closestHitFraction;
        m_collisionObject = result.m_collisionObject;
        m_closestHitFraction = result.m_hitFraction;
        normal = in_world_space ? result.m_hitNormalLocal : place.getBasis() * result.m_hitNormalLocal;
        return m_closestHitFraction;
    }
    const btTransform& place;
    explicit NearestOnRay(const btTransform& shape_place) : place(shape_place) {
        m_flags |= btTriangleRaycastCallback::kF_FilterBackfaces;  // seen from inside, a mesh is not there
    }
};

struct NearestOnSweep final : btCollisionWorld::ConvexResultCallback {
    btVector3 point, normal;
    const btTransform& place;
    explicit NearestOnSweep(const btTransform& shape_place) : place(shape_place) {}
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool in_world_space) override {
        m_closestHitFraction = result.m_hitFraction;
        normal = in_world_space ? result.m_hitNormalLocal : place.getBasis() * result.m_hitNormalLocal;
        // Despite its name, Bullet gives this point in world space, so unlike the normal it is
        // never turned.
        point = result.m_hitPointLocal;
        return m_closestHitFraction;
    }
};

bool overlap_deeper_than(float depth, const btConvexShape& a, const btTransform& place_a,
                         const btCollisionShape& b, const btTransform& place_b) {
    if (b.isConvex()) return convex_overlap(a, place_a, static_cast<const btConvexShape&>(b), place_b, depth);
    btVector3 low, high;
    // Triangles are stored in the mesh's own space, so the bounds that select them must be in that
    // space too.
    a.getAabb(place_b.inverse() * place_a, low, high);
    AnyTriangle any(a, place_a, place_b, depth);
    static_cast<const btConcaveShape&>(b).processAllTriangles(&any, low, high);
    return any.found;
}

}  // namespace

bool Overlap(const btConvexShape& a, const btTransform& place_a, const btCollisionShape& b,
             const btTransform& place_b) {
    return overlap_deeper_than(kTouching, a, place_a, b, place_b);
}

std::optional<ShapeGap> GapBetween(const btConvexShape& a, const btTransform& place_a, const btConvexShape& b,
                                   const btTransform& place_b) {
    btVoronoiSimplexSolver simplex;
    btGjkEpaPenetrationDepthSolver depth;
    btGjkPairDetector::ClosestPointInput places;
    places.m_transformA = place_a;
    places.m_transformB = place_b;
    btPointCollector closest;
    // The penetration solver takes over when the shapes overlap. It is what makes the distance
    // negative there instead of leaving the depth unknown.
    btGjkPairDetector(&a, &b, &simplex, &depth).getClosestPoints(places, closest, nullptr);
    if (!closest.m_hasResult) return {};
    return ShapeGap{closest.m_normalOnBInWorld, closest.m_distance};
}

std::optional<ShapeHit> RayHit(const btVector3& from, const btVector3& to, const btCollisionShape& shape,
                               const btTransform& place) {
    if (shape.getShapeType() == BOX_SHAPE_PROXYTYPE) {
        const btVector3 half = static_cast<const btBoxShape&>(shape).getHalfExtentsWithMargin();
        const btTransform to_box = place.inverse();
        ShapeHit hit;
        hit.normal.setZero();
        // The fraction goes in as the limit, 1, and comes out as the point of entry. The normal
        // comes out pointing into the box, hence the minus below. With a half width of 1, a ray
        // from x = -3 to x = 1 enters at 0.5 with normal +x, which becomes -x at the point x = -1.
        if (!btRayAabb(to_box * from, to_box * to, -half, half, hit.fraction, hit.normal)) return {};
        if (hit.normal.isZero()) return {};  // it starts inside
        hit.normal = place.getBasis() * -hit.normal;
        hit.point = from.lerp(to, hit.fraction);
        return hit;
    }
    NearestOnRay nearest(place);
    btCollisionWorld::rayTestSingle(btTransform(btMatrix3x3::getIdentity(), from),
                                    btTransform(btMatrix3x3::getIdentity(), to), &no_object(), &shape, place,
                                    nearest);
    if (!nearest.hasHit()) return {};
    return ShapeHit{from.lerp(to, nearest.m_closestHitFraction), nearest.normal.normalized(),
                    nearest.m_closestHitFraction};
}

std::optional<ShapeHit> SweepHit(const btConvexShape& swept, const btTransform& from, const btVector3& way,
                                 const btCollisionShape& shape, const btTransform& place) {
    // Asked first: a sweep that begins deep inside of a shape is very slow.
    if (overlap_deeper_than(kLeaning, swept, from, shape, place)) return {};
    NearestOnSweep nearest(place);
    btCollisionWorld::objectQuerySingle(&swept, from, btTransform(from.getBasis(), from.getOrigin() + way),
                                        &no_object(), &shape, place, nearest, 0);
    if (!nearest.hasHit()) return {};
    // Whoever already touches a wall may slide along it or leave it: such a hit at fraction 0 is
    // dropped. For a way of 2 the bound is -0.02, so a dot product of -0.01 only brushes, while
    // -2, straight into the wall, is kept as a hit.
    const bool only_brushes = nearest.normal.dot(way) > -0.01f * way.length();
    if (nearest.m_closestHitFraction <= 0 && only_brushes) return {};
    return ShapeHit{nearest.point, nearest.normal, nearest.m_closestHitFraction};
}

}  // namespace engine
