#include "characters/states/human_battle_state.h"

#include "characters/human.h"
#include "characters/states/anim_vars.h"
#include "characters/states/character_layer_animator_controller.h"
#include "characters/stats/character_stats.h"
#include "core/math/directions.h"
#include "core/math/utils_math.h"
#include "engine/scene/clock.h"

using namespace UtilsMath;

namespace {

constexpr float kPowerMinHoldTime = 0.3f;

}  // namespace

HumanBattleState::HumanBattleState(Human& owner, engine::SceneObject* bone)
    : CharacterBattleState(owner, bone), human(owner) {}

void HumanBattleState::ComboHit(int num_hits) {
    CharacterBattleState::ComboHit(num_hits);
    order_attack(num_hits - 1, false, human.AttackAnimationSpeed().fast);
    if (human.HasStomp()) set(AnimVars::Stomp, num_hits == -1);
}

void HumanBattleState::PowerAttack() {
    CharacterBattleState::PowerAttack();
    order_attack(0, true, human.AttackAnimationSpeed().power);
}

void HumanBattleState::SetHitBlocked() {
    if (!human.IsAttackInProgress()) return;
    set(AnimVars::HitBlocked, true);
    break_combo();
}

void HumanBattleState::RecieveHit(CharacterBase* from, HitType hit_type) {
    if (from && human.IsBlocking() &&
        Angle(human.TargetDirection(), from->Position() - human.Position()) > human.BlockAngle()) {
        set(AnimVars::IsBlocking, false);
        block_break_timer = 0;
    }
    if (animator && (!human.IsAttackInProgress() || isBreakWindowOpened))
        human.LayerController()->RecieveHit(hit_type);

    if (isComboBreaked) return;
    if (isBreakWindowOpened)
        break_attack();
    else
        break_combo();
}

void HumanBattleState::Start() {
    CharacterBattleState::Start();
    block_break_timer = block_break_time;
    is_last_attack_button_down = is_attack_after_turn = false;
    set_combo_clicks(0);
    set(AnimVars::IsAttacking, false);
    set(AnimVars::AttackBreaked, false);
    set(AnimVars::HitBlocked, false);
    show_stance();
    show_attack_speeds();
}

void HumanBattleState::End() {
    if (!IsRunning()) return;
    CharacterBattleState::End();
    for (const auto key : {AnimVars::IsAttacking, AnimVars::HitBlocked, AnimVars::IsBlocking, AnimVars::Move})
        set(key, false);
}

void HumanBattleState::Update() {
    if (!animator || !human.IsCollisionActive()) return;

    if (IsRunning()) read_attack_button();
    const bool guards_instead = human.IsAttackInProgress() && is_fast_attack && combo_clicks >= 2 &&
                                isBreakWindowOpened && human.IsBlockButtonDown();
    if (guards_instead) {
        human.cancelAnimationMove();
        break_attack();
    }

    turn();
    if (human.IsMoving()) show_speed_and_way();
    show_stance();
    show_guard();

    const int attack_layer =
        human.IsShieldInHand() ? CharacterAnimationLayer::HandsWithShield : CharacterAnimationLayer::Hands;
    if (stateStatus == CharacterStateStatus::Ending && has_reached(attack_layer, "Idle")) OnAttackComplete();
}

void HumanBattleState::endAttack() {
    // Before the others hear of the end, since they may order the next attack.
    set_combo_clicks(0);
    if (human.HasStomp()) set(AnimVars::Stomp, false);
    CharacterBattleState::endAttack();
}

void HumanBattleState::read_attack_button() {
    const bool is_down = human.IsAttackButtonDown();
    if (is_down && !is_last_attack_button_down) on_attack_pressed();
    if (!is_down && is_last_attack_button_down) on_attack_released();
    is_last_attack_button_down = is_down;
    if (!is_down) return;

    from_start_attack_timer += engine::Clock::Delta();
    if (combo_clicks > 1 || from_start_attack_timer <= kPowerMinHoldTime) return;
    is_fast_attack = false;
    set(AnimVars::IsPowerAttack, true);
}

void HumanBattleState::on_attack_pressed() {
    from_start_attack_timer = 0;
    if (human.IsAttackInProgress()) {
        if (isComboWindowOpened && is_fast_attack) hit();
        return;
    }

    human.SetCanMove(false);
    human.SetAttackInProgress(true);
    attackDirection = targetBodyDirection = human.TargetDirection();
    set(AnimVars::IsFastAttack, false);
    set(AnimVars::IsPowerAttack, false);
    is_attack_after_turn = Angle(attackDirection, human.CurrentDirection()) > human.maxUpperBodyAngle;
    if (is_attack_after_turn)
        begin_turn();
    else
        start_combo_animation();
}

void HumanBattleState::on_attack_released() {
    if (combo_clicks > 0) return;
    if (from_start_attack_timer <= kPowerMinHoldTime) {
        is_fast_attack = true;
        set(AnimVars::IsFastAttack, true);
    } else if (isBreakWindowOpened) {
        break_attack();
    }
}

void HumanBattleState::start_combo_animation() {
    is_attack_after_turn = isComboBreaked = false;
    isBreakWindowOpened = true;
    show_attack_speeds();
    set(AnimVars::TurnLoopBattle, false);
    set(AnimVars::IsAttacking, true);
    set(AnimVars::HitBlocked, false);
    set(AnimVars::AttackBreaked, false);
}

void HumanBattleState::hit() {
    if (isComboBreaked) return;
    set_combo_clicks(combo_clicks + 1);
    show_attack_speeds();
}

void HumanBattleState::order_attack(int clicks, bool is_power, float speed) {
    is_attack_after_turn = true;
    set_combo_clicks(clicks);
    set(AnimVars::AttackSpeed, speed);
    set(AnimVars::IsFastAttack, !is_power);
    set(AnimVars::IsPowerAttack, is_power);
    set(AnimVars::AttackBreaked, false);
}

void HumanBattleState::break_attack() {
    set(AnimVars::AttackBreaked, true);
    endAttack();
}

/// The blow on its way is finished, but none follows.
void HumanBattleState::break_combo() {
    isComboBreaked = true;
    set_combo_clicks(0);
}

void HumanBattleState::set_combo_clicks(int clicks) {
    combo_clicks = clicks;
    set(AnimVars::ComboClicks, clicks);
}

void HumanBattleState::turn() {
    if (!human.IsAttackInProgress()) {
        rotateBody(human.TargetDirection());
    } else if (is_attack_after_turn) {
        rotateBody(attackDirection);
        if (!isTurning && IsRunning()) start_combo_animation();
    } else {
        human.RotateBody(attackDirection);
        human.RotateUpperBody(attackDirection);
    }
}

void HumanBattleState::show_attack_speeds() const {
    const AttackSpeeds speeds = human.AttackAnimationSpeed();
    set(AnimVars::AttackSpeed, speeds.fast);
    set(AnimVars::AttackPowerSpeed, speeds.power);
}

void HumanBattleState::show_stance() const {
    set(AnimVars::Move, human.IsMoving());
    set(AnimVars::Idle, !human.IsMoving());
    set(AnimVars::IsShieldInHand, human.IsShieldInHand());
}

void HumanBattleState::show_guard() {
    const bool is_broken = block_break_timer < block_break_time;
    if (is_broken) block_break_timer += engine::Clock::Delta();
    set(AnimVars::IsBlocking, !is_broken && human.IsBlocking());
}
