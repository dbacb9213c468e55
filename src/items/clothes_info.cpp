#include "items/clothes_info.h"

#include "core/words.h"

ArmorType ClothesInfo::GetArmorType(std::string_view text) {
    const auto type = Words::Parse<::ArmorType>(text).value_or(::ArmorType::Unknown);
    return type == ::ArmorType::None ? ::ArmorType::Unknown : type;
}
