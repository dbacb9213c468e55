/*
 * Turns the values of box, sphere, capsule and mesh colliders, with the scale of their objects,
 * into Bullet shapes and world bounds. A setter stores its values and calls shape_changed, which
 * marks the shape stale and queues a refresh with PhysicsWorld instead of rebuilding on the spot.
 * While part is null the setters only store. Bounds come from the object's present pose and need
 * no part.
 */
#include "engine/physics/collider.h"

#include <algorithm>

#include "engine/models/model.h"
#include "engine/physics/world.h"
#include "engine/templates/fields.h"

namespace engine {
namespace {

std::uint64_t made = 0;

// Absolute values, so that a mirrored object keeps a positive radius: (-2, 1, 1) gives 2.
float largest(Vec3 scale) {
    return std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
}

// The base is built before the member takes over the mesh; moving the pointer leaves the mesh
// where it is, so the base's reference holds.
struct MeshShape final : btBvhTriangleMeshShape {
    explicit MeshShape(std::unique_ptr<btTriangleMesh> mesh)
        : btBvhTriangleMeshShape(mesh.get(), true), triangles(std::move(mesh)) {}
    std::unique_ptr<btTriangleMesh> triangles;  // the shape only refers to them
};

}  // namespace

Collider::Collider() : number(++made) {}

Collider::~Collider() = default;

void Collider::SetTrigger(bool on) {
    trigger = on;
    if (part) PhysicsWorld::Get().QueueRefresh(*part);
}

void Collider::SetQueryOnly(bool on) {
    queryOnly = on;
    if (part) PhysicsWorld::Get().QueueRefresh(*part);
}

Body* Collider::AttachedBody() const {
    if (!part) return nullptr;
    // Queued changes may give the collider another body, so they are applied before the body is
    // read.
    PhysicsWorld::Get().Refresh();
    return part->body ? &part->body->body : nullptr;
}

Bounds Collider::WorldBounds() const {
    return world_bounds();
}

// Clamps to the box, not to the shape: for a sphere of radius 1 at the origin, (2, 2, 0) gives (1,
// 1, 0), which lies outside the sphere.
Vec3 Collider::ClosestPointOfBounds(Vec3 point) const {
    const Bounds bounds = world_bounds();
    return glm::clamp(point, bounds.Min(), bounds.Max());
}

void Collider::Describe(Fields& fields) {
    fields("trigger", trigger);
    fields("queryOnly", queryOnly);
}

void Collider::Enabled() {
    PhysicsWorld::Get().Add(*this);
}

void Collider::Disabled() {
    PhysicsWorld::Get().Remove(*this);
}

void Collider::shape_changed() {
    // A new part starts with a stale shape, so changes made without a part aren't lost.
    if (!part) return;
    part->shape_stale = true;
    PhysicsWorld::Get().QueueRefresh(*part);
}

void BoxCollider::SetBox(Vec3 new_center, Vec3 new_size) {
    center = new_center;
    size = new_size;
    shape_changed();
}

void BoxCollider::Describe(Fields& fields) {
    Collider::Describe(fields);
    fields("center", center);
    fields("size", size);
}

std::unique_ptr<btCollisionShape> BoxCollider::make_shape() const {
    // Bullet wants half extents, and not negative ones: size (2, 2, 2) at scale (-1, 1, 3) gives
    // (1, 1, 3).
    auto box = std::make_unique<btBoxShape>(ToBullet(glm::abs(size * Object().Scale()) * 0.5f));
    box->setMargin(0);  // otherwise queries find it with round edges
    return box;
}

Bounds BoxCollider::world_bounds() const {
    return BoundsAround(Object().WorldMatrix(), {center, size * 0.5f});
}

void SphereCollider::SetSphere(Vec3 new_center, float new_radius) {
    center = new_center;
    radius = new_radius;
    shape_changed();
}

void SphereCollider::Describe(Fields& fields) {
    Collider::Describe(fields);
    fields("center", center);
    fields("radius", radius);
}

float SphereCollider::WorldRadius() const {
    return radius * largest(Object().Scale());
}

std::unique_ptr<btCollisionShape> SphereCollider::make_shape() const {
    return std::make_unique<btSphereShape>(WorldRadius());
}

Bounds SphereCollider::world_bounds() const {
    return {Object().ToWorld(center), Vec3(WorldRadius())};
}

void CapsuleCollider::SetCapsule(Vec3 new_center, float new_radius, float new_height) {
    center = new_center;
    radius = new_radius;
    height = new_height;
    shape_changed();
}

void CapsuleCollider::Describe(Fields& fields) {
    Collider::Describe(fields);
    fields("center", center);
    fields("radius", radius);
    fields("height", height);
}

float CapsuleCollider::WorldRadius() const {
    const Vec3 scale = Object().Scale();
    // Scale along y only changes the capsule's length, so it is left out.
    return radius * largest({scale.x, 0, scale.z});
}

// Half the height less one cap: height 2 and radius 0.5 give 0.5. Where the radius exceeds half
// the height the reach is 0, and a sphere remains.
float CapsuleCollider::WorldReach() const {
    return std::max(0.0f, height * std::abs(Object().Scale().y) / 2 - WorldRadius());
}

std::unique_ptr<btCollisionShape> CapsuleCollider::make_shape() const {
    return std::make_unique<btCapsuleShape>(WorldRadius(), 2 * WorldReach());
}

Bounds CapsuleCollider::world_bounds() const {
    // Reach along each axis plus the radius all round: reach 0.5 and radius 0.5 give (0.5, 1, 0.5)
    // upright and (1, 0.5, 0.5) lying along x.
    return {Object().ToWorld(center), glm::abs(Object().Up()) * WorldReach() + WorldRadius()};
}

void MeshCollider::SetMesh(std::vector<Vec3> new_points, std::vector<std::uint32_t> new_indices) {
    points = std::move(new_points);
    indices = std::move(new_indices);
    shape_changed();
}

const std::vector<Vec3>& MeshCollider::Points() const {
    take_model();
    return points;
}

const std::vector<std::uint32_t>& MeshCollider::Indices() const {
    take_model();
    return indices;
}

// Copies the model on first need; a mesh that has indices of its own wins over it.
void MeshCollider::take_model() const {
    if (!indices.empty() || !model) return;
    for (const ModelPart& piece : model->parts) {
        // Each piece counts its indices from 0: after a piece of 4 points, index 0 of the next
        // becomes 4.
        const auto first = static_cast<std::uint32_t>(points.size());
        for (const ModelVertex& vertex : piece.vertices) points.push_back(vertex.position);
        for (const std::uint32_t index : piece.indices) indices.push_back(first + index);
    }
}

void MeshCollider::Describe(Fields& fields) {
    Collider::Describe(fields);
    fields("model", model);
}

std::unique_ptr<btCollisionShape> MeshCollider::make_shape() const {
    take_model();
    if (indices.size() < 3) return std::make_unique<btEmptyShape>();
    auto mesh = std::make_unique<btTriangleMesh>();
    const Vec3 scale = Object().Scale();
    const auto corner = [&](std::size_t i) { return ToBullet(points[indices[i]] * scale); };
    // Leftover indices are dropped: 7 make two triangles.
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
        mesh->addTriangle(corner(i), corner(i + 1), corner(i + 2));
    auto shape = std::make_unique<MeshShape>(std::move(mesh));
    shape->setMargin(0);
    return shape;
}

Bounds MeshCollider::world_bounds() const {
    take_model();
    if (points.empty()) return {Object().Position(), Vec3(0)};
    const Mat4& matrix = Object().WorldMatrix();
    // Starts at the first point, as starting at zero would stretch the box to the origin.
    Vec3 low(matrix * Vec4(points[0], 1)), high = low;
    for (const Vec3& point : points) {
        const Vec3 there(matrix * Vec4(point, 1));
        low = glm::min(low, there);
        high = glm::max(high, there);
    }
    return Bounds::Between(low, high);
}

}  // namespace engine
