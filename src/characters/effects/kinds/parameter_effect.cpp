/*
 * Changes a parameter or a stat by an amount that grows with the level. An info gets its type from
 * the constructor and its numbers from Load or, for built-in rules, from the constructor as well;
 * CreateData then fixes the amount for one level in a data object. When applied, that object tests
 * its equipment condition if its kind uses one, and passes the amount to ChangeParameter or, for
 * stats, to AddStatEffect. Load must therefore come before CreateData, since data made earlier
 * keep the old numbers.
 */
#include "characters/effects/kinds/parameter_effect.h"

#include <cmath>

#include "characters/stats/character_stats.h"
#include "core/math/amounts.h"
#include "core/texts/xml_extensions.h"
#include "rules/balance/effects_power_coeffs_manager.h"

// A Percent value of -0.25 on a whole parameter with a base of 200 gives 0.25 * 200 = 50, which is
// then taken away.
void ChangeParameter(CharacterStats& stats, CharacterParameterType type,
                     CharacterEffectInfo::CalculationType calculation, float value) {
    const bool is_percent = calculation == CharacterEffectInfo::CalculationType::Percent;
    // The direction comes from the sign of `value`, so `amount` must have none. Zero goes the way
    // of a loss, with an amount of 0.
    const auto change = [&](auto amount) {
        if (value > 0)
            stats.IncParameter(type, amount);
        else
            stats.DecParameter(type, amount);
    };
    float amount = std::abs(value);
    switch (stats.GetParameterValueType(type)) {
        case CharacterParameterValueType::Float:
            if (is_percent) amount *= stats.GetFloatParameterBase(type);
            change(amount);
            break;
        case CharacterParameterValueType::Ulong:
            if (is_percent) amount *= static_cast<float>(stats.GetUlongParameterBase(type));
            change(Amounts::Whole(amount));
            break;
        // A flag has no amount to add to.
        case CharacterParameterValueType::Bool:
            break;
    }
}

ParameterEffectInfoBase::ParameterEffectInfoBase(EffectSource source, ::EffectType type,
                                                 CalculationType calculation, EffectMagicType magic)
    : CharacterEffectInfo(source, type), magic_type(magic), calculation_type(calculation) {}

ParameterEffectInfoBase::ParameterEffectInfoBase(EffectSource source, ::EffectType type, GUIBuffType gui,
                                                 EffectKind effect_kind, CalculationType calculation,
                                                 float amount)
    : CharacterEffectInfo(source, type),
      gui_type(gui),
      kind(effect_kind),
      value(amount),
      calculation_type(calculation) {}

void ParameterEffectInfoBase::Load(const XmlNode& element) {
    using namespace XmlExtensions;
    CharacterEffectInfo::Load(element);
    // The present value is the fallback, so a missing attribute keeps it; gui_type below is
    // replaced at each load.
    value = GetAttributeFloat(element, "value", value);
    value_add = GetAttributeFloat(element, "value_add", value_add);
    condition.Load(element);
    gui_type = GetGUIBuffType(GetAttributeString(element, "gui_type"));
}

float ParameterEffectInfoBase::Power() const {
    return (value + value_add) * EffectsPowerCoeffsManager::GetCoeff(EffectType());
}

// Level 1 gets the bare value, each further level one step more: 5 with a step of 2 makes 5 + 2 *
// (3 - 1) = 9 at level 3.
ParameterEffectDataBase::ParameterEffectDataBase(const ParameterEffectInfoBase& info, std::int64_t level,
                                                 EffectMagicType magic)
    : CharacterEffectData(info, magic),
      value(info.Value() + info.ValueAdd() * (static_cast<float>(level) - 1)),
      info_value(info.ValueAdd()),
      calculation_type(info.CalcType()),
      condition(info.Condition()) {}

ParameterEffectInfo::ParameterEffectInfo(EffectSource source, ::EffectType type,
                                         CharacterParameterType parameter, CalculationType calculation,
                                         EffectMagicType magic)
    : ParameterEffectInfoBase(source, type, calculation, magic), parameter_type(parameter) {}

ParameterEffectInfo::ParameterEffectInfo(EffectSource source, ::EffectType type,
                                         CharacterParameterType parameter, GUIBuffType gui,
                                         EffectKind effect_kind, CalculationType calculation, float amount)
    : ParameterEffectInfoBase(source, type, gui, effect_kind, calculation, amount),
      parameter_type(parameter) {}

std::shared_ptr<CharacterEffectData> ParameterEffectInfo::CreateData(std::int64_t level,
                                                                     EffectMagicType magic,
                                                                     CharacterGroup) const {
    return std::make_shared<ParameterEffectData>(*this, level, magic);
}

void ParameterEffectData::ApplyEffect(CharacterStats& stats, const Inventory* inventory) {
    // Checked at each application, as the equipment may have changed since the last one.
    if (condition.IsMetByHandOrBody(inventory))
        ChangeParameter(stats, ParameterType(), calculation_type, value);
}

// Adds nothing up: true only says that the newcomer equals this effect. Amounts are compared
// exactly, which works for equal data at equal level, as both come from the same formula. The step
// isn't compared.
bool ParameterEffectData::Stack(const CharacterEffectData& newcomer) {
    const auto* other = dynamic_cast<const ParameterEffectData*>(&newcomer);
    return other && other->ParameterType() == ParameterType() && other->EffectSource() == EffectSource() &&
           other->Kind() == Kind() && other->calculation_type == calculation_type &&
           other->condition == condition && other->value == value;
}

std::shared_ptr<CharacterEffectData> BlockingWeaponParameterEffectInfo::CreateData(std::int64_t level,
                                                                                   EffectMagicType magic,
                                                                                   CharacterGroup) const {
    return std::make_shared<BlockingWeaponParameterEffectData>(*this, level, magic);
}

void BlockingWeaponParameterEffectData::ApplyEffect(CharacterStats& stats, const Inventory* inventory) {
    // The guard is asked here, not the hand or body as in ParameterEffectData.
    if (condition.IsMetByGuard(inventory)) ChangeParameter(stats, ParameterType(), calculation_type, value);
}

// The Simple given here isn't seen through MagicType(), which this class overrides.
StatEffectInfo::StatEffectInfo(EffectSource source, ::EffectType type, PlayerStatType stat,
                               CalculationType calculation)
    : ParameterEffectInfoBase(source, type, calculation, EffectMagicType::Simple), stat_type(stat) {}

std::shared_ptr<CharacterEffectData> StatEffectInfo::CreateData(std::int64_t level, EffectMagicType magic,
                                                                CharacterGroup) const {
    return std::make_shared<StatEffectData>(*this, level, magic);
}

void StatEffectData::ApplyEffect(CharacterStats& stats, const Inventory*) {
    // The factor is 1 for a flat amount: 3 stays 3, while a Percent value of 0.5 on a base of 20
    // gives 10.
    const float base =
        calculation_type == CalculationType::Percent ? static_cast<float>(stats.GetStatBase(StatType())) : 1;
    stats.AddStatEffect(StatType(), Amounts::Whole(value * base));
}
