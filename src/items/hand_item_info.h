#pragma once

#include "items/dress_item_info.h"
#include "items/equipment_values.h"

/// Weapons and shields. Placeholder: the data are not read.
class HandItemInfo : public DressItemInfo {
public:
    using DressItemInfo::DressItemInfo;

    /// `Unknown` for a shield.
    virtual ::WeaponType WeaponType() const { return ::WeaponType::Unknown; }

    const HandItemParametersInfo& GetHandItemParametersInfo(std::uint64_t level) const {
        return hand_item_parameters_info.ForLevel(level);
    }
    HandItemParameters GetHandItemParameters(std::uint64_t level) const {
        return GetHandItemParametersInfo(level).HandItemParameters(level);
    }

private:
    LevelRows<HandItemParametersInfo> hand_item_parameters_info;
};
