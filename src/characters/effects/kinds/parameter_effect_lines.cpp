// What the effects of parameter_effect.h say of themselves in tooltips.

#include <cmath>
#include <optional>

#include "characters/effects/effect_lines.h"
#include "characters/effects/kinds/parameter_effect.h"
#include "characters/effects/skill_lines.h"
#include "characters/stats/player_parameters.h"
#include "engine/base/enum_words.h"

namespace {

using namespace EffectLines;
using enum CharacterParameterType;
using Source = CharacterEffectInfo::EffectSource;
using Calculation = CharacterEffectInfo::CalculationType;

/// The keys for a gain and for a loss; the number in both has no sign.
struct GeneralRow {
    CharacterParameterType parameter;
    // A missing loss key sends a loss to bare_line.
    std::string_view gain, loss = {};
    // Gets the absolute value, as the sign is in the choice of key.
    std::string (*number)(float) = Percent;
    // Limits the row to one calculation; unset, it sets no limit.
    std::optional<Calculation> only_for = {};
};
// The first fitting row wins, so the Percent rows of Attack and Armor must stand before their rows
// without a limit, which would otherwise take percent amounts too and print them as plain numbers.
constexpr GeneralRow kGeneralRows[] = {
    {Attack, "attack_percent_increase_effect_line", "attack_percent_descrease_effect_line", Percent,
     Calculation::Percent},
    {Attack, "attack_increase_effect_line", "attack_descrease_effect_line", Exact},
    {Armor, "armor_percent_effect_line", {}, Percent, Calculation::Percent},
    {Armor, "armor_effect_line", {}, Whole},
    {Health, "health_add_effect_line", "health_dec_effect_line", Whole},
    {Stamina, "stamina_add_effect_line", "stamina_remove_effect_line", Whole},
    {Dodge, "dodge_effect_line"},
    {CritChance, "crit_chance_effect_line", "crit_chance_effect_line"},
    {Crit, "crit_effect_line", "crit_effect_line"},
    {StunChance, "stun_effect_line", "stun_effect_line"},
    {ShieldKnockOutChance, "shield_knock_out_chance_effect_line", "shield_knock_out_chance_effect_line"},
    {ShrineHealing, "shrine_healing_effect_line"},
    {PotionsHealing, "potions_healing_effect_line"},
    {PotionsEffectAdd, "potions_effect_add_effect_line"},
    {AdditionalGold, "additional_gold_effect_line"},
    {StaminaWasteHitReduce, "stamina_waste_hit_reduce_effect_line"},
    {CarryWeight, "carry_weight_add_effect_line", "carry_weight_dec_effect_line", Whole},
    {StaminaRecoverSpeed, "stamina_recover_add_percent_effect_line", "stamina_recover_remove_effect_line"},
    {MoveSpeedModifier, "move_speed_increase_effect_line", "move_speed_descrease_effect_line", ExactPercent},
    {AttackSpeedModifier, "attack_speed_increase_effect_line", "attack_speed_descrease_effect_line"},
    {AdditionalHealth, "health_percent_add_effect_line", "health_percent_dec_effect_line"},
    {NoBlockingThirtyBlockChance, "effect.no_blocking_thirty_block_chance"},
    {BlockIgnoreChance, "block_ignore_chance_effect_line"},
    {HitBleedingChance, "effect.hit_bleeding_chance"},
    {HitFractureChance, "effect.hit_fracture_chance"},
    {BestBlockingTime, "effect.best_blocking_time"},
    {AdditionalStamina, "stamina_add_percent_effect_line", "stamina_remove_percent_effect_line"},
    {AdditionalHealing, "additional_heal_add_effect_line", "additional_heal_dec_effect_line"},
    {AdditionalExp, "additional_exp_effect_line"},
    {AdditionalPotionsDurationPercent, "effect.info.additional_potions_duration"},
};

// Has no key for a loss: mastery_line passes the number on with its sign.
struct MasteryRow {
    CharacterParameterType parameter;
    std::string_view key;
    std::string (*number)(float);
};
// What isn't listed gets a plus and a percent number from mastery_line, without words. Block is
// needed by BlockingWeaponParameterEffectData, which uses this table for that parameter alone.
constexpr MasteryRow kMasteryRows[] = {
    {Armor, "mastery_armor_add_effect_line", Whole},
    {Health, "mastery_health_add_effect_line", Whole},
    {Block, "mastery_shield_block_add_effect_line", Whole},
    {AdditionalSwordDamage, "mastery_sword_damage_add_effect_line", ExactPercent},
    {AdditionalMaceDamage, "mastery_mace_damage_add_effect_line", ExactPercent},
    {AdditionalHummerDamage, "mastery_hummer_damage_add_effect_line", ExactPercent},
    {AdditionalAxeDamage, "mastery_axe_damage_add_effect_line", ExactPercent},
};

// Float parameters are shown as percent even when the amount is flat; whole ones only when it is
// calculated as percent.
bool is_shown_in_percent(CharacterParameterType type, Calculation calculation) {
    return calculation == Calculation::Percent ||
           PlayerParameters::ValueType(type) == CharacterParameterValueType::Float;
}

/// For what has no text: the parameter's name in the data, and the number.
std::string bare_line(CharacterParameterType type, Calculation calculation, float value) {
    const std::string name(engine::EnumText(type));
    // Here the number brings its own minus, so a sign is written only for a gain. The last line
    // does the opposite: it prints the sign itself and gives Whole the absolute value.
    if (is_shown_in_percent(type, calculation)) return name + (value > 0 ? " +" : " ") + Percent(value) + "%";
    // A flag has no number, so there is nothing to say.
    if (PlayerParameters::ValueType(type) == CharacterParameterValueType::Bool) return {};
    return name + (value > 0 ? " +" : " -") + Whole(std::abs(value));
}

// A flat Attack of -5 skips the first row, which is for Percent only, and takes the second: its
// loss key, with Exact(5).
std::string general_line(CharacterParameterType type, Calculation calculation, float value) {
    for (const GeneralRow& row : kGeneralRows) {
        // An unset limit takes on the calculation asked for and so fits.
        if (row.parameter != type || row.only_for.value_or(calculation) != calculation) continue;
        const std::string_view key = value > 0 ? row.gain : row.loss;
        // Ends the search, not just this row: a Percent loss of Armor has no text and goes to
        // bare_line.
        if (key.empty()) break;
        return Line(key, row.number(std::abs(value)));
    }
    return bare_line(type, calculation, value);
}

std::string mastery_line(CharacterParameterType type, float value) {
    for (const MasteryRow& row : kMasteryRows)
        if (row.parameter == type) return Line(row.key, row.number(value));
    return "+" + Percent(value);
}

// Gems have shorter lines for CritChance and Attack. These get the number with its sign and have
// no loss key; the rest is worded as for other sources.
std::string gem_line(CharacterParameterType type, Calculation calculation, float value) {
    if (type == CritChance) return Line("short_crit_chance_effect_line", Percent(value));
    if (type != Attack) return general_line(type, calculation, value);
    return calculation == Calculation::Percent ? Line("short_attack_percent_effect_line", Percent(value))
                                               : Line("short_attack_effect_line", Whole(value));
}

// Takes the whole amount at the next level, not the step between levels.
std::string mastery_bonus(float next_value, bool is_percent) {
    return Bonus(is_percent ? ExactPercent(next_value) + "%" : Exact(next_value));
}

}  // namespace

// An info knows no level, so a skill shows the amount of level 1; other sources get no text.
std::string ParameterEffectInfo::Description() const {
    return Source() == EffectSource::Skill ? SkillLines::OfParameter(ParameterType(), Condition(), Value())
                                           : "";
}

std::string ParameterEffectData::Description() const {
    if (EffectSource() == Source::Mastery) return mastery_line(ParameterType(), value);
    if (EffectSource() == Source::Gem) return gem_line(ParameterType(), calculation_type, value);
    // If the skill has no line of its own, the general one below stands in.
    if (EffectSource() == Source::Skill)
        if (std::string line = SkillLines::OfParameter(ParameterType(), condition, value); !line.empty())
            return line;
    return general_line(ParameterType(), calculation_type, value);
}

std::string ParameterEffectData::AdditionalDescription() const {
    // With 9 at this level and a step of 2, the text speaks of 11.
    const float next = value + info_value;
    if (EffectSource() == Source::Skill)
        return SkillLines::OfParameter(ParameterType(), condition, next, SkillLines::kNextLevel);
    // Only skills and masteries announce a next level.
    if (EffectSource() != Source::Mastery) return {};
    return mastery_bonus(next, is_shown_in_percent(ParameterType(), calculation_type));
}

std::string BlockingWeaponParameterEffectInfo::Description() const {
    return Source() == EffectSource::Skill ? SkillLines::OfBlocking(ParameterType(), Condition(), Value())
                                           : "";
}

std::string BlockingWeaponParameterEffectData::Description() const {
    if (EffectSource() == Source::Skill)
        if (std::string line = SkillLines::OfBlocking(ParameterType(), condition, value); !line.empty())
            return line;
    // Reached also by skills whose own line is empty. There is no bare_line here: a parameter
    // without a case gives an empty text.
    switch (ParameterType()) {
        case Block:
            // Only Block has a mastery text; the other cases read the same whatever the source.
            if (EffectSource() == Source::Mastery) return mastery_line(Block, value);
            return Line("block_effect_line", Whole(value));
        case AdditionalBlock:
            return Line("additional_block_effect_line", Percent(value));
        case BestBlockingTime:
            return Line("effect.best_blocking_time", Percent(value));
        case BlockStaminaWasteReduce:
            return Line("block_stamina_waste_reduce_effect_line", Percent(value));
        default:
            return {};
    }
}

std::string BlockingWeaponParameterEffectData::AdditionalDescription() const {
    const float next = value + info_value;
    if (EffectSource() == Source::Skill)
        return SkillLines::OfBlocking(ParameterType(), condition, next, SkillLines::kNextLevel);
    // Percent is decided by the calculation alone; unlike in ParameterEffectData, the parameter's
    // value type isn't asked.
    return EffectSource() == Source::Mastery ? mastery_bonus(next, calculation_type == Calculation::Percent)
                                             : "";
}

std::string StatEffectData::Description() const {
    // Indexed by the number of the stat, so the order must follow PlayerStatType, and a new stat
    // needs its name here. The name starts the text key: strength with Percent looks up
    // strength_add_percent_effect_line.
    constexpr std::string_view names[] = {"strength", "constitution", "agility", "intelligence"};
    const std::string name(names[static_cast<std::size_t>(StatType())]);
    return calculation_type == Calculation::Percent ? Line(name + "_add_percent_effect_line", Percent(value))
                                                    : Line(name + "_add_effect_line", Whole(value));
}
