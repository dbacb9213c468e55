#include "items/equipment/weapon_info.h"

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/texts/localization.h"
#include "core/texts/unicode.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"
#include "items/equipment/item_parameters_manager.h"

namespace {

template <class E>
E parse_word(std::string_view text, E fallback) {
    return Words::Parse<E>(text).value_or(fallback);
}

using Table = ItemParametersManager::ItemParameterType;

/// What a table says of a class of weapons.
template <class E>
float class_value(Table table, E weapon_class, std::string_view key) {
    return ItemParametersManager::GetFloatValue(table, static_cast<std::int32_t>(weapon_class), key);
}

/// The class that the text names. The weapon can't do without one.
template <class E>
E known(E weapon_class, std::string_view what, std::string_view text) {
    if (weapon_class == E::Unknown)
        throw AssetLoadException("Weapon::WeaponParameters::Load unknown " + std::string(what) + " value " +
                                 std::string(text));
    return weapon_class;
}

}  // namespace

void WeaponInfo::Load(const XmlNode& element) {
    using namespace XmlExtensions;
    HandItemInfo::Load(element);
    weapon_type = GetWeaponType(GetAttributeString(element, "weaponType"));
    if (weapon_type == ::WeaponType::Unknown)
        GameLog::Warning("WeaponInfo::Load:: unknow weapon type " + std::string(engine::EnumText(SubType())) +
                         " at " + std::to_string(Id()));

    const XmlNode* const weapon = Find(element, "WeaponInfo");
    if (!weapon)
        throw AssetLoadException("WeaponInfo::Load: can't find WeaponInfo tag in info: " +
                                 std::to_string(Id()));
    for (const XmlNode& child : weapon->children) load_parameter(child.name, GetValueString(child));
}

void WeaponInfo::load_parameter(std::string_view name, std::string_view text) {
    if (name == "Hand") {
        hand_prefab_type = GetHandPrefabType(text);
    } else if (name == "DamageType") {
        damage_type = GetWeaponDamageType(text);
    } else if (name == "Speed") {
        const auto speed = known(GetWeaponSpeed(text), "speed", text);
        speed_base = class_value(Table::WeaponSpeed, speed, "base");
        speed_tired = class_value(Table::WeaponSpeed, speed, "tired");
        speed_power_base = class_value(Table::WeaponSpeed, speed, "power_base");
        speed_power_tired = class_value(Table::WeaponSpeed, speed, "power_tired");
    } else if (name == "StaminaWaste") {
        const auto waste = known(GetStaminaWaste(text), "speed waste", text);
        stamina_waste_first = class_value(Table::StaminaWaste, waste, "first");
        stamina_waste_power = class_value(Table::StaminaWaste, waste, "power");
    } else if (name == "Range") {
        range = class_value(Table::WeaponRange, known(GetWeaponRange(text), "range", text), "range");
    }
}

WeaponType WeaponInfo::GetWeaponType(std::string_view text) {
    return parse_word(text, ::WeaponType::Unknown);
}
HandPrefabType WeaponInfo::GetHandPrefabType(std::string_view text) {
    return parse_word(text, HandPrefabType::RightHand);
}
WeaponInfo::WeaponSpeed WeaponInfo::GetWeaponSpeed(std::string_view text) {
    return parse_word(text, WeaponSpeed::Unknown);
}
WeaponInfo::WeaponStaminaWaste WeaponInfo::GetStaminaWaste(std::string_view text) {
    return parse_word(text, WeaponStaminaWaste::Unknown);
}
WeaponInfo::WeaponRange WeaponInfo::GetWeaponRange(std::string_view text) {
    return parse_word(text, WeaponRange::Unknown);
}
WeaponInfo::WeaponDamageType WeaponInfo::GetWeaponDamageType(std::string_view text) {
    return parse_word(text, WeaponDamageType::Slashing);
}

std::string WeaponInfo::GetHandTypeString(HandPrefabType type) {
    return Localization::Translated(type == HandPrefabType::TwoHanded ? "weapon_type_two_handed"
                                                                      : "weapon_type_one_handed");
}

std::string WeaponInfo::GetWeaponDamageTypeString(WeaponDamageType type) {
    switch (type) {
        case WeaponDamageType::Crushing:
            return Localization::Translated("damage_type_crushing");
        case WeaponDamageType::Slashing:
            return Localization::Translated("damage_type_slashing");
        case WeaponDamageType::Piersing:
            return Localization::Translated("damage_type_piercing");
    }
    return {};
}

std::string WeaponInfo::GetWeaponTypeString(::WeaponType type) {
    if (type == ::WeaponType::Unknown) return {};
    return Localization::Translated("item_type." + Unicode::ToLower(engine::EnumText(type)));
}

std::shared_ptr<ItemData> WeaponInfo::new_data() const {
    return std::make_shared<WeaponData>(*this);
}
