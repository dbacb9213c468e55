#include "items/inventory/clothes_slots.h"

#include <iterator>

#include "items/equipment/dress_item_data.h"
#include "items/inventory/inventory.h"

namespace {

/// What each slot is for.
constexpr ClothesSlotType kClothesTypes[] = {
    ClothesSlotType::Hat,   ClothesSlotType::Neck,  ClothesSlotType::Body,   ClothesSlotType::Gloves,
    ClothesSlotType::Ring,  ClothesSlotType::Ring,  ClothesSlotType::Weapon, ClothesSlotType::Shield,
    ClothesSlotType::Pants, ClothesSlotType::Shoes,
};

ClothesSlotType clothes_type_of(const ItemData& item) {
    const auto* const info = dynamic_cast<const DressItemInfo*>(&item.Info());
    return info ? info->ClothesType() : ClothesSlotType::Undefined;
}

}  // namespace

ClothesSlots::ClothesSlots(Inventory& human)
    : InventoryBag(human, SlotType::Cloth,
                   InventoryGUISettings(std::size(kClothesTypes), std::size(kClothesTypes), false)) {}

std::int32_t ClothesSlots::CanAddItems(std::int32_t index, const ItemData& item, std::int32_t count) const {
    return CanPlace(index, &item) && !slots[index].item ? std::min(count, 1) : 0;
}

bool ClothesSlots::CanPlace(std::int32_t index, const ItemData* item) const {
    return 0 <= index && index < Count() && (!item || clothes_type_of(*item) == kClothesTypes[index]);
}

std::optional<std::int32_t> ClothesSlots::FindEmptyOrFirstClothesSlot(const ItemData& item) const {
    std::optional<std::int32_t> first;
    for (std::int32_t i = 0; i < Count(); ++i) {
        if (!CanPlace(i, &item)) continue;
        if (!slots[i].item) return i;
        if (!first) first = i;
    }
    return first;
}

void ClothesSlots::SetShieldPosition(::ShieldPosition position) {
    shield_position = position;
    owner.RunInventoryChangedEvent(Slot(static_cast<std::int32_t>(ClothesSlotsIndex::Shield)).item,
                                   InventoryStatus::ShieldPositionChanged);
}

void ClothesSlots::on_added(const std::shared_ptr<ItemData>& item) {
    if (item->ItemType() == ItemType::Shield) SetShieldPosition(ShieldPosition::InHand);
    on_loaded(item);
}

void ClothesSlots::on_loaded(const std::shared_ptr<ItemData>& item) {
    owner.RunInventoryChangedEvent(item, InventoryStatus::Dressed);
}

void ClothesSlots::on_removed(const std::shared_ptr<ItemData>& item) {
    owner.RunInventoryChangedEvent(item, InventoryStatus::Undressed);
}

void ClothesSlots::Save(BinaryUnit& unit) const {
    InventoryBag::Save(unit);
    unit.Stream().WriteByte(static_cast<std::uint8_t>(shield_position));
}

void ClothesSlots::Load(BinaryUnit& unit) {
    InventoryBag::Load(unit);
    std::uint8_t position = 0;
    unit.Stream().Seek(0);
    unit.Stream().ReadByte(position);
    SetShieldPosition(position == 0 ? ::ShieldPosition::InHand : ::ShieldPosition::OnBack);
}
