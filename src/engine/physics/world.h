#pragma once

#include <span>
#include <unordered_map>
#include <vector>

#include "engine/physics/parts.h"
#include "engine/physics/reports.h"

namespace engine {

/// Keeps Bullet's world and the trees that answer queries in step with the scene. Only what has moved or
/// changed is brought up to date, just before somebody looks.
class PhysicsWorld {
public:
    static PhysicsWorld& Get();
    void Reset();

    void Add(Collider& collider);
    void Remove(Collider& collider);
    void Add(Body& body);
    void Remove(Body& body);
    void QueueRefresh(ColliderPart& part);
    void QueueRefresh(BodyPart& part);
    void Refresh();
    void BeginStep();
    void Step();
    /// The nearest active one; null without any.
    BodyPart* BodyAbove(const SceneObject* object) const;

    /// The colliders near a box, in the order in which they were made, or near the way of a moving box, but
    /// for triggers. The list holds until the next call.
    std::span<ColliderPart* const> NearInOrder(const btVector3& low, const btVector3& high,
                                               bool with_triggers);
    std::span<ColliderPart* const> NearWay(const btVector3& low, const btVector3& high, const btVector3& way);

    btDbvt others, triggers;        // every active collider is in one of them
    std::vector<BodyPart*> bodies;  // in the order in which they were switched on
    PhysicsReports reports;
    std::uint32_t collides[32];  // for each layer the layers it meets
    Vec3 gravity;

private:
    PhysicsWorld();
    static bool goes_first(const ColliderPart* a, const ColliderPart* b);
    void refresh(ColliderPart& part);
    void leave(ColliderPart& part);
    void join(ColliderPart& part, BodyPart* body);
    void wake_around(const btCollisionObject& object);
    void refresh(BodyPart& part);
    void join_solids(BodyPart& part);
    void drive(BodyPart& part);
    void stop_at_walls(BodyPart& part, const btVector3& before);
    void stop_at_gaps(BodyPart& part, const btVector3& before);
    float squeeze_at(const BodyPart& part, const btTransform& place);
    void move_object(BodyPart& part);

    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher;
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world;
    std::unordered_map<const SceneObject*, BodyPart*> body_of;
    std::vector<ColliderPart*> near;
    btAlignedObjectArray<const btDbvtNode*> stack;
    std::vector<ColliderPart*> stale_colliders;
    std::vector<BodyPart*> stale_bodies;
};

}  // namespace engine
