/*
 * Turns one loaded number into armour added to the Armor parameter: a share of the helmet's
 * armour, or a bonus of its own while armour is worn. The info side loads the number, and
 * CreateData scales it by level into a data object. That object reads the inventory each time
 * ApplyEffect runs, so it holds the scaled amount but no finished armour value. The texts for the
 * next level add one more step of the unscaled number.
 */
#include "characters/effects/kinds/armor_effects.h"

#include "characters/effects/effect_lines.h"
#include "characters/stats/character_stats.h"
#include "core/math/amounts.h"
#include "core/texts/xml_extensions.h"
#include "items/inventory/inventory.h"

using namespace EffectLines;

void ArmorEffectInfo::Load(const XmlNode& element) {
    CharacterEffectInfo::Load(element);
    value = XmlExtensions::GetAttributeFloat(element, "value", 0.1f);
}

std::shared_ptr<CharacterEffectData> HelmetArmorEffectInfo::CreateData(std::int64_t level,
                                                                       EffectMagicType magic,
                                                                       CharacterGroup) const {
    return std::make_shared<HelmetArmorEffectData>(*this, Value() * static_cast<float>(level), magic);
}

std::string HelmetArmorEffectInfo::Description() const {
    return Source() == EffectSource::Skill ? Line("helmet_skill_info", Percent(Value())) : "";
}

// A value of 0.25 at level 2 was stored as 0.5; with a helmet of 50 armour this adds 25. Without
// an inventory nothing is added.
void HelmetArmorEffectData::ApplyEffect(CharacterStats& stats, const Inventory* inventory) {
    if (!inventory) return;
    const float armor = value * static_cast<float>(inventory->HelmetArmor());
    stats.IncParameter(ParameterType(), Amounts::Whole(armor));
}

std::string HelmetArmorEffectData::Description() const {
    if (EffectSource() == CharacterEffectInfo::EffectSource::Skill)
        return Line("helmet_skill_info", ExactPercent(value));
    return Text("helmet_armor_effect_line") + " +" + Percent(value);
}

std::string HelmetArmorEffectData::AdditionalDescription() const {
    if (EffectSource() != CharacterEffectInfo::EffectSource::Skill) return {};
    return Line("helmet_skill_info_short", Percent(value + info_value));
}

std::shared_ptr<CharacterEffectData> ArmorAddEffectInfo::CreateData(std::int64_t level, EffectMagicType magic,
                                                                    CharacterGroup) const {
    // Growth by level is kept to two sources: with a value of 5 at level 3 a skill gives 15, while
    // a potion would still give 5.
    const bool is_growing = Source() == EffectSource::Skill || Source() == EffectSource::Mastery;
    const float amount = is_growing ? Value() * static_cast<float>(level) : Value();
    return std::make_shared<ArmorAddEffectData>(*this, amount, magic);
}

void ArmorAddEffectData::ApplyEffect(CharacterStats& stats, const Inventory* inventory) {
    if (!inventory || inventory->GetArmorType() == ArmorType::None) return;
    stats.IncParameter(ParameterType(), Amounts::Whole(value));
}

std::string ArmorAddEffectData::Description() const {
    return Line("mastery_armor_add_effect_line", Exact(value));
}

std::string ArmorAddEffectData::AdditionalDescription() const {
    return Bonus(Exact(value + info_value));
}
