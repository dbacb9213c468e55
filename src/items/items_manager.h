#pragma once

#include <cstdint>

#include "items/item_info.h"

/// The catalog of all items.
namespace ItemsManager {

/// Null when no item has this id. Placeholder: none has.
const ItemInfo* GetInfo(std::uint16_t id);

}  // namespace ItemsManager
