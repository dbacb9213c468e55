#pragma once

#include "items/hand_item_info.h"

/// Placeholder: the data are not read.
class WeaponInfo : public HandItemInfo {
public:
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

    using HandItemInfo::HandItemInfo;

    ::ItemType ItemType() const override { return ::ItemType::Weapon; }
    ::WeaponType WeaponType() const override { return weapon_type; }

    /// `Unknown` for any text that is no type's word.
    static ::WeaponType GetWeaponType(std::string_view text);

private:
    ::WeaponType weapon_type = ::WeaponType::Unknown;
};
