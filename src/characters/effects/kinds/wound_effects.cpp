/*
 * Decides which wounds a blow causes and how bad they are: bleeding, a fracture or a loss of
 * resistance. GetApplyChance turns the attacker's stats and the kind of hit into a chance for
 * each. Bleeding and fracture are bundles of smaller effects, and UpdateValues sets the strength
 * of the bleeding ahead of the blow. The armor loss is a single timed effect that counts its own
 * steps. Its step size passes from GetApplyChance to CreateData through a mutable field, so the
 * chance must be asked for first.
 */
#include "characters/effects/kinds/wound_effects.h"

#include <algorithm>

#include "characters/character_base.h"
#include "characters/effects/effect_lines.h"
#include "characters/effects/kinds/parameter_effect.h"
#include "characters/effects/kinds/timed_parameter_effects.h"
#include "characters/stats/character_stats.h"
#include "core/math/amounts.h"
#include "items/inventory/inventory.h"

namespace {

using Parameter = CharacterParameterType;

bool is_heavy(const Damage& hit) {
    return hit.hitComboType == HitComboType::Third || hit.hitComboType == HitComboType::Power;
}

// Gives 0 without an inventory, with an empty right hand or with something other than a weapon in
// it, so the caller can add the result without a check.
std::uint64_t most_weapon_damage(const Inventory* inventory) {
    const auto item =
        inventory ? std::dynamic_pointer_cast<HandItemData>(inventory->RightHandItem()) : nullptr;
    return item && item->Info().ItemType() == ItemType::Weapon ? item->HandItemParameters().damage.Max : 0;
}

}  // namespace

BleedingEffectInfo::BleedingEffectInfo(EffectSource source, ::EffectType type, bool is_player_to_enemy,
                                       float period)
    : MultiEffectInfo(source, type),
      is_player_to_enemy_effect(is_player_to_enemy),
      damage_effect(std::make_shared<PeriodicDamageEffectInfo>(source, ::EffectType::PeriodicDamage,
                                                               GUIBuffType::Bleeding, period)) {
    const auto add = [&](::EffectType part, Parameter parameter, float value) {
        effects.AddEffect(std::make_shared<ParameterTimedEffectInfo>(
            source, part, parameter, GUIBuffType::Bleeding, CalculationType::Absolute, value));
    };
    add(::EffectType::MoveSpeedTimed, Parameter::MoveSpeedModifier, -0.1f);
    add(::EffectType::MaxStaminaTimed, Parameter::AdditionalStamina, -0.2f);
    // The list and damage_effect share one object, so what UpdateValues sets later also reaches
    // the part in the list.
    effects.AddEffect(damage_effect);
}

float BleedingEffectInfo::GetApplyChance(const CharacterStats& attacker, const Damage& hit) const {
    // The hero's lighter blows get no chance at all, however high his parameter is; for enemies
    // the kind of hit doesn't matter.
    if (is_player_to_enemy_effect && !is_heavy(hit)) return 0;
    return attacker.GetFloatParameterValue(Parameter::HitBleedingChance);
}

/// The base duration decides how fast the blood flows; any time beyond it adds ticks.
void BleedingEffectInfo::UpdateValues(const CharacterStats& attacker, const Inventory* inventory) {
    const float base = attacker.GetFloatParameterBase(Parameter::BleedingDuration);
    const float duration = attacker.GetFloatParameterValue(Parameter::BleedingDuration);
    const float period = damage_effect->Period();
    const auto blow = static_cast<float>(Amounts::Add(attacker.Damage(), most_weapon_damage(inventory)));

    // With a blow of 100, a percent of 0.5, a base of 5, a period of 1 and a duration of 7, the
    // total is 50 and a tick is 50 / 5 = 10. The 2 beyond the base add two ticks, so the total
    // becomes 70.
    std::uint64_t total =
        Amounts::Whole(attacker.GetFloatParameterValue(Parameter::BleedingDamagePercent) * blow);
    // A tick is at least 1: a total of 3 spread over 5 periods would give 0.6 and is raised to 1.
    const float tick = std::max(period * static_cast<float>(total) / base, 1.0f);
    if (duration > base) total = Amounts::Add(total, Amounts::Whole((duration - base) / period * tick));
    damage_effect->SetDuration(duration);
    damage_effect->SetDamage(total, Amounts::Whole(tick));
}

FractureEffectInfo::FractureEffectInfo(EffectSource source, ::EffectType type, bool is_player_to_enemy)
    : MultiEffectInfo(source, type), is_player_to_enemy_effect(is_player_to_enemy) {
    const auto add = [&](::EffectType part, Parameter parameter, CalculationType calculation, float value) {
        effects.AddEffect(std::make_shared<ParameterEffectInfo>(
            source, part, parameter, GUIBuffType::Fracture, EffectKind::Level, calculation, value));
    };
    add(::EffectType::MoveSpeedModifier, Parameter::MoveSpeedModifier, CalculationType::Absolute, -0.25f);
    add(::EffectType::AdditionalStamina, Parameter::AdditionalStamina, CalculationType::Absolute, -0.3f);
    // The one part counted in percent: a base attack of 50 loses 10, while the other parts
    // subtract their value as it stands.
    add(::EffectType::Attack, Parameter::Attack, CalculationType::Percent, -0.2f);
    add(::EffectType::AttackSpeedModifier, Parameter::AttackSpeedModifier, CalculationType::Absolute, -0.3f);
}

float FractureEffectInfo::GetApplyChance(const CharacterStats& attacker, const Damage& hit) const {
    // Enemies use the common chance on any hit, the hero on heavy ones. That leaves his second hit
    // with its own parameter, and his remaining hits with 0.
    if (!is_player_to_enemy_effect || is_heavy(hit))
        return attacker.GetFloatParameterValue(Parameter::HitFractureChance);
    if (hit.hitComboType != HitComboType::Second) return 0;
    return attacker.GetFloatParameterValue(Parameter::SecondHitFractureChance);
}

float ArmorCorruptEffectInfo::GetApplyChance(const CharacterStats& attacker, const Damage&) const {
    // CreateData is given no attacker, so his step waits here. Asking the chance for another
    // attacker in between would replace it.
    armor_corrupt_percent = attacker.GetFloatParameterValue(Parameter::ArmorCorruptDamage);
    return armor_corrupt_percent > 0 ? 1 : 0;
}

std::shared_ptr<CharacterEffectData> ArmorCorruptEffectInfo::CreateData(std::int64_t, EffectMagicType magic,
                                                                        CharacterGroup) const {
    return std::make_shared<ArmorCorruptEffectData>(*this, magic);
}

ArmorCorruptEffectData::ArmorCorruptEffectData(const ArmorCorruptEffectInfo& info, EffectMagicType magic)
    : TimedCharacterEffectData(info, magic),
      weapon_type(info.WeaponType()),
      armor_corrupt_percent(info.ArmorCorruptPercent()),
      max_stack(info.MaxStack()) {}

void ArmorCorruptEffectData::ApplyEffect(CharacterStats& victim, const Inventory*) {
    // The first call counts one step and shows the visual effect. Later calls keep the count and
    // take the whole loss at once: 3 steps of 0.1 take 0.3.
    if (!stats) {
        stats = &victim;
        current_stack = 1;
        if (victim.Owner())
            victim.Owner()->GenerateVFX("VFX/ShieldCorruptRight", "VFX/ShieldCorruptLeft", false);
    }
    victim.DecParameter(ParameterType(), lost_resistance());
}

bool ArmorCorruptEffectData::Stack(const CharacterEffectData& newcomer) {
    if (!stats || !like_this<ArmorCorruptEffectData>(newcomer)) return false;
    // The time starts anew even when the steps are used up, so further hits prolong the loss
    // without deepening it.
    resetTimer();
    if (current_stack < max_stack) {
        ++current_stack;
        // Takes just the new step, since the earlier ones are already off the stats. The step is
        // this effect's own, not the newcomer's, which keeps the sum equal to lost_resistance().
        stats->DecParameter(ParameterType(), armor_corrupt_percent);
    }
    return true;
}

std::string ArmorCorruptEffectData::Description() const {
    const std::string number = EffectLines::Percent(lost_resistance());
    return weapon_type == WeaponType::Axe ? EffectLines::Line("axe_armor_corrupt_effect_line", number)
                                          : number;
}
