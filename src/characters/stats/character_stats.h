#pragma once

#include <cstdint>

#include "engine/scene/ref.h"
#include "events/event.h"
#include "rules/character_parameter_type.h"
#include "rules/movement_mode.h"

class BinaryUnit;
class CharacterBase;
struct AILevelSettings;

/// How fast the clips of a fighter's blows run.
struct AttackSpeeds {
    float fast = 1, power = 1;

    bool operator==(const AttackSpeeds&) const = default;
};

/// A fighter's numbers: how everybody reads them, and how effects change them. The base of a parameter is its
/// value without effects.
class CharacterStats {
public:
    virtual ~CharacterStats() = default;

    /// Null while the player has no figure.
    CharacterBase* Owner() const { return owner; }
    void SetOwner(CharacterBase* character);

    // Too heavy a load takes these away.
    bool CanMove() const { return can_move; }
    void SetCanMove(bool value) { can_move = value; }
    bool CanRun() const { return can_run; }
    void SetCanRun(bool value) { can_run = value; }

    /// Each frame in which he lives and the game runs.
    virtual void Update() = 0;
    /// An enemy's curve; null stands for one with all its defaults.
    virtual void SetLevelSettings(const AILevelSettings*) {}
    virtual void SetStartValues() = 0;
    virtual void SetLevel(std::uint64_t level) = 0;
    virtual void SaveStats(BinaryUnit&) const {}
    virtual bool LoadStats(BinaryUnit&) { return true; }

    virtual AttackSpeeds AttackAnimationSpeed() const { return {}; }
    virtual float CalcMoveSpeed(float speed, MovementMode mode) const;
    virtual float CalcRotationSpeed(float speed) const { return speed; }
    virtual float WeaponDamageAmplifier() const { return 1; }
    /// Until the next recalculation.
    virtual void AddSpeedModifier(float value) = 0;

    /// Without a weapon.
    virtual std::uint64_t Damage() const = 0;
    virtual std::uint64_t KillExperience() const = 0;
    virtual std::uint64_t Level() const = 0;
    virtual std::uint64_t StatPoints() const = 0;
    virtual std::uint64_t SkillPoints() const = 0;
    virtual float CritChance() const = 0;
    /// What a critical hit adds.
    virtual float Crit() const = 0;
    virtual float StunChance() const = 0;
    virtual float ShieldKnockOutChance() const = 0;

    // From here on the kind of number must be the parameter's own.
    virtual CharacterParameterValueType GetParameterValueType(CharacterParameterType type) const = 0;
    virtual std::uint64_t GetUlongParameterValue(CharacterParameterType type) const = 0;
    /// With the percentage that belongs to it: the full health, the full stamina, the whole block.
    virtual std::uint64_t GetTotalUlongParameterValue(CharacterParameterType type) const = 0;
    virtual float GetFloatParameterValue(CharacterParameterType type) const = 0;
    virtual bool GetBoolParameterValue(CharacterParameterType type) const = 0;
    virtual std::uint64_t GetUlongParameterBase(CharacterParameterType type) const = 0;
    virtual float GetFloatParameterBase(CharacterParameterType type) const = 0;
    virtual bool GetBoolParameterBase(CharacterParameterType type) const = 0;

    virtual void IncParameter(CharacterParameterType type, std::uint64_t delta) = 0;
    virtual void IncParameter(CharacterParameterType type, float delta) = 0;
    virtual void IncParameter(CharacterParameterType type, bool value) = 0;
    virtual void DecParameter(CharacterParameterType type, std::uint64_t delta) = 0;
    virtual void DecParameter(CharacterParameterType type, float delta) = 0;
    virtual void SetParameter(CharacterParameterType type, std::uint64_t value) = 0;
    virtual void SetParameter(CharacterParameterType type, float value) = 0;
    virtual void SetParameter(CharacterParameterType type, bool value) = 0;
    /// Back to its base.
    virtual void ResetParameter(CharacterParameterType type) = 0;
    virtual void RecalcuateParametersBase() = 0;

    // Only the player has stats.
    virtual std::uint64_t GetStat(PlayerStatType) const { return 0; }
    virtual std::uint64_t GetStatBase(PlayerStatType) const { return 0; }  // without effects
    virtual void AddStatEffect(PlayerStatType, std::uint64_t) {}
    virtual void ResetStatEffects(PlayerStatType) {}

    // With the new value. Those for the bases of parameters are never raised.
    virtual GameEvent::Event<std::uint64_t>& GetEventBaseValueStat(PlayerStatType stat) = 0;
    virtual GameEvent::Event<std::uint64_t>& GetEventBaseValueParameterUlong(CharacterParameterType type) = 0;
    virtual GameEvent::Event<float>& GetEventBaseValueParameterFloat(CharacterParameterType type) = 0;
    virtual GameEvent::Event<std::uint64_t>& GetEventParameterUlong(CharacterParameterType type) = 0;
    virtual GameEvent::Event<float>& GetEventParameterFloat(CharacterParameterType type) = 0;
    virtual GameEvent::Event<bool>& GetEventParameterBool(CharacterParameterType type) = 0;
    virtual GameEvent::Event<std::uint64_t>& EventLevelChanged() = 0;

private:
    bool can_move = true, can_run = true;
    engine::Ref<CharacterBase> owner;
};
