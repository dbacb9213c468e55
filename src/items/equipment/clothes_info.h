#pragma once

#include <string>
#include <vector>

#include "items/equipment/dress_item_data.h"
#include "items/equipment/equipment_values.h"

/// What is worn, jewellery included.
class ClothesInfo : public DressItemInfo {
public:
    static constexpr ::ItemType kType = ::ItemType::Clothes;

    void Load(const XmlNode& element) override;

    ClothesSlotType ClothesType() const override { return cloth_type; }
    ::ArmorType ArmorType() const override { return armor_type; }
    std::uint64_t GetArmor(std::uint64_t item_level) const {
        return clothes_parameters_info.ForLevel(item_level).GetArmor(item_level);
    }
    /// Rings have none that anybody would see.
    bool HasLevel() const override { return cloth_type != ClothesSlotType::Ring; }

    bool IsSkinned() const override { return is_skinned; }
    const std::string& AdditionalPrefab() const override { return additional_prefab; }
    ::BootsType BootsType() const override { return boots_type; }
    std::span<const BodyPartType> HideBodyParts() const override { return hide_body_parts; }

    /// `Unknown` for any text that is no kind of armour, "None" included.
    static ::ArmorType GetArmorType(std::string_view text);
    /// In the player's language.
    static std::string GetArmorTypeString(::ArmorType type);

private:
    std::shared_ptr<ItemData> new_data() const override;
    void load_hidden_parts(std::string_view parts);

    ClothesSlotType cloth_type = ClothesSlotType::Undefined;
    std::string additional_prefab;
    ::BootsType boots_type = ::BootsType::Unknown;
    bool is_skinned = true;
    ::ArmorType armor_type = ::ArmorType::Unknown;
    std::vector<BodyPartType> hide_body_parts;
    LevelRows<ClothesParametersInfo> clothes_parameters_info;
};

class ClothesData : public DressItemData {
public:
    explicit ClothesData(const ::ClothesInfo& item_info) : DressItemData(item_info) {}

    const ::ClothesInfo& ClothesInfo() const { return static_cast<const ::ClothesInfo&>(Info()); }
    std::uint64_t Armor() const override { return ClothesInfo().GetArmor(Level()); }

    /// Not that of a ring.
    bool LevelCanBeIncreased() const override;
};
