/*
 * Shares out a level's loot among its chests, from the best types to the worst. Keys go first,
 * then items in rounds that take in ever more chests, with the diamonds after the first round and
 * the gold at the end. Both split and distribute hand back what found no place, so it can move on
 * to the next group; what is left after the last group is dropped.
 */
#include "levels/loot/chest_filling.h"

#include <algorithm>
#include <limits>
#include <vector>

#include "core/math/amounts.h"
#include "core/math/game_random.h"
#include "items/items_manager.h"
#include "levels/loot/level_loot_generator.h"
#include "levels/map/level_info.h"
#include "levels/objects/chest.h"
#include "rules/balance/game_variables.h"

namespace {

using Chests = std::vector<Chest*>;
using LevelLootGenerator::Items;

Chests of_type(std::span<Chest* const> chests, ChestType type) {
    Chests group;
    std::ranges::copy_if(chests, std::back_inserter(group),
                         [&](Chest* chest) { return chest->ChestType() == type; });
    return group;
}

Chests joined(Chests chests, const Chests& more) {
    chests.insert(chests.end(), more.begin(), more.end());
    return chests;
}

// The limit guards against float rounding and shares above 1. Callers subtract the result from the
// unsigned amount, which would wrap around if it were larger.
std::uint64_t share_of(std::uint64_t amount, float share) {
    const float part = share * static_cast<float>(amount);
    return std::min(Amounts::Whole(part), amount);
}

/// Gives each chest with a free place about the same heap. Returns what is left when the last one is full.
std::uint64_t split(const Chests& chests, const ItemInfo* kind, std::uint64_t amount) {
    // 90 pieces for three chests with room: the first gets a third times 0.8 to 1.2, so about 24
    // to 36. If that was 30, the second gets half of the other 60 with the same spread, and the
    // last takes the rest. A null kind places nothing and returns the whole amount.
    for (std::size_t i = 0; kind && amount > 0 && i < chests.size(); ++i) {
        if (chests[i]->EmptyCells() <= 0) continue;
        std::uint64_t heap = amount;
        if (const std::size_t chests_left = chests.size() - i; chests_left > 1)
            heap = share_of(
                amount, 1 / static_cast<float>(chests_left) * GameRandom::Rand(0.8f, 1.2f, GameRandom::Main));
        // AddItem is given the count as an int32, so a larger heap is cut and the remainder stays
        // in amount.
        heap = std::min<std::uint64_t>(heap, std::numeric_limits<std::int32_t>::max());
        if (heap == 0) continue;
        chests[i]->AddItem(kind->CreateData(1, ItemQuality::Common), static_cast<std::int32_t>(heap));
        amount -= heap;
    }
    return amount;
}

// The list must not be empty, and the upper end of Rand must be exclusive, or the iterator could
// be end().
template <class T>
auto any_of(std::vector<T>& list) {
    return list.begin() + GameRandom::Rand(0, static_cast<std::int32_t>(list.size()), GameRandom::Main);
}

/// Each item goes to one of the chests that hold the least, and leaves a place for gold or diamonds. What
/// finds none stays in the list.
void distribute(const Chests& chests, Items& items) {
    while (!items.empty()) {
        std::int32_t most_room = 0;
        for (const Chest* chest : chests) most_room = std::max(most_room, chest->EmptyCells());
        // Also ends the loop when there are no chests. With 3, 5 and 5 free cells, the first item
        // goes to one of the fives and the second to the other, as the room is measured again each
        // time.
        if (most_room <= 1) return;
        Chests emptiest;
        std::ranges::copy_if(chests, std::back_inserter(emptiest),
                             [=](const Chest* chest) { return chest->EmptyCells() == most_room; });
        Chest* const chest = *any_of(emptiest);
        const auto item = any_of(items);
        chest->AddItem(*item, 1);
        items.erase(item);
    }
}

/// Gold makes a few large heaps: where nothing else lies, or else in one chest.
Chests chests_for_gold(const Chests& group) {
    Chests bare, begun;
    for (Chest* chest : group)
        if (chest->EmptyCells() > 0)
            (chest->EmptyCells() == ChestBase::kNumCells ? bare : begun).push_back(chest);
    // When every chest is full, the empty list goes back and split returns all the gold.
    if (bare.empty() && !begun.empty()) return {*any_of(begun)};
    return bare;
}

}  // namespace

void FillChests(std::span<Chest* const> chests, const LevelInfo& level, std::uint64_t player_level) {
    using namespace LevelLootGenerator;
    const auto& balance = GameVariables::LevelLootGeneration;
    const Chests epic = of_type(chests, ChestType::Epic), top = of_type(chests, ChestType::Top),
                 regular = of_type(chests, ChestType::Regular), low = of_type(chests, ChestType::Low);
    const Chests best = joined(epic, top), good = joined(best, regular), all = joined(good, low);
    const ItemInfo* const coin = ItemsManager::GetFirstInfo(ItemType::Gold, ItemSubType::None, 0);
    const ItemInfo* const diamond = ItemsManager::GetFirstInfo(ItemType::Diamond, ItemSubType::None, 0);
    const ItemInfo* const key = ItemsManager::GetFirstInfo(ItemType::Key, ItemSubType::Magic, 0);

    const std::uint64_t recommended = level.RecommendedLevel();
    std::uint64_t gold = GetGoldCount(player_level, recommended);
    std::uint64_t diamonds = GetDiamondsCount(player_level, recommended);
    std::uint64_t keys = level.GenerateMagicKey() ? GetMagicKeysCount(player_level, recommended) : 0;
    // Keys need a cell of their own, so they are placed while the chests are still empty or nearly
    // so.
    for (const Chests* group : {&epic, &top, &regular, &low}) keys = split(*group, key, keys);

    // Each round takes in the next worse chests, and what the round before could not place.
    Items items;
    GetTopDressedItems(player_level, recommended, level.TopAdditionalDressedItems(), items);
    GetBooks(player_level, recommended, items);
    distribute(best, items);
    // The first round left a cell free in each of the best chests that had one, so diamonds can
    // still go there. Regular and low chests get only what those couldn't take.
    for (const Chests* group : {&best, &regular, &low}) diamonds = split(*group, diamond, diamonds);

    GetCommonDressedItems(player_level, level.Level(), level.CommonAdditionalDressedItems(), items);
    GetGems(player_level, level.Level(), items);
    distribute(good, items);

    GetUsedItems(items);
    distribute(all, items);

    const auto put_gold = [&](const Chests& group, std::uint64_t part) {
        // Only what was really placed leaves the total. If 300 of 1000 are meant for a group and
        // 100 come back, gold drops by 200 to 800.
        gold -= part - split(chests_for_gold(group), coin, part);
    };
    put_gold(best, share_of(gold, balance.TopChestsGoldPercent.Rand()));
    // The share is taken from what the best chests left, not from the first total. Without low
    // chests nobody comes after these, so they get all of it.
    put_gold(regular, low.empty() ? gold : share_of(gold, balance.RegularChestsGoldPercent.Rand()));
    put_gold(low, gold);
}
