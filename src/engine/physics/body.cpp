/*
 * Holds the values of a body and passes changes on to its `part` in the physics world, if it has
 * one. Velocity and gravity wake the part directly, while mass, friction and the like queue a
 * refresh through values_changed.
 */
#include "engine/physics/body.h"

#include "engine/physics/world.h"
#include "engine/templates/fields.h"

namespace engine {

Body::Body() = default;

Body::~Body() = default;

void Body::SetVelocity(Vec3 metres_per_second) {
    velocity = metres_per_second;
    // Zero wakes nothing, so stopping a resting body leaves it at rest.
    if (part && velocity != Vec3(0)) part->rigid.activate();
}

void Body::SetAngularVelocity(Vec3 degrees_per_second) {
    angular_velocity = degrees_per_second;
    if (part && angular_velocity != Vec3(0)) part->rigid.activate();
}

void Body::SetKinematic(bool on) {
    // Setting the same value again must not clear the velocities below.
    if (kinematic == on) return;
    kinematic = on;
    velocity = angular_velocity = Vec3(0);
    values_changed();
}

void Body::SetGravity(bool on) {
    gravity = on;
    if (part) part->rigid.activate();
}

void Body::SetMass(float kilograms) {
    mass = kilograms;
    values_changed();
}

void Body::SetFriction(float factor) {
    friction = factor;
    values_changed();
}

void Body::SetLockRotation(bool on) {
    lockRotation = on;
    values_changed();
}

void Body::Describe(Fields& fields) {
    fields("mass", mass);
    fields("drag", drag);
    fields("friction", friction);
    fields("gravity", gravity);
    fields("kinematic", kinematic);
    fields("lockRotation", lockRotation);
    fields("continuous", continuous);
}

void Body::Enabled() {
    PhysicsWorld::Get().Add(*this);
}

void Body::Disabled() {
    PhysicsWorld::Get().Remove(*this);
}

// Without a part the new value is merely stored.
void Body::values_changed() {
    if (!part) return;
    part->values_stale = true;
    PhysicsWorld::Get().QueueRefresh(*part);
}

}  // namespace engine
