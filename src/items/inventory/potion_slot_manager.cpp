/*
 * Keeps the player's choice of potions for four slots and matches it with what is in the bag. The
 * choice is stored as item ids, while the shown potion is an index into one of two lists that are
 * rebuilt whenever the bag's potions change. So update has to count first and then derive the
 * indices from the ids again. Stepping changes index and id together and marks the choice as
 * unsaved. Until the first update after Init both lists are empty, so slots show nothing and
 * stepping does nothing.
 */
#include "items/inventory/potion_slot_manager.h"

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

#include "characters/game_player.h"
#include "core/save/saved_values.h"
#include "items/items_manager.h"
#include "rules/game_state.h"

namespace PotionSlotManager {
namespace {

constexpr int kNone = -1;

struct State {
    std::array<std::uint16_t, MaxSaveSlots> saved_potion_ids{};  // 0 for none
    bool is_dirty = false;

    std::vector<CountedItemInfo> hp_potions;              // all kinds, in the order of the data
    std::vector<CountedItemInfo> other_potions;           // one for each stack, and an empty one at the end
    std::array<int, MaxSaveSlots> current_slot_potion{};  // index in its list

    GameEvent::EventInvoker<> event_changed, event_saved_changed;
    GameEvent::EventConnections connections;
};
// Reset builds a new State in place, events included. Listeners that were connected before are
// gone, so they have to connect after Init.
std::optional<State> state{std::in_place};

bool is_slot(int slot) {
    return 0 <= slot && slot < MaxSaveSlots;
}

const std::vector<CountedItemInfo>& potions_of(int slot) {
    return slot == 0 ? state->hp_potions : state->other_potions;
}

int find_potion(const std::vector<CountedItemInfo>& potions, std::uint16_t id) {
    const auto found = std::ranges::find_if(
        potions, [id](const CountedItemInfo& potion) { return potion.Item && potion.Item->Id() == id; });
    return found == potions.end() ? kNone : static_cast<int>(found - potions.begin());
}

// Healing potions are listed even at 0 and summed by kind: stacks of 5 and 3 become one entry of
// 8. Other potions keep one entry for each stack, in the order of the bag.
void count_potions() {
    state->hp_potions.clear();
    for (const ItemInfo* info : ItemsManager::GetInfoList(ItemType::Potion, ItemSubType::HealPotion))
        state->hp_potions.push_back({info, 0});
    state->other_potions.clear();

    const HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    for (int i = 0; i < inventory.GetNumSlots(SlotType::Potions); ++i) {
        const SlotIdentifier slot{SlotType::Potions, i};
        const auto item = inventory.GetItem(slot);
        if (!item) continue;
        const int healing = find_potion(state->hp_potions, item->Info().Id());
        if (healing == kNone)
            state->other_potions.push_back({&item->Info(), inventory.GetNumItems(slot)});
        else
            state->hp_potions[healing].Count += inventory.GetNumItems(slot);
    }
    state->other_potions.push_back({});
}

void update() {
    count_potions();
    for (int slot = 0; slot < MaxSaveSlots; ++slot) {
        // The id stays when its potion is used up and the index becomes kNone, so the slot shows
        // the potion again once there is a new one. Slot 0 without an id keeps its index, which
        // stays valid as the healing list always has the same order.
        const std::uint16_t id = state->saved_potion_ids[slot];
        if (id != 0)
            state->current_slot_potion[slot] = find_potion(potions_of(slot), id);
        else if (slot != 0)
            state->current_slot_potion[slot] = static_cast<int>(state->other_potions.size()) - 1;
    }
    state->event_changed.Run();
}

/// The empty choice is free for everybody.
bool is_free(int other_potion) {
    return !state->other_potions[other_potion].Item ||
           std::find(state->current_slot_potion.begin() + 1, state->current_slot_potion.end(),
                     other_potion) == state->current_slot_potion.end();
}

void step(int slot, int direction) {
    if (!is_slot(slot) || potions_of(slot).empty()) return;
    const int count = static_cast<int>(potions_of(slot).size());
    int index = state->current_slot_potion[slot];
    // From kNone a step back must reach the last entry. With 4 entries, 0 leads to (0 - 1 + 4) % 4
    // = 3, whereas -1 would lead to 2. A step forward from -1 gives 0 by itself.
    if (index == kNone && direction < 0) index = 0;
    // Ends for certain, because the empty entry at the end of the other potions is always free.
    do index = (index + direction + count) % count;
    while (slot != 0 && !is_free(index));

    const ItemInfo* const potion = potions_of(slot)[index].Item;
    state->current_slot_potion[slot] = index;
    state->saved_potion_ids[slot] = potion ? potion->Id() : 0;
    state->is_dirty = true;
    state->event_saved_changed.Run();
}

}  // namespace

void Reset() {
    state.emplace();
}

void Init() {
    Reset();
    PlayerProfile::GamePlayer().PlayerInventory().EventInventoryChanged().Connect(
        state->connections, [](const std::shared_ptr<ItemData>& item) {
            // Changes to other items are ignored, which spares a recount and an event.
            if (item && item->ItemType() == ItemType::Potion) update();
        });
    // A bag that is emptied for a new game says nothing of its potions.
    GameState::EventSaveLoaded().Connect(state->connections, update);
}

CountedItemInfo GetCurrentPotion(int slot) {
    if (!is_slot(slot)) return {};
    const int index = state->current_slot_potion[slot];
    const auto& potions = potions_of(slot);
    return 0 <= index && index < std::ssize(potions) ? potions[index] : CountedItemInfo{};
}

CountedItemInfo GetDrinkPotion(int slot) {
    if (slot != 0) return GetCurrentPotion(slot);
    const auto& potions = state->hp_potions;
    const int chosen = find_potion(potions, state->saved_potion_ids[0]);
    const int count = static_cast<int>(potions.size());
    // Starts at the chosen kind, or at the first without a choice, and goes round once. With
    // counts 0, 0, 5 and the second kind chosen, it returns the third. If all are used up, the
    // chosen kind comes back with Count 0, so the caller must look at the count.
    for (int i = 0; i < count; ++i) {
        const CountedItemInfo& potion = potions[(std::max(chosen, 0) + i) % count];
        if (potion.Count > 0) return potion;
    }
    return chosen == kNone ? CountedItemInfo{} : potions[chosen];
}

const ItemInfo* GetSavedPotion(int slot) {
    return is_slot(slot) ? ItemsManager::GetInfo(state->saved_potion_ids[slot]) : nullptr;
}

void GoToNextPotion(int slot) {
    step(slot, 1);
}
void GoToPreviousPotion(int slot) {
    step(slot, -1);
}

int GetNumPossibleSlotPotions(int slot) {
    if (!is_slot(slot)) return 0;
    if (slot == 0) return static_cast<int>(state->hp_potions.size());
    // The slot's own stack isn't free, as the slot itself holds it, so it is added here. With
    // three stacks, one held by this slot and one by another, the result is 1 + 1 free stack + the
    // empty choice = 3.
    int count = GetCurrentPotion(slot).Item ? 1 : 0;
    for (int i = 0; i < std::ssize(state->other_potions); ++i) count += is_free(i);
    return count;
}

GameEvent::Event<>& EventChanged() {
    return state->event_changed;
}
GameEvent::Event<>& EventSavedChanged() {
    return state->event_saved_changed;
}

bool IsDirty() {
    return state->is_dirty;
}

void Save(BinaryUnit& unit) {
    SaveWriter(unit.Stream())(state->saved_potion_ids);
    state->is_dirty = false;
}

bool Load(BinaryUnit& unit) {
    unit.Stream().Seek(0);
    if (!SaveReader(unit.Stream())(state->saved_potion_ids)) return false;
    state->is_dirty = false;
    // Ids alone show nothing, so the indices are derived from the bag as it is now. After a failed
    // read neither this nor the change of is_dirty happens.
    update();
    return true;
}

void SetDefaultValues() {
    state->saved_potion_ids.fill(0);
    // update moves slots 1 to 3 on to the empty entry, but leaves slot 0 at kNone because it has
    // no id.
    state->current_slot_potion.fill(kNone);
    update();
    state->is_dirty = true;
}

}  // namespace PotionSlotManager
