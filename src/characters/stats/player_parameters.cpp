/*
 * Keeps the hero's parameters in three tables, one for each kind of number, and computes their
 * bases from his level, stats and equipment. The constructor puts one object for each type into
 * the table of its kind, and Get finds it there or throws. CalcBaseValues writes bases alone, so a
 * value follows only at its ResetValue, and effects have to be added again after that. Three float
 * parameters have rules of their own, in subclasses that create_float picks.
 */
#include "characters/stats/player_parameters.h"

#include <algorithm>
#include <limits>
#include <stdexcept>
#include <string>
#include <type_traits>

#include "characters/stats/character_stats.h"
#include "core/math/amounts.h"
#include "engine/base/enum_words.h"
#include "items/inventory/human_inventory.h"
#include "rules/balance/game_variables.h"

// A flag has no sum to take apart, so it is returned whole. A float comes out below 0 when effects
// have lowered it: 0.75 over a base of 1 gives -0.25.
template <class T>
T PlayerParameter<T>::AdditionalValue() const {
    if constexpr (std::is_same_v<T, bool>)
        return current_value;
    else if constexpr (std::is_same_v<T, float>)
        return current_value - base_value;
    else
        return Amounts::Subtract(current_value, base_value);
}

template <class T>
void PlayerParameter<T>::IncValue(T delta) {
    if constexpr (std::is_same_v<T, bool>) {
        change(delta);
    } else if constexpr (std::is_same_v<T, float>) {
        // The min turns a sum that overflows to infinity into the largest finite float. A delta of
        // NaN fails the comparison too, and then no event is raised.
        if (delta > 0) change(std::min(current_value + delta, std::numeric_limits<float>::max()));
    } else {
        if (delta > 0) change(Amounts::Add(current_value, delta));
    }
}

// For a flag neither branch is compiled in, so the call does nothing. A float has no lower limit
// here.
template <class T>
void PlayerParameter<T>::DecValue(T delta) {
    if constexpr (std::is_same_v<T, float>) {
        if (delta > 0) change(current_value - delta);
    } else if constexpr (!std::is_same_v<T, bool>) {
        if (delta > 0) change(Amounts::Subtract(current_value, delta));
    }
}

// The members are defined in this source file, so other sources can link only to the kinds
// instantiated here, below the definitions.
template class PlayerParameter<std::uint64_t>;
template class PlayerParameter<float>;
template class PlayerParameter<bool>;

namespace {

using enum CharacterParameterType;

/// A factor on a speed. It takes deltas of either sign and stays within its limits.
class SpeedModifierParameter : public PlayerParameter<float> {
public:
    SpeedModifierParameter(float start, float (*limit)(float)) : PlayerParameter(start), clamp(limit) {}

    void IncValue(float delta) override { SetValue(Value() + delta); }
    void DecValue(float delta) override { SetValue(Value() - delta); }
    // Unlike the general SetValue, this one tells the listeners, since it goes through change.
    void SetValue(float value) override { change(clamp(value)); }

private:
    float (*clamp)(float);
};

/// It takes deltas of either sign, and what fighting without a shield saves counts as a bonus.
class StaminaWasteReduceParameter : public PlayerParameter<float> {
public:
    // With a base of 0.1 and 0.2 from effects it gives 0.3, where the general rule would give 0.2.
    float AdditionalValue() const override { return Value(); }
    void IncValue(float delta) override { change(Value() + delta); }
    void DecValue(float delta) override { change(Value() - delta); }
};

/// The bases that nothing changes afterwards; 0 for all others.
float start_value(CharacterParameterType type) {
    switch (type) {
        case ShrineHealing:
            return GameVariables::Stats.ShrineHealingBase;
        case BestBlockingTime:
            return GameVariables::Stats.BestBlockingBaseTime;
        case BleedingDamagePercent:
            return GameVariables::PlayerToEnemyEffects.BaseBleedingDamagePercent;
        case BleedingDuration:
            return GameVariables::PlayerToEnemyEffects.BaseBleedingDuration;
        default:
            return 0;
    }
}

std::unique_ptr<PlayerParameter<float>> create_float(CharacterParameterType type) {
    using GameVariables::StatsValues;
    if (type == MoveSpeedModifier)
        return std::make_unique<SpeedModifierParameter>(1.0f, StatsValues::ClampMoveSpeedModifier);
    // The 0 lasts until CalcBaseValues has set the base and a reset has made the value follow.
    if (type == AttackSpeedModifier)
        return std::make_unique<SpeedModifierParameter>(0.0f, StatsValues::ClampAttackSpeedModifier);
    if (type == StaminaWasteReduce) return std::make_unique<StaminaWasteReduceParameter>();
    return std::make_unique<PlayerParameter<float>>(start_value(type));
}

/// It falls by 1 from the first level to the second.
std::uint64_t base_health(std::uint64_t level, std::uint64_t strength, std::uint64_t constitution) {
    using Amounts::Multiply;
    // All divisions are whole: level 1 gives 63 + 0 + 3 = 66, level 2 gives 63 + 1 + 1 = 65, and
    // from level 4 on the last part is 0. The max keeps level 0 from dividing by zero.
    std::uint64_t health = 63 + level / 2 + 3 / std::max<std::uint64_t>(level, 1);
    // Each half is cut on its own. Level 1 with 5 of both stats gives 66 + 20 + 2 + 30 + 2 = 120.
    for (const auto part : {Multiply(strength, 4), strength / 2, Multiply(constitution, 6), constitution / 2})
        health = Amounts::Add(health, part);
    return health;
}

float range_block_chance(const HandItemData* blocking) {
    if (!blocking) return 0;
    return blocking->Info().ItemType() == ItemType::Shield
               ? 1
               : GameVariables::Stats.RangeAttackWeaponBlockChance;
}

[[noreturn]] void refuse(const char* kind, CharacterParameterType type) {
    throw std::invalid_argument("Invalid parameter type " + (kind + std::string(engine::EnumText(type))));
}

}  // namespace

PlayerParameters::PlayerParameters() {
    // The names bind by position and must keep the tuple's order. Places left null are how Get
    // tells that a type has another kind.
    auto& [amounts, fractions, flags] = tables;
    for (std::size_t i = 0; i < amounts.size(); ++i) {
        const auto type = static_cast<CharacterParameterType>(i);
        switch (ValueType(type)) {
            case CharacterParameterValueType::Ulong:
                amounts[i] = std::make_unique<PlayerParameter<std::uint64_t>>();
                break;
            case CharacterParameterValueType::Float:
                fractions[i] = create_float(type);
                break;
            case CharacterParameterValueType::Bool:
                flags[i] = std::make_unique<PlayerParameter<bool>>();
                break;
        }
    }
}

CharacterParameterValueType PlayerParameters::ValueType(CharacterParameterType type) {
    if (type >= Count) refuse("", type);
    // This rests on the order of the enum: whatever stands up to Stamina is an amount. A new type
    // after it becomes a fraction unless it is named here.
    if (type <= Stamina || type == Block) return CharacterParameterValueType::Ulong;
    if (type == IsWeaponWeightless || type == PoisonInvulnerability) return CharacterParameterValueType::Bool;
    return CharacterParameterValueType::Float;
}

template <class T>
PlayerParameter<T>& PlayerParameters::Get(CharacterParameterType type) const {
    const auto index = static_cast<std::size_t>(type);
    // The range is tested before the index is used. A const method can return a changeable
    // parameter because const doesn't reach through the unique_ptr.
    if (const auto& table = std::get<Table<T>>(tables); type < Count && table[index]) return *table[index];
    refuse(std::is_same_v<T, bool> ? "(bool) " : std::is_same_v<T, float> ? "(float) " : "(ulong) ", type);
}

template PlayerParameter<std::uint64_t>& PlayerParameters::Get(CharacterParameterType) const;
template PlayerParameter<float>& PlayerParameters::Get(CharacterParameterType) const;
template PlayerParameter<bool>& PlayerParameters::Get(CharacterParameterType) const;

void PlayerParameters::CalcBaseValues(const CharacterStats& stats, const HumanInventory& inventory) {
    calc_from_stats(stats);
    calc_from_equipment(inventory);
    // This reads the current stamina, not the base just written. A value of 60 with a RecoverTime
    // of 12 gives a base of 5.
    const auto stamina = static_cast<float>(Get<std::uint64_t>(Stamina).Value());
    Get<float>(StaminaRecoverSpeed).SetBaseValue(stamina / GameVariables::Stamina.RecoverTime);
}

void PlayerParameters::calc_from_stats(const CharacterStats& stats) {
    const std::uint64_t strength = stats.GetStat(PlayerStatType::Strength);
    const std::uint64_t constitution = stats.GetStat(PlayerStatType::Constitution);
    const std::uint64_t agility = stats.GetStat(PlayerStatType::Agility);
    // Agility counts only in full threes: strength 10 and agility 8 give 10 + 2 = 12.
    Get<std::uint64_t>(Attack).SetBaseValue(Amounts::Add(strength, agility / 3));
    Get<std::uint64_t>(Health).SetBaseValue(base_health(stats.Level(), strength, constitution));
    Get<std::uint64_t>(Stamina).SetBaseValue(Amounts::Add(constitution, 50));

    const auto nimble = static_cast<float>(agility);
    const auto clever = static_cast<float>(stats.GetStat(PlayerStatType::Intelligence));
    Get<float>(Dodge).SetBaseValue(nimble * 0.0025f);
    // The two stats swap their weights between chance and bonus. Intelligence 10 and agility 8
    // give a chance of 0.05 + 0.03 + 0.02 = 0.1 and a bonus of 0.025 + 0.05 + 0.04 = 0.115.
    Get<float>(CritChance).SetBaseValue(clever * 0.005f + 0.03f + nimble * 0.0025f);
    Get<float>(Crit).SetBaseValue(clever * 0.0025f + 0.05f + nimble * 0.005f);
    Get<float>(CarryWeight).SetBaseValue(static_cast<float>(constitution) * 0.5f + 15);
}

void PlayerParameters::calc_from_equipment(const HumanInventory& inventory) {
    // Null when he has nothing to block with; block and chance are then 0.
    const auto blocking = inventory.BlockingWeapon();
    Get<std::uint64_t>(Armor).SetBaseValue(inventory.ClothesArmor());
    Get<std::uint64_t>(Block).SetBaseValue(blocking ? blocking->HandItemParameters().block : 0);
    Get<float>(RangeAttackBlockChance).SetBaseValue(range_block_chance(blocking.get()));

    // Asked apart from the blocking weapon, which needn't be a shield. With a shield the bases are
    // the neutral 1 and 0.
    const bool has_shield = inventory.IsShieldInHand();
    Get<float>(AttackSpeedModifier)
        .SetBaseValue(has_shield ? 1 : GameVariables::Stats.NoShieldAttackSpeedModifier);
    Get<float>(StaminaWasteReduce).SetBaseValue(has_shield ? 0 : GameVariables::Stamina.NoShieldWasteReduce);
}
