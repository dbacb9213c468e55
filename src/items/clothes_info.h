#pragma once

#include "items/dress_item_info.h"
#include "items/equipment_values.h"

/// What can be worn. Placeholder: the data are not read.
class ClothesInfo : public DressItemInfo {
public:
    using DressItemInfo::DressItemInfo;

    ::ItemType ItemType() const override { return ::ItemType::Clothes; }

    std::uint64_t GetArmor(std::uint64_t level) const {
        return clothes_parameters_info.ForLevel(level).GetArmor(level);
    }

    /// `Unknown` for any text that is no kind of armour, "None" included.
    static ::ArmorType GetArmorType(std::string_view text);

private:
    LevelRows<ClothesParametersInfo> clothes_parameters_info;
};
