/*
 * Works out an enemy's numbers from a curve and a level, and lets effects change some of them.
 * SetLevelSettings copies the curve and sets the values of the first level; SetLevel then grows
 * them, so it has to come second. Both hand the full health to the owner. Access by parameter type
 * goes through ulong_field and float_field, which turn a type into a member pointer, or null where
 * nothing can be changed.
 */
#include "characters/stats/enemy_stats.h"

#include <cmath>

#include "characters/character_base.h"
#include "core/math/amounts.h"
#include "rules/balance/game_variables.h"

namespace {

using Parameter = CharacterParameterType;

std::uint64_t grown(std::uint64_t base, std::uint64_t each_level, std::uint64_t levels) {
    return Amounts::Add(base, Amounts::Multiply(each_level, levels));
}

/// Only the whole part of what all levels add counts.
std::uint64_t grown(std::uint64_t base, float each_level, std::uint64_t levels) {
    // The product is taken before the fraction is cut, so small steps add up: base 10 with 0.4 a
    // level gives 10 after two levels and 11 after three.
    return Amounts::Change(base, each_level * static_cast<float>(levels));
}

}  // namespace

void EnemyStats::SetLevelSettings(const AILevelSettings* settings) {
    // Null still fills the optional, with a default curve. Later changes to the caller's settings
    // don't reach this copy.
    lvl_settings = settings ? *settings : AILevelSettings{};
    health = curve().base_hp;
    speed_modifier = curve().base_speed_modifier;
    damage = curve().base_damage;
    block = curve().base_block;
    SetStartValues();
}

void EnemyStats::SetStartValues() {
    if (Owner()) Owner()->SetHP(health.CurrentValue);
}

void EnemyStats::SetLevel(std::uint64_t new_level) {
    level = new_level;
    const AILevelSettings& settings = curve();
    const auto gained = static_cast<float>(levels_gained());
    // Growth starts from the curve's bases, not from the current numbers, so setting the same
    // level twice doesn't grow them twice.
    health = grown(settings.base_hp, settings.hp_to_lvl, levels_gained());
    damage = grown(settings.base_damage, settings.damage_to_lvl, levels_gained());
    block = grown(settings.base_block, settings.block_to_lvl, levels_gained());
    current_attack_speed.fast = current_attack_speed.power = 1 + settings.anim_speed_to_lvl * gained;
    // Growth is a share of the base: 0.8 with 0.05 a level gives 0.8 * 1.2 = 0.96 at level 5.
    speed_modifier = settings.base_speed_modifier * (1 + settings.move_speed_to_lvl * gained);
    SetStartValues();

    // The events come last, so that a listener that reads other numbers finds those of the new
    // level.
    on_damage_changed_event.Run(damage.CurrentValue);
    on_block_changed_event.Run(block.CurrentValue);
    level_changed_event.Run(level);
}

AttackSpeeds EnemyStats::AttackAnimationSpeed() const {
    // The level's speed and the modifier are kept apart, so resetting the modifier leaves the
    // growth alone: 1.1 with a modifier of 0.5 gives 0.55.
    const float modifier = attack_speed_modifier.CurrentValue;
    return {current_attack_speed.fast * modifier, current_attack_speed.power * modifier};
}

float EnemyStats::CalcRotationSpeed(float speed) const {
    return speed + curve().rotate_speed_to_lvl * static_cast<float>(levels_gained());
}

std::uint64_t EnemyStats::KillExperience() const {
    return grown(curve().base_exp, curve().exp_to_lvl, levels_gained());
}

CharacterParameterValueType EnemyStats::GetParameterValueType(CharacterParameterType type) const {
    return type == Parameter::Health || ulong_field(type) ? CharacterParameterValueType::Ulong
                                                          : CharacterParameterValueType::Float;
}

void EnemyStats::IncParameter(CharacterParameterType type, std::uint64_t delta) {
    // Health can be read here, but SetParameter finds no field for it, so for health the call
    // changes nothing.
    SetParameter(type, Amounts::Add(GetUlongParameterValue(type), delta));
}

void EnemyStats::IncParameter(CharacterParameterType type, float delta) {
    SetParameter(type, GetFloatParameterValue(type) + delta);
}

void EnemyStats::DecParameter(CharacterParameterType type, std::uint64_t delta) {
    SetParameter(type, Amounts::Subtract(GetUlongParameterValue(type), delta));
}

void EnemyStats::SetParameter(CharacterParameterType type, std::uint64_t value) {
    // Only the current value is written, so that ResetParameter still has the base. No event is
    // raised.
    if (const auto field = ulong_field(type)) (this->*field).CurrentValue = value;
}

void EnemyStats::SetParameter(CharacterParameterType type, float value) {
    // The limits sit here because IncParameter and DecParameter end here too and so keep them as
    // well.
    if (type == Parameter::MoveSpeedModifier) value = GameVariables::Stats.ClampMoveSpeedModifier(value);
    if (type == Parameter::AttackSpeedModifier) value = GameVariables::Stats.ClampAttackSpeedModifier(value);
    if (const auto field = float_field(type)) (this->*field).CurrentValue = value;
}

void EnemyStats::ResetParameter(CharacterParameterType type) {
    // No type is in both lookups, so at most one line acts. Assigning the bare base sets the
    // current value to it and leaves the base as it was.
    if (const auto field = ulong_field(type)) this->*field = (this->*field).BaseValue;
    if (const auto field = float_field(type)) this->*field = (this->*field).BaseValue;
}

GameEvent::Event<std::uint64_t>& EnemyStats::GetEventParameterUlong(CharacterParameterType type) {
    if (type == Parameter::Attack) return on_damage_changed_event;
    return type == Parameter::Block ? on_block_changed_event : event_ulong;
}

EnemyStats::Field<std::uint64_t> EnemyStats::ulong_field(CharacterParameterType type) {
    if (type == Parameter::Attack) return &EnemyStats::damage;
    return type == Parameter::Block ? &EnemyStats::block : nullptr;
}

EnemyStats::Field<float> EnemyStats::float_field(CharacterParameterType type) {
    switch (type) {
        case Parameter::CritChance:
            return &EnemyStats::crit_chance;
        case Parameter::Crit:
            return &EnemyStats::crit;
        case Parameter::StunChance:
            return &EnemyStats::stun_chance;
        case Parameter::MoveSpeedModifier:
            return &EnemyStats::speed_modifier;
        case Parameter::ShieldKnockOutChance:
            return &EnemyStats::shield_knockout_chance;
        case Parameter::AttackSpeedModifier:
            return &EnemyStats::attack_speed_modifier;
        case Parameter::DamageResistance:
            return &EnemyStats::damage_resistance;
        case Parameter::HitBleedingChance:
            return &EnemyStats::bleeding_chance;
        case Parameter::BlockIgnoreChance:
            return &EnemyStats::block_ignore_chance;
        case Parameter::HitFractureChance:
            return &EnemyStats::fracture_chance;
        default:
            return nullptr;
    }
}

EnemyStats::EnemyParameter<std::uint64_t> EnemyStats::read_ulong(CharacterParameterType type) const {
    if (const auto field = ulong_field(type)) return this->*field;
    return type == Parameter::Health ? health : 0;
}

EnemyStats::EnemyParameter<float> EnemyStats::read_float(CharacterParameterType type) const {
    if (const auto field = float_field(type)) return this->*field;
    // These two are the same for each enemy and have no field, so they can be read but not
    // changed.
    if (type == Parameter::BleedingDamagePercent)
        return GameVariables::EnemyToPlayerEffects.BleedingDamagePercent;
    return type == Parameter::BleedingDuration ? GameVariables::EnemyToPlayerEffects.BleedingDuration : 0;
}

const AILevelSettings& EnemyStats::curve() const {
    // Serves until SetLevelSettings is first called. It is static because a reference to it is
    // returned.
    static const AILevelSettings defaults;
    return lvl_settings ? *lvl_settings : defaults;
}
