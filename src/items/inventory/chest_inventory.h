#pragma once

#include "core/save/binary_unit.h"
#include "items/inventory/inventory.h"
#include "items/inventory/inventory_gui_settings.h"

/// One bag for everything, in the dungeon or in the town.
class ChestInventory : public Inventory {
public:
    explicit ChestInventory(const InventoryGUISettings& settings) {
        bags.push_back(std::make_unique<InventoryBag>(*this, SlotType::Inventory, settings));
    }

    void SaveInventory(BinaryUnit& unit) const {
        bags.front()->Save(unit.CreateChildUnit(BinaryUnitType::InventoryList));
    }
    /// False when the unit holds no bag.
    bool LoadInventory(BinaryUnit& unit) {
        if (unit.NumChildren() == 0 || unit.GetChild(0).Type() != BinaryUnitType::InventoryList) return false;
        bags.front()->Load(unit.GetChild(0));
        return true;
    }
};
