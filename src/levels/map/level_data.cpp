/*
 * Fills, hands out, saves and loads the loot of bosses, in lists found by chest key. FillLootLists
 * makes them anew for a run, and TakeCharacterLootList moves one out, so a later save no longer
 * holds it. Save writes an Inventory unit for each list with an Item unit for each entry, and Load
 * reads the same tree. The reward is not in it and goes through SaveReward and LoadReward.
 */
#include "levels/map/level_data.h"

#include <algorithm>
#include <optional>

#include "core/files/game_log.h"
#include "core/math/utils_math.h"
#include "core/save/saved_values.h"
#include "items/inventory/inventory_manager.h"
#include "items/items_manager.h"
#include "rules/balance/game_variables.h"

namespace {

// Writing and reading share this list of fields, so the count and the id keep the same order in
// both.
bool list_loot(const auto& save, auto&& count, auto&& item_id) {
    return save(count, item_id);
}

std::optional<CountedItemData> load_item(BinaryUnit& unit) {
    unit.Stream().Seek(0);
    CountedItemData item;
    std::uint16_t id;
    if (!list_loot(SaveReader(unit.Stream()), item.Count, id)) return {};
    const ItemInfo* const info = ItemsManager::GetInfo(id);
    if (!info) {
        GameLog::Message("missed id = " + std::to_string(id));
        return {};
    }
    // The stream now stands behind the count and the id, where item->Save began to write.
    item.Item = info->CreateData(unit);
    if (!item.Item) return {};
    return item;
}

}  // namespace

void LevelData::AddRewardToInventory(HumanInventory& inventory) const {
    inventory.AddReward(reward);
}

void LevelData::FillLootLists() {
    character_loot_lists.clear();
    const RangeUlong levels = UtilsMath::GetRangeUlongWithSpread(
        Level(), GameVariables::AI.ItemsLevelGenerationSpread, 0, UINT64_MAX);
    for (const auto& [chest_key, list_name] : info->CharacterLootLists()) {
        // The first list of a key stays, as TakeCharacterLootList would find that one anyway.
        if (std::ranges::count(character_loot_lists, chest_key, &LootList::chest_key) > 0)
            GameLog::Error("LevelData::Load: FillLootLists: dublicate chest key " + chest_key);
        else
            character_loot_lists.push_back({chest_key, InventoryManager::GetItems(list_name, levels)});
    }
}

std::vector<CountedItemData> LevelData::TakeCharacterLootList(std::string_view chest_key) {
    const auto list = std::ranges::find(character_loot_lists, chest_key, &LootList::chest_key);
    if (list == character_loot_lists.end()) return {};
    // The items must move out before erase destroys their list.
    std::vector<CountedItemData> items = std::move(list->items);
    character_loot_lists.erase(list);
    return items;
}

void LevelData::Save(BinaryUnit& unit) const {
    unit.Stream().WriteInt16(map_level_id);
    for (const LootList& list : character_loot_lists) {
        BinaryUnit& list_unit = unit.CreateChildUnit(BinaryUnitType::Inventory);
        list_unit.Stream().WriteString(list.chest_key);
        for (const auto& [item, count] : list.items) {
            BinaryUnit& item_unit = list_unit.CreateChildUnit(BinaryUnitType::Item);
            list_loot(SaveWriter(item_unit.Stream()), count, item->Info().Id());
            item->Save(item_unit);
        }
    }
}

// Reads on from behind the id that LevelsManager has taken from this stream, so it must not seek
// to the start. A missing map level id or chest key fails the whole level, a bad item just itself.
bool LevelData::Load(BinaryUnit& unit) {
    if (!unit.Stream().ReadInt16(map_level_id)) return false;
    character_loot_lists.clear();
    for (int i = 0; i < unit.NumChildren(); ++i) {
        BinaryUnit& list_unit = unit.GetChild(i);
        if (list_unit.Type() != BinaryUnitType::Inventory) continue;
        list_unit.Stream().Seek(0);
        LootList list;
        if (!list_unit.Stream().ReadString(list.chest_key)) return false;
        for (int k = 0; k < list_unit.NumChildren(); ++k) {
            if (list_unit.GetChild(k).Type() != BinaryUnitType::Item) continue;
            if (const auto item = load_item(list_unit.GetChild(k))) list.items.push_back(*item);
        }
        character_loot_lists.push_back(std::move(list));
    }
    return true;
}
