#pragma once

#include "characters/effects/kinds/multi_effect.h"
#include "characters/effects/kinds/periodic_effect.h"
#include "rules/item_type.h"

/// What any fighter's blows may do besides their damage, if his numbers give him the chance. His effects
/// manager makes these three for him.

/// Slows its victim, shortens his breath and takes health, by how hard the attacker strikes.
class BleedingEffectInfo : public MultiEffectInfo {
public:
    BleedingEffectInfo(EffectSource source, ::EffectType type, bool is_player_to_enemy, float period);

    GUIBuffType GUIType() const override { return GUIBuffType::Bleeding; }
    /// The hero needs a third hit or a power blow.
    float GetApplyChance(const CharacterStats& attacker, const Damage& hit) const override;

    /// For the wounds that he causes from now on.
    void UpdateValues(const CharacterStats& attacker, const Inventory* inventory);

private:
    bool is_player_to_enemy_effect;
    std::shared_ptr<PeriodicDamageEffectInfo> damage_effect;
};

/// Makes its victim slow and weak until the level ends. A second one adds nothing.
class FractureEffectInfo : public MultiEffectInfo {
public:
    FractureEffectInfo(EffectSource source, ::EffectType type, bool is_player_to_enemy);

    GUIBuffType GUIType() const override { return GUIBuffType::Fracture; }
    /// The hero needs a third hit or a power blow; his second hit has a chance of its own.
    float GetApplyChance(const CharacterStats& attacker, const Damage& hit) const override;

private:
    bool is_player_to_enemy_effect;
};

/// Each hit lowers the victim's resistance by one more step, for as long as the hits keep coming.
class ArmorCorruptEffectInfo : public TimedCharacterEffectInfo {
public:
    ArmorCorruptEffectInfo(EffectSource source, ::EffectType type, ::WeaponType weapon, float seconds,
                           std::int32_t most_steps)
        : TimedCharacterEffectInfo(source, type, seconds), weapon_type(weapon), max_stack(most_steps) {}

    CharacterParameterType ParameterType() const override { return CharacterParameterType::DamageResistance; }
    /// 1 or 0. It notes the attacker's step for the effect that is made next.
    float GetApplyChance(const CharacterStats& attacker, const Damage& hit) const override;

    ::WeaponType WeaponType() const { return weapon_type; }
    float ArmorCorruptPercent() const { return armor_corrupt_percent; }
    std::int32_t MaxStack() const { return max_stack; }

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;

private:
    ::WeaponType weapon_type;
    std::int32_t max_stack;
    mutable float armor_corrupt_percent = 0;
};

class ArmorCorruptEffectData : public TimedCharacterEffectData {
public:
    ArmorCorruptEffectData(const ArmorCorruptEffectInfo& info, EffectMagicType magic);

    void ApplyEffect(CharacterStats& victim, const Inventory* inventory) override;
    bool Stack(const CharacterEffectData& newcomer) override;
    std::string Description() const override;

private:
    float lost_resistance() const { return armor_corrupt_percent * static_cast<float>(current_stack); }

    WeaponType weapon_type;
    float armor_corrupt_percent;
    std::int32_t max_stack;
    std::int32_t current_stack = 0;
    CharacterStats* stats = nullptr;  // the victim's, once it has been applied
};
