#pragma once

#include <memory>
#include <vector>

#include <BulletCollision/BroadphaseCollision/btDbvt.h>
#include <btBulletDynamicsCommon.h>

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/scene/scene_object.h"

/// What the simulation keeps of colliders and bodies while they are active. Only this folder sees Bullet.
namespace engine {

// Bullet only multiplies vectors, so it works in a left-handed world as it is.
inline btVector3 ToBullet(Vec3 v) {
    return {v.x, v.y, v.z};
}
inline btQuaternion ToBullet(Quat q) {
    return {q.x, q.y, q.z, q.w};
}
inline Vec3 FromBullet(const btVector3& v) {
    return {v.x(), v.y(), v.z()};
}
inline Quat FromBullet(const btQuaternion& q) {
    return {q.w(), q.x(), q.y(), q.z()};
}

inline btTransform ToBullet(Vec3 position, Quat rotation) {
    return btTransform(ToBullet(rotation), ToBullet(position));
}

struct BodyPart;

struct ColliderPart final : PoseWatcher {
    explicit ColliderPart(Collider& owner) : collider(owner) {}
    void PoseChanged() override;

    Collider& collider;
    std::unique_ptr<btCollisionShape> shape;
    Vec3 scale{0};      // that the shape was made for
    btTransform place;  // of the shape's centre in the world
    int layer = 0;
    bool trigger = false;
    bool solid = false;      // takes part in the simulation
    btDbvt* tree = nullptr;  // the queries' one that it hangs in
    btDbvtNode* leaf = nullptr;
    BodyPart* body = nullptr;                     // the nearest above it
    btTransform on_body;                          // its place as seen from the body's object
    std::unique_ptr<btCollisionObject> standing;  // in the simulation, when it is solid and has no body
    bool shape_stale = true;
    bool stale = false;  // waits for its refresh
};

struct BodyPart final : PoseWatcher {
    explicit BodyPart(Body& owner);
    void PoseChanged() override;

    Body& body;
    std::vector<ColliderPart*> colliders;  // in order of creation
    std::vector<ColliderPart*> solids;     // those of them that push
    btCompoundShape together;              // of several solids; a single one serves as it is
    btTransform center;                    // of mass, as seen from the object
    btRigidBody rigid;
    float inner_radius = 0;
    bool in_world = false;
    bool values_stale = true;
    bool stale = false;                  // waits for its refresh
    bool following_self = false;         // the simulation is moving the object
    Vec3 before_step{0}, after_step{0};  // the object's places around the last step
};

}  // namespace engine
