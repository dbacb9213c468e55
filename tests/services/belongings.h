/*
 * Adds up what the hero owns into one map from name to amount, so that two moments can be compared
 * as values. The purse is entered first, and then each filled slot of each bag is added to it.
 */
#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "characters/game_player.h"

/// How much the hero has of each thing. Items are named by id, level and quality.
struct Belongings : std::map<std::string, std::uint64_t> {
    static Belongings OfHero() {
        const HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
        Belongings all;
        all["gold"] = inventory.Gold();
        all["diamonds"] = inventory.Diamonds();
        // The slot types serve as numbers from 0 up to Count. Empty slots are left out because Add
        // reads the item without asking whether there is one.
        for (int bag = 0; bag < static_cast<int>(SlotType::Count); ++bag)
            for (SlotIdentifier slot{static_cast<SlotType>(bag), 0};
                 slot.Index < inventory.GetNumSlots(slot.Type); ++slot.Index)
                if (inventory.GetItem(slot)) all.Add({inventory.GetItem(slot), inventory.GetNumItems(slot)});
        return all;
    }

    // Stacks with the same name are summed: 3 and 4 of one item give 7, wherever they lie.
    // Diamonds lying in a slot join those of the purse.
    void Add(const CountedItemData& stack) {
        const ItemData& item = *stack.Item;
        const std::string name = item.ItemType() == ItemType::Diamond
                                     ? "diamonds"
                                     : std::to_string(item.Info().Id()) + " level " +
                                           std::to_string(item.Level()) + " quality " +
                                           std::to_string(static_cast<int>(item.ItemQuality()));
        (*this)[name] += static_cast<std::uint64_t>(stack.Count);
    }
};
