/*
 * Keeps Bullet's simulation and two search trees in line with the scene's colliders and bodies.
 * Changes are queued, and Refresh brings them in before a step or a query, colliders ahead of
 * bodies. A collider with a body above it becomes part of that body's shape; a solid one without
 * stands alone in the broadphase. Step hands velocities to Bullet, simulates, corrects bodies that
 * went too far, writes the poses back to the scene and delivers the reports last. The near list is
 * shared by the queries, so each one overwrites the previous result.
 */
#include "engine/physics/world.h"

#include <algorithm>

#include <BulletCollision/CollisionDispatch/btCompoundCollisionAlgorithm.h>

#include "engine/base/math.h"
#include "engine/physics/physics.h"
#include "engine/physics/seams.h"
#include "engine/physics/shape_tests.h"

namespace engine {
namespace {

/// Trees keep boxes a little larger, so that small movements change nothing in them.
constexpr float kTreeMargin = 0.1f;
/// Only what turns needs it: a ball on level ground would roll forever.
constexpr float kAngularDamping = 0.3f;

// Replaces Bullet's own filter. It checks the group of one side against the mask of the other, so
// layers must agree whichever side is asked. Pairs of standing colliders are refused, as walls
// built of touching boxes would otherwise fill the pair cache.
struct Pairs final : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
        const auto stands = [](const btBroadphaseProxy* proxy) {
            return static_cast<const btCollisionObject*>(proxy->m_clientObject)->isStaticObject();
        };
        return (a->m_collisionFilterGroup & b->m_collisionFilterMask) && !(stands(a) && stands(b));
    }
} pairs;

ColliderPart* part_of(const btCollisionObjectWrapper& side) {
    // A triangle of a mesh has no owner of its own.
    if (void* part = side.getCollisionShape()->getUserPointer()) return static_cast<ColliderPart*>(part);
    // For a mesh this is the mesh's own shape, which carries its part. The joined shape of a body
    // has no user pointer, so null is possible and callers check for it.
    return static_cast<ColliderPart*>(side.getCollisionObject()->getCollisionShape()->getUserPointer());
}

/// Bodies of several colliders: each may be on a layer of its own.
bool shapes_meet(const btCollisionShape* a, const btCollisionShape* b) {
    const auto* part_a = static_cast<const ColliderPart*>(a->getUserPointer());
    const auto* part_b = static_cast<const ColliderPart*>(b->getUserPointer());
    // The broadphase compares the united layers of whole bodies, so a pair may get this far though
    // these two children shouldn't meet.
    return !part_a || !part_b || Physics::Collides(part_a->layer, part_b->layer);
}

// Bullet calls this for contacts of objects with the custom material flag, which join_solids sets
// on every body. The seam is smoothed first, so that the reports get the same normal as the
// solver. Contacts further off than kNear are noted as well, but marked as not near.
bool note_contact(btManifoldPoint& contact, const btCollisionObjectWrapper* a, int, int,
                  const btCollisionObjectWrapper* b, int, int) {
    constexpr float kNear = 0.005f;  // Bullet sees contacts coming from further away
    SmoothSeam(contact, *a, *b, PhysicsWorld::Get().others);
    ColliderPart *part_a = part_of(*a), *part_b = part_of(*b);
    if (part_a && part_b)
        PhysicsWorld::Get().reports.Touch(*part_a, *part_b, FromBullet(contact.getPositionWorldOnB()),
                                          FromBullet(contact.m_normalWorldOnB),
                                          contact.getDistance() <= kNear);
    return false;
}

btTransform pose_of(const SceneObject& object) {
    return ToBullet(object.Position(), object.Rotation());
}

// Equal within a millimetre and about half a degree. The absolute value is needed because a
// quaternion and its negative mean the same rotation.
bool same_place(const btTransform& a, const btTransform& b) {
    return (a.getOrigin() - b.getOrigin()).length2() < 1e-6f &&
           std::abs(a.getRotation().dot(b.getRotation())) > 0.99999f;
}

// Leaves are found by their boxes, which may be enlarged, so what is collected is a candidate and
// not yet a hit.
struct Collect final : btDbvt::ICollide {
    std::vector<ColliderPart*>& found;
    explicit Collect(std::vector<ColliderPart*>& list) : found(list) {}
    void Process(const btDbvtNode* leaf) override { found.push_back(static_cast<ColliderPart*>(leaf->data)); }
};

}  // namespace

// The work waits for the next Refresh, so many moves in between cost one refresh.
void ColliderPart::PoseChanged() {
    PhysicsWorld::Get().QueueRefresh(*this);
}

// The mass of 1 and the empty joined shape are there to build the rigid body with; join_solids
// sets the real ones. Linear damping stays 0 because drive applies the drag itself.
BodyPart::BodyPart(Body& owner)
    : body(owner), center(btTransform::getIdentity()), rigid(1, nullptr, &together) {
    rigid.setUserPointer(this);
    rigid.setSleepingThresholds(0.03f, 0.1f);  // a slow walker is no sleeper
    rigid.setDamping(0, kAngularDamping);
}

void BodyPart::PoseChanged() {
    // While the simulation writes its own result to the object, nothing may be queued: the refresh
    // would activate the body after each step, and it would never fall asleep.
    if (!following_self) PhysicsWorld::Get().QueueRefresh(*this);
}

PhysicsWorld& PhysicsWorld::Get() {
    static auto& world = *new PhysicsWorld;  // outlives every object of the scene
    return world;
}

PhysicsWorld::PhysicsWorld()
    : dispatcher(&configuration), world(&dispatcher, &broadphase, &solver, &configuration) {
    broadphase.getOverlappingPairCache()->setOverlapFilterCallback(&pairs);
    broadphase.m_fupdates = 0;  // standing colliders cost nothing in a frame
    // Bullet's gravity stays off because drive adds gravity to the velocities, body by body.
    world.setGravity({0, 0, 0});
    gCompoundChildShapePairCallback = shapes_meet;
    gContactAddedCallback = note_contact;
    Reset();
}

void PhysicsWorld::Reset() {
    // Every bit is set: each layer meets all 32 until told otherwise.
    std::fill(std::begin(collides), std::end(collides), 0xffffffff);
    gravity = {0, -9.81f, 0};
}

void PhysicsWorld::Add(Collider& collider) {
    collider.part = std::make_unique<ColliderPart>(collider);
    collider.Object().Watch(*collider.part);
    QueueRefresh(*collider.part);
}

void PhysicsWorld::Remove(Collider& collider) {
    ColliderPart& part = *collider.part;
    // The reports come first, while the part is still whole. Then tree, broadphase, body and queue
    // must drop their pointers to it before it is destroyed.
    reports.SwitchedOff(part);
    leave(part);
    if (part.stale) std::erase(stale_colliders, &part);
    collider.Object().Unwatch(part);
    collider.part.reset();
}

void PhysicsWorld::Add(Body& body) {
    body.part = std::make_unique<BodyPart>(body);
    bodies.push_back(body.part.get());
    body_of[&body.Object()] = body.part.get();
    // With both places equal, the body has no way behind it and is shown where it is until its
    // first step.
    body.part->before_step = body.part->after_step = body.Object().Position();
    body.Object().Watch(*body.part);
    QueueRefresh(*body.part);
    // The nearest body above these colliders may now be this one. Their refresh compares it with
    // the body they had and lets them change over.
    for (const Collider* collider : body.Object().FindAllBelow<Collider>())
        if (collider->part) QueueRefresh(*collider->part);
}

void PhysicsWorld::Remove(Body& body) {
    BodyPart& part = *body.part;
    reports.SwitchedOff(part);
    // Each leave() takes its collider off the list, which ends the loop. The queued refresh then
    // finds the collider another body further up, or makes it stand alone.
    while (!part.colliders.empty()) {
        ColliderPart& collider = *part.colliders.back();
        leave(collider);
        QueueRefresh(collider);
    }
    // This has to follow the loop: leaving solids puts the rigid body back into the world and the
    // body back into the queue.
    if (part.in_world) world.removeRigidBody(&part.rigid);
    if (part.stale) std::erase(stale_bodies, &part);
    std::erase(bodies, &part);
    body_of.erase(&body.Object());
    body.Object().Unwatch(part);
    body.part.reset();
}

void PhysicsWorld::QueueRefresh(ColliderPart& part) {
    // The flag keeps a part from being queued twice, and Remove relies on it to know whether the
    // list holds the part.
    if (std::exchange(part.stale, true)) return;
    stale_colliders.push_back(&part);
}

void PhysicsWorld::QueueRefresh(BodyPart& part) {
    if (std::exchange(part.stale, true)) return;
    stale_bodies.push_back(&part);
}

void PhysicsWorld::Refresh() {
    // Colliders go first because their refresh can queue bodies. It adds to the other list, not to
    // the one being walked here.
    for (ColliderPart* part : stale_colliders) refresh(*part);
    stale_colliders.clear();
    for (BodyPart* part : stale_bodies) refresh(*part);
    stale_bodies.clear();
}

BodyPart* PhysicsWorld::BodyAbove(const SceneObject* object) const {
    // The search begins with the object itself, so a collider on the same object as a body belongs
    // to that body.
    for (; object; object = object->Parent())
        if (const auto found = body_of.find(object); found != body_of.end()) return found->second;
    return nullptr;
}

void PhysicsWorld::refresh(ColliderPart& part) {
    part.stale = false;
    const Collider& collider = part.collider;
    const SceneObject& object = collider.Object();
    BodyPart* body = BodyAbove(&object);
    if (!part.shape || part.shape_stale || part.scale != object.Scale()) {
        // It must leave before the old shape is replaced, since Bullet still points to that shape.
        // Leaving also clears the leaf, so the part joins anew below.
        leave(part);
        part.scale = object.Scale();
        part.shape = collider.make_shape();
        part.shape->setUserPointer(&part);
        part.shape_stale = false;
    }
    // Meshes are solid only while they stand. Below a body they can still be found by queries, but
    // don't take part in its collisions.
    const bool solid = !collider.trigger && !collider.queryOnly && (part.shape->isConvex() || !body);
    // Body, layer, solidity and tree are fixed on joining, so a change of any of them means
    // leaving and joining again. The old values are kept until then because leave() needs them to
    // undo the right things.
    if (part.leaf && (part.body != body || part.layer != object.Layer() || part.solid != solid ||
                      part.trigger != collider.trigger))
        leave(part);

    part.place = ToBullet(object.ToWorld(collider.shape_center()), object.Rotation());
    btVector3 low, high;
    part.shape->getAabb(part.place, low, high);
    btDbvtVolume box = btDbvtVolume::FromMM(low, high);
    if (!part.leaf) {
        part.layer = object.Layer();
        part.solid = solid;
        part.trigger = collider.trigger;
        part.tree = part.trigger ? &triggers : &others;
        part.leaf = part.tree->insert(box, &part);
        join(part, body);
        return;
    }
    // While the new box still fits in the enlarged one, the tree isn't touched.
    part.tree->update(part.leaf, box, kTreeMargin);
    if (part.standing) {
        // Wakes sleepers twice: first those around the old bounds, who may lose their support,
        // then those around the new ones, who may be hit. The broadphase box has to change between
        // the two calls.
        wake_around(*part.standing);
        part.standing->setWorldTransform(part.place);
        broadphase.setAabb(part.standing->getBroadphaseHandle(), low, high, &dispatcher);
        wake_around(*part.standing);
    } else if (part.solid) {
        const btTransform on_body = pose_of(body->body.Object()).inverse() * part.place;
        // A collider that is merely carried along keeps its place on the body: with the body at 5
        // and the collider at 6, then at 7 and 8, the offset stays 1. Without this return every
        // moving body would be rebuilt.
        if (same_place(on_body, part.on_body)) return;
        part.on_body = on_body;
        body->values_stale = true;
        QueueRefresh(*body);
    }
}

// Sorting by number makes the order of results and of joined shapes independent of tree layout and
// memory addresses.
bool PhysicsWorld::goes_first(const ColliderPart* a, const ColliderPart* b) {
    return a->collider.number < b->collider.number;
}

void PhysicsWorld::join(ColliderPart& part, BodyPart* body) {
    part.body = body;
    if (body) {
        body->colliders.insert(
            std::upper_bound(body->colliders.begin(), body->colliders.end(), &part, goes_first), &part);
        part.on_body = pose_of(body->body.Object()).inverse() * part.place;
        if (!part.solid) return;
        body->values_stale = true;
        QueueRefresh(*body);
    } else if (part.solid) {
        part.standing = std::make_unique<btCollisionObject>();
        btCollisionObject& object = *part.standing;
        object.setCollisionShape(part.shape.get());
        object.setWorldTransform(part.place);
        object.setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT);
        // Bullet skips pairs in which both sides are inactive, so a sleeper on a sleeping floor
        // costs no collision test.
        object.setActivationState(ISLAND_SLEEPING);
        // Not added to Bullet's world, which walks through all its objects in each step.
        btVector3 low, high;
        part.shape->getAabb(part.place, low, high);
        // This proxy alone makes bodies collide with the object. It must be destroyed before the
        // object, as leave() does.
        object.setBroadphaseHandle(
            broadphase.createProxy(low, high, part.shape->getShapeType(), &object, 1 << part.layer,
                                   static_cast<int>(collides[part.layer]), &dispatcher));
    }
}

void PhysicsWorld::leave(ColliderPart& part) {
    // Without a leaf the part has joined nothing, so leaving twice does no harm.
    if (!part.leaf) return;
    part.tree->remove(part.leaf);
    part.leaf = nullptr;
    if (part.standing) {
        // Sleepers are sought by the proxy's bounds, so they must be woken before it is destroyed.
        wake_around(*part.standing);
        broadphase.destroyProxy(part.standing->getBroadphaseHandle(), &dispatcher);
        part.standing.reset();
    }
    if (!part.body) return;
    std::erase(part.body->colliders, &part);
    if (part.solid) {
        // The body must not keep a shape that may be gone before its refresh.
        std::erase(part.body->solids, &part);
        part.body->values_stale = true;
        join_solids(*part.body);
        QueueRefresh(*part.body);
    }
    part.body = nullptr;
}

void PhysicsWorld::wake_around(const btCollisionObject& object) {
    const btBroadphaseProxy& proxy = *object.getBroadphaseHandle();
    for (BodyPart* body : bodies) {
        // A body outside of the world has no proxy to compare with.
        if (!body->in_world || body->rigid.isActive()) continue;
        const btBroadphaseProxy& other = *body->rigid.getBroadphaseHandle();
        if (TestAabbAgainstAabb2(proxy.m_aabbMin, proxy.m_aabbMax, other.m_aabbMin, other.m_aabbMax))
            body->rigid.activate();
    }
}

void PhysicsWorld::refresh(BodyPart& part) {
    part.stale = false;
    if (part.values_stale) {
        part.values_stale = false;
        part.solids.clear();
        for (ColliderPart* collider : part.colliders)
            if (collider->solid) part.solids.push_back(collider);
        join_solids(part);
    }
    // The simulation moves the centre, not the object's origin. move_object takes the same offset
    // off again.
    const btTransform place = pose_of(part.body.Object()) * part.center;
    part.rigid.setWorldTransform(place);
    part.rigid.setInterpolationWorldTransform(place);  // the way there is no velocity
    part.rigid.activate(true);
}

/// Makes one shape of the solids and tells the simulation about it.
void PhysicsWorld::join_solids(BodyPart& part) {
    // Bullet sorts a body by its flags, layers and bounds when it is added, so it is taken out
    // before they change and added again at the end.
    if (part.in_world) world.removeRigidBody(&part.rigid);
    part.in_world = true;
    const Body& body = part.body;
    while (part.together.getNumChildShapes() > 0) part.together.removeChildShapeByIndex(0);

    btCollisionShape* shape = &part.together;
    part.center.setIdentity();
    // A single solid is used directly, and its place on the body becomes the centre. stop_at_gaps
    // builds on this: with one solid the rigid body's pose is the pose of the shape.
    if (part.solids.size() == 1) {
        shape = part.solids[0]->shape.get();
        part.center = part.solids[0]->on_body;
    } else if (!part.solids.empty()) {
        btVector3 sum(0, 0, 0);
        for (const ColliderPart* solid : part.solids) sum += solid->on_body.getOrigin();
        // The plain average of the solids' origins, not weighted by size: solids at x = 0 and x =
        // 2 give a centre of 1 and become children at -1 and 1.
        part.center.setOrigin(sum / static_cast<float>(part.solids.size()));
        for (const ColliderPart* solid : part.solids)
            part.together.addChildShape(part.center.inverse() * solid->on_body, solid->shape.get());
    }
    btVector3 low, high, inertia(0, 0, 0);
    shape->getAabb(btTransform::getIdentity(), low, high);
    // Half of the narrowest side: a capsule 0.6 wide and 1.8 high gives 0.3.
    part.inner_radius = (high - low)[(high - low).minAxis()] / 2;
    // Bullet takes a mass of 0 for an immovable object, hence the lower bound.
    const float mass = std::max(body.mass, 0.001f);
    if (!part.solids.empty()) shape->calculateLocalInertia(mass, inertia);

    int flags = btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK;  // contacts are noted
    if (body.kinematic) flags |= btCollisionObject::CF_KINEMATIC_OBJECT;
    part.rigid.setCollisionFlags(flags);
    part.rigid.setCollisionShape(shape);
    part.rigid.setMassProps(mass, inertia);
    part.rigid.updateInertiaTensor();
    part.rigid.setAngularFactor(body.lockRotation ? 0.0f : 1.0f);
    part.rigid.setFriction(body.friction);
    std::uint32_t layers = 0, met = 0;
    for (const ColliderPart* solid : part.solids) {
        // Solids on layers 1 and 3 give the bits 1010. The body then meets whatever one of them
        // meets, and shapes_meet sorts out the single pairs.
        layers |= 1u << solid->layer;
        met |= collides[solid->layer];
    }
    world.addRigidBody(&part.rigid, static_cast<int>(layers), static_cast<int>(met));
}

void PhysicsWorld::BeginStep() {
    for (BodyPart* part : bodies) part->before_step = part->body.Object().Position();
}

void PhysicsWorld::Step() {
    Refresh();
    for (BodyPart* part : bodies) drive(*part);
    std::vector<btVector3> before;
    for (const BodyPart* part : bodies) before.push_back(part->rigid.getWorldTransform().getOrigin());
    // With 0 substeps Bullet makes exactly one step of the given length and neither splits nor
    // interpolates it.
    world.stepSimulation(Physics::kStep, 0);
    for (std::size_t i = 0; i < bodies.size(); ++i) {
        if (bodies[i]->body.continuous) stop_at_walls(*bodies[i], before[i]);
        if (bodies[i]->body.continuous && bodies[i]->body.lockRotation) stop_at_gaps(*bodies[i], before[i]);
        move_object(*bodies[i]);
        bodies[i]->after_step = bodies[i]->body.Object().Position();
    }
    // Components may add or remove bodies when told, so this waits until the loop over bodies is
    // done.
    reports.Deliver(*this);
}

void PhysicsWorld::drive(BodyPart& part) {
    const Body& body = part.body;
    if (body.kinematic || !part.rigid.isActive()) return;
    Vec3 velocity = body.velocity;
    if (body.gravity) velocity += gravity * Physics::kStep;
    // A product of drag and step of 0.04 leaves 96 percent of the speed. Above 1 the bound stops
    // the body instead of turning it round.
    velocity *= std::max(0.0f, 1 - body.drag * Physics::kStep);
    part.rigid.setLinearVelocity(ToBullet(velocity));
    part.rigid.setAngularVelocity(ToBullet(glm::radians(body.angular_velocity)));
}

/// Bullet's own detection knows only bodies of one shape.
void PhysicsWorld::stop_at_walls(BodyPart& part, const btVector3& before) {
    btTransform place = part.rigid.getWorldTransform();
    const btVector3 way = place.getOrigin() - before;
    // Shorter ways are left to the contacts. With an inner radius of 0.3, a body that went more
    // than 0.3 in the step is swept again as a ball of 0.24, small enough not to catch on the
    // floor it slides over.
    if (part.solids.empty() || way.length2() <= part.inner_radius * part.inner_radius) return;
    const btSphereShape core(part.inner_radius * 0.8f);
    const btVector3 half(core.getRadius(), core.getRadius(), core.getRadius());
    float fraction = 1;
    for (const ColliderPart* other : NearWay(before - half, before + half, way)) {
        if (!other->solid || other->body == &part) continue;
        if (!Physics::Collides(part.solids[0]->layer, other->layer)) continue;
        const auto hit =
            SweepHit(core, btTransform(btMatrix3x3::getIdentity(), before), way, *other->shape, other->place);
        if (hit) fraction = std::min(fraction, hit->fraction);
    }
    if (fraction >= 1) return;
    // The velocity stays as it is, so the body still presses on the wall and contacts can settle
    // the rest in the next step.
    place.setOrigin(before + way * fraction);
    part.rigid.setWorldTransform(place);
    part.rigid.setInterpolationWorldTransform(place);
}

/// The solver lets whoever keeps pushing creep through a gap that is narrower than he is, and he may never
/// get back. So no step may squeeze him more than he is squeezed already.
void PhysicsWorld::stop_at_gaps(BodyPart& part, const btVector3& before) {
    constexpr float kSlack = 0.002f;  // metres
    btTransform place = part.rigid.getWorldTransform();
    if (part.solids.size() != 1 || part.body.kinematic || (place.getOrigin() - before).fuzzyZero()) return;
    const float squeeze = squeeze_at(part, place);
    if (squeeze <= kSlack) return;
    place.setOrigin(before);
    // Compared with the place before, so that one who is stuck can still get out: from 0.004 to
    // 0.010 he is put back, from 0.012 to 0.010 he may go.
    if (squeeze <= squeeze_at(part, place)) return;
    part.rigid.setWorldTransform(place);
    part.rigid.setInterpolationWorldTransform(place);
    part.rigid.setLinearVelocity({0, 0, 0});
}

/// By how many metres it is too wide for the room between two standing things that face each other.
float PhysicsWorld::squeeze_at(const BodyPart& part, const btTransform& place) {
    constexpr float kAboveFloor = 0.15f, kFacing = -0.5f;
    const ColliderPart& own = *part.solids[0];
    btVector3 low, high;
    own.shape->getAabb(place, low, high);
    // The lowest 15 centimetres are left out, so that the floor and low steps don't count as
    // walls.
    low.setY(low.y() + kAboveFloor);
    std::vector<const ColliderPart*> walls;
    for (const ColliderPart* other : NearInOrder(low, high, false))
        if (other->standing && other->shape->isConvex() && Physics::Collides(own.layer, other->layer))
            walls.push_back(other);
    if (walls.size() < 2) return 0;

    std::vector<ShapeGap> gaps;
    float squeeze = 0;
    for (const ColliderPart* wall : walls) {
        const auto gap = GapBetween(static_cast<const btConvexShape&>(*own.shape), place,
                                    static_cast<const btConvexShape&>(*wall->shape), wall->place);
        if (!gap) continue;
        // Normals more than 120 degrees apart face each other. Being 0.03 deep in one wall with
        // 0.01 of room to the other makes him 0.02 too wide.
        for (const ShapeGap& other : gaps)
            if (gap->normal.dot(other.normal) < kFacing)
                squeeze = std::max(squeeze, -gap->width - other.width);
        gaps.push_back(*gap);
    }
    return squeeze;
}

void PhysicsWorld::move_object(BodyPart& part) {
    Body& body = part.body;
    if (body.kinematic) return;
    // Velocities are copied for sleepers too; their pose hasn't changed, so the object is left
    // alone.
    body.velocity = FromBullet(part.rigid.getLinearVelocity());
    body.angular_velocity = glm::degrees(FromBullet(part.rigid.getAngularVelocity()));
    if (!part.rigid.isActive()) return;
    const btTransform pose = part.rigid.getWorldTransform() * part.center.inverse();
    part.following_self = true;
    // With the rotation locked, just the position is written, and a rotation set by components
    // stays as they set it.
    if (body.lockRotation)
        body.Object().SetPosition(FromBullet(pose.getOrigin()));
    else
        body.Object().SetPose(FromBullet(pose.getOrigin()), FromBullet(pose.getRotation()));
    body.Object().WorldMatrix();  // once it is read, the next move is announced
    part.following_self = false;
}

std::span<ColliderPart* const> PhysicsWorld::NearInOrder(const btVector3& low, const btVector3& high,
                                                         bool with_triggers) {
    // Moves made since the last step are brought in first, so queries see the present scene. The
    // returned span is valid until the next query fills the list again.
    Refresh();
    near.clear();
    Collect collect(near);
    const btDbvtVolume box = btDbvtVolume::FromMM(low, high);
    others.collideTV(others.m_root, box, collect);
    if (with_triggers) triggers.collideTV(triggers.m_root, box, collect);
    std::sort(near.begin(), near.end(), goes_first);
    return near;
}

std::span<ColliderPart* const> PhysicsWorld::NearWay(const btVector3& low, const btVector3& high,
                                                     const btVector3& way) {
    Refresh();
    near.clear();
    Collect collect(near);
    const btVector3 from = (low + high) / 2, half = (high - low) / 2;
    btVector3 inverse;
    unsigned signs[3];
    for (int i = 0; i < 3; ++i) {
        // An axis without movement gets a huge inverse instead of a division by zero.
        inverse[i] = way[i] == 0 ? BT_LARGE_FLOAT : 1 / way[i];
        signs[i] = inverse[i] < 0;
    }
    // Sweeps the box as a ray from its centre, with the tree's boxes grown by its half size. The
    // direction isn't normalized, so a limit of 1 is the end of the way. Triggers aren't searched,
    // and the result is unsorted.
    others.rayTestInternal(others.m_root, from, from + way, inverse, signs, 1, -half, half, stack, collect);
    return near;
}

}  // namespace engine
