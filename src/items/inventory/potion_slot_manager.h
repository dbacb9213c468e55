#pragma once

#include <cstdint>

#include "core/save/binary_unit.h"
#include "events/event.h"
#include "items/item_info.h"

/// So many of a kind of item. Without a kind there is nothing.
struct CountedItemInfo {
    const ItemInfo* Item = nullptr;
    std::int32_t Count = 0;
};

/// The four potions at hand in a fight. Slot 0 has healing potions; for each other slot the player chooses
/// among the stacks in his bag, or leaves it empty. The choice outlasts the potions.
namespace PotionSlotManager {

constexpr int MaxSaveSlots = 4;

void Reset();
/// Begins anew. From now on the slots follow the player's bag.
void Init();

CountedItemInfo GetCurrentPotion(int slot);
/// What the slot's button drinks. When the chosen healing potion is used up, it is the next kind there is.
CountedItemInfo GetDrinkPotion(int slot);
/// The choice, also when there is none left.
const ItemInfo* GetSavedPotion(int slot);

// No two slots show the same stack.
void GoToNextPotion(int slot);
void GoToPreviousPotion(int slot);
/// How many there are to step through, the empty choice included.
int GetNumPossibleSlotPotions(int slot);

/// Another number or kind of potions.
GameEvent::Event<>& EventChanged();
/// Another choice.
GameEvent::Event<>& EventSavedChanged();

/// Whether there is a choice that isn't saved.
bool IsDirty();
void Save(BinaryUnit& unit);
bool Load(BinaryUnit& unit);
void SetDefaultValues();

}  // namespace PotionSlotManager
