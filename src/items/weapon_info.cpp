#include "items/weapon_info.h"

#include "core/number_forms.h"
#include "engine/base/enum_words.h"

WeaponType WeaponInfo::GetWeaponType(std::string_view text) {
    return engine::ParseEnum<::WeaponType>(NumberForms::Trim(text)).value_or(::WeaponType::Unknown);
}
