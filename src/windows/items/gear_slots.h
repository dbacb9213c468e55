#pragma once

#include <vector>

#include "items/inventory/clothes_slots.h"
#include "items/inventory/inventory.h"

/// What a hero can sell or bring to the smith: all that he wears but the amulet, then the gear in his bag.
inline std::vector<SlotIdentifier> GearSlots(const Inventory& inventory) {
    std::vector<SlotIdentifier> filled;
    for (const SlotType bag : {SlotType::Cloth, SlotType::Weapons})
        for (SlotIdentifier slot{bag, 0}; slot.Index < inventory.GetNumSlots(bag); ++slot.Index)
            if (slot != SlotOf(ClothesSlotsIndex::Neck) && inventory.GetNumItems(slot) > 0)
                filled.push_back(slot);
    return filled;
}
