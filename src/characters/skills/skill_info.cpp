/*
 * Turns the XML element of a skill into a definition that its SkillData objects share. Load reads
 * the simple values first, then the effects, then a table with one row of requirements per level,
 * whose size depends on the maximum level read before. GetRequirements later answers from that
 * table, and CreateData makes the hero's own record, which refers back to this definition.
 */
#include "characters/skills/skill_info.h"

#include <algorithm>
#include <iterator>

#include "characters/skills/skill_data.h"
#include "core/assets/asset_load_exception.h"
#include "core/texts/localization.h"
#include "core/texts/number_forms.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"

namespace {

/// By SkillType. The data don't use the words of the enumeration.
constexpr std::string_view kDataNames[] = {
    "health_add",
    "shrine_healing",
    "potion_health",
    "potions_add",
    "luck_1",
    "luck_2",
    "luck_3",
    "stamina_add",
    "weight",
    "stamina_recover",
    "armor",
    "light_armor_1",
    "light_armor_2",
    "light_armor_3",
    "mid_armor_1",
    "mid_armor_2",
    "mid_armor_3",
    "heavy_armor_1",
    "heavy_armor_2",
    "heavy_armor_3",
    "shields",
    "light_shield_1",
    "light_shield_2",
    "light_shield_3",
    "mid_shield_1",
    "mid_shield_2",
    "mid_shield_3",
    "heavy_shield_1",
    "heavy_shield_2",
    "heavy_shield_3",
    "swords",
    "sword_block",
    "sword_counter_strike",
    "sword_block_speed",
    "swords_mastery",
    "sword_crit_1",
    "sword_crit_2",
    "sword_feint_blow",
    "sword_bleeding",
    "sword_timing",
    "maces",
    "maces_block",
    "maces_block_stamina",
    "maces_shield_crush",
    "maces_stamina",
    "maces_combo_1",
    "maces_combo_2",
    "maces_stun",
    "maces_timing",
    "maces_fracture",
    "hummers",
    "hummer_block",
    "hummer_block_2",
    "hummer_shield_crush",
    "hummer_damage",
    "hummer_2",
    "hummer_block_stun",
    "hummer_stun",
    "hummer_stun_2",
    "hummer_fracture",
    "axes",
    "axe_counter_strike_1",
    "axe_counter_strike_2",
    "axe_block_speed",
    "axes_damage",
    "axe_armor_corrupt",
    "axes_combo",
    "axe_feint_blow",
    "axes_bleeding_1",
    "axes_bleeding_2",
};
// Only the number of names is checked here. Their order must follow SkillType too, because a
// name's position becomes its enumeration value; two swapped names would still compile.
static_assert(std::size(kDataNames) == static_cast<std::size_t>(SkillType::Unknown));

}  // namespace

SkillType SkillInfo::GetSkillType(std::string_view name) {
    // A name that isn't found gives the end of the array, whose distance from the start equals
    // `Unknown` by the assertion above. "luck_1" stands at position 4 and gives the value 4.
    return static_cast<::SkillType>(std::ranges::find(kDataNames, NumberForms::Trim(name)) - kDataNames);
}

void SkillInfo::Load(const XmlNode& element, ::SkillType type) {
    using namespace XmlExtensions;
    skill_type = type;
    if (const XmlNode* const node = Find(element, "Title")) title_key = GetValueString(*node);
    if (const XmlNode* const node = Find(element, "Icon")) icon.Load(*node, "Skill");
    if (const XmlNode* const node = Find(element, "MaxLevel")) max_level = GetValueInt(*node);
    if (const XmlNode* const node = Find(element, "ParentSkill"))
        parent_skill = GetSkillType(GetValueString(*node));
    try {
        effects.Load(element, EffectList::EffectSource::Skill);
    } catch (AssetLoadException& error) {
        // The error is caught by reference, so the name of the skill is added to the same
        // exception that goes on to the caller.
        error.AddMessage("SkillInfo::Load:: unable load effects for skill " +
                         std::string(engine::EnumText(type)));
        throw;
    }
    // Every level starts with the default needs of 1, so the document may leave levels out. This
    // has to come after MaxLevel is read and before load_requirements, which writes by index and
    // doesn't grow the table. A negative maximum gives an empty table.
    requirements_info.assign(static_cast<std::size_t>(std::max(max_level, 0)), {});
    if (const XmlNode* const node = Find(element, "Requirements")) load_requirements(*node);
}

void SkillInfo::load_requirements(const XmlNode& block) {
    for (const XmlNode& level : block.children) {
        if (!level.IsElement() || level.name != "Level") continue;
        const std::int32_t number = XmlExtensions::GetAttributeInt(level, "num");
        // The check keeps the index below inside the table: with a maximum of 3, the numbers 1 to
        // 3 go to rows 0 to 2. With a maximum of 0 any level is refused.
        if (number < 1 || number > max_level)
            throw AssetLoadException("SkillInfo::Load: learn level should have num attribute [1," +
                                     std::to_string(max_level) + "]");
        const auto read = [&](std::string_view name) {
            const XmlNode* const node = XmlExtensions::Find(level, name);
            // A missing element counts as 1, the same as the default of the structure.
            return node ? XmlExtensions::GetValueInt(*node) : 1;
        };
        // The whole row is replaced, so if a number occurs twice the later element wins.
        requirements_info[static_cast<std::size_t>(number - 1)] = {read("SkillPoints"), read("MasteryLevel"),
                                                                   read("ParentSkillLevel")};
    }
}

std::unique_ptr<SkillData> SkillInfo::CreateData(MasteryData& mastery) const {
    return std::make_unique<SkillData>(mastery, *this);
}

SkillInfo::SkillRequirements SkillInfo::GetRequirements(std::int32_t level) const {
    // An empty table has no row to give, and std::clamp must not be called with an upper bound
    // below 1.
    if (requirements_info.empty()) return {};
    // With a maximum of 3, level 5 reads row 2 and level 0 reads row 0.
    return requirements_info[static_cast<std::size_t>(std::clamp(level, 1, max_level) - 1)];
}

std::string SkillInfo::Title() const {
    return Localization::Translated(title_key);
}

std::string SkillInfo::Description() const {
    std::string text;
    for (const auto& effect : effects) text += effect->Description() + "\n";
    return text;
}
