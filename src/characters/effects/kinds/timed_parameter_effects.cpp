/*
 * Changes a character's parameter for a limited time, either by an amount or by setting a flag.
 * The infos load the amount, duration and icon, write the description, and create the data that
 * ApplyEffect later puts on the stats. When a like effect arrives, Stack folds it into the running
 * one: amounts are weighed against each other, while flags simply add their time. The text helpers
 * are shared by info and data, so a potion and its buff read alike.
 */
#include "characters/effects/kinds/timed_parameter_effects.h"

#include <algorithm>
#include <utility>

#include "characters/effects/effect_lines.h"
#include "characters/effects/kinds/parameter_effect.h"
#include "characters/stats/character_stats.h"
#include "core/texts/xml_extensions.h"

namespace {

using enum CharacterParameterType;

// Parameters that get a line in descriptions. One that is missing here still works but shows no
// text of its own.
constexpr std::pair<CharacterParameterType, std::string_view> kLineKeys[] = {
    {Stamina, "max_stamina_timed_effect_line"},
    {Dodge, "dodge_effect_line"},
    {MoveSpeedModifier, "move_speed_effect_line"},
    {AttackSpeedModifier, "effect.description.attack_speed_modifier_timed"},
    {StaminaWasteReduce, "stamina_waste_effect_line"},
    {PoisonResistance, "poison_damage_effect_line"},
    {DamageResistance, "damage_resistance_effect_line"},
    {AdditionalWeaponEffectChance, "additional_weapon_effect_chance_effect_line"},
};

// The line ends with a break because the info puts the duration after it; with no matching key it
// is empty, and the duration then stands first.
std::string parameter_line(CharacterParameterType type, float value) {
    for (const auto& [parameter, key] : kLineKeys)
        if (parameter == type) return EffectLines::Line(key, EffectLines::Percent(value)) + "\n";
    return {};
}

// Immunity to poison is the one flag with a text; others give an empty string.
std::string flag_line(CharacterParameterType type) {
    return type == PoisonInvulnerability ? EffectLines::Text("poison_invulnerability_effect_line") + "\n"
                                         : "";
}

/// An icon that the effect has by its kind stays.
GUIBuffType read_icon(const XmlNode& element, GUIBuffType own) {
    return own != GUIBuffType::Unknown
               ? own
               : GetGUIBuffType(XmlExtensions::GetAttributeString(element, "gui_type"));
}

}  // namespace

ParameterTimedEffectInfo::ParameterTimedEffectInfo(EffectSource source, ::EffectType type,
                                                   CharacterParameterType parameter, GUIBuffType gui,
                                                   CalculationType calculation, float amount)
    : ParameterTimedEffectInfo(source, type, parameter, calculation, amount) {
    // Set in the body, since a constructor that delegates cannot initialize members as well. The
    // duration stays at the usual one until it is loaded or set.
    gui_type = gui;
}

ParameterTimedEffectInfo::ParameterTimedEffectInfo(EffectSource source, ::EffectType type,
                                                   CharacterParameterType parameter,
                                                   CalculationType calculation, float amount, float seconds)
    : TimedCharacterEffectInfo(source, type, seconds),
      parameter_type(parameter),
      value(amount),
      calculation_type(calculation) {}

void ParameterTimedEffectInfo::Load(const XmlNode& element) {
    TimedCharacterEffectInfo::Load(element);
    value = XmlExtensions::GetAttributeFloat(element, "value", value);
    gui_type = read_icon(element, gui_type);
}

// Level and group are ignored: the amount does not grow with the level.
std::shared_ptr<CharacterEffectData> ParameterTimedEffectInfo::CreateData(std::int64_t, EffectMagicType magic,
                                                                          CharacterGroup) const {
    return std::make_shared<ParameterTimedEffectData>(*this, magic);
}

std::string ParameterTimedEffectInfo::Description() const {
    const std::string line = parameter_line(parameter_type, Value());
    // For this potion the description stops before the duration; from another source the same
    // parameter shows it.
    if (parameter_type == StaminaWasteReduce && Source() == EffectSource::Potion) return line;
    return line + EffectLines::DurationBlock(Duration());
}

void ParameterTimedEffectData::ApplyEffect(CharacterStats& stats, const Inventory*) {
    ChangeParameter(stats, ParameterType(), calculation_type, value);
}

bool ParameterTimedEffectData::Stack(const CharacterEffectData& newcomer) {
    const auto* other = like_this<ParameterTimedEffectData>(newcomer);
    // A different parameter or way of calculating cannot be expressed by one value, so such a
    // newcomer is refused and this effect stays unchanged.
    if (!other || other->ParameterType() != ParameterType() || other->calculation_type != calculation_type)
        return false;
    // Equal amounts keep the longer time instead of adding both. Otherwise 0.2 with 10 seconds
    // left (2) meets 0.5 with 6 left (3): the newcomer's 0.5 goes on for 6 + 2 / 0.5 = 10 seconds,
    // if its duration allows.
    if (other->value == value)
        renew(*other);
    else if (merge(value, *other, other->value))
        value = other->value;
    return true;
}

std::string ParameterTimedEffectData::Description() const {
    return parameter_line(ParameterType(), value);
}

void ParameterBoolTimedEffectInfo::Load(const XmlNode& element) {
    TimedCharacterEffectInfo::Load(element);
    gui_type = read_icon(element, gui_type);
}

std::shared_ptr<CharacterEffectData> ParameterBoolTimedEffectInfo::CreateData(std::int64_t,
                                                                              EffectMagicType magic,
                                                                              CharacterGroup) const {
    return std::make_shared<ParameterBoolTimedEffectData>(*this, magic);
}

std::string ParameterBoolTimedEffectInfo::Description() const {
    return flag_line(parameter_type) + EffectLines::DurationBlock(Duration());
}

void ParameterBoolTimedEffectData::ApplyEffect(CharacterStats& stats, const Inventory*) {
    stats.IncParameter(ParameterType(), true);
}

bool ParameterBoolTimedEffectData::Stack(const CharacterEffectData& newcomer) {
    const auto* other = like_this<ParameterBoolTimedEffectData>(newcomer);
    // Two different flags may share an icon, so the parameter is compared as well.
    if (!other || other->ParameterType() != ParameterType()) return false;
    // A flag has no strength to weigh, so time is added: 10 seconds left of 30 and a newcomer of
    // 15 give 25. With 20 left the sum of 35 is cut to 30.
    const float longer = std::max(effectDuration(), other->effectDuration());
    // The result becomes the new full duration, so the next newcomer is measured against it and
    // not against the first one.
    setEffectDuration(std::min(longer, RemainSeconds() + other->effectDuration()));
    return true;
}

std::string ParameterBoolTimedEffectData::Description() const {
    return flag_line(ParameterType());
}
