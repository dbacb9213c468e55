#include "items/equipment/equipment_values.h"

#include <cmath>
#include <string>

#include "core/files/game_log.h"
#include "core/math/amounts.h"
#include "core/math/game_random.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/numbers.h"

namespace {

/// Level 0 counts as level 1.
std::uint64_t at_level(std::uint64_t value, float level_add, std::uint64_t level) {
    const float change = level_add * static_cast<float>(std::max<std::uint64_t>(level, 1) - 1);
    return Amounts::Change(value, change);
}

// The first element of the name below a row; 0 without one.
std::uint64_t find_ulong(const XmlNode& row, std::string_view name) {
    const XmlNode* const element = XmlExtensions::Find(row, name);
    return element ? XmlExtensions::GetValueUlong(*element) : 0;
}

float find_float(const XmlNode& row, std::string_view name) {
    const XmlNode* const element = XmlExtensions::Find(row, name);
    return element ? XmlExtensions::GetValueFloat(*element) : 0;
}

}  // namespace

std::uint64_t HandItemParameters::DamageRand() const {
    return GameRandom::RandUlong(damage.Min, damage.Max + 1, GameRandom::Main);
}

void ClothesParametersInfo::Load(const XmlNode& element) {
    level = XmlExtensions::GetAttributeRangeUlong(element, "level", {});
    armor = find_ulong(element, "Armor");
    armor_level_add = find_float(element, "ArmorLevelAdd");
}

std::uint64_t ClothesParametersInfo::GetArmor(std::uint64_t item_level) const {
    return at_level(armor, armor_level_add, item_level);
}

void HandItemParametersInfo::Load(const XmlNode& element) {
    level = XmlExtensions::GetAttributeRangeUlong(element, "level", {});
    if (const XmlNode* const range = XmlExtensions::Find(element, "Damage"))
        damage = XmlExtensions::GetValueRangeUlong(*range, {});
    block = find_ulong(element, "Block");
    armor = find_ulong(element, "Armor");
    damage_min_level_add = find_float(element, "DamageMinLevelAdd");
    damage_max_level_add = find_float(element, "DamageMaxLevelAdd");
    block_level_add = find_float(element, "BlockLevelAdd");
    armor_level_add = find_float(element, "ArmorLevelAdd");
}

HandItemParameters HandItemParametersInfo::HandItemParameters(std::uint64_t item_level) const {
    return {{at_level(damage.Min, damage_min_level_add, item_level),
             at_level(damage.Max, damage_max_level_add, item_level)},
            at_level(block, block_level_add, item_level),
            at_level(armor, armor_level_add, item_level)};
}

void WarnOfOverlap(std::string_view warning, const RangeUlong& level, const RangeUlong& next) {
    if (level.Max >= next.Min)
        GameLog::Warning(std::string(warning) + level.ToString() + " and " + next.ToString());
}
