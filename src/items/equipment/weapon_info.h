#pragma once

#include "items/equipment/hand_item_info.h"

class WeaponInfo : public HandItemInfo {
public:
    static constexpr ::ItemType kType = ::ItemType::Weapon;

    // The first ones of each number the rows of its table in `ItemParametersManager`.
    enum class WeaponSpeed : std::int32_t { VeryLow, Low, Average, AboveAverage, High, VeryHigh, Unknown };
    enum class WeaponStaminaWaste : std::int32_t { VeryLow, Low, Average, High, VeryHigh, Unknown };
    enum class WeaponRange : std::int32_t {
        VeryShort,
        Short,
        Average,
        Long,
        TwoHandedShort,
        TwoHandedLong,
        Unknown
    };
    enum class WeaponDamageType : std::int32_t { Crushing, Slashing, Piersing };

    void Load(const XmlNode& element) override;

    ClothesSlotType ClothesType() const override { return ClothesSlotType::Weapon; }
    HandPrefabType HandType() const override { return hand_prefab_type; }
    ::WeaponType WeaponType() const override { return weapon_type; }
    WeaponDamageType DamageType() const { return damage_type; }

    // Of the attack animations, 1 for as they are drawn: combo hits and power attacks, fresh and tired.
    float SpeedBase() const { return speed_base; }
    float SpeedTired() const { return speed_tired; }
    float SpeedPowerBase() const { return speed_power_base; }
    float SpeedPowerTired() const { return speed_power_tired; }
    // Of the first hit and of a power attack.
    float StaminaWasteFirst() const { return stamina_waste_first; }
    float StaminaWastePower() const { return stamina_waste_power; }
    /// Metres that it adds to the reach of an attack.
    float Range() const { return range; }

    // Words of the data.
    static ::WeaponType GetWeaponType(std::string_view text);
    static HandPrefabType GetHandPrefabType(std::string_view text);
    static WeaponSpeed GetWeaponSpeed(std::string_view text);
    static WeaponStaminaWaste GetStaminaWaste(std::string_view text);
    static WeaponRange GetWeaponRange(std::string_view text);
    static WeaponDamageType GetWeaponDamageType(std::string_view text);
    // In the player's language.
    static std::string GetHandTypeString(HandPrefabType type);
    static std::string GetWeaponDamageTypeString(WeaponDamageType type);
    static std::string GetWeaponTypeString(::WeaponType type);

private:
    std::shared_ptr<ItemData> new_data() const override;
    void load_parameter(std::string_view name, std::string_view text);

    ::WeaponType weapon_type = ::WeaponType::Unknown;
    HandPrefabType hand_prefab_type = HandPrefabType::RightHand;
    WeaponDamageType damage_type = WeaponDamageType::Slashing;
    float speed_base = 0, speed_tired = 0, speed_power_base = 0, speed_power_tired = 0;
    float stamina_waste_first = 0, stamina_waste_power = 0;
    float range = 1;
};

class WeaponData : public HandItemData {
public:
    explicit WeaponData(const ::WeaponInfo& item_info) : HandItemData(item_info) {}

    const ::WeaponInfo& WeaponInfo() const { return static_cast<const ::WeaponInfo&>(Info()); }
};
