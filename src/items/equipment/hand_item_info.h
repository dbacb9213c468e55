#pragma once

#include "items/back_item_settings.h"
#include "items/equipment/dress_item_data.h"
#include "items/equipment/equipment_values.h"

/// Weapons and shields.
class HandItemInfo : public DressItemInfo {
public:
    void Load(const XmlNode& element) override;

    bool IsHandItem() const override { return true; }
    virtual HandPrefabType HandType() const = 0;
    /// `Unknown` for a shield.
    virtual ::WeaponType WeaponType() const { return ::WeaponType::Unknown; }

    const HandItemParametersInfo& GetHandItemParametersInfo(std::uint64_t item_level) const {
        return hand_item_parameters_info.ForLevel(item_level);
    }
    HandItemParameters GetHandItemParameters(std::uint64_t item_level) const {
        return GetHandItemParametersInfo(item_level).HandItemParameters(item_level);
    }

private:
    LevelRows<HandItemParametersInfo> hand_item_parameters_info;
};

class HandItemData : public DressItemData {
public:
    explicit HandItemData(const ::HandItemInfo& item_info) : DressItemData(item_info) {}

    const ::HandItemInfo& HandItemInfo() const { return static_cast<const ::HandItemInfo&>(Info()); }
    /// At its level.
    ::HandItemParameters HandItemParameters() const { return HandItemInfo().GetHandItemParameters(Level()); }
    std::uint64_t Armor() const override { return HandItemParameters().armor; }
    /// `Unknown` for a weapon.
    virtual ::BackItemType BackItemType() const { return ::BackItemType::Unknown; }
};
