/*
 * Keeps a fighter in his battle stance, turns him towards his target and tracks his attacks. Start
 * resets the flags, begin_attack marks an attack as in progress, and OnAttackComplete clears that
 * mark. If End comes during an attack, the state waits in Ending until the attack completes. A
 * standing fighter first turns his trunk and lets the body follow in steps once the trunk reaches
 * its limit; a walking one turns his whole body straight away.
 */
#include "characters/states/character_battle_state.h"

#include <cmath>

#include "characters/character_base.h"
#include "characters/states/anim_vars.h"
#include "core/math/directions.h"
#include "core/math/utils_math.h"

namespace {

/// Seen from above, so that a target on a step is faced as well as any other.
bool is_off(Vec3 a, Vec3 b) {
    constexpr float kRotationEpsilon = 1;  // degrees
    // Angles of up to one degree count as aligned: 0.8 is on target, 1.5 is not. Small leftovers
    // thus don't keep the turn going.
    return std::abs(UtilsMath::SignedAngle(a, b)) > kRotationEpsilon;
}

}  // namespace

void CharacterBattleState::ComboHit(int) {
    begin_attack();
}

void CharacterBattleState::PowerAttack() {
    begin_attack();
}

void CharacterBattleState::OnAttackStart() {
    isComboWindowOpened = false;
    isBreakWindowOpened = true;
    set(AnimVars::HitBlocked, false);
}

void CharacterBattleState::CloseBreakWindow() {
    isBreakWindowOpened = false;
    set(AnimVars::AttackBreaked, false);
}

void CharacterBattleState::OnAttackComplete() {
    endAttack();
    // A completed attack normally leaves the state running; it finishes here only if End was
    // called during the attack.
    if (stateStatus != CharacterStateStatus::Ending) return;
    stateStatus = CharacterStateStatus::Done;
    set(AnimVars::BattleState, false);
    set(AnimVars::TurnLoopBattle, false);
}

void CharacterBattleState::Start() {
    stateStatus = CharacterStateStatus::Running;
    character.SetReadyToAttack(true);
    character.SetCanMove(true);
    character.SetAttackInProgress(false);
    isTurning = is_last_turning = false;
    isComboWindowOpened = isBreakWindowOpened = isComboBreaked = false;
    targetBodyDirection = character.TargetDirection();
    // A negative angle means left, here and in the other turning code.
    is_turning_left = upper_body_angle() < 0;
    set(AnimVars::Rotation, turn_step());
    set(AnimVars::BattleState, true);
    set(AnimVars::MoveMode, 0);
}

void CharacterBattleState::End() {
    if (!IsRunning()) return;
    // Comes before the check for a running attack, so he isn't marked as ready while the last blow
    // plays out.
    character.SetReadyToAttack(false);
    set(AnimVars::TurnLoopBattle, false);
    if (character.IsAttackInProgress()) {
        stateStatus = CharacterStateStatus::Ending;
    } else {
        stateStatus = CharacterStateStatus::Done;
        set(AnimVars::BattleState, false);
    }
}

void CharacterBattleState::ForceEnd() {
    End();
    // Closes an attack that End has left running. endAttack runs even if there was none, so
    // onMeleeAttackEnd is called in either case.
    OnAttackComplete();
    stateStatus = CharacterStateStatus::Done;
    set(AnimVars::BattleState, false);
}

void CharacterBattleState::endAttack() {
    set(AnimVars::IsAttacking, false);
    // Both marks are reset before onMeleeAttackEnd; if that call starts a new attack, resetting
    // them afterwards would undo what begin_attack has set.
    character.SetAttackInProgress(false);
    character.SetCanMove(true);
    // Before the event, on which the next attack may begin.
    isBreakWindowOpened = false;
    character.onMeleeAttackEnd();
}

void CharacterBattleState::rotateBody(Vec3 direction) {
    const bool is_moving = character.IsMoving();
    if (is_moving)
        turn_walking(direction);
    else
        turn_standing(direction);
    // Stored after the turn has been worked out, because turn_standing needs the value of the
    // previous frame.
    is_last_turning = isTurning;
    set(AnimVars::TurnLoopBattle, isTurning && !is_moving);
    // The body heads for targetBodyDirection, which for a standing fighter is the end of the
    // current step and not the direction asked for.
    if (isTurning) character.RotateBody(targetBodyDirection, character.battleRotationSpeed, 0, false);
}

void CharacterBattleState::begin_turn() {
    // Makes turn_standing treat this as a step under way and let it finish. The caller sets
    // targetBodyDirection beforehand, since the side is taken from it.
    is_last_turning = true;
    is_turning_left = UtilsMath::SignedAngle(character.CurrentDirection(), targetBodyDirection) < 0;
    set(AnimVars::Rotation, turn_step());
}

void CharacterBattleState::show_speed_and_way() {
    constexpr float kChangeAnimSpeed = 0.1f;  // by which the direction of his steps changes in a frame
    const float angle = UtilsMath::SignedAngle(character.CurrentDirection(), character.MoveDirection());
    const bool goes_ahead = std::abs(angle) < 90;
    // Sideways share of the steps. Moving 45 degrees to the right gives 0.5; at 120 degrees he
    // goes backwards and (180 - 120) / 90 gives about 0.67. Both formulas give 1 at 90 degrees, so
    // there is no jump.
    const float right = (goes_ahead ? angle : std::copysign(180.f, angle) - angle) / 90;
    // Changes by at most 0.1 a call, so going from 1 to -1 takes 20 calls.
    current_move_forward = UtilsMath::Move(current_move_forward, goes_ahead ? 1.f : -1.f, kChangeAnimSpeed);
    current_move_right = UtilsMath::Move(current_move_right, right, kChangeAnimSpeed);
    set(AnimVars::MoveForward, current_move_forward);
    set(AnimVars::MoveRight, current_move_right);
    set(AnimVars::Speed, std::abs(character.Speed()));
}

void CharacterBattleState::begin_attack() {
    isComboBreaked = false;
    character.SetAttackInProgress(true);
    // Fixes the direction of the blow at its start; the body is sent the same way.
    attackDirection = targetBodyDirection = character.TargetDirection();
    set(AnimVars::IsAttacking, true);
}

float CharacterBattleState::upper_body_angle() const {
    // Without rotate_bone the angle is 0, so with a positive maxUpperBodyAngle no limit is reached
    // and turn_standing begins no new step.
    return rotate_bone ? character.UpperBodyAngle() : 0;
}

void CharacterBattleState::turn_walking(Vec3 direction) {
    targetBodyDirection = direction;
    isTurning = is_off(direction, character.CurrentDirection());
    is_turning_left = upper_body_angle() < 0;
    straighten_upper_body();
}

void CharacterBattleState::turn_standing(Vec3 direction) {
    const Vec3 body_direction = character.CurrentDirection();
    // Both limits are read before RotateUpperBody, so they describe the trunk as the last frame
    // left it.
    const bool is_at_left_limit = upper_body_angle() <= -character.maxUpperBodyAngle;
    const bool is_at_right_limit = upper_body_angle() >= character.maxUpperBodyAngle;
    // Tells whether the step under way still has some way to go. Once it is complete this is
    // false, and the next frame may begin another.
    isTurning = is_off(targetBodyDirection, body_direction);
    character.RotateUpperBody(direction);

    // A step goes on to its end, unless the trunk is pulled the other way.
    if (is_last_turning && !(is_turning_left ? is_at_right_limit : is_at_left_limit)) return;
    isTurning = is_at_left_limit || is_at_right_limit;
    if (!isTurning) return;
    is_turning_left = is_at_left_limit;
    set(AnimVars::Rotation, turn_step());
    // The step is measured from where the body faces now. With a minimum turn of 45 degrees and
    // the trunk at its left limit, the new goal lies 45 degrees to the left.
    targetBodyDirection = UtilsMath::Turned(body_direction, turn_step());
}

float CharacterBattleState::turn_step() const {
    return is_turning_left ? -character.battleBodyMinTurnAngle : character.battleBodyMinTurnAngle;
}
