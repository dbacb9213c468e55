/*
 * Describes and creates the bonus a fighter gets after a successful block. The description holds
 * the values as read, and the effect made from it holds a copy fitted to its level, which
 * ApplyEffect passes to the owner. Both sides use skill_line for their texts, so the same
 * condition picks the same line for the present level and the next.
 */
#include "characters/effects/kinds/after_block_effect.h"

#include "characters/character_base.h"
#include "characters/effects/effect_lines.h"
#include "characters/effects/skill_lines.h"
#include "characters/stats/character_stats.h"
#include "core/texts/xml_extensions.h"

namespace {

/// Only skills have one.
std::string skill_line(CharacterEffectInfo::EffectSource source, const EquipmentCondition& condition,
                       const AfterSuccessBlockEffect& effect, std::string_view key_end = {}) {
    if (source != CharacterEffectInfo::EffectSource::Skill) return {};
    // The key is taken by value because the ending is appended to it; the same choice of line thus
    // serves the present level and the next.
    const auto line = [&](std::string key, float value) {
        return EffectLines::Line(key.append(key_end), EffectLines::Percent(value));
    };
    const auto [first, second, third, crit_chance] = effect;
    // One number is shown, the first above zero in the order tested. A light shield with neither
    // value goes on to the weapon checks below.
    if (condition.item == ItemType::Shield && condition.armor == ArmorType::Light) {
        if (first > 0) return line("light_shield_1_skill_info", first);
        if (crit_chance > 0) return line("light_shield_2_skill_info", crit_chance);
    }
    if (condition.weapon == WeaponType::Axe) {
        if (first > 0) return line("axe_counter_strike_1_skill_info", first);
        if (second > 0) return line("axe_counter_strike_2_skill_info", second);
    }
    // The sword line appears even when its value is 0; any other weapon gives an empty text.
    return condition.weapon == WeaponType::Sword ? line("sword_counter_strike_skill_info", first) : "";
}

}  // namespace

void AfterBlockEffectInfo::Load(const XmlNode& element) {
    using XmlExtensions::GetAttributeFloat;
    CharacterEffectInfo::Load(element);
    condition.Load(element);
    // The order must be that of the members of AfterSuccessBlockEffect, which skill_line also
    // unpacks by position.
    effect = {GetAttributeFloat(element, "first_attack_damage"),
              GetAttributeFloat(element, "second_attack_damage"),
              GetAttributeFloat(element, "third_attack_damage"),
              GetAttributeFloat(element, "first_attack_crit_chance")};
}

std::shared_ptr<CharacterEffectData> AfterBlockEffectInfo::CreateData(std::int64_t level,
                                                                      EffectMagicType magic,
                                                                      CharacterGroup) const {
    return std::make_shared<AfterBlockEffectData>(*this, level, magic);
}

std::string AfterBlockEffectInfo::Description() const {
    return skill_line(Source(), condition, effect);
}

AfterBlockEffectData::AfterBlockEffectData(const AfterBlockEffectInfo& info, std::int64_t level,
                                           EffectMagicType magic)
    : CharacterEffectData(info, magic),
      condition(info.Condition()),
      info_effect(info.Effect()),
      effect(info.Effect()) {
    // A skill's values are meant per level: 0.1 at level 3 becomes 0.3. For other sources the
    // level changes nothing. info_effect keeps the values of one level for AdditionalDescription.
    if (info.Source() == CharacterEffectInfo::EffectSource::Skill) effect.Multiply(static_cast<float>(level));
}

void AfterBlockEffectData::ApplyEffect(CharacterStats& stats, const Inventory* inventory) {
    // Stats without an owner have nobody to receive the bonus. Without an inventory or a blocking
    // weapon the condition fails, even when it asks for nothing.
    if (stats.Owner() && condition.IsMetByGuard(inventory)) stats.Owner()->AddAfterBlockEffect(effect);
}

std::string AfterBlockEffectData::Description() const {
    return skill_line(EffectSource(), condition, effect);
}

std::string AfterBlockEffectData::AdditionalDescription() const {
    // Adds one level to a copy, so the effect itself is unchanged: 0.3 at level 3 and 0.1 per
    // level give 0.4, shown as "40".
    AfterSuccessBlockEffect next = effect;
    next.AddEffect(info_effect);
    return skill_line(EffectSource(), condition, next, SkillLines::kNextLevel);
}
