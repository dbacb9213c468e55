/*
 * Makes the effects that raise the Armor parameter because of worn equipment. An info reads its
 * value from XML, CreateData makes the acting effect from it, and ApplyEffect adds to the stats.
 * Without an inventory nothing is added.
 */
#include "characters/effects/armor_effects.h"

#include "characters/character_stats.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/numbers.h"
#include "items/inventory/inventory.h"

void ArmorEffectInfo::Load(const XmlNode& element) {
    CharacterEffectInfo::Load(element);
    value = XmlExtensions::GetAttributeFloat(element, "value", 0.1f);
}

std::shared_ptr<CharacterEffectData> HelmetArmorEffectInfo::CreateData(std::int64_t level,
                                                                       EffectMagicType magic,
                                                                       CharacterGroup) const {
    return std::make_shared<HelmetArmorEffectData>(*this, Value() * static_cast<float>(level), magic);
}

// A value of 0.5 and a helmet armour of 50 add 25. A product that can't be turned into an unsigned
// integer adds nothing.
void HelmetArmorEffectData::ApplyEffect(CharacterStats& stats, const Inventory* inventory) {
    if (!inventory) return;
    const float armor = value * static_cast<float>(inventory->HelmetArmor());
    stats.IncParameter(ParameterType(), engine::ToInteger<std::uint64_t>(armor).value_or(0));
}

std::shared_ptr<CharacterEffectData> ArmorAddEffectInfo::CreateData(std::int64_t level, EffectMagicType magic,
                                                                    CharacterGroup) const {
    // For a value of 5 at level 4 the amount is 20 from a skill or mastery, but 5 from an item.
    const bool is_growing = Source() == EffectSource::Skill || Source() == EffectSource::Mastery;
    const float amount = is_growing ? Value() * static_cast<float>(level) : Value();
    return std::make_shared<ArmorAddEffectData>(*this, amount, magic);
}

void ArmorAddEffectData::ApplyEffect(CharacterStats& stats, const Inventory* inventory) {
    if (!inventory || inventory->GetArmorType() == ArmorType::None) return;
    stats.IncParameter(ParameterType(), engine::ToInteger<std::uint64_t>(value).value_or(0));
}
