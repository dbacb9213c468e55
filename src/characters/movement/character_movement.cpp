/*
 * Turns orders to walk into a direction, a speed and a state for the fighter. Direct orders check
 * whether he may move, bend the way along walls where needed and hand it to `request_move`; the
 * physics steps then use the `current_speed` that `set_speed` leaves behind. Orders to reach a
 * goal are passed on to `auto_movement`.
 */
#include "characters/character_base.h"
#include "characters/movement/auto_movement.h"
#include "characters/stats/character_stats.h"
#include "core/math/directions.h"

using namespace UtilsMath;

namespace {

constexpr float kSpeedDragCorrection = 1.25f;  // makes up for what the body's drag takes in each step
constexpr float kTiredSpeed = 0.85f;

}  // namespace

void CharacterBase::move(Vec3 direction, MovementMode mode) {
    direction = Normalized(direction);
    if (!IsCollisionActive() || !CanMove()) return stand_still();

    Vec3 way = direction;
    if (!correct_direction(way)) {
        // He still turns towards the wall that stops him, so this takes the way as ordered, not
        // the bent one.
        target_direction = direction;
        return stand_still();
    }
    target_direction = way;
    request_move(way);
    is_moving = SqrLength(direction) > kEpsilon;
    start_walking(mode, 1);
}

// He can look one way and walk another. Unlike `move`, this changes neither the state nor reports
// the mode, and a mode without a speed of its own keeps the last speed.
void CharacterBase::SetMove(Vec3 direction, Vec3 look_direction, MovementMode mode) {
    direction = Normalized(direction);
    target_direction = look_direction;
    is_moving = SqrLength(direction) > kEpsilon && correct_direction(direction);
    if (!is_moving) return cancel_move();

    request_move(direction);
    if (const auto speed = speed_of(allowed_mode(mode))) set_speed(*speed, allowed_mode(mode));
}

void CharacterBase::MoveBack(Vec3 look_direction, MovementMode mode) {
    SetTargetDirection(look_direction);
    if (!IsCollisionActive() || !CanMove() || SqrLength(target_direction) < kEpsilon) return stand_still();

    // The request points forwards, where he looks; the sign of -1 below makes the speed negative,
    // and that takes him backwards.
    request_move(target_direction);
    is_moving = true;
    start_walking(mode, -1);
}

void CharacterBase::MoveTo(Vec3 point, OnAutoMovementEnd callback, MovementMode mode) {
    auto_movement->SetDestination(point, std::move(callback), mode);
}

void CharacterBase::MoveTo(const InteractionSetup& setup, OnAutoMovementEnd callback, MovementMode mode) {
    auto_movement->SetDestination(setup.Position, setup.Distance, setup.DirectionOffset, std::move(callback),
                                  mode);
}

void CharacterBase::MoveTo(IInteractable& target, float distance, OnAutoMovementEnd callback,
                           MovementMode mode) {
    auto_movement->SetDestination(target, distance, std::move(callback), mode);
}

void CharacterBase::StopAutoMovement() {
    auto_movement->Stop();
}

void CharacterBase::CalculatePathLength(Vec3 from, Vec3 to, const OnPathLengthCalculated& callback) const {
    auto_movement->CalculatePathLength(from, to, callback);
}

bool CharacterBase::IsMoving() const {
    return CanMove() && (IsAutoMoving() || (is_moving && !is_animation_moving()));
}

bool CharacterBase::IsAutoMoving() const {
    return auto_movement->IsMoving();
}

bool CharacterBase::CanMove() const {
    return animation_can_move && stats->CanMove();
}

float CharacterBase::RotationSpeed() const {
    return stats->CalcRotationSpeed(rotationSpeed);
}

// Switching collisions off makes the body kinematic, which would break off a push halfway. So a
// dead fighter gets it here, once he has come to rest.
void CharacterBase::onForcedMoveEnd() {
    if (IsDead()) SetCollisionEnabled(false);
}

void CharacterBase::set_speed(float speed, MovementMode mode) {
    movement_mode = mode;
    // If the stats leave a speed of 4 unchanged, it becomes 5 here, and 4.25 when he is tired. A
    // negative speed keeps its sign.
    current_speed = stats->CalcMoveSpeed(speed, mode) * kSpeedDragCorrection;
    if (IsTired()) current_speed *= kTiredSpeed;
}

// Blocking goes before everything else; without the right to run, other modes become `Walk`.
MovementMode CharacterBase::allowed_mode(MovementMode mode) const {
    if (IsBlocking()) return MovementMode::Blocking;
    return stats->CanRun() ? mode : MovementMode::Walk;
}

std::optional<float> CharacterBase::speed_of(MovementMode mode) const {
    if (IsBlocking()) return walkBlockingSpeed;
    if (mode == MovementMode::Walk) return walkSpeed;
    if (mode == MovementMode::Run) return runSpeed;
    return {};
}

// The mode is reported even when it has no speed, but then speed and state stay as they were.
void CharacterBase::start_walking(MovementMode mode, float sign) {
    mode = allowed_mode(mode);
    onChangeMoveMode(mode);
    const auto speed = speed_of(mode);
    if (!speed) return;
    set_speed(*speed * sign, mode);
    setState(CharacterStateType::Move, false);
}

void CharacterBase::stand_still() {
    // Otherwise a request made earlier in the frame would still move him in the physics steps.
    cancel_move();
    Idle();
}
