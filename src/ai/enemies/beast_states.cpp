/*
 * Tells the animator how a beast stands, steps and strikes in battle, and turns its body frame by
 * frame. BeastStanceState sets the shared animator values at its start, and both stances refresh
 * the step values in Update. BeastBattleState goes on turning during a blow. TurnAndAttackState
 * works in two stages: order_attack only notes the attack and starts the turn, and Update calls
 * begin_blow once the turn is over.
 */
#include "ai/enemies/beast_states.h"

#include <cmath>
#include <utility>

#include "ai/enemies/beast_ai.h"
#include "characters/states/anim_vars.h"
#include "characters/states/character_layer_animator_controller.h"
#include "characters/stats/character_stats.h"

BeastKnockdownState::BeastKnockdownState(BeastAI& owner)
    : StunState(owner, CharacterStateType::Knockdown), stun_animator_layer(owner.StunAnimatorLayer()) {}

bool BeastKnockdownState::IsOnHisFeet() const {
    return has_reached(stun_animator_layer, "Wait");
}

engine::AnimatorKey BeastKnockdownState::stateVarId() const {
    return AnimVars::Knockdown;
}

BeastStanceState::BeastStanceState(BeastAI& owner, engine::SceneObject* bone)
    : CharacterBattleState(owner, bone), beast(owner) {}

void BeastStanceState::Start() {
    CharacterBattleState::Start();
    const AttackSpeeds speeds = beast.AttackAnimationSpeed();
    set(AnimVars::AttackSpeed, speeds.fast);
    set(AnimVars::AttackPowerSpeed, speeds.power);
    set(AnimVars::RotationSpeedMultiplier, beast.AnimationRotationSpeedMultiplier());
    set(AnimVars::IsAttacking, false);
    set(AnimVars::AttackBreaked, false);
    show_steps();
}

bool BeastStanceState::can_act() const {
    return animator && beast.IsCollisionActive();
}

void BeastStanceState::show_steps() {
    const bool is_moving = beast.IsMoving();
    set(AnimVars::Move, is_moving);
    set(AnimVars::Idle, !is_moving);
    // A beast that stands keeps its last speed and way in the animator.
    if (!is_moving) return;
    show_speed_and_way();
    set(AnimVars::MoveSpeedMultiplier, std::abs(beast.AnimationMoveSpeedMultiplier()));
    set(AnimVars::MoveMode, beast.MoveMode() == MovementMode::Run);
}

void BeastStanceState::flinch(HitType hit_type) const {
    if (beast.LayerController()) beast.LayerController()->RecieveHit(hit_type);
}

// Three hits select variant 2, and PowerAttack takes the same path with a fixed 3.
void BeastBattleState::ComboHit(int num_hits) {
    CharacterBattleState::ComboHit(num_hits);
    set(AnimVars::AnimationVariant, num_hits - 1);
}

void BeastBattleState::RecieveHit(CharacterBase*, HitType hit_type) {
    if (!beast.IsAttackInProgress()) flinch(hit_type);
}

void BeastBattleState::End() {
    CharacterBattleState::End();
    if (stateStatus == CharacterStateStatus::Ending) OnAttackComplete();
    set(AnimVars::Move, false);
}

void BeastBattleState::Update() {
    if (!can_act() || !IsRunning()) return;
    if (!beast.IsAttackInProgress()) {
        // Between blows it follows the target direction. During one it finishes its turn towards
        // attackDirection, then holds body and upper body there.
        turn(beast.TargetDirection());
    } else if (isTurning) {
        turn(attackDirection);
    } else {
        beast.RotateBody(attackDirection);
        beast.RotateUpperBody(attackDirection);
    }
    show_steps();
}

void BeastBattleState::turn(Vec3 direction) {
    if (rotate_bone)
        rotateBody(direction);
    else
        rotateWholeBody(direction);
}

void TurnAndAttackState::RecieveHit(CharacterBase*, HitType hit_type) {
    // Outside its break window a running attack ignores the hit entirely, without even a flinch.
    // Within it the beast flinches and the attack ends here.
    if (beast.IsAttackInProgress() && !isBreakWindowOpened) return;
    show_hit(hit_type);
    if (!isBreakWindowOpened) return;
    OnAttackComplete();
    set(AnimVars::AttackBreaked, true);
}

void TurnAndAttackState::Start() {
    // An order left standing would be carried out by the first Update.
    is_attack_after_turn = false;
    BeastStanceState::Start();
}

void TurnAndAttackState::End() {
    CharacterBattleState::End();
    if (std::exchange(is_attack_after_turn, false)) endAttack();  // its mind waits for that
    set(AnimVars::Move, false);
}

void TurnAndAttackState::Update() {
    if (!can_act()) return;
    if (is_attack_after_turn && isTurning) {
        // Aims anew in each frame of the turn, so that a target that moves is still met.
        beast.SetTargetDirection(aim());
        rotateWholeBody(beast.TargetDirection());
    } else if (std::exchange(is_attack_after_turn, false)) {
        // The exchange has cleared the order, so one order gives one blow.
        begin_blow();
    } else if (beast.IsAutoRotate() && (!beast.IsAttackInProgress() || turns_in_attack())) {
        rotateWholeBody(beast.TargetDirection());
    } else {
        set(AnimVars::TurnLoopBattle, false);
    }
    if (IsRunning()) show_steps();
}

void TurnAndAttackState::order_attack(int animation_variant) {
    if (!animator || beast.IsAttackInProgress() || !IsRunning()) return;
    // An order that comes during the turn, before the attack counts as in progress, replaces this
    // variant.
    ordered_variant = animation_variant;
    is_attack_after_turn = true;
    set(AnimVars::AttackBreaked, false);
    // The first direction comes straight from the target and not from aim(), so an aim() that
    // returns TargetDirection() keeps what is set here.
    beast.SetTargetDirection(beast.DirectionToTarget());
    rotateWholeBody(beast.TargetDirection());
}

Vec3 TurnAndAttackState::aim() const {
    return beast.DirectionToTarget();
}

void TurnAndAttackState::begin_blow() {
    // Strikes where it faces now. The target direction is set to the same, so that Update does not
    // turn it back to an older one.
    attackDirection = beast.CurrentDirection();
    beast.SetTargetDirection(attackDirection);
    beast.SetAttackInProgress(true);
    set(AnimVars::AnimationVariant, ordered_variant);
    set(AnimVars::IsAttacking, true);
}
