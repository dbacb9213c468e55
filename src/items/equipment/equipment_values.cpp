#include "items/equipment/equipment_values.h"

#include <cmath>
#include <limits>
#include <string>

#include "core/files/game_log.h"
#include "core/math/game_random.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/numbers.h"

namespace {

/// Level 0 counts as level 1.
std::uint64_t AtLevel(std::uint64_t value, float level_add, std::uint64_t level) {
    const float change = level_add * static_cast<float>(std::max<std::uint64_t>(level, 1) - 1);
    const std::uint64_t whole = engine::ToInteger<std::uint64_t>(std::abs(change)).value_or(0);
    if (change < 0) return value - std::min(value, whole);
    return value + std::min(whole, std::numeric_limits<std::uint64_t>::max() - value);
}

// The first element of the name below a row; 0 without one.
std::uint64_t FindUlong(const XmlNode& row, std::string_view name) {
    const XmlNode* const element = XmlExtensions::Find(row, name);
    return element ? XmlExtensions::GetValueUlong(*element) : 0;
}

float FindFloat(const XmlNode& row, std::string_view name) {
    const XmlNode* const element = XmlExtensions::Find(row, name);
    return element ? XmlExtensions::GetValueFloat(*element) : 0;
}

}  // namespace

std::uint64_t HandItemParameters::DamageRand() const {
    return GameRandom::RandUlong(damage.Min, damage.Max + 1, GameRandom::Main);
}

void ClothesParametersInfo::Load(const XmlNode& element) {
    level = XmlExtensions::GetAttributeRangeUlong(element, "level", {});
    armor = FindUlong(element, "Armor");
    armor_level_add = FindFloat(element, "ArmorLevelAdd");
}

std::uint64_t ClothesParametersInfo::GetArmor(std::uint64_t item_level) const {
    return AtLevel(armor, armor_level_add, item_level);
}

void HandItemParametersInfo::Load(const XmlNode& element) {
    level = XmlExtensions::GetAttributeRangeUlong(element, "level", {});
    if (const XmlNode* const range = XmlExtensions::Find(element, "Damage"))
        damage = XmlExtensions::GetValueRangeUlong(*range, {});
    block = FindUlong(element, "Block");
    armor = FindUlong(element, "Armor");
    damage_min_level_add = FindFloat(element, "DamageMinLevelAdd");
    damage_max_level_add = FindFloat(element, "DamageMaxLevelAdd");
    block_level_add = FindFloat(element, "BlockLevelAdd");
    armor_level_add = FindFloat(element, "ArmorLevelAdd");
}

HandItemParameters HandItemParametersInfo::HandItemParameters(std::uint64_t item_level) const {
    return {{AtLevel(damage.Min, damage_min_level_add, item_level),
             AtLevel(damage.Max, damage_max_level_add, item_level)},
            AtLevel(block, block_level_add, item_level),
            AtLevel(armor, armor_level_add, item_level)};
}

void WarnOfOverlap(std::string_view warning, const RangeUlong& level, const RangeUlong& next) {
    if (level.Max >= next.Min)
        GameLog::Warning(std::string(warning) + level.ToString() + " and " + next.ToString());
}
