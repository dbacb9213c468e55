/*
 * Turns effect descriptions, read from XML or built in code, into changes of a character's
 * parameters and stats. An info object holds the raw numbers and the equipment conditions;
 * CreateData fixes them for one level in a data object, and its ApplyEffect makes the change.
 * Parameter effects check the gear at that moment, so the same effect may act in one pass and not
 * in the next. Changes are added to what the stats hold and nothing here takes them back, so the
 * stats must be reset before the effects are applied again.
 */
#include "characters/effects/parameter_effect.h"

#include <cmath>

#include "characters/character_stats.h"
#include "core/files/game_log.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"
#include "engine/base/numbers.h"
#include "items/equipment/clothes_info.h"
#include "items/equipment/hand_item_info.h"
#include "items/equipment/weapon_info.h"
#include "items/inventory/inventory.h"
#include "rules/balance/effects_power_coeffs_manager.h"

namespace {

// An amount that ToInteger can't convert counts as 0, so it changes nothing instead of becoming a
// stray huge number.
std::uint64_t whole(float value) {
    return engine::ToInteger<std::uint64_t>(value).value_or(0);
}

/// Null when the item is nothing to hold in a hand.
const HandItemInfo* hand_item_of(const std::shared_ptr<ItemData>& item) {
    // The pointer is borrowed from the item and owns nothing, so use it at once and don't store
    // it.
    return item ? dynamic_cast<const HandItemInfo*>(&item->Info()) : nullptr;
}

// Right means fitting here, not the right-hand side: left-hand items and blocking weapons are
// tested too. Unknown stands for no demand, so a pair of Unknowns accepts any hand item.
bool is_right_hand_item(const HandItemInfo& item, ItemType item_type, WeaponType weapon_type) {
    return (item_type == ItemType::Unknown || item.ItemType() == item_type) &&
           (weapon_type == WeaponType::Unknown || item.WeaponType() == weapon_type);
}

}  // namespace

// The sign of the value chooses between raising and lowering, and the amount itself is passed
// without a sign, as whole-number parameters need. Percent takes its share from the base, so
// several effects don't multiply each other: with a base of 200, two effects of 0.5 add 100 each
// and give 400, not 450.
void ChangeParameter(CharacterStats& stats, CharacterParameterType type,
                     CharacterEffectInfo::CalculationType calculation, float value) {
    const bool is_percent = calculation == CharacterEffectInfo::CalculationType::Percent;
    // Generic, because the amount is a float for one kind of parameter and a whole number for the
    // other.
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
            change(whole(amount));
            break;
        // A yes-or-no parameter has no amount to raise or lower, so such an effect passes without
        // a change.
        case CharacterParameterValueType::Bool:
            break;
    }
}

// Sets no value of its own; Load can fill it in afterwards.
ParameterEffectInfoBase::ParameterEffectInfoBase(EffectSource source, ::EffectType type,
                                                 CalculationType calculation, EffectMagicType magic)
    : CharacterEffectInfo(source, type), magic_type(magic), calculation_type(calculation) {}

// Takes the amount, icon and kind ready-made, so the effect needs no XML. Fractures and the hero's
// weight burdens are built this way.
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
    // The current numbers serve as the fallback, so a value set earlier survives a missing
    // attribute. The types below have no such fallback and are replaced on each load.
    value = GetAttributeFloat(element, "value", value);
    value_add = GetAttributeFloat(element, "value_add", value_add);
    armor_type = ClothesInfo::GetArmorType(GetAttributeString(element, "armor_type"));
    weapon_type = WeaponInfo::GetWeaponType(GetAttributeString(element, "weapon"));
    item_type = ItemInfo::GetItemType(GetAttributeString(element, "item_type"));
    gui_type = GetGUIBuffType(GetAttributeString(element, "gui_type"));

    // A weapon type goes with the item type Weapon or with none. A sword asked for together with a
    // shield, for example, is reported but still loaded; both demands are later put to the same
    // item.
    if (weapon_type == ::WeaponType::Unknown || item_type == ::ItemType::Unknown ||
        item_type == ::ItemType::Weapon)
        return;
    GameLog::Warning("ParameterEffectInfoBase::Load " + std::string(engine::EnumText(item_type)) +
                     " don't have weapon type! weapon_type= " + std::string(engine::EnumText(weapon_type)) +
                     ". Effect won't work!");
}

float ParameterEffectInfoBase::Power() const {
    // Counts one step of growth on top of the starting value, whatever level the effect will have:
    // 0.5 with a growth of 0.25 gives 0.75 before the coefficient.
    return (value + value_add) * EffectsPowerCoeffsManager::GetCoeff(EffectType());
}

// Level 1 gives the plain value and each further level one more step: 0.5 with a growth of 0.25 is
// 1.0 at level 3. Level 0 takes one step off, which makes no difference when there is no growth.
// Despite its name, info_value keeps the growth, not the starting value.
ParameterEffectDataBase::ParameterEffectDataBase(const ParameterEffectInfoBase& info, std::int64_t level,
                                                 EffectMagicType magic)
    : CharacterEffectData(info, magic),
      value(info.Value() + info.ValueAdd() * (static_cast<float>(level) - 1)),
      info_value(info.ValueAdd()),
      calculation_type(info.CalcType()),
      armor_type(info.ArmorType()),
      weapon_type(info.WeaponType()),
      item_type(info.ItemType()) {}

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
    // The gear is checked on each pass and not when the effect is added, so after a change of
    // equipment it is enough to apply the effects again.
    if (!is_equipment_right(inventory)) return;
    parameter_value_type = stats.GetParameterValueType(ParameterType());
    ChangeParameter(stats, ParameterType(), calculation_type, value);
}

/// What the hand must hold goes before what must be worn, which is then not looked at.
bool ParameterEffectData::is_equipment_right(const Inventory* inventory) const {
    if (item_type != ::ItemType::Unknown || weapon_type != ::WeaponType::Unknown) {
        if (!inventory) return false;
        // The left hand is asked only when the right one holds no hand item. Both demands are then
        // put to that single item.
        const HandItemInfo* hand_item = hand_item_of(inventory->RightHandItem());
        if (!hand_item) hand_item = hand_item_of(inventory->LeftHandItem());
        return hand_item && is_right_hand_item(*hand_item, item_type, weapon_type);
    }
    // An effect without any demand passes even for a character that has no inventory.
    return armor_type == ::ArmorType::Unknown || (inventory && inventory->GetArmorType() == armor_type);
}

// Nothing is changed here; the answer only tells whether the newcomer is an exact twin. The value
// counts as well, so the same effect at another level, with another value, is no twin.
bool ParameterEffectData::Stack(const CharacterEffectData& newcomer) {
    const auto* other = dynamic_cast<const ParameterEffectData*>(&newcomer);
    return other && other->ParameterType() == ParameterType() && other->EffectSource() == EffectSource() &&
           other->Kind() == Kind() && other->calculation_type == calculation_type &&
           other->armor_type == armor_type && other->weapon_type == weapon_type &&
           other->item_type == item_type && other->value == value;
}

std::shared_ptr<CharacterEffectData> BlockingWeaponParameterEffectInfo::CreateData(std::int64_t level,
                                                                                   EffectMagicType magic,
                                                                                   CharacterGroup) const {
    return std::make_shared<BlockingWeaponParameterEffectData>(*this, level, magic);
}

// Judges the item that he blocks with, and the armor type is that item's own, not that of the
// clothes. All the demands must hold together, and without a blocking item nothing happens, even
// if the effect demands nothing.
void BlockingWeaponParameterEffectData::ApplyEffect(CharacterStats& stats, const Inventory* inventory) {
    const HandItemInfo* const item = inventory ? hand_item_of(inventory->BlockingWeapon()) : nullptr;
    if (!item || !is_right_hand_item(*item, item_type, weapon_type)) return;
    if (armor_type != ::ArmorType::Unknown && item->ArmorType() != armor_type) return;
    ChangeParameter(stats, ParameterType(), calculation_type, value);
}

StatEffectInfo::StatEffectInfo(EffectSource source, ::EffectType type, PlayerStatType stat,
                               CalculationType calculation)
    : ParameterEffectInfoBase(source, type, calculation, EffectMagicType::Simple), stat_type(stat) {}

std::shared_ptr<CharacterEffectData> StatEffectInfo::CreateData(std::int64_t level, EffectMagicType magic,
                                                                CharacterGroup) const {
    return std::make_shared<StatEffectData>(*this, level, magic);
}

void StatEffectData::ApplyEffect(CharacterStats& stats, const Inventory*) {
    // A percent is taken from the base stat: 0.5 of a base of 20 adds 10. An absolute value is
    // multiplied by 1 and so stays as it is.
    const float base =
        calculation_type == CalculationType::Percent ? static_cast<float>(stats.GetStatBase(StatType())) : 1;
    stats.AddStatEffect(StatType(), whole(value * base));
}
