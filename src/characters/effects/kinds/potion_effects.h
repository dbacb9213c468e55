/*
 * Declares the potion effects as pairs: an info that holds the loaded settings and a data object
 * that does the work once created. The strength and weightless pairs build on the timed classes
 * and inherit their clock. The poison cure derives from the plain effect classes, having no time
 * to run.
 */
#pragma once

#include "characters/effects/kinds/timed_effect.h"

/// Makes the player stronger for a while. At its end it takes a part of his health.
class StrengthPotionEffectInfo : public TimedCharacterEffectInfo {
public:
    using TimedCharacterEffectInfo::TimedCharacterEffectInfo;

    void Load(const XmlNode& element) override;

    CharacterParameterType ParameterType() const override { return CharacterParameterType::Unknown; }
    GUIBuffType GUIType() const override { return GUIBuffType::Strength; }
    // A fraction, to which the skill bonus is added for potions alone: 0.5 with a bonus of 0.2
    // gives 0.7.
    float StrengthPercent() const { return strength_percent + potion_bonus(); }
    float ReduceHPPercent() const;

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;

private:
    // Fractions, where 1 stands for the whole; they apply when the data name no others. Both are
    // kept without the bonus, which the getters work out at each call.
    float strength_percent = 1, reduce_hp_percent = 1;
};

// Takes both percentages with the bonus included when it is created, so a skill gained later does
// not change a potion already running.
class StrengthPotionEffectData : public TimedCharacterEffectData {
public:
    StrengthPotionEffectData(const StrengthPotionEffectInfo& info, EffectMagicType magic);

    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;
    // False if the newcomer is of another class or icon, or if this effect has already ended.
    bool Stack(const CharacterEffectData& newcomer) override;
    std::string Description() const override;

private:
    // Runs when the time is up, and takes the health then instead of at the drinking.
    void onEnd() override;

    float strength_percent, reduce_hp_percent;
};

/// For a while any weapon is swung like the lightest.
class WeigthlessWeaponEffectInfo : public TimedCharacterEffectInfo {
public:
    using TimedCharacterEffectInfo::TimedCharacterEffectInfo;

    CharacterParameterType ParameterType() const override {
        return CharacterParameterType::IsWeaponWeightless;
    }
    // Shares its icon with the strength potion, so the icon alone does not tell the two apart.
    GUIBuffType GUIType() const override { return GUIBuffType::Strength; }

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;
};

// Holds no values of its own: the parameter is a flag, and a second potion can only bring more
// time.
class WeigthlessWeaponEffectData : public TimedCharacterEffectData {
public:
    using TimedCharacterEffectData::TimedCharacterEffectData;

    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;
    bool Stack(const CharacterEffectData& newcomer) override;
    std::string Description() const override;
};

/// Ends the player's poisonings at once; what they had still to take is forgiven.
class RemovePoisonEffectInfo : public CharacterEffectInfo {
public:
    using CharacterEffectInfo::CharacterEffectInfo;

    // Instant, so there is no duration to load, to show or to renew.
    EffectKind Kind() const override { return EffectKind::Instant; }
    CharacterParameterType ParameterType() const override { return CharacterParameterType::Unknown; }

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;
};

class RemovePoisonEffectData : public CharacterEffectData {
public:
    using CharacterEffectData::CharacterEffectData;

    // Neither argument is used; the player's effects manager is reached through the profile.
    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;
};
