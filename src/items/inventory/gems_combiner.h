#pragma once

#include <cstdint>
#include <memory>

#include "items/inventory/human_inventory.h"

/// Melts equal gems into one of the next level. The one in the amulet counts with those in the bag, and is
/// used up last.
namespace GemsCombiner {

/// How many there are like the gem in this slot; with a slot of clothes the gem in the amulet is meant.
std::int32_t FindCombinationCount(const HumanInventory& inventory, SlotIdentifier slot);
/// The new gem is in the amulet when the chosen one was, or else in the bag. Null when there are too few.
std::shared_ptr<ItemData> TryCombine(HumanInventory& inventory, SlotIdentifier slot);

}  // namespace GemsCombiner
