/*
 * Answers rays, sweeps and overlaps, and passes settings and steps on to the one PhysicsWorld. A
 * query asks the world for the colliders near its box, drops those of other layers and runs the
 * exact shape test on the rest. Rays and sweeps collect their hits in one shared list, sort it and
 * copy the answer out; overlaps write straight into the caller's buffer.
 */
#include "engine/physics/physics.h"

#include <algorithm>

#include "engine/physics/shape_tests.h"
#include "engine/physics/world.h"

namespace engine::Physics {
namespace {

/// An upright capsule and the place that leads its caps to where they belong.
struct Capsule {
    btCapsuleShape shape;
    btTransform place;

    // Bullet's height runs between the cap centres: caps at (0, 0, 0) and (0, 2, 0) give height 2
    // around (0, 1, 0).
    Capsule(Vec3 cap1, Vec3 cap2, float radius) : shape(radius, glm::distance(cap1, cap2)) {
        const Vec3 along = cap2 - cap1;
        // The capsule stands along y: forward of the look rotation, turned up.
        const Quat turn = LookRotation(along) * FromEuler({90, 0, 0});
        place = ToBullet((cap1 + cap2) * 0.5f, turn);
    }
};

// Shared by all rays and sweeps: each overwrites the last one's hits, so results leave it as
// copies.
std::vector<Hit> hits;

/// Fills the list with all hits along the way, nearest first.
void find_hits(const btVector3& low, const btVector3& high, Vec3 direction, float length, LayerMask layers,
               auto test) {
    // Comes before the early return, or nearest_hit would give the hits of an earlier query.
    hits.clear();
    const float size = glm::length(direction);
    // Written with ! so that NaN ends here too.
    if (!(length > 0) || !(size > 0)) return;
    // The whole way, whatever the length of the direction: (0, 0, 2) with length 10 gives (0, 0,
    // 10), and a fraction of 0.25 then means 2.5 travelled.
    const btVector3 way = ToBullet(direction * (length / size));
    for (const ColliderPart* part : PhysicsWorld::Get().NearWay(low, high, way)) {
        if (!layers.Has(part->layer)) continue;
        if (const std::optional<ShapeHit> hit = test(way, *part))
            hits.push_back({&part->collider, &part->collider.Object(), FromBullet(hit->point),
                            FromBullet(hit->normal), hit->fraction * length});
    }
    // Hits at the same distance come in no fixed order.
    std::sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) { return a.distance < b.distance; });
}

std::optional<Hit> nearest_hit() {
    return hits.empty() ? std::nullopt : std::optional(hits.front());
}

void find_on_ray(Vec3 from, Vec3 direction, float length, LayerMask layers) {
    const btVector3 start = ToBullet(from);
    // A ray has no width, so its box is a single point.
    find_hits(start, start, direction, length, layers, [&](const btVector3& way, const ColliderPart& part) {
        return RayHit(start, start + way, *part.shape, part.place);
    });
}

std::span<Collider*> find_overlaps(const btConvexShape& shape, const btTransform& place,
                                   std::span<Collider*> buffer, LayerMask layers,
                                   Triggers triggers = Triggers::Skipped) {
    btVector3 low, high;
    shape.getAabb(place, low, high);
    std::size_t count = 0;
    for (ColliderPart* part : PhysicsWorld::Get().NearInOrder(low, high, triggers == Triggers::Included)) {
        // Checked before the shapes, so a full buffer ends the search without another exact test;
        // an empty one allows none.
        if (count == buffer.size()) break;
        if (layers.Has(part->layer) && Overlap(shape, place, *part->shape, part->place))
            buffer[count++] = &part->collider;
    }
    return buffer.first(count);
}

}  // namespace

std::optional<Hit> Ray(Vec3 from, Vec3 direction, float length, LayerMask layers) {
    find_on_ray(from, direction, length, layers);
    return nearest_hit();
}

std::span<Hit> RayAll(Vec3 from, Vec3 direction, float length, std::span<Hit> buffer, LayerMask layers) {
    // Collects every hit first: which ones are nearest is known only after sorting, even for a
    // small buffer.
    find_on_ray(from, direction, length, layers);
    const std::size_t count = std::min(hits.size(), buffer.size());
    std::copy_n(hits.begin(), count, buffer.begin());
    return buffer.first(count);
}

std::optional<Hit> SweepSphere(Vec3 from, float radius, Vec3 direction, float length, LayerMask layers) {
    const btSphereShape sphere(radius);
    const btTransform place = ToBullet(from, kNoRotation);
    btVector3 low, high;
    sphere.getAabb(place, low, high);
    find_hits(low, high, direction, length, layers, [&](const btVector3& way, const ColliderPart& part) {
        return SweepHit(sphere, place, way, *part.shape, part.place);
    });
    return nearest_hit();
}

std::span<Collider*> OverlapSphere(Vec3 center, float radius, std::span<Collider*> buffer, LayerMask layers,
                                   Triggers triggers) {
    return find_overlaps(btSphereShape(radius), ToBullet(center, kNoRotation), buffer, layers, triggers);
}

std::span<Collider*> OverlapCapsule(Vec3 cap1, Vec3 cap2, float radius, std::span<Collider*> buffer,
                                    LayerMask layers) {
    const Capsule capsule(cap1, cap2, radius);
    return find_overlaps(capsule.shape, capsule.place, buffer, layers);
}

std::span<Collider*> OverlapBox(Vec3 center, Vec3 half_size, Quat rotation, std::span<Collider*> buffer,
                                LayerMask layers) {
    btBoxShape box(ToBullet(half_size));
    box.setMargin(0);
    return find_overlaps(box, ToBullet(center, rotation), buffer, layers);
}

void SetCollides(int layer1, int layer2, bool on) {
    auto& collides = PhysicsWorld::Get().collides;
    // Both directions, as Collides reads just one: layers 2 and 5 change bit 5 of entry 2 and bit
    // 2 of entry 5. Layers have to lie between 0 and 31.
    for (const auto& [one, other] : {std::pair(layer1, layer2), std::pair(layer2, layer1)}) {
        if (on)
            collides[one] |= 1u << other;
        else
            collides[one] &= ~(1u << other);
    }
}

bool Collides(int layer1, int layer2) {
    // The shift binds tighter than &, so this picks the one bit of layer2.
    return PhysicsWorld::Get().collides[layer1] >> layer2 & 1;
}

Vec3 Gravity() {
    return PhysicsWorld::Get().gravity;
}

void SetGravity(Vec3 metres_per_second_squared) {
    PhysicsWorld::Get().gravity = metres_per_second_squared;
}

void Reset() {
    PhysicsWorld::Get().Reset();
}

void BeginStep() {
    PhysicsWorld::Get().BeginStep();
}

void Step() {
    PhysicsWorld::Get().Step();
}

void BeforeDestruction(const SceneObject& object) {
    PhysicsWorld::Get().reports.BeforeDestruction(object);
}

}  // namespace engine::Physics
