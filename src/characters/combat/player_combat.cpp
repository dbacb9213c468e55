/*
 * Gives the hero his own rules in a fight, mostly by running Human's version of a step and adding
 * to it. When he strikes, weapon, stats, tiredness and the adaptive assist shape speed, damage and
 * stamina, and the name in lastAttackType tells which blow it is. When he is struck, blockDamage
 * lowers the blow, and onRecieveHit later lets player_block answer the attacker and gives the
 * player feedback.
 */
#include <algorithm>

#include "ai/ai_manager.h"
#include "characters/combat/character_stun.h"
#include "characters/combat/player_block.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/game_random.h"
#include "core/math/utils_math.h"
#include "core/screen/game_haptic.h"
#include "core/sound/sound_manager.h"
#include "gui/front/hud_front.h"
#include "items/equipment/item_parameters_manager.h"
#include "items/equipment/weapon_info.h"
#include "levels/aids/adaptive_assist.h"
#include "levels/levels_statistics.h"
#include "save/game_lock.h"

using Parameter = CharacterParameterType;

namespace {

constexpr float kSecondHitStunTime = 0.3f;
constexpr double kNoStunDelayHp = 0.3f;  // below this part of his health he can be thrown down again at once

// The third blow adds a bonus from his stats to the one for a successful block; the first two have
// only the latter.
float combo_bonus(const CharacterStats& stats, const AfterSuccessBlockEffect& after_block,
                  HitComboType type) {
    switch (type) {
        case HitComboType::First:
            return after_block.FirstAttackAdditionalDamage;
        case HitComboType::Second:
            return after_block.SecondAttackAdditionalDamage;
        case HitComboType::Third:
            return after_block.ThirdAttackAdditionalDamage +
                   stats.GetFloatParameterValue(Parameter::ThirdHitAdditionalDamage);
        default:
            return 0;
    }
}

AttackSpeeds speeds_of(const WeaponInfo& weapon, bool is_tired) {
    if (is_tired) return {weapon.SpeedTired(), weapon.SpeedPowerTired()};
    return {weapon.SpeedBase(), weapon.SpeedPowerBase()};
}

// The weapon in hand plays no part here, but tiredness still chooses between the two pairs.
AttackSpeeds weightless_speeds(bool is_tired) {
    using namespace ItemParametersManager;
    if (is_tired) return {MaxTiredSpeed(), MaxPowerTiredSpeed()};
    return {MaxBaseSpeed(), MaxPowerBaseSpeed()};
}

}  // namespace

// A target is kept until the timer reaches checkTargetTime; without one, every call searches. An
// opponent from the current battle goes before the nearest enemy that AIManager finds. While
// attacking is locked, target and timer stay as they are.
void Player::findAttackTarget(float radius, AIManager::FindEnemyMode find_mode) {
    if ((AttackTarget() && check_target_timer < checkTargetTime) ||
        GameLock::IsLocked(GameLock::Feature::Attack))
        return;
    check_target_timer = 0;
    CharacterBase* const opponent = currentBattle.GetNearestEnemy(*this, radius);
    SetAttackTarget(opponent ? opponent : AIManager::GetNearestEnemy(Position(), radius, find_mode));
}

// The additional speeds are added to 1, while the modifier is a plain factor: 0.25 additional, a
// modifier of 1.5 and a weapon speed of 2 give 3.75. A modifier of 0 would therefore stop the
// attack.
AttackSpeeds Player::AttackAnimationSpeed() const {
    const WeaponInfo* const weapon = CurrentWeaponInfo();
    if (!weapon) return Human::AttackAnimationSpeed();
    const AttackSpeeds speeds =
        is_weapon_weightless() ? weightless_speeds(IsTired()) : speeds_of(*weapon, IsTired());
    const float modifier = stats->GetFloatParameterValue(Parameter::AttackSpeedModifier);
    return {
        (stats->GetFloatParameterValue(Parameter::AdditionalComboAttackSpeed) + 1) * modifier * speeds.fast,
        (stats->GetFloatParameterValue(Parameter::AdditionalPowerAttackSpeed) + 1) * modifier * speeds.power};
}

std::string Player::getChracterAttackType(std::string_view animation_hit_name) const {
    return std::string(animation_hit_name) + "_player";
}

// Being tired costs a third, rounded in his favour by the whole-number division: 100 becomes 67,
// and 2 stays 2.
std::optional<Damage> Player::calcMeleeDamage() const {
    auto damage = Human::calcMeleeDamage();
    if (damage && IsTired()) damage->damage -= damage->damage / 3;
    return damage;
}

// Weapon and combo bonuses are summed and applied in one step, so they don't multiply each other.
// The assist comes last and sees the raised damage. Without a weapon neither is applied.
void Player::modifyDamage(Damage& damage) {
    const WeaponInfo* const weapon = CurrentWeaponInfo();
    if (!weapon) return;
    const float bonus = player_stats->WeaponDamageBonus(weapon->WeaponType()) +
                        combo_bonus(*stats, successBlockEffect, damage.hitComboType);
    damage.damage = UtilsMath::AddPercentToUlong(damage.damage, bonus);
    assist_controller->ModifyDamageFromPlayer(damage);
}

float Player::GetAssistCritChanceBonus() const {
    return assist_controller->GetCritChanceBonus();
}

void Player::OnAttackHit() {
    Human::OnAttackHit();
    const WeaponInfo* const weapon = CurrentWeaponInfo();
    if (!weapon) return;

    float cost = 0;
    if (is_attack("power")) {
        cost = is_weapon_weightless() ? ItemParametersManager::MinStaminaWastePower()
                                      : weapon->StaminaWastePower();
        event_power_attack.Run();
    } else {
        cost = is_weapon_weightless() ? ItemParametersManager::MinStaminaWasteFirst()
                                      : weapon->StaminaWasteFirst();
        // Follow-up blows of a fast combo cost one less than the first.
        if (!is_attack("hit1")) cost -= 1;
        event_fast_attack.Run();
    }
    // This clamp must come before the reduction: a cost of -0.5 with a reduction of 2 would
    // otherwise turn into 0.5. The second clamp handles reductions above 1.
    cost = std::max(cost, 0.f);
    player_stats->ReduceStamina(
        std::max(cost - cost * stats->GetFloatParameterValue(Parameter::StaminaWasteHitReduce), 0.f), 0);
}

void Player::applyIdleStun(CharacterBase& to) {
    if (is_attack("hit2"))
        to.RecieveIdleStun(kSecondHitStunTime);
    else
        Human::applyIdleStun(to);
}

void Player::onTargetHit() {
    GameHaptic::PlayFeedback(HapticFeedbackType::Light);
}

void Player::onEnemyKill(CharacterBase& enemy) {
    game_player->OnEnemyKill(enemy);
}

void Player::blockDamage(Damage& damage) {
    if (GameRandom::CheckChance(stats->GetFloatParameterValue(Parameter::AllDamageBlockChance),
                                GameRandom::Main)) {
        // Recorded before block_all gets the damage, while the full amount is still there. The
        // other branch records nothing because BlockDamage does so itself.
        LevelsStatistics::AddDamageBlocked(damage.damage);
        block_all(damage);
    } else {
        damage.damage = player_block->BlockDamage(damage.damage);
    }
}

void Player::applyAdaptiveAssist(Damage& damage) {
    assist_controller->ModifyDamageToPlayer(damage);
}

// The item is marked as lost before Human drops the shield, while the inventory is asked for what
// the left hand holds.
void Player::dropShield(Vec3 velocity) {
    if (const auto shield = inventory->LeftHandItem()) shield->SetLost(true);
    Human::dropShield(velocity);
}

// Human's refusal is final. Otherwise the cooldown protects him only while he has enough health:
// at 0.5 it holds, at 0.25 it is ignored.
bool Player::needRecieveStun(const CharacterBase* from, const Damage& damage) const {
    return Human::needRecieveStun(from, damage) &&
           (HPPercent() < kNoStunDelayHp || !characterStun->IsStunCooldown());
}

// A blocked blow gives the lighter vibration, and the screen flashes only if some damage is left,
// so a fully blocked one doesn't flash.
void Player::onRecieveHit(CharacterBase* from, const Damage& damage) {
    Human::onRecieveHit(from, damage);
    if (damage.IsHitBlocked) player_block->OnBlockHit(from, damage);
    GameHaptic::PlayFeedback(damage.IsHitBlocked ? HapticFeedbackType::Light : HapticFeedbackType::Medium);
    if (damage.damage != 0) HudFront::FlashHit();
}

// Death is checked only before the damage, so the effect that kills him is still shown and heard.
void Player::EffectHit(const Damage& damage) {
    if (IsDead()) return;
    Human::EffectHit(damage);
    if (damage.damageType == DamageType::Poison) {
        player_head_messages_controller->OnGetDamageFromPoison();
        HudFront::FlashPoison();
    } else {
        HudFront::FlashHit();
    }
    SoundManager::PlaySound3D(Position(), SpecialSoundType::EffectPain);
}

bool Player::is_weapon_weightless() const {
    return stats->GetBoolParameterValue(Parameter::IsWeaponWeightless);
}

/// Of the blow that he is dealing.
bool Player::is_attack(std::string_view name_part) const {
    // Any part of the name will do, so an ending such as "_player" doesn't matter. A new attack
    // name must not contain "power", "hit1" or "hit2" by chance.
    return lastAttackType.find(name_part) != std::string::npos;
}
