/*
 * Finds the text that describes a skill's effect. The parameter and the equipment condition select
 * a row in one of two tables; the row gives the start of the text key and the way to write the
 * number. The search appends the caller's key ending and hands key and number to EffectLines.
 * OfParameter and OfBlocking differ only in the table they search, and both give an empty string
 * when no row fits.
 */
#include "characters/effects/skill_lines.h"

#include <span>

#include "characters/effects/effect_lines.h"

namespace SkillLines {
namespace {

using enum CharacterParameterType;

// Names no weapon, armor or item, for skills that work with any equipment.
constexpr EquipmentCondition kAny;
constexpr EquipmentCondition kSword{.weapon = WeaponType::Sword};
constexpr EquipmentCondition kMace{.weapon = WeaponType::Mace};
constexpr EquipmentCondition kHummer{.weapon = WeaponType::Hummer};
constexpr EquipmentCondition kAxe{.weapon = WeaponType::Axe};
constexpr EquipmentCondition kLight{.armor = ArmorType::Light};
constexpr EquipmentCondition kMedium{.armor = ArmorType::Medium};
constexpr EquipmentCondition kHeavy{.armor = ArmorType::Heavy};
// For shields the armor type is the shield's own class, hence the item type beside it; without
// that the condition would equal kLight. The designators must follow the order of the members.
constexpr EquipmentCondition kLightShield{.armor = ArmorType::Light, .item = ItemType::Shield};
constexpr EquipmentCondition kMediumShield{.armor = ArmorType::Medium, .item = ItemType::Shield};
constexpr EquipmentCondition kHeavyShield{.armor = ArmorType::Heavy, .item = ItemType::Shield};

// One line of a table: which parameter under which condition is described by which text.
struct Row {
    CharacterParameterType parameter;
    // What the row asks for. It is compared with the condition that the caller passes in.
    EquipmentCondition condition;
    // Only the start of the key, since the caller's ending is appended. A view is enough, as the
    // keys are literals and outlive any search.
    std::string_view key;
    // How the value is written. Most rows leave it out and get Percent; those with another format
    // name it as the fourth entry.
    std::string (*number)(float) = EffectLines::Percent;
};

// The order counts where a parameter has several rows, because the first fit ends the search. A
// row with a narrower condition must stand before a more general one: Dodge with kLight comes
// before Dodge with kAny, or light armor could get the luck text.
constexpr Row kParameterRows[] = {
    {Armor, kHeavy, "heavy_armor_1_skill_info", EffectLines::Exact},
    {Armor, kMedium, "mid_armor_1_skill_info", EffectLines::Exact},
    {Armor, kLight, "light_armor_1_skill_info", EffectLines::Exact},
    {Dodge, kLight, "light_armor_2_skill_info"},
    {CritChance, kAxe, "axes_damage_skill_info"},
    {StunChance, kHummer, "hummer_stun_skill_info"},
    {StunChance, kMace, "maces_stun_skill_info"},
    {ShrineHealing, kAny, "shrine_healing_skill_info"},
    {PotionsHealing, kAny, "potion_health_skill_info"},
    {PotionsEffectAdd, kAny, "potions_add_skill_info"},
    {AdditionalGold, kAny, "luck_1_skill_info"},
    {AdditionalExp, kAny, "luck_2_skill_info"},
    {Dodge, kAny, "luck_3_skill_info"},
    {CarryWeight, kAny, "weight_skill_info", EffectLines::Exact},
    {StaminaRecoverSpeed, kAny, "stamina_recover_skill_info"},
    {MoveSpeedModifier, kLight, "light_armor_3_skill_info"},
    {ShieldKnockOutChance, kHummer, "hummer_shield_crush_skill_info"},
    {ShieldKnockOutChance, kMace, "maces_shield_crush_skill_info"},
    {AttackSpeedModifier, kMedium, "mid_armor_2_skill_info"},
    {AdditionalSwordDamage, kAny, "swords_skill_info", EffectLines::ExactPercent},
    {AdditionalMaceDamage, kAny, "maces_skill_info", EffectLines::ExactPercent},
    {AdditionalHummerDamage, kAny, "hummers_skill_info", EffectLines::ExactPercent},
    {AdditionalAxeDamage, kAny, "axes_skill_info", EffectLines::ExactPercent},
    {StaminaWasteHitReduce, kHeavy, "heavy_armor_2_skill_info"},
    {StaminaWasteHitReduce, kMace, "maces_stamina_skill_info"},
    {AdditionalHealth, kAny, "health_add_skill_info"},
    {HitBleedingChance, kAxe, "axes_bleeding_1_skill_info"},
    {HitBleedingChance, kSword, "sword_bleeding_skill_info"},
    {BleedingDamagePercent, kAxe, "axes_bleeding_2_skill_info"},
    {NoBlockingFullBlockChance, kHeavy, "heavy_armor_3_skill_info"},
    {NoBlockingThirtyBlockChance, kMedium, "mid_armor_3_skill_info"},
    {AdditionalComboAttackSpeed, kSword, "swords_mastery_skill_info"},
    {AdditionalPowerAttackSpeed, kMace, "maces_timing_skill_info"},
    {AdditionalPowerAttackSpeed, kSword, "sword_timing_skill_info"},
    {BlockIgnoreChance, kAxe, "axe_feint_blow_skill_info"},
    {BlockIgnoreChance, kSword, "sword_feint_blow_skill_info"},
    {AdditionalStunTime, kHummer, "hummer_stun_2_skill_info", EffectLines::Exact},
    {HitFractureChance, kHummer, "hummer_fracture_skill_info"},
    {HitFractureChance, kMace, "maces_fracture_skill_info"},
    {ThirdHitAdditionalDamage, kAxe, "axes_combo_skill_info"},
    {ThirdHitAdditionalDamage, kMace, "maces_combo_1_skill_info"},
    {SecondHitFractureChance, kMace, "maces_combo_2_skill_info"},
    {BlockingStunChance, kHummer, "hummer_block_stun_skill_info"},
    {LightStunHitTime, kHummer, "hummer_2_skill_info_2", EffectLines::Exact},
    {LightStunHitChance, kHummer, "hummer_2_skill_info_1"},
    {ArmorCorruptDamage, kAxe, "axe_armor_corrupt_skill_info"},
    {AdditionalStamina, kAny, "stamina_add_skill_info"},
    {AdditionalPowerCritChance, kSword, "sword_crit_1_skill_info"},
    {AdditionalPowerCrit, kSword, "sword_crit_2_skill_info"},
};

// No parameter stands in both tables, so asking for a blocking parameter through OfParameter finds
// nothing. Here too the order counts: LightStunBlockingTime has its hummer row before the general
// one, which speaks of shields.
constexpr Row kBlockingRows[] = {
    {AdditionalBlockMoveSpeed, kLightShield, "light_shield_3_skill_info"},
    {AdditionalBlockMoveSpeed, kAxe, "axe_block_speed_skill_info"},
    {AdditionalBlockMoveSpeed, kSword, "sword_block_speed_skill_info"},
    {BlockStaminaWasteReduce, kMediumShield, "mid_shield_1_skill_info"},
    {BlockStaminaWasteReduce, kMace, "maces_block_stamina_skill_info"},
    {AdditionalBlock, kHeavyShield, "heavy_shield_1_skill_info"},
    {AdditionalBlock, kHummer, "hummer_block_skill_info"},
    {AdditionalBlock, kSword, "sword_block_skill_info"},
    {AllDamageBlockChance, kMediumShield, "mid_shield_2_skill_info"},
    {AllDamageBlockChance, kMace, "maces_block_skill_info"},
    {FirstSecondAdditionalBlock, kMediumShield, "mid_shield_3_skill_info"},
    {FreeBlockingShieldBlockPercent, kHeavyShield, "heavy_shield_3_skill_info"},
    {AfterBlockEnemyDamageReduceChance, kHeavyShield, "heavy_shield_2_skill_info"},
    {LightStunBlockingTime, kHummer, "hummer_block_2_skill_info", EffectLines::Exact},
    {LightStunBlockingTime, kAny, "shields_skill_info", EffectLines::Exact},
};

/// The first row that fits.
std::string find(std::span<const Row> rows, CharacterParameterType parameter,
                 const EquipmentCondition& condition, float value, std::string_view key_end) {
    // The row's condition does the asking and the caller's does the answering, so the two can't be
    // swapped. For HitBleedingChance with a sword, the axe row comes first and has to fail; then
    // the key becomes sword_bleeding_skill_info plus the ending, and the value is written by
    // Percent.
    for (const Row& row : rows)
        if (row.parameter == parameter && row.condition.IsMetBy(condition))
            return EffectLines::Line(std::string(row.key).append(key_end), row.number(value));
    // A missing row is not reported, so a new skill without one shows up merely as an empty text.
    return {};
}

}  // namespace

// For effects that depend on what he wears or strikes with. The ending picks a variant of the text
// and may be empty, which leaves the row's key as it is.
std::string OfParameter(CharacterParameterType parameter, const EquipmentCondition& condition, float value,
                        std::string_view key_end) {
    return find(kParameterRows, parameter, condition, value, key_end);
}

// For effects of the item that he blocks with, where the armor type in the condition means the
// shield's class. A parameter that has no row in the blocking table gives an empty string, even if
// the other table knows it.
std::string OfBlocking(CharacterParameterType parameter, const EquipmentCondition& condition, float value,
                       std::string_view key_end) {
    return find(kBlockingRows, parameter, condition, value, key_end);
}

}  // namespace SkillLines
