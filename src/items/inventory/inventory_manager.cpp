#include "items/inventory/inventory_manager.h"

#include <map>
#include <string>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"

namespace InventoryManager {
namespace {

std::map<std::string, InventoryList, std::less<>> lists;

const InventoryList* find(std::string_view name, std::string_view operation) {
    const auto found = lists.find(name);
    if (found != lists.end()) return &found->second;
    GameLog::Error("InventoryManager::" + std::string(operation) +
                   " Can't find inventory with name = " + std::string(name));
    return nullptr;
}

}  // namespace

void Reset() {
    lists.clear();
}

void Load(const XmlNode& root) {
    if (root.name != "InventoryLists")
        throw AssetLoadException("InventoryManager::Load: wrong xml tag: " + root.name);
    for (const XmlNode& child : root.children) {
        if (child.name != "InventoryList") continue;
        InventoryList list;
        try {
            list.Load(child);
        } catch (AssetLoadException& error) {
            error.AddMessage("InventoryManager::Load: can't load inventory");
            throw;
        }
        const std::string name = list.Name();
        if (!lists.emplace(name, std::move(list)).second)
            throw AssetLoadException("InventoryManager::Load: dublicate inventory name = " + name);
    }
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
