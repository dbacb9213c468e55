#pragma once

#include "items/back_item_settings.h"
#include "items/equipment/hand_item_info.h"

/// What the left hand blocks with; it can also hang on the back.
class ShieldInfo : public HandItemInfo {
public:
    static constexpr ::ItemType kType = ::ItemType::Shield;

    void Load(const XmlNode& element) override;

    ClothesSlotType ClothesType() const override { return ClothesSlotType::Shield; }
    HandPrefabType HandType() const override { return HandPrefabType::LeftHand; }
    ::ArmorType ArmorType() const override { return armor_type; }
    ::BackItemType BackItemType() const { return back_item_type; }

private:
    std::shared_ptr<ItemData> new_data() const override;

    ::ArmorType armor_type = ::ArmorType::Light;
    ::BackItemType back_item_type = ::BackItemType::Unknown;
};

class ShieldData : public HandItemData {
public:
    explicit ShieldData(const ::ShieldInfo& item_info) : HandItemData(item_info) {}

    ::BackItemType BackItemType() const override {
        return static_cast<const ShieldInfo&>(Info()).BackItemType();
    }
};
