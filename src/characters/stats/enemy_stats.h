/*
 * Holds an enemy's numbers as pairs of base and current value and answers the CharacterStats
 * interface with them. Getters with a name of their own mostly read a field directly, while those
 * by type go through read_ulong and read_float. Level and curve decide the bases of health,
 * damage, block and walking speed; effects write current values. A write to a type without a
 * changeable field ends silently.
 */
#pragma once

#include <optional>

#include "characters/stats/character_stats.h"
#include "rules/ai_settings.h"

/// An enemy's numbers: a handful of parameters that grow with its level along a curve. All others read 0 and
/// can't be changed.
class EnemyStats : public CharacterStats {
public:
    explicit EnemyStats(CharacterBase* character) { SetOwner(character); }

    // Nothing here changes with time; the numbers change by calls alone.
    void Update() override {}
    /// The numbers of level 1, whatever its level is.
    void SetLevelSettings(const AILevelSettings* settings) override;
    /// Full health.
    void SetStartValues() override;
    void SetLevel(std::uint64_t new_level) override;

    AttackSpeeds AttackAnimationSpeed() const override;
    float CalcRotationSpeed(float speed) const override;
    float WeaponDamageAmplifier() const override { return curve().weapon_dmg_amp; }
    // Changes the current value alone, so ResetParameter or a new level takes it back.
    void AddSpeedModifier(float value) override { speed_modifier.CurrentValue += value; }

    std::uint64_t Damage() const override { return damage.CurrentValue; }
    std::uint64_t KillExperience() const override;
    std::uint64_t Level() const override { return level; }
    std::uint64_t StatPoints() const override { return 0; }
    std::uint64_t SkillPoints() const override { return 0; }
    float CritChance() const override { return crit_chance.CurrentValue; }
    float Crit() const override { return crit.CurrentValue; }
    float StunChance() const override { return stun_chance.CurrentValue; }
    float ShieldKnockOutChance() const override { return shield_knockout_chance.CurrentValue; }

    CharacterParameterValueType GetParameterValueType(CharacterParameterType type) const override;
    std::uint64_t GetUlongParameterValue(CharacterParameterType type) const override {
        return read_ulong(type).CurrentValue;
    }
    // No percentage is kept for an enemy, so the total is the plain value.
    std::uint64_t GetTotalUlongParameterValue(CharacterParameterType type) const override {
        return GetUlongParameterValue(type);
    }
    float GetFloatParameterValue(CharacterParameterType type) const override {
        return read_float(type).CurrentValue;
    }
    bool GetBoolParameterValue(CharacterParameterType) const override { return false; }
    std::uint64_t GetUlongParameterBase(CharacterParameterType type) const override {
        return read_ulong(type).BaseValue;
    }
    float GetFloatParameterBase(CharacterParameterType type) const override {
        return read_float(type).BaseValue;
    }
    bool GetBoolParameterBase(CharacterParameterType) const override { return false; }

    void IncParameter(CharacterParameterType type, std::uint64_t delta) override;
    void IncParameter(CharacterParameterType type, float delta) override;
    void IncParameter(CharacterParameterType, bool) override {}
    void DecParameter(CharacterParameterType type, std::uint64_t delta) override;
    // The negated delta takes the path of an increase, with the same limits.
    void DecParameter(CharacterParameterType type, float delta) override { IncParameter(type, -delta); }
    void SetParameter(CharacterParameterType type, std::uint64_t value) override;
    void SetParameter(CharacterParameterType type, float value) override;
    void SetParameter(CharacterParameterType, bool) override {}
    void ResetParameter(CharacterParameterType type) override;
    // The bases follow from level and curve, and SetLevel already renews them.
    void RecalcuateParametersBase() override {}

    // Only a new level tells of anything: of damage, block and itself.
    GameEvent::Event<std::uint64_t>& GetEventBaseValueStat(PlayerStatType) override { return event_ulong; }
    // The interface demands a reference, so a subscriber gets an event that no method here runs.
    GameEvent::Event<std::uint64_t>& GetEventBaseValueParameterUlong(CharacterParameterType) override {
        return event_ulong;
    }
    GameEvent::Event<float>& GetEventBaseValueParameterFloat(CharacterParameterType) override {
        return event_float;
    }
    GameEvent::Event<std::uint64_t>& GetEventParameterUlong(CharacterParameterType type) override;
    GameEvent::Event<float>& GetEventParameterFloat(CharacterParameterType) override { return event_float; }
    GameEvent::Event<bool>& GetEventParameterBool(CharacterParameterType) override { return event_bool; }
    GameEvent::Event<std::uint64_t>& EventLevelChanged() override { return level_changed_event; }

private:
    // A bare number converts to a pair, so assigning 5 to damage sets base and current value
    // alike. Effects have to write CurrentValue alone, or the base is lost.
    template <class T>
    struct EnemyParameter {
        EnemyParameter(T value = 0) : BaseValue(value), CurrentValue(value) {}

        T BaseValue, CurrentValue;
    };
    // A pointer to a member names a field without an object, so one static lookup serves reading,
    // writing and resetting.
    template <class T>
    using Field = EnemyParameter<T> EnemyStats::*;

    // Null for those that effects can't change.
    static Field<std::uint64_t> ulong_field(CharacterParameterType type);
    static Field<float> float_field(CharacterParameterType type);
    // Unlike the lookups above, these also know what can be read but not changed: health, and the
    // percentage and duration of bleeding.
    EnemyParameter<std::uint64_t> read_ulong(CharacterParameterType type) const;
    EnemyParameter<float> read_float(CharacterParameterType type) const;

    const AILevelSettings& curve() const;
    // Level 5 gives 4. The check keeps level 0 from wrapping round to the largest unsigned number,
    // so 0 and 1 both give 0.
    std::uint64_t levels_gained() const { return level > 0 ? level - 1 : 0; }

    std::uint64_t level = 1;
    EnemyParameter<std::uint64_t> damage = 1, health = 100, block = 1;
    // Neither curve nor level touches these; they stay 0 until somebody sets them by type.
    EnemyParameter<float> crit, crit_chance, stun_chance, shield_knockout_chance;
    EnemyParameter<float> speed_modifier;  // it can't walk before it has its curve
    // A factor on current_attack_speed, so 1 keeps the speed of the level.
    EnemyParameter<float> attack_speed_modifier = 1;
    EnemyParameter<float> bleeding_chance, fracture_chance, damage_resistance, block_ignore_chance;
    AttackSpeeds current_attack_speed;
    // Empty until SetLevelSettings, which fills it even when given null.
    std::optional<AILevelSettings> lvl_settings;

    // Raised by SetLevel alone; a change by an effect stays silent.
    GameEvent::EventInvoker<std::uint64_t> on_damage_changed_event, on_block_changed_event,
        level_changed_event;
    GameEvent::EventInvoker<std::uint64_t> event_ulong;
    GameEvent::EventInvoker<float> event_float;
    GameEvent::EventInvoker<bool> event_bool;
};
