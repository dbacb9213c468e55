/*
 * Looks up the weapon type named by a word from the data.
 */
#include "items/weapon_info.h"

#include "core/words.h"

WeaponType WeaponInfo::GetWeaponType(std::string_view text) {
    return Words::Parse<::WeaponType>(text).value_or(::WeaponType::Unknown);
}
