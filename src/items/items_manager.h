#pragma once

#include <cstdint>

#include "items/item_info.h"
#include "items/item_query.h"
#include "items/item_type.h"

/// The catalog of all items. All answers are null when no item fits.
/// Placeholder: the catalog is empty.
namespace ItemsManager {

const ItemInfo* GetInfo(std::uint16_t id);
/// One of all that match.
const ItemInfo* GetRandomInfo(const ItemQuery& query);
/// The first of its type, for this level if there is one; level 0 stands for any.
const ItemInfo* GetFirstInfo(ItemType type, ItemSubType sub_type, std::uint64_t level);

}  // namespace ItemsManager
