#pragma once

#include <memory>

#include "engine/scene/component.h"

namespace engine {

struct BodyPart;  // what the simulation keeps of a body while it is active

/// Makes its object, with the colliders on it and below, fall, push and be pushed.
/// Setting the object's pose moves the body at once.
class Body : public Component {
public:
    Vec3 Velocity() const { return velocity; }
    void SetVelocity(Vec3 metres_per_second);
    /// Degrees per second about each axis.
    void SetAngularVelocity(Vec3 degrees_per_second);

    /// A kinematic body follows its object and is pushed by nobody.
    bool IsKinematic() const { return kinematic; }
    void SetKinematic(bool on);
    void SetGravity(bool on);
    /// For small or fast things: they don't jump through walls between two steps.
    void SetContinuous(bool on) { continuous = on; }
    float Mass() const { return mass; }
    void SetMass(float kilograms);
    /// Each physics step takes this share of the velocity, times the step's length.
    float Drag() const { return drag; }
    void SetDrag(float share_per_second) { drag = share_per_second; }
    /// Multiplied with that of the other; 0 slides along everything.
    void SetFriction(float factor);
    void SetLockRotation(bool on);

    void Describe(Fields& fields) override;
    void Enabled() override;
    void Disabled() override;

    Body();
    ~Body() override;
    static constexpr int kRank = -1001;  // before its colliders

private:
    friend class PhysicsWorld;
    void values_changed();

    float mass = 1;
    float drag = 0;
    float friction = 0.5f;
    bool gravity = true;
    bool kinematic = false;
    bool lockRotation = false;
    bool continuous = false;
    Vec3 velocity{0};
    Vec3 angular_velocity{0};
    std::unique_ptr<BodyPart> part;
};

}  // namespace engine
