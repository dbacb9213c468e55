#include "windows/items/item_values.h"

#include "core/texts/localization.h"
#include "items/equipment/clothes_info.h"
#include "items/equipment/hand_item_info.h"

std::string LevelText(std::uint64_t level) {
    return Localization::Translated("level") + ": " + std::to_string(level);
}

std::string MainValueText(const DressItemInfo& info, std::uint64_t level) {
    if (info.ClothesType() == ClothesSlotType::Neck || info.ClothesType() == ClothesSlotType::Ring) return "";
    if (const auto* clothes = dynamic_cast<const ClothesInfo*>(&info))
        return std::to_string(clothes->GetArmor(level));
    const HandItemParameters values = dynamic_cast<const HandItemInfo&>(info).GetHandItemParameters(level);
    if (info.ItemType() == ItemType::Shield) return std::to_string(values.block);
    return std::to_string(values.damage.Min) + "-" + std::to_string(values.damage.Max);
}
