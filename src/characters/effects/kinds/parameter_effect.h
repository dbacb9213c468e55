#pragma once

#include "characters/effects/character_effect_data.h"
#include "characters/effects/equipment_condition.h"

/// Effects on one number of a character. They are most of what items, gems, skills and masteries carry.

/// Adds `value` to a parameter, or that part of its base; a negative value takes it away. Flags stay.
void ChangeParameter(CharacterStats& stats, CharacterParameterType type,
                     CharacterEffectInfo::CalculationType calculation, float value);

/// Common to all three kinds below. The amount grows with the level.
class ParameterEffectInfoBase : public CharacterEffectInfo {
public:
    void Load(const XmlNode& element) override;

    EffectKind Kind() const override { return kind; }
    EffectMagicType MagicType() const override { return magic_type; }
    GUIBuffType GUIType() const override { return gui_type; }
    float Power() const override;

    CalculationType CalcType() const { return calculation_type; }
    float Value() const { return value; }         // at level 1
    float ValueAdd() const { return value_add; }  // for each further level
    const EquipmentCondition& Condition() const { return condition; }

protected:
    ParameterEffectInfoBase(EffectSource source, ::EffectType type, CalculationType calculation,
                            EffectMagicType magic);
    /// For rules of the game, which have no data.
    ParameterEffectInfoBase(EffectSource source, ::EffectType type, GUIBuffType gui, EffectKind effect_kind,
                            CalculationType calculation, float amount);

private:
    EffectMagicType magic_type = EffectMagicType::Simple;
    GUIBuffType gui_type = GUIBuffType::Unknown;
    EffectKind kind = EffectKind::Constant;
    float value = 0, value_add = 0;
    EquipmentCondition condition;
    CalculationType calculation_type;
};

class ParameterEffectDataBase : public CharacterEffectData {
public:
    ParameterEffectDataBase(const ParameterEffectInfoBase& info, std::int64_t level, EffectMagicType magic);

protected:
    float value;       // at this level
    float info_value;  // what the next level adds
    CalculationType calculation_type;
    EquipmentCondition condition;
};

/// A parameter; under conditions while the main hand holds such a weapon, or while such armour is worn.
class ParameterEffectInfo : public ParameterEffectInfoBase {
public:
    ParameterEffectInfo(EffectSource source, ::EffectType type, CharacterParameterType parameter,
                        CalculationType calculation, EffectMagicType magic);
    ParameterEffectInfo(EffectSource source, ::EffectType type, CharacterParameterType parameter,
                        GUIBuffType gui, EffectKind effect_kind, CalculationType calculation, float amount);

    CharacterParameterType ParameterType() const override { return parameter_type; }
    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;

private:
    CharacterParameterType parameter_type;
};

class ParameterEffectData : public ParameterEffectDataBase {
public:
    using ParameterEffectDataBase::ParameterEffectDataBase;

    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;
    bool CanStack() const override { return GUIType() != GUIBuffType::Unknown; }
    /// Takes in only its like.
    bool Stack(const CharacterEffectData& newcomer) override;
    std::string Description() const override;
    std::string AdditionalDescription() const override;
};

/// A parameter of blocking. It counts while there is something to block with, and that meets all conditions.
class BlockingWeaponParameterEffectInfo : public ParameterEffectInfo {
public:
    using ParameterEffectInfo::ParameterEffectInfo;

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;
};

class BlockingWeaponParameterEffectData : public ParameterEffectDataBase {
public:
    using ParameterEffectDataBase::ParameterEffectDataBase;

    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;
    std::string Description() const override;
    std::string AdditionalDescription() const override;
};

/// One of the player's stats, from which his parameters follow. It has no conditions.
class StatEffectInfo : public ParameterEffectInfoBase {
public:
    StatEffectInfo(EffectSource source, ::EffectType type, PlayerStatType stat, CalculationType calculation);

    CharacterParameterType ParameterType() const override { return CharacterParameterType::Unknown; }
    PlayerStatType StatType() const override { return stat_type; }
    EffectMagicType MagicType() const override { return EffectMagicType::Magic; }
    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;

private:
    PlayerStatType stat_type;
};

class StatEffectData : public ParameterEffectDataBase {
public:
    using ParameterEffectDataBase::ParameterEffectDataBase;

    /// A negative amount changes nothing.
    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;
    std::string Description() const override;
};
