/*
 * Turns an order to attack into damage on those it reaches. The attack calls face the target and
 * hand the blow to the battle state. checkHits finds the targets of lastAttackType, rolls the
 * damage of each and leaves them in last_hit_targets, from which apply_attack deals the hits, so
 * it has to come second. Shots get their damage from calcRangeDamage and their effects from
 * GetRangeHitEffects, while simple_hit finds and strikes in one go.
 */
#include <algorithm>

#include "ai/ai_manager.h"
#include "characters/character_base.h"
#include "characters/combat/hit_detection.h"
#include "characters/combat/hits_manager.h"
#include "characters/effects/character_effects_manager.h"
#include "characters/effects/effect_data_list.h"
#include "characters/states/character_battle_state.h"
#include "characters/stats/character_stats.h"
#include "core/math/amounts.h"
#include "core/math/directions.h"
#include "core/math/game_random.h"
#include "core/sound/sound_manager.h"
#include "items/equipment/weapon_info.h"
#include "items/objects/item.h"

using ApplyType = CharacterEffectInfo::EffectApplyType;
using Parameter = CharacterParameterType;
using GameRandom::CheckChance;
using GameRandom::Main;

namespace {

constexpr std::string_view kLungeHit = "1h_hit3";
constexpr float kLungeDistance = 0.325f, kLungeTime = 0.14f;

// Whatever is neither a sector nor an area hit counts as EnemyHit, the one kind for which
// apply_attack also gives the attacker his SuccessAttack effects.
ApplyType apply_type_of(const Damage& damage) {
    if (damage.hitComboType == HitComboType::Sector) return ApplyType::EnemySectorHit;
    if (damage.hitComboType == HitComboType::Area) return ApplyType::EnemyAreaHit;
    return ApplyType::EnemyHit;
}

}  // namespace

void CharacterBase::MeleeAttack(CharacterBase* target, int num_hits, bool is_power_attack,
                                const OnActionResult& attack_start_callback) {
    // Facing comes first: it asks for battle mode, and without a battle state begin_attack reports
    // Fail.
    face_for_attack(target);
    meleeAttack(num_hits, is_power_attack, attack_start_callback);
}

void CharacterBase::StompAttack(CharacterBase* target, const OnActionResult& attack_start_callback) {
    face_for_attack(target);
    if (auto* battle = begin_attack(attack_start_callback)) battle->StompAttack();
}

void CharacterBase::RangeAttack(CharacterBase* target, const OnActionResult& attack_start_callback) {
    face_for_attack(target);
    if (auto* battle = begin_attack(attack_start_callback)) battle->RangeAttack();
}

Vec3 CharacterBase::HitDirection() const {
    const Weapon* const weapon = CurrentWeapon();
    return weapon ? weapon->HitDirection() : CurrentDirection();
}

ItemSoundMaterial CharacterBase::GetWeaponSoundMaterial() const {
    const Weapon* const weapon = CurrentWeapon();
    return weapon ? weapon->SoundMaterial() : ItemSoundMaterial::Wood;
}

float CharacterBase::weapon_range() const {
    const auto weapon = CurrentWeaponData();
    return weapon ? weapon->WeaponInfo().Range() : 0;
}

// A parameter of 0.5 and a hit with 0.2 give 0.5 + 0.1 + 0.2 = 0.8; without hit info the last part
// is 0.
float CharacterBase::calcStunTime(const HitInfo* hit_info) const {
    return stats->GetFloatParameterValue(Parameter::AdditionalStunTime) + 0.1f +
           (hit_info ? hit_info->AdditionalStunTime() : 0);
}

void CharacterBase::GetRangeHitEffects(const Damage& damage, EffectDataList& effects_list) {
    // What the caller had in the list is lost.
    effects_list.ClearEffects();
    effectsManager->GetEffects(ApplyType::EnemyRangeHit, CharacterLevel(), damage, effects_list);
}

// A power attack ignores num_hits.
void CharacterBase::meleeAttack(int num_hits, bool is_power_attack,
                                const OnActionResult& attack_start_callback) {
    CharacterBattleState* const battle = begin_attack(attack_start_callback);
    if (!battle) return;
    if (is_power_attack)
        battle->PowerAttack();
    else
        battle->ComboHit(num_hits);
}

AttackMove CharacterBase::getAttackMove(std::string_view hit) const {
    return hit == kLungeHit ? AttackMove{kLungeDistance, kLungeTime} : AttackMove{};
}

std::string CharacterBase::getChracterAttackType(std::string_view animation_hit_name) const {
    return std::string(animation_hit_name);
}

// Works from lastAttackType, and is empty when HitsManager has no entry for it. Chances aren't
// rolled here, and the weapon's share isn't in it yet.
std::optional<Damage> CharacterBase::calc_damage() const {
    const HitInfo* const hit = HitsManager::GeHitInfo(lastAttackType);
    if (!hit) return {};

    Damage damage(hit->DamageType(), Amounts::Scale(stats->Damage(), hit->DamageModifier()), Group());
    damage.hitComboType = hit->HitType();
    damage.pushDistance = hit->PushDistance();
    damage.blockedPushDistance = hit->BlockedPushDistance();
    damage.CanStun = hit->CanStun();
    damage.HitCanShieldKnockOut = hit->CanShieldKnockOut();
    damage.StunTime = calcStunTime(hit);
    // Stays last, because getDamagePosition is handed the damage as filled in above.
    damage.fromPosition = getDamagePosition(damage);
    return damage;
}

// The weapon is rolled once per blow, so all targets of checkHits start from the same amount;
// crits are rolled later, for each target.
std::optional<Damage> CharacterBase::calcMeleeDamage() const {
    auto damage = calc_damage();
    if (const auto weapon = CurrentWeaponData(); weapon && damage)
        damage->damage = Amounts::Add(damage->damage, roll_weapon_damage(*weapon));
    return damage;
}

// Unlike in melee, the chances are rolled at once, and no weapon roll is added.
std::optional<Damage> CharacterBase::calcRangeDamage() const {
    auto damage = calc_damage();
    if (damage) roll_attack_chances(*damage);
    return damage;
}

std::uint64_t CharacterBase::roll_weapon_damage(const WeaponData& weapon) const {
    const HandItemParameters parameters = weapon.HandItemParameters();
    const std::uint64_t roll = Amounts::Scale(parameters.DamageRand(), stats->WeaponDamageAmplifier());
    // A weapon whose minimum isn't 0 adds at least 1, even if the scaled roll comes to 0.
    return roll == 0 && parameters.damage.Min != 0 ? 1 : roll;
}

// On false the parameters are left untouched.
bool CharacterBase::getHitDetectionParameters(std::string_view attack_type, const Damage& damage,
                                              HitDetectionParameters& parameters) const {
    const auto found =
        std::ranges::find(hitDetectionParameters, attack_type, &HitDetectionParameters::AttackType);
    if (found == hitDetectionParameters.end()) return false;
    parameters = *found;
    // The entry was copied above, so the table keeps its own radius. A radius of 1.5 and a weapon
    // range of 0.8 reach 2.3; a sweeping blow stays at 1.5.
    if (!damage.IsSweeping()) parameters.Radius += weapon_range();
    return true;
}

void CharacterBase::shoot(Vec3) {
    signal_fight_sound();
}

void CharacterBase::applyIdleStun(CharacterBase& to) {
    // The numbers are the target's, and the one who staggers is the attacker.
    if (!CheckChance(to.stats->GetFloatParameterValue(Parameter::LightStunHitChance), Main)) return;
    const float time = to.stats->GetFloatParameterValue(Parameter::LightStunHitTime);
    // A stagger of practically no length isn't started.
    if (time > UtilsMath::kEpsilon) RecieveIdleStun(time);
}

/// Null, and `Fail` is reported, when he isn't ready.
CharacterBattleState* CharacterBase::begin_attack(const OnActionResult& attack_start_callback) {
    CharacterBattleState* const battle = IsReadyToAttack() ? battle_state() : nullptr;
    // The answer goes out before the caller passes the blow to the battle state, so the callback
    // runs ahead of the attack itself.
    if (attack_start_callback) attack_start_callback(battle ? ActionResult::Started : ActionResult::Fail);
    return battle;
}

void CharacterBase::face_for_attack(const CharacterBase* target) {
    // Once in the battle state he isn't turned any more, whatever the target.
    if (battle_state()) return;
    const Vec3 look = target ? UtilsMath::Normalized(target->Position() - Position()) : CurrentDirection();
    EnableBattleMode(Vec3(0), look, MovementMode::Walk);
}

void CharacterBase::checkHits(Vec3 direction) {
    // Cleared before any early return, so that a blow that finds nothing leaves no earlier targets
    // to apply_attack.
    last_hit_targets.clear();
    auto damage = calcMeleeDamage();
    HitDetectionParameters sector;
    if (!damage || !getHitDetectionParameters(lastAttackType, *damage, sector)) return;

    const HitComboType type = damage->hitComboType;
    // An area blow reaches everybody in range, even for a fighter who otherwise hits only his
    // target.
    const int found = hitDetection->CheckHits(
        damage->fromPosition, direction, Height(), sector.Radius, sector.Angle1, sector.Angle2, hitLayers,
        HitOnlyTarget() && type != HitComboType::Area, HitDetection::HitDetectionMode::CheckObstacles);
    if (type <= HitComboType::Effect)
        play_attack_sound(type == HitComboType::Third || type == HitComboType::Power);
    // A blow with no targets of its own still makes its sound, which is why this comes after it.
    if (sector.NumTargets == 0) return;

    // Done once, before the damage is copied for each target.
    modifyDamage(*damage);
    // With five found and three allowed, the first three are hit.
    for (int i = 0; i < std::min(found, sector.NumTargets); ++i) {
        HitTarget hit{hitDetection->GetHitTarget(i), *damage};
        // Each target has its own copy, so one may take a crit while his neighbour doesn't. The
        // rolls precede AddBeforeHitEffects, which thus sees their outcome.
        roll_attack_chances(hit.Damage);
        hit.Target->AddBeforeHitEffects(this, hit.Damage);
        last_hit_targets.push_back(hit);
    }
    // Asked after the loop, so that several blocks still make one call.
    if (std::ranges::any_of(last_hit_targets, [](const HitTarget& hit) { return hit.Damage.IsHitBlocked; }))
        myHitBlocked();
    if (!last_hit_targets.empty()) signal_fight_sound();
}

void CharacterBase::play_attack_sound(bool is_heavy_blow) const {
    // The chance is asked first, so it is checked for heavy blows too, though they sound whatever
    // it says.
    if (CheckChance(attackSoundChance, Main) || is_heavy_blow)
        SoundManager::PlaySound3D(Position(), SoundType::Attack, soundMaterial);
}

void CharacterBase::roll_attack_chances(Damage& damage) const {
    // A tired fighter gets no crit, shield knock-out or ignored block from here.
    if (IsTired()) return;

    float crit_chance = stats->CritChance() + GetAssistCritChanceBonus();
    float crit = stats->Crit();
    if (damage.hitComboType == HitComboType::Power) {
        crit_chance += stats->GetFloatParameterValue(Parameter::AdditionalPowerCritChance);
        crit += stats->GetFloatParameterValue(Parameter::AdditionalPowerCrit);
    } else if (damage.hitComboType == HitComboType::First) {
        crit_chance += successBlockEffect.FirstAttackAdditionalCritChance;
    }
    damage.IsCrit = CheckChance(crit_chance, Main);
    // The crit is what comes on top: 40 damage with a crit of 0.5 becomes 40 * 1.5 = 60.
    if (damage.IsCrit) damage.damage = Amounts::Scale(damage.damage, crit + 1);

    damage.IsShieldKnockOut = damage.HitCanShieldKnockOut && CheckChance(stats->ShieldKnockOutChance(), Main);
    // Relies on the order of HitComboType: types after Third leave the flag as it was.
    if (damage.hitComboType <= HitComboType::Third)
        damage.IsBlockIgnored =
            CheckChance(stats->GetFloatParameterValue(Parameter::BlockIgnoreChance), Main);
}

void CharacterBase::myHitBlocked() {
    if (auto* battle = battle_state()) battle->SetHitBlocked();
}

void CharacterBase::apply_attack() {
    // A fighter stunned between checkHits and this call loses his blow.
    if (IsStunned() || last_hit_targets.empty()) return;

    // One entry speaks for all, as they are copies of the same blow.
    const ApplyType apply_type = apply_type_of(last_hit_targets.front().Damage);
    EffectDataList& effects = *tmp_effects_list;
    if (apply_type == ApplyType::EnemyHit) {
        // The list is shared scratch space and has to be emptied before each use, here and for
        // every target below.
        effects.ClearEffects();
        effectsManager->GetEffects(ApplyType::SuccessAttack, CharacterLevel(),
                                   last_hit_targets.front().Damage, effects);
        add_effects(effects);
    }

    bool has_landed = false;
    for (const HitTarget& hit : last_hit_targets) {
        // Targets may have died or gone since checkHits, or through an earlier hit in this loop.
        if (!hit.Target || hit.Target->IsDead()) continue;
        effects.ClearEffects();
        effectsManager->GetEffects(apply_type, CharacterLevel(), hit.Damage, effects);
        hit.Target->Hit(this, hit.Damage, effects);
        // One target who didn't dodge is enough, and a blocked hit counts as landed.
        has_landed |= !hit.Damage.IsDodge;
    }
    if (has_landed) onTargetHit();
}

/// At once, without rolls, effects or a battle.
void CharacterBase::simple_hit(std::string_view attack_type) {
    auto damage = calcMeleeDamage();
    HitDetectionParameters sector;
    if (!damage || !getHitDetectionParameters(attack_type, *damage, sector)) return;
    damage->IsSimpleHit = true;

    // Measured from his own position, through obstacles and not limited to his target, unlike in
    // checkHits.
    const int found = hitDetection->CheckHits(Position(), CurrentDirection(), Height(), sector.Radius,
                                              sector.Angle1, sector.Angle2, hitLayers, false,
                                              HitDetection::HitDetectionMode::SkipObstacles);
    play_attack_sound(false);
    for (int i = 0; i < std::min(found, sector.NumTargets); ++i) {
        CharacterBase* const target = hitDetection->GetHitTarget(i);
        if (!target || target->IsDead()) continue;
        // A copy, so that what one target changes before the hit doesn't carry over to the next.
        Damage own = *damage;
        target->AddBeforeHitEffects(this, own);
        target->Hit(this, own, {});
    }
}

void CharacterBase::signal_fight_sound() {
    AIManager::Signal(this, AISignalType::FightSound, Position(), signal_settings.fightSoundRadius);
}
