#include "items/inventory/inventory_manager.h"

#include <string>

#include "core/game_log.h"

namespace InventoryManager {

void AddToInventory(Inventory&, std::string_view name, std::uint64_t, std::uint64_t) {
    GameLog::Error("InventoryManager::AddToInventory Can't find inventory with name = " + std::string(name));
}

}  // namespace InventoryManager
