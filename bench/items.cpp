/*
 * Measures the item catalog and a player's bag: loading the item documents, rolling random items
 * as loot, and adding, moving and selling stacks in a bag filled beforehand. The catalog and the
 * weapon tables sit behind static managers, so each benchmark loads what it needs of them itself
 * and doesn't lean on the one that ran before. The three bag benchmarks share a fixture that is
 * built before the clock starts.
 */
#include <benchmark/benchmark.h>

#include "characters/game_player.h"
#include "core/assets/assets_manager.h"
#include "core/documents.h"
#include "game/save/player_profile.h"
#include "items/equipment/item_parameters_manager.h"
#include "items/item_data.h"
#include "items/items_manager.h"
#include "save/global_statistics.h"
#include "save/save_blocks.h"

namespace {

void LoadItems() {
    // Both managers are emptied first, because the benchmark calls this in each iteration and a
    // second load must not build on the first.
    AssetsManager::Reset();
    ItemsManager::Reset();
    for (const XmlNode& document : ShippedDocuments("GameInfo")) ItemsManager::Load(document);
}

void LoadWeaponTables() {
    ItemParametersManager::Reset();
    ItemParametersManager::Load(ShippedDocument("ItemParameters/ItemParameters"));
}

/// From the files to the catalog, without the icons.
void LoadItemDocuments(benchmark::State& state) {
    LoadWeaponTables();
    for (auto _ : state) LoadItems();
    state.counters["items"] = static_cast<double>(ItemsManager::GetInfos({}).size());
}
BENCHMARK(LoadItemDocuments)->Unit(benchmark::kMicrosecond);

/// As chests and stores do it.
void Generate1000Items(benchmark::State& state) {
    LoadWeaponTables();
    LoadItems();
    ItemQuery query{.QualityRange = {ItemQuality::Good, ItemQuality::Legendary},
                    .Tags = TagBit(ItemTag::Chest)};
    for (const ItemType type : {ItemType::Weapon, ItemType::Shield, ItemType::Clothes}) query.AddType(type);
    const RangeUlong levels{8, 12};
    for (auto _ : state) {
        for (int i = 0; i < 1000; ++i) {
            // The result is dereferenced at once, so the shipped documents must hold at least one
            // item that fits the query at levels 8 to 12.
            const ItemInfo& info = *ItemsManager::GetRandomInfo(query, levels);
            const ItemQuality quality = info.GetRandomQuality(query.QualityRange);
            // Nothing else reads the new item, so DoNotOptimize keeps the compiler from dropping
            // the work.
            benchmark::DoNotOptimize(info.CreateData(levels.RandIntersect(info.Level()), quality));
        }
    }
}
BENCHMARK(Generate1000Items)->Unit(benchmark::kMicrosecond);

/// The player's bag of weapons with 200 stacks, and somebody who hears of each change.
struct FullBag {
    FullBag() {
        LoadWeaponTables();
        LoadItems();
        GlobalStatistics::Reset();
        PlayerProfile::Reset();
        PlayerProfile::KeepFileUntouched();  // selling saves the game
        sword = ItemsManager::GetInfo(1110)->CreateData(10, ItemQuality::Common);
        // The same shared item goes in each time. MoveInAFullBag reaches for slot 150, so the
        // additions have to end up in separate slots.
        for (int i = 0; i < 200; ++i) inventory.AddInventoryItem(sword);
        // Connected after the filling, so that only the changes of the benchmark are counted. The
        // lambda holds this: a FullBag must stay where it was built.
        inventory.EventInventoryChanged().Connect([this] { ++num_changes; });
    }

    HumanInventory inventory{{4, 20, true}};
    std::shared_ptr<ItemData> sword;
    int num_changes = 0;
};

void AddToAFullBag(benchmark::State& state) {
    FullBag bag;
    for (auto _ : state) {
        // One in and one out, so each iteration starts with a bag of the same size.
        bag.inventory.AddInventoryItem(bag.sword);
        bag.inventory.TakeItem({SlotType::Weapons, 0});
    }
}
BENCHMARK(AddToAFullBag);

/// Two stacks change places.
void MoveInAFullBag(benchmark::State& state) {
    FullBag bag;
    for (auto _ : state) bag.inventory.ReplaceItems({SlotType::Weapons, 10}, {SlotType::Weapons, 150}, 1);
    // At least one event is expected for each iteration. With fewer, some moves were refused and
    // the time would be that of a call that did nothing.
    if (bag.num_changes < state.iterations()) state.SkipWithError("nothing has moved");
}
BENCHMARK(MoveInAFullBag);

void SellFromAFullBag(benchmark::State& state) {
    FullBag bag;
    for (auto _ : state) {
        // Selling comes first and the sword is put back after it, so the bag is full again at the
        // start of the next iteration.
        bag.inventory.SellItem({SlotType::Weapons, 0});
        bag.inventory.AddInventoryItem(bag.sword);
    }
}
BENCHMARK(SellFromAFullBag);

}  // namespace
