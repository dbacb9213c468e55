#pragma once

#include "ai/enemies/beast_ai.h"
#include "ai/enemies/demons/fly_beast_mode.h"
#include "characters/character_animation_events_handler.h"

/// A beast that flies and can land. Its body stays on the floor like any other; only its figure rises.
class FlyBeastAI : public BeastAI {
public:
    FlyBeastMode FlyMode() const { return fly_beast_mode; }
    /// Not while it is hidden. From the air it reaches the ground by way of `Landing`. Forced, it is at the
    /// new height at once.
    void SetFlyBeastMode(FlyBeastMode mode, bool force);
    /// Hidden, it hangs under the ceiling.
    void SetStartHidden(bool hidden, int variant, bool need_use_teleport_effect,
                        float start_animation_delay) override;
    /// One frame's step down from there. False once it is at the height of its flight.
    bool HiddenCorrectHeight();

    // It runs in the air and walks on the ground, whatever is asked.
    void move(Vec3 direction, MovementMode) override { BeastAI::move(direction, pace()); }
    void SetMove(Vec3 direction, Vec3 look_direction, MovementMode) override {
        BeastAI::SetMove(direction, look_direction, pace());
    }
    float AnimationMoveSpeedMultiplier() const override;
    float AnimationRotationSpeedMultiplier() const override {
        return RotationSpeed() * rotationAnimationMultiplier;
    }

    // For its states.
    /// Tells the animator.
    void ShowFlyMode(FlyBeastMode mode);
    /// The same for a mode that has changed, but a landing waits until the floor is near.
    void FollowFlyMode();
    bool IsNearFloor() const { return fly_height() <= landingHeight; }

    // The events of its clip of landing.
    void OnStartLanding();
    void OnEndLanding();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    MovementMode pace() const {
        return fly_beast_mode == FlyBeastMode::Fly ? MovementMode::Run : MovementMode::Walk;
    }
    float mode_height() const { return fly_beast_mode == FlyBeastMode::Fly ? flyHeight : 0; }
    float fly_height() const;
    void set_fly_height(float height);
    void correct_height(float target, float speed);

    engine::Ref<engine::SceneObject> flyNode;  // carries the figure
    float moveAnimationMultiplier = 1, flyAnimationMultiplier = 1, rotationAnimationMultiplier = 0.0085f;
    float flyHeight = 1.2f, landingHeight = 0.4f, hiddenHeight = 5;
    float heightChangeSpeed = 1.5f, fallSpeed = 2, hiddenChangeHeightSpeed = 1;

    FlyBeastMode fly_beast_mode = FlyBeastMode::Fly;
    FlyBeastMode shown_mode = FlyBeastMode::Fly;
};

/// Also passes on the events of landing.
class FlyBeastAnimationEventsHandler : public CharacterAnimationEventsHandler {
public:
    void OnAnimationEvent(engine::AnimationEvent& event) override;
};
