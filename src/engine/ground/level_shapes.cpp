/*
 * Collects the colliders that the ground is made from and turns them into points and triangles in
 * world space. LevelShapes picks the colliders and settles their kind of ground, while shape_of
 * builds the geometry. Boxes, spheres and capsules become closed hulls to be filled, meshes stay
 * mere surfaces.
 */
#include "engine/ground/level_shapes.h"

#include <cmath>
#include <numbers>

#include "engine/ground/ground.h"
#include "engine/physics/collider.h"
#include "engine/scene/scene.h"

namespace engine {
namespace {

// The three bits of i choose the side along x, y and z: corner 5 is at +x, -y, +z. The triangle
// list relies on this numbering; 2, 3, 7, 6 is the top.
void add_box(const BoxCollider& box, GroundShape& shape) {
    const Mat4& world = box.Object().WorldMatrix();
    for (int i = 0; i < 8; ++i) {
        const Vec3 side(i & 1 ? 0.5f : -0.5f, i & 2 ? 0.5f : -0.5f, i & 4 ? 0.5f : -0.5f);
        shape.points.push_back(Vec3(world * Vec4(box.Center() + box.Size() * side, 1)));
    }
    shape.triangles = {0, 1, 3, 0, 3, 2, 4, 6, 7, 4, 7, 5, 0, 4, 5, 0, 5, 1,
                       2, 3, 7, 2, 7, 6, 0, 2, 6, 0, 6, 4, 1, 5, 7, 1, 7, 3};
}

/// Rings from pole to pole; the upper and lower half stand `reach` away from the centre along `up`.
void add_round(Vec3 center, Vec3 up, float reach, float radius, GroundShape& shape) {
    constexpr int kRings = 6, kSides = 10;
    // Any axis across `up` will do, but the cross product vanishes for parallel vectors, so a
    // nearly upright shape uses another helper.
    const Vec3 side = glm::normalize(std::abs(up.y) < 0.9f ? glm::cross(up, kUp) : glm::cross(up, kForward));
    const Vec3 other = glm::cross(up, side);
    for (int ring = 0; ring < kRings; ++ring) {
        // Runs from -90° to 90° in steps of 36°. Rings 0 to 2 form the lower half and 3 to 5 the
        // upper; the strip between 2 and 3 becomes the side of a capsule.
        const float tilt = std::numbers::pi_v<float> * (static_cast<float>(ring) / (kRings - 1) - 0.5f);
        const Vec3 middle = center + up * (std::sin(tilt) * radius + (ring < kRings / 2 ? -reach : reach));
        for (int i = 0; i < kSides; ++i) {
            const float turn = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kSides;
            shape.points.push_back(middle + (side * std::cos(turn) + other * std::sin(turn)) *
                                                (std::cos(tilt) * radius));
            if (ring == 0) continue;
            // The remainder closes the ring: after side 9 comes side 0. Each quad joins this ring
            // to the one below, which ring 0 lacks.
            const int here = ring * kSides + i, next = ring * kSides + (i + 1) % kSides;
            const int quad[] = {here - kSides, next - kSides, next, here - kSides, next, here};
            shape.triangles.insert(shape.triangles.end(), std::begin(quad), std::end(quad));
        }
    }
}

// A collider of another type yields no points, and BuildGroundTiles passes over such shapes.
GroundShape shape_of(const Collider& collider) {
    GroundShape shape;
    shape.solid = true;
    const SceneObject& object = collider.Object();
    if (const auto* box = dynamic_cast<const BoxCollider*>(&collider)) {
        add_box(*box, shape);
    } else if (const auto* sphere = dynamic_cast<const SphereCollider*>(&collider)) {
        add_round(object.ToWorld(sphere->Center()), kUp, 0, sphere->WorldRadius(), shape);
    } else if (const auto* capsule = dynamic_cast<const CapsuleCollider*>(&collider)) {
        add_round(object.ToWorld(capsule->Center()), object.Up(), capsule->WorldReach(),
                  capsule->WorldRadius(), shape);
    } else if (const auto* mesh = dynamic_cast<const MeshCollider*>(&collider)) {
        // A mesh may be open or hollow, so it is not filled, and just its triangles that face up
        // can give ground.
        shape.solid = false;
        for (const Vec3& point : mesh->Points()) shape.points.push_back(object.ToWorld(point));
        shape.triangles.assign(mesh->Indices().begin(), mesh->Indices().end());
    }
    return shape;
}

}  // namespace

std::vector<GroundShape> LevelShapes(LayerMask layers, LayerMask floor_layers) {
    std::vector<GroundShape> shapes;
    for (const Collider* collider : Scene::FindAll<Collider>()) {
        const SceneObject& object = collider->Object();
        if (!layers.Has(object.Layer()) || !collider->IsActive() || collider->AttachedBody()) continue;
        if (collider->IsTrigger() || collider->IsQueryOnly()) continue;
        shapes.push_back(shape_of(*collider));
        // The layer speaks first and a GroundArea has the last word, so it can make ground even
        // outside of the floor layers.
        if (!floor_layers.Has(object.Layer())) shapes.back().kind = static_cast<int>(GroundKind::NotWalkable);
        if (const auto* area = object.Find<GroundArea>()) shapes.back().kind = static_cast<int>(area->Kind());
    }
    return shapes;
}

}  // namespace engine
