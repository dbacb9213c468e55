/*
 * Keeps the loaded inventory lists by name and passes requests on to them. Each lookup goes
 * through find, which logs a miss, so the public functions only have to choose their empty answer.
 * Load must have run before a name can be found, and Reset forgets all lists.
 */
#include "items/inventory/inventory_manager.h"

#include <string>

#include "core/assets/named_lists.h"
#include "core/files/game_log.h"

namespace InventoryManager {
namespace {

OrderedMap<std::string, InventoryList> lists;

// `operation` only serves the log, to show which request failed. The pointer leads into `lists`,
// so it must not be kept beyond Reset.
const InventoryList* find(std::string_view name, std::string_view operation) {
    if (const InventoryList* list = lists.Find(name)) return list;
    GameLog::Error("InventoryManager::" + std::string(operation) +
                   " Can't find inventory with name = " + std::string(name));
    return nullptr;
}

}  // namespace

void Reset() {
    lists.Clear();
}

void Load(const XmlNode& root) {
    LoadNamedLists(root, {"InventoryLists", "InventoryList", "InventoryManager::Load", "inventory"}, lists);
}

const InventoryList* GetInventory(std::string_view name) {
    return find(name, "GetInventory");
}

void AddToInventory(Inventory& inventory, std::string_view name, const RangeUlong& levels) {
    if (const InventoryList* const list = find(name, "AddToInventory"))
        list->AddToInventory(inventory, levels);
}

std::vector<CountedItemData> GetItems(std::string_view name, const RangeUlong& levels) {
    const InventoryList* const list = find(name, "GetItems");
    return list ? list->GetItems(levels) : std::vector<CountedItemData>{};
}

// An unknown name gives null, which the caller must check for; a known list that yields nothing
// still gives an inventory.
std::unique_ptr<HumanInventory> CreateHumanInventory(std::string_view name,
                                                     const InventoryGUISettings& settings,
                                                     const RangeUlong& levels) {
    const InventoryList* const list = find(name, "CreateInventory");
    if (!list) return nullptr;
    auto inventory = std::make_unique<HumanInventory>(settings);
    list->AddToInventory(*inventory, levels);
    return inventory;
}

}  // namespace InventoryManager
