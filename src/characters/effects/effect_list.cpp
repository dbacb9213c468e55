/*
 * Builds effect descriptions from the names in XML and keeps them in shared, ordered lists.
 * CreateEffect goes from the particular to the general: two percent names, the table of timed
 * effects, types with a special class, stats, and last the plain parameters. That order matters,
 * since an earlier step takes names which a later one would read differently or could not read.
 * Load fills a list through it, and CreateDataList then turns the descriptions into effects for a
 * given level.
 */
#include "characters/effects/effect_list.h"

#include <algorithm>
#include <string>

#include "characters/effects/kinds/after_block_effect.h"
#include "characters/effects/kinds/armor_effects.h"
#include "characters/effects/kinds/heal_effect.h"
#include "characters/effects/kinds/multi_effect.h"
#include "characters/effects/kinds/overweight_effects.h"
#include "characters/effects/kinds/parameter_effect.h"
#include "characters/effects/kinds/periodic_effect.h"
#include "characters/effects/kinds/potion_effects.h"
#include "characters/effects/kinds/timed_parameter_effects.h"
#include "core/assets/asset_load_exception.h"
#include "core/texts/number_forms.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"

namespace {

using enum CharacterEffectInfo::EffectMagicType;
using enum CharacterEffectInfo::CalculationType;

// Both ends belong to the range. It compares enumerator values, so moving or inserting an
// EffectType changes which family a type falls into.
bool is_between(EffectType type, EffectType first, EffectType last) {
    return first <= type && type <= last;
}

/// A stat's name, perhaps with "Percent" behind it.
std::unique_ptr<CharacterEffectInfo> create_stat_effect(EffectType type, std::string_view name,
                                                        CharacterEffectInfo::EffectSource source) {
    // "StrengthPercent" loses its ending and gives the stat Strength with Percent; "Strength"
    // itself gives Absolute. The parsed stat is used unchecked, so what is left of every name in
    // this family must be a PlayerStatType.
    constexpr std::string_view percent = "Percent";
    const bool is_percent = name.ends_with(percent);
    if (is_percent) name.remove_suffix(percent.size());
    return std::make_unique<StatEffectInfo>(source, type, *engine::ParseEnum<PlayerStatType>(name),
                                            is_percent ? Percent : Absolute);
}

// Needed where the name in the data does not lead to the right parameter or icon.
// "StaminaWasteReduceTimed", for one, has the type Stamina but changes StaminaWasteReduce.
struct TimedRow {
    std::string_view name;
    EffectType type;
    CharacterParameterType parameter;
    GUIBuffType icon;
};
using Parameter = CharacterParameterType;
constexpr TimedRow kTimedRows[] = {
    {"MoveSpeedTimed", EffectType::MoveSpeedTimed, Parameter::MoveSpeedModifier, GUIBuffType::Unknown},
    {"MaxStaminaTimed", EffectType::MaxStaminaTimed, Parameter::AdditionalStamina, GUIBuffType::Unknown},
    {"StaminaWasteReduceTimed", EffectType::Stamina, Parameter::StaminaWasteReduce, GUIBuffType::Stamina},
    {"PoisonResistanceTimed", EffectType::PoisonResistanceTimed, Parameter::PoisonResistance,
     GUIBuffType::Antidot},
    {"DodgeTimed", EffectType::DodgeTimed, Parameter::Dodge, GUIBuffType::Dodge},
    {"DamageResistanceTimed", EffectType::DamageResistanceTimed, Parameter::DamageResistance,
     GUIBuffType::StoneSkin},
    {"AdditionalWeaponEffectChance", EffectType::AdditionalWeaponEffectChance,
     Parameter::AdditionalWeaponEffectChance, GUIBuffType::Accuracy},
    {"AttackSpeedModifierTimed", EffectType::AttackSpeedModifier, Parameter::AttackSpeedModifier,
     GUIBuffType::Stamina},
};

/// The effects that have a class to themselves; null for all others.
std::unique_ptr<CharacterEffectInfo> create_special_effect(EffectType type,
                                                           CharacterEffectInfo::EffectSource source) {
    // Asked before the ranges of CreateEffect, so a type listed here gets its class even if its
    // value lies within one of the families.
    switch (type) {
        case EffectType::HelmetArmor:
            return std::make_unique<HelmetArmorEffectInfo>(source, type);
        case EffectType::AnyArmor:
            return std::make_unique<ArmorAddEffectInfo>(source, type);
        case EffectType::Heal:
            return std::make_unique<HealEffectInfo>(source, type);
        case EffectType::RemovePoison:
            return std::make_unique<RemovePoisonEffectInfo>(source, type);
        case EffectType::StrenghtPotion:
            return std::make_unique<StrengthPotionEffectInfo>(source, type);
        case EffectType::WeigthlessWeapon:
            return std::make_unique<WeigthlessWeaponEffectInfo>(source, type);
        case EffectType::NoRun:
            return std::make_unique<NoRunEffectInfo>(source, type);
        case EffectType::NoMove:
            return std::make_unique<NoMoveEffectInfo>(source, type);
        case EffectType::AfterBlockEffect:
            return std::make_unique<AfterBlockEffectInfo>(source, type);
        case EffectType::MultiEffect:
            return std::make_unique<MultiEffectInfo>(source, type);
        case EffectType::Poisoning:
            return std::make_unique<PeriodicDamageEffectInfo>(source, type, GUIBuffType::Poisoning);
        case EffectType::PoisonInvulnerabilityTimed:
            return std::make_unique<ParameterBoolTimedEffectInfo>(
                source, type, Parameter::PoisonInvulnerability, GUIBuffType::Antidot);
        default:
            return nullptr;
    }
}

}  // namespace

/// Most effects change the parameter of their own name; `EffectType` has each family in one row.
std::unique_ptr<CharacterEffectInfo> EffectList::CreateEffect(std::string_view type_name,
                                                              EffectSource source) {
    using enum EffectType;
    const std::string_view name = NumberForms::Trim(type_name);
    // These two share the types Armor and Attack with the plain effects, so only the name can tell
    // that a percentage is meant.
    if (name == "ArmorPercent")
        return std::make_unique<ParameterEffectInfo>(source, Armor, CharacterParameterType::Armor, Percent,
                                                     Simple);
    if (name == "AttackPercent")
        return std::make_unique<ParameterEffectInfo>(source, Attack, CharacterParameterType::Attack, Percent,
                                                     Simple);
    // Must come before the enum is parsed, because some of these names differ from their
    // EffectType: "AttackSpeedModifierTimed" stands for AttackSpeedModifier.
    for (const TimedRow& row : kTimedRows)
        if (row.name == name)
            return std::make_unique<ParameterTimedEffectInfo>(source, row.type, row.parameter, row.icon,
                                                              Absolute, 1.0f);

    // A word that is no EffectType becomes Unknown here and goes on through the same checks,
    // instead of failing at once.
    const EffectType type = engine::ParseEnum<EffectType>(name).value_or(Unknown);
    if (auto effect = create_special_effect(type, source)) return effect;
    if (is_between(type, Strength, AgilityPercent)) return create_stat_effect(type, name, source);
    // Plain Attack is refused, although "AttackPercent" was accepted above. Types outside the last
    // family end here as well, and the caller decides what null means.
    if (type == Attack || !is_between(type, StunChance, AdditionalPotionsDurationPercent)) return nullptr;

    // Dereferenced without a check: a type added to this range needs a CharacterParameterType of
    // the same name, unless an earlier step has taken it.
    const auto parameter = *engine::ParseEnum<CharacterParameterType>(name);
    // Has to precede the general return, which would make a plain parameter effect of these types.
    // BestBlockingTime is the only one of them counted in percent.
    if (is_between(type, LightStunBlockingTime, AfterBlockEnemyDamageReduceChance))
        return std::make_unique<BlockingWeaponParameterEffectInfo>(
            source, type, parameter, type == BestBlockingTime ? Percent : Absolute, Simple);
    const bool is_magic =
        type == Stamina || type == AdditionalStamina || type == Health || type == AdditionalHealth;
    // StaminaRecoverSpeed is a percentage though its name does not say so; the other types that
    // get here are absolute amounts.
    return std::make_unique<ParameterEffectInfo>(
        source, type, parameter, type == StaminaRecoverSpeed ? Percent : Absolute, is_magic ? Magic : Simple);
}

void EffectList::Load(const XmlNode& element, EffectSource source) {
    // An element without the block leaves the list as it was.
    const XmlNode* const block = XmlExtensions::Find(element, "Effects");
    if (!block) return;
    for (const XmlNode& child : block->children) {
        // Skips the children that are not elements, since only elements can carry a "type".
        if (!child.IsElement()) continue;
        const std::string type = XmlExtensions::GetAttributeString(child, "type");
        auto effect = CreateEffect(type, source);
        // An unknown name stops the loading instead of being passed over. Effects read before it
        // remain in the list.
        if (!effect) throw AssetLoadException("EffectList::Load: can't create effect with type " + type);
        try {
            effect->Load(child);
        } catch (AssetLoadException& error) {
            // Caught by reference and thrown on with a bare `throw`, so the same exception travels
            // up with the element's name added to its message.
            error.AddMessage("EffectList::Load: unable load effect " + child.name);
            throw;
        }
        // Reached only after the effect has loaded, so a half-read one does not enter the list. It
        // was created just now, so no search for a duplicate is needed.
        effects.push_back(std::move(effect));
    }
}

EffectDataList EffectList::CreateDataList(std::int64_t level, CharacterEffectInfo::EffectMagicType magic,
                                          CharacterGroup group) const {
    EffectDataList list;
    for (const Effect& effect : effects) list.AddEffect(effect->CreateData(level, magic, group));
    return list;
}

void EffectList::AddEffect(Effect effect) {
    // Compares pointers, not contents: two descriptions read from equal elements both stay.
    if (std::ranges::find(effects, effect) == effects.end()) effects.push_back(std::move(effect));
}

void EffectList::AddEffects(const EffectList& others) {
    for (const Effect& effect : others) AddEffect(effect);
}

void EffectList::RemoveEffect(Effect effect) {
    // The parameter is a copy, so a caller may pass an element of this very list; a reference to
    // it could change during the erasure.
    std::erase(effects, effect);
}

void EffectList::RemoveEffects(const EffectList& others) {
    // `others` must be a different list, since erasing from the one being walked would break the
    // loop. Descriptions that are not here are ignored.
    for (const Effect& effect : others) RemoveEffect(effect);
}
