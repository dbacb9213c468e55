#pragma once

#include "core/binary_unit.h"
#include "items/inventory/inventory.h"
#include "items/inventory/inventory_gui_settings.h"

/// One bag, in the dungeon or in the town. Placeholder: it is empty.
class ChestInventory : public Inventory {
public:
    explicit ChestInventory(const InventoryGUISettings&) {}

    void Clear() override {}
    /// False when the unit holds no bag.
    bool LoadInventory(BinaryUnit&) { return false; }
};
