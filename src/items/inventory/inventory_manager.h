#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "items/inventory/human_inventory.h"
#include "items/inventory/inventory_list.h"

/// The named lists that fill chests, dress enemies and equip a new player, from the documents
/// "InventoryLists". When no list has the name, the miss is logged and the answer is empty.
namespace InventoryManager {

void Reset();
/// Adds to what is there. Throws an AssetLoadException.
void Load(const XmlNode& root);

const InventoryList* GetInventory(std::string_view name);

void AddToInventory(Inventory& inventory, std::string_view name, const RangeUlong& levels);
std::vector<CountedItemData> GetItems(std::string_view name, const RangeUlong& levels);
std::unique_ptr<HumanInventory> CreateHumanInventory(std::string_view name,
                                                     const InventoryGUISettings& settings,
                                                     const RangeUlong& levels);

}  // namespace InventoryManager
