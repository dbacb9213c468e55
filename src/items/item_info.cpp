#include "items/item_info.h"

#include "core/number_forms.h"
#include "engine/base/enum_words.h"

ItemType ItemInfo::GetItemType(std::string_view text) {
    return engine::ParseEnum<::ItemType>(NumberForms::Trim(text)).value_or(::ItemType::Unknown);
}
