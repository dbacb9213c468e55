#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

class btCollisionShape;

namespace engine {

class Body;
struct ColliderPart;  // what the simulation keeps of a collider while it is active
struct Model;

/// A shape that others bump into, walk into or find by queries. It belongs to the nearest body above it or
/// stands still, and has its own object's layer and scale.
class Collider : public Component {
public:
    /// A trigger pushes nobody: it reports bodies to the components of its object.
    bool IsTrigger() const { return trigger; }
    void SetTrigger(bool on);
    /// Answers queries, but neither pushes nor enters volumes.
    bool IsQueryOnly() const { return queryOnly; }
    void SetQueryOnly(bool on);
    /// The body that it moves with; null while it stands still or is switched off.
    Body* AttachedBody() const;

    /// The upright box around it, in world space; also while it is switched off.
    Bounds WorldBounds() const;
    Vec3 ClosestPointOfBounds(Vec3 point) const;

    void Describe(Fields& fields) override;
    void Enabled() override;
    void Disabled() override;

    static constexpr int kRank = -1000;  // queries in the steps of other components find it

protected:
    Collider();
    ~Collider() override;
    /// To be called after a value of the shape has changed.
    void shape_changed();

private:
    friend class PhysicsWorld;
    /// The shape as large as in the world, around its own centre, and where that lies in the object's space.
    virtual std::unique_ptr<btCollisionShape> make_shape() const = 0;
    virtual Vec3 shape_center() const = 0;
    virtual Bounds world_bounds() const = 0;

    bool trigger = false;
    bool queryOnly = false;
    std::uint64_t number;  // counts up with each collider made
    std::unique_ptr<ColliderPart> part;
};

class BoxCollider : public Collider {
public:
    Vec3 Center() const { return center; }
    Vec3 Size() const { return size; }
    void SetBox(Vec3 new_center, Vec3 new_size);
    void Describe(Fields& fields) override;

private:
    std::unique_ptr<btCollisionShape> make_shape() const override;
    Vec3 shape_center() const override { return center; }
    Bounds world_bounds() const override;

    Vec3 center{0};
    Vec3 size{1};
};

class SphereCollider : public Collider {
public:
    Vec3 Center() const { return center; }
    float Radius() const { return radius; }
    float WorldRadius() const;  // at its object's scale
    void SetSphere(Vec3 new_center, float new_radius);
    void Describe(Fields& fields) override;

private:
    std::unique_ptr<btCollisionShape> make_shape() const override;
    Vec3 shape_center() const override { return center; }
    Bounds world_bounds() const override;

    Vec3 center{0};
    float radius = 0.5f;
};

/// Stands along the y axis of its object.
class CapsuleCollider : public Collider {
public:
    Vec3 Center() const { return center; }
    float Radius() const { return radius; }
    float Height() const { return height; }  // with both caps
    // At its object's scale; the reach leads from the centre to that of a cap.
    float WorldRadius() const;
    float WorldReach() const;
    void SetCapsule(Vec3 new_center, float new_radius, float new_height);
    void Describe(Fields& fields) override;

private:
    std::unique_ptr<btCollisionShape> make_shape() const override;
    Vec3 shape_center() const override { return center; }
    Bounds world_bounds() const override;

    Vec3 center{0};
    float radius = 0.5f;
    float height = 2;
};

/// Triangles for things that stand still; bodies need one of the shapes above.
class MeshCollider : public Collider {
public:
    /// Seen from outside, triangles run clockwise.
    void SetMesh(std::vector<Vec3> new_points, std::vector<std::uint32_t> new_indices);
    /// The points and triangles, three indices each, of the mesh or else of the model.
    const std::vector<Vec3>& Points() const;
    const std::vector<std::uint32_t>& Indices() const;
    void Describe(Fields& fields) override;

private:
    std::unique_ptr<btCollisionShape> make_shape() const override;
    Vec3 shape_center() const override { return Vec3(0); }
    Bounds world_bounds() const override;
    void take_model() const;

    Asset<Model> model;
    mutable std::vector<Vec3> points;
    mutable std::vector<std::uint32_t> indices;
};

}  // namespace engine
