/*
 * Reads which weapon, armour and item type an effect asks for, and compares that with what a
 * fighter holds or wears. Both inventory checks turn the item in question into a second condition
 * and leave the comparison to IsMetBy.
 */
#include "characters/effects/equipment_condition.h"

#include <string>

#include "core/files/game_log.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"
#include "items/equipment/clothes_info.h"
#include "items/equipment/weapon_info.h"
#include "items/inventory/inventory.h"

namespace {

/// Null when the item is nothing to hold in a hand.
const HandItemInfo* hand_item_of(const ItemData* item) {
    // The cast is valid only because IsHandItem has been asked first.
    return item && item->Info().IsHandItem() ? static_cast<const HandItemInfo*>(&item->Info()) : nullptr;
}

}  // namespace

void EquipmentCondition::Load(const XmlNode& element) {
    using XmlExtensions::GetAttributeString;
    armor = ClothesInfo::GetArmorType(GetAttributeString(element, "armor_type"));
    weapon = WeaponInfo::GetWeaponType(GetAttributeString(element, "weapon"));
    item = ItemInfo::GetItemType(GetAttributeString(element, "item_type"));

    // A weapon type goes with ItemType::Weapon or with no item type. Sword together with Shield is
    // logged, but the condition stays as read.
    if (weapon == WeaponType::Unknown || item == ItemType::Unknown || item == ItemType::Weapon) return;
    GameLog::Warning("ParameterEffectInfoBase::Load " + std::string(engine::EnumText(item)) +
                     " don't have weapon type! weapon_type= " + std::string(engine::EnumText(weapon)) +
                     ". Effect won't work!");
}

bool EquipmentCondition::IsMetByHandOrBody(const Inventory* inventory) const {
    // With no armour asked for either, this holds even without an inventory.
    if (item == ItemType::Unknown && weapon == WeaponType::Unknown)
        return armor == ArmorType::Unknown || (inventory && inventory->GetArmorType() == armor);
    if (!inventory) return false;
    const HandItemInfo* held = hand_item_of(inventory->RightHandItem().get());
    // The left hand counts only when the right holds no hand item; a wrong weapon in the right
    // hand is not made good by the left.
    if (!held) held = hand_item_of(inventory->LeftHandItem().get());
    // The condition's own armour is handed back to it, so armour plays no part in this comparison.
    return held && IsMetBy({held->WeaponType(), armor, held->ItemType()});
}

bool EquipmentCondition::IsMetByGuard(const Inventory* inventory) const {
    const HandItemInfo* const guard = inventory ? hand_item_of(inventory->BlockingWeapon().get()) : nullptr;
    return guard && IsMetBy({guard->WeaponType(), guard->ArmorType(), guard->ItemType()});
}

bool EquipmentCondition::IsMetBy(const EquipmentCondition& other) const {
    // Unknown is a wildcard on this side only: a condition asking just for Sword is met by Sword
    // with Light armour, but one asking for both is not met by Sword alone.
    return (weapon == WeaponType::Unknown || weapon == other.weapon) &&
           (armor == ArmorType::Unknown || armor == other.armor) &&
           (item == ItemType::Unknown || item == other.item);
}
