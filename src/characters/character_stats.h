#pragma once

#include <cstdint>

#include "engine/scene/ref.h"
#include "rules/character_parameter_type.h"

class CharacterBase;

/// A fighter's numbers: how everybody reads them, and how effects change them. The base of a parameter is its
/// value without effects.
class CharacterStats {
public:
    virtual ~CharacterStats() = default;

    /// Null while the player has no figure.
    CharacterBase* Owner() const { return owner; }
    void SetOwner(CharacterBase* character);

    virtual std::uint64_t Level() const = 0;

    virtual CharacterParameterValueType GetParameterValueType(CharacterParameterType type) const = 0;
    virtual std::uint64_t GetUlongParameterBase(CharacterParameterType type) const = 0;
    virtual float GetFloatParameterBase(CharacterParameterType type) const = 0;
    virtual float GetFloatParameterValue(CharacterParameterType type) const = 0;

    // The kind of number must be the parameter's own.
    virtual void IncParameter(CharacterParameterType type, std::uint64_t delta) = 0;
    virtual void IncParameter(CharacterParameterType type, float delta) = 0;
    virtual void DecParameter(CharacterParameterType type, std::uint64_t delta) = 0;
    virtual void DecParameter(CharacterParameterType type, float delta) = 0;

    // Only the player has stats.
    virtual std::uint64_t GetStat(PlayerStatType) const { return 0; }
    virtual std::uint64_t GetStatBase(PlayerStatType) const { return 0; }  // without effects
    virtual void AddStatEffect(PlayerStatType, std::uint64_t) {}

private:
    engine::Ref<CharacterBase> owner;
};
