#include "items/clothes_info.h"

#include "core/number_forms.h"
#include "engine/base/enum_words.h"

ArmorType ClothesInfo::GetArmorType(std::string_view text) {
    const auto type = engine::ParseEnum<::ArmorType>(NumberForms::Trim(text));
    return type && *type != ::ArmorType::None ? *type : ::ArmorType::Unknown;
}
