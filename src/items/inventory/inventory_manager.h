#pragma once

#include <cstdint>
#include <string_view>

class Inventory;

/// The named lists that fill chests, dress enemies and equip a new player.
/// Placeholder: there are none.
namespace InventoryManager {

/// The list's items for this range of levels. Nothing when no list has this name; the miss is logged.
void AddToInventory(Inventory& inventory, std::string_view name, std::uint64_t level_min,
                    std::uint64_t level_max);

}  // namespace InventoryManager
