/*
 * Keeps a flying beast's mode, its height and what the animator shows of both in step. A wish for
 * the ground while it flies becomes a landing, which the events of the landing clip complete.
 * Update moves flyNode towards the height of the mode, or down to 0 after death or a stun, while a
 * hidden beast is raised or lowered by HiddenCorrectHeight. The mode shown may lag behind the real
 * one.
 */
#include "ai/enemies/demons/fly_beast_ai.h"

#include <algorithm>

#include "ai/enemies/demons/fly_beast_states.h"
#include "core/math/utils_math.h"
#include "engine/animation/animator.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"

void FlyBeastAI::SetFlyBeastMode(FlyBeastMode mode, bool force) {
    if (IsHidden()) return;
    // Ground asked for in flight gives Landing. Asked for again during the landing it gives
    // Ground, which is how OnEndLanding completes it.
    const bool comes_down = mode == FlyBeastMode::Ground && fly_beast_mode == FlyBeastMode::Fly;
    fly_beast_mode = comes_down ? FlyBeastMode::Landing : mode;
    // A landing that is cut short never tells of its end.
    if (fly_beast_mode != FlyBeastMode::Landing && !IsBusy()) SetCanMove(true);
    if (force) set_fly_height(mode_height());
}

void FlyBeastAI::SetStartHidden(bool hidden, int, bool, float) {
    SetCollisionHiddenFlyMode(hidden);
    if (hidden) {
        // Has to come before SetHidden below, since a hidden beast ignores changes of mode.
        SetFlyBeastMode(FlyBeastMode::Fly, false);
        set_fly_height(hiddenHeight);
        setState(CharacterStateType::StartHidden, false);
    } else {
        Idle();
    }
    SetHidden(hidden);
}

bool FlyBeastAI::HiddenCorrectHeight() {
    // True as long as the height was still off at the call, so false tells the caller that nothing
    // is left to do.
    if (!flyNode || fly_height() == flyHeight) return false;
    correct_height(flyHeight, hiddenChangeHeightSpeed);
    return true;
}

float FlyBeastAI::AnimationMoveSpeedMultiplier() const {
    // Never below 1: a speed of 0.5 with a multiplier of 1 would give 0.5 and is raised to 1.
    return std::max(
        Speed() * (MoveMode() == MovementMode::Run ? flyAnimationMultiplier : moveAnimationMultiplier), 1.0f);
}

void FlyBeastAI::ShowFlyMode(FlyBeastMode mode) {
    static const engine::AnimatorKey kMode = "FlyBeastMode";
    // Noted even without an animator, so FollowFlyMode does not try again in vain.
    shown_mode = mode;
    if (Animator()) Animator()->Set(kMode, static_cast<float>(mode));
}

void FlyBeastAI::FollowFlyMode() {
    // A landing is shown only near the floor, and until then the animator keeps the earlier mode.
    if (shown_mode != fly_beast_mode && (fly_beast_mode != FlyBeastMode::Landing || IsNearFloor()))
        ShowFlyMode(fly_beast_mode);
}

void FlyBeastAI::OnStartLanding() {
    // The event may arrive after the beast has changed its mind, and must not hold it fast then.
    if (fly_beast_mode == FlyBeastMode::Landing) SetCanMove(false);
}

void FlyBeastAI::OnEndLanding() {
    if (fly_beast_mode == FlyBeastMode::Landing) SetFlyBeastMode(FlyBeastMode::Ground, false);
}

void FlyBeastAI::Describe(engine::Fields& fields) {
    BeastAI::Describe(fields);
    fields("flyNode", flyNode);
    fields("moveAnimationMultiplier", moveAnimationMultiplier);
    fields("flyAnimationMultiplier", flyAnimationMultiplier);
    fields("rotationAnimationMultiplier", rotationAnimationMultiplier);
    fields("flyHeight", flyHeight);
    fields("landingHeight", landingHeight);
    fields("hiddenHeight", hiddenHeight);
    fields("heightChangeSpeed", heightChangeSpeed);
    fields("fallSpeed", fallSpeed);
    fields("hiddenChangeHeightSpeed", hiddenChangeHeightSpeed);
}

void FlyBeastAI::Created() {
    BeastAI::Created();
    addState<FlyBeastIdleState>(*this);
    addState<FlyBeastMotionState>(*this);
    addState<FlyBeastDieState>(*this);
}

void FlyBeastAI::Update() {
    BeastAI::Update();
    // A stunned beast falls unless it is hidden, but a dead one falls in either case.
    if (IsDead() || (IsStunned() && !IsHidden()))
        correct_height(0, fallSpeed);
    else if (!IsHidden())
        correct_height(mode_height(), heightChangeSpeed);
}

float FlyBeastAI::fly_height() const {
    // Without a node the height is 0 and set_fly_height does nothing, so the callers need no
    // check.
    return flyNode ? flyNode->LocalPosition().y : 0;
}

void FlyBeastAI::set_fly_height(float height) {
    if (!flyNode || height == fly_height()) return;
    const Vec3 position = flyNode->LocalPosition();
    flyNode->SetLocalPosition({position.x, height, position.z});
}

void FlyBeastAI::correct_height(float target, float speed) {
    // The speed is per second: 2 gives a step of 0.1 in a frame of 0.05 seconds.
    set_fly_height(UtilsMath::Move(fly_height(), target, speed * engine::Clock::Delta()));
}

void FlyBeastAnimationEventsHandler::OnAnimationEvent(engine::AnimationEvent& event) {
    CharacterAnimationEventsHandler::OnAnimationEvent(event);
    auto* const beast = dynamic_cast<FlyBeastAI*>(Character());
    // Other characters get just the events of the base handler, which has already run.
    if (!beast) return;
    event("OnStartLanding", [&] { beast->OnStartLanding(); });
    event("OnEndLanding", [&] { beast->OnEndLanding(); });
}
