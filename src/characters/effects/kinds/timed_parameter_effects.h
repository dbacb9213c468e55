/*
 * Declares timed changes of a parameter in two forms, one with an amount and one for flags. Each
 * info holds the settings and creates a data object, which inherits its clock from the timed base
 * class and adds how it is applied and stacked. The icon matters beyond display, because stacking
 * compares it.
 */
#pragma once

#include "characters/effects/kinds/timed_effect.h"

/// Changes a parameter for a while.
class ParameterTimedEffectInfo : public TimedCharacterEffectInfo {
public:
    /// With `gui` left `Unknown` the data may name an icon.
    ParameterTimedEffectInfo(EffectSource source, ::EffectType type, CharacterParameterType parameter,
                             GUIBuffType gui, CalculationType calculation, float amount);
    /// It has no icon, so each one counts by itself.
    ParameterTimedEffectInfo(EffectSource source, ::EffectType type, CharacterParameterType parameter,
                             CalculationType calculation, float amount = 1, float seconds = kUsualDuration);

    void Load(const XmlNode& element) override;

    CharacterParameterType ParameterType() const override { return parameter_type; }
    GUIBuffType GUIType() const override { return gui_type; }
    CalculationType CalcType() const { return calculation_type; }
    // Potions add the player's bonus straight to the amount: 0.2 with a bonus of 0.05 gives 0.25.
    // Other sources give the bare value.
    float Value() const { return value + potion_bonus(); }

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;

private:
    CharacterParameterType parameter_type;
    // Stays Unknown unless the constructor or the data name an icon; an effect left that way does
    // not stack.
    GUIBuffType gui_type = GUIBuffType::Unknown;
    float value;
    CalculationType calculation_type;
};

// Copies the amount, bonus included, at creation, so later changes to the info or the player's
// skills do not reach it.
class ParameterTimedEffectData : public TimedCharacterEffectData {
public:
    ParameterTimedEffectData(const ParameterTimedEffectInfo& info, EffectMagicType magic)
        : TimedCharacterEffectData(info, magic), value(info.Value()), calculation_type(info.CalcType()) {}

    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;
    // Without an icon it declines to stack, so several such effects run side by side, each with
    // its own time.
    bool CanStack() const override { return GUIType() != GUIBuffType::Unknown; }
    bool Stack(const CharacterEffectData& newcomer) override;
    std::string Description() const override;

private:
    // Not constant: Stack replaces it when a newcomer has more left to give.
    float value;
    CalculationType calculation_type;
};

/// Sets a flag for a while.
class ParameterBoolTimedEffectInfo : public TimedCharacterEffectInfo {
public:
    // Takes no duration, so the usual one holds until Load or SetDuration changes it.
    ParameterBoolTimedEffectInfo(EffectSource source, ::EffectType type, CharacterParameterType parameter,
                                 GUIBuffType gui = GUIBuffType::Unknown)
        : TimedCharacterEffectInfo(source, type), parameter_type(parameter), gui_type(gui) {}

    // Reads the duration and, if none is set yet, the icon; a flag has no amount to load.
    void Load(const XmlNode& element) override;

    CharacterParameterType ParameterType() const override { return parameter_type; }
    GUIBuffType GUIType() const override { return gui_type; }

    std::shared_ptr<CharacterEffectData> CreateData(std::int64_t level, EffectMagicType magic,
                                                    CharacterGroup group) const override;
    std::string Description() const override;

private:
    CharacterParameterType parameter_type;
    GUIBuffType gui_type;
};

// Needs no fields of its own. It also keeps the inherited CanStack, so unlike the form with an
// amount it can stack even without an icon.
class ParameterBoolTimedEffectData : public TimedCharacterEffectData {
public:
    using TimedCharacterEffectData::TimedCharacterEffectData;

    void ApplyEffect(CharacterStats& stats, const Inventory* inventory) override;
    /// The times add up, to at most the longer duration.
    bool Stack(const CharacterEffectData& newcomer) override;
    std::string Description() const override;
};
