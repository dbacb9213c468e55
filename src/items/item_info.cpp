#include "items/item_info.h"

#include "core/words.h"

ItemType ItemInfo::GetItemType(std::string_view text) {
    return Words::Parse<::ItemType>(text).value_or(::ItemType::Unknown);
}
