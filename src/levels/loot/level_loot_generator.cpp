/*
 * Draws what a dungeon holds, mostly from the gap between the player's level and the dungeon's.
 * find_band turns the gap into a Band, which picks a factor, a count or a quality range from
 * tables in the order of Band. Gems, books and potions go through draw_items, which may repeat a
 * kind; weapons, shields and clothes go through draw_dressed_items, which takes out what it has
 * drawn. Nothing is kept here between calls, but the draws share GameRandom::Main, so another
 * order or number of draws changes what later ones give.
 */
#include "levels/loot/level_loot_generator.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <optional>

#include "core/math/amounts.h"
#include "core/math/game_utils.h"
#include "core/math/ordered_map.h"
#include "core/math/weighted_list.h"
#include "items/items_manager.h"
#include "rules/balance/game_variables.h"

namespace LevelLootGenerator {
namespace {

using enum ItemQuality;
using Candidates = WeightedList<const ItemInfo*>;

/// How the player's level compares with the dungeon's.
enum Band { TooHigh, Fits, IsLess, TooSmall };
// Indexed by Band, so the entries stand in the order TooHigh, Fits, IsLess, TooSmall, and a new
// band needs an entry in each table.
template <class T>
using ByBand = std::array<T, 4>;

constexpr ByBand<float> kGoldFactors{0.8f, 1, 1.25f, 1.5f};
constexpr ByBand<ItemQualityRange> kBookQualities{{{Common, Good}, {Good, Rare}, {Good, Epic}, {Good, Epic}}};
constexpr ByBand<ItemQualityRange> kTopQualities{
    {{Good, Good}, {Good, Rare}, {Good, Rare}, {Rare, Legendary}}};
constexpr ByBand<RangeInt> kCommonCounts{{{2, 6}, {3, 7}, {4, 8}, {6, 11}}};

// Filled by position in both callers, so the order of the fields matters. Levels and QualityRange
// limit which kinds can come as well as the level and quality they get.
struct DressedItemsGenParameters {
    RangeInt Count;
    RangeUlong Levels;
    ItemQualityRange QualityRange;
};

const auto& balance() {
    return GameVariables::LevelLootGeneration;
}

/// The first of these bands that holds the difference. The data may leave gaps between them, or let them
/// overlap.
std::optional<Band> find_band(std::uint64_t player_level, std::uint64_t dungeon_level,
                              std::initializer_list<Band> order) {
    const ByBand<RangeInt> ranges{balance().PlayerLevelIsTooHigh, balance().PlayerLevelFits,
                                  balance().PlayerLevelIsLess, balance().PlayerLevelIsTooSmall};
    // The unsigned difference wraps when the player is below the dungeon, and the cast brings the
    // negative gap back: 3 - 5 becomes -2.
    for (const Band band : order)
        if (ranges[band].Include(static_cast<std::int32_t>(player_level - dungeon_level))) return band;
    return {};
}

// A gap that none of the three ranges holds counts as TooSmall, so there is always a valid index
// for the tables.
Band band_for_items(std::uint64_t player_level, std::uint64_t dungeon_level) {
    return find_band(player_level, dungeon_level, {TooHigh, Fits, IsLess}).value_or(TooSmall);
}

// Rand leaves out its upper bound, hence the + 1: a range of 2 to 4 asks for Rand(2, 5) and can
// give 2, 3 or 4.
std::int32_t draw_inclusive(RangeInt range) {
    return GameRandom::Rand(range.Min, range.Max + 1, GameRandom::Main);
}

// TooHigh is the fallback here, unlike in band_for_items: it is not among the bands searched, so a
// gap that fits no other band keeps the first amount.
std::uint64_t draw_amount(std::uint64_t player_level, std::uint64_t dungeon_level,
                          const ByBand<RangeInt>& ranges) {
    // This draw is made even when the next one replaces it, so GameRandom::Main is used twice
    // whenever another band is found.
    std::int32_t amount = draw_inclusive(ranges[TooHigh]);
    if (const auto band = find_band(player_level, dungeon_level, {Fits, IsLess, TooSmall}))
        amount = draw_inclusive(ranges[*band]);
    // Negative draws mean nothing found: a range of -2 to 1 gives 1 or, for its other three
    // values, 0. Without the max, -1 would become a huge unsigned number.
    return static_cast<std::uint64_t>(std::max(amount, 0));
}

// Does not ask for the tag Chest, as the choice of books and dressed items does; the weight alone
// decides.
Candidates all_of(ItemType type) {
    Candidates candidates;
    for (const ItemInfo* info : ItemsManager::GetInfoList(type)) candidates.Add(info, info->ChestChance());
    return candidates;
}

// The list is not changed, so one kind can come several times. A count of 0 or less, or an empty
// list, adds nothing.
void draw_items(const Candidates& candidates, std::int32_t count, Items& items) {
    for (std::int32_t i = 0; i < count && !candidates.empty(); ++i)
        items.push_back(candidates.Draw(GameRandom::Main)->CreateData(1, Common));
}

// Dungeon level 10 with a spread of -3 to 2 gives 7 to 12, or 7 to 10 in the band TooHigh. At
// dungeon level 3 or lower the range starts at 1, since the subtraction would give 0 or wrap.
RangeUlong item_levels(std::uint64_t player_level, std::uint64_t dungeon_level, RangeInt spread) {
    // Replaces the caller's spread, for common and top items alike.
    if (std::cmp_less_equal(player_level, balance().PlayerEarlyLevel))
        spread = balance().PlayerItemsEarlyLevelSpread;
    // The sign of Min does not matter: -3 and 3 both mean three levels down. In 64 bits abs can
    // take even the lowest 32-bit value.
    const auto below = static_cast<std::uint64_t>(std::abs(std::int64_t{spread.Min}));
    const bool is_too_high = band_for_items(player_level, dungeon_level) == TooHigh;
    return {dungeon_level > below ? dungeon_level - below : 1,
            dungeon_level + static_cast<std::uint64_t>(is_too_high ? 0 : spread.Max)};
}

/// Each sort (swords, hats) has the same chance, however many kinds there are of it.
void draw_dressed_items(std::uint64_t player_level, const DressedItemsGenParameters& wanted, Items& items) {
    // Only sorts with a fitting kind get a key. The quality test below also makes sure that
    // RandIntersect has a common quality to choose from.
    OrderedMap<ItemSubType, Candidates> by_sort;
    for (const ItemType type : {ItemType::Weapon, ItemType::Shield, ItemType::Clothes})
        for (const ItemInfo* info : ItemsManager::GetInfoList(type))
            if (info->HasTag(ItemTag::Chest) &&
                (!info->HasLevel() || info->Level().Intersect(wanted.Levels)) &&
                info->GetPossibleItemQuality().Intersects(wanted.QualityRange))
                by_sort[info->SubType()].Add(info, info->ChestChance());

    // Lists run empty while their keys stay, so the check looks for a sort that still has
    // candidates. When all are used up, fewer items come than were wanted.
    for (auto left = wanted.Count.Rand(); left > 0 && GameUtils::IsDictionaryNotEmpty(by_sort); --left) {
        Candidates& candidates = by_sort[GameRandom::GetRandNotEmptyListKey(by_sort)];
        const std::size_t index = candidates.DrawIndex(GameRandom::Main);
        const ItemInfo& info = *candidates[index];
        const std::uint64_t level = GameUtils::GetItemLevel(player_level, wanted.Levels, info.Level());
        const ItemQuality quality = wanted.QualityRange.RandIntersect(info.GetPossibleItemQuality());
        items.push_back(info.CreateData(level, quality));
        // Keeps a kind from coming twice. It has to follow the last use of the index, which then
        // no longer means this kind.
        candidates.RemoveAt(index);
    }
}

}  // namespace

// Grows faster than the level: with a GoldLevelAdd of 10, dungeon level 10 adds 100 and about 20
// to the base, level 50 adds 500 and about 500.
std::uint64_t GetGoldCount(std::uint64_t player_level, std::uint64_t dungeon_level) {
    const auto level = static_cast<float>(dungeon_level);
    const std::uint64_t gold =
        balance().GoldBase.Rand() + dungeon_level * balance().GoldLevelAdd +
        Amounts::Whole(static_cast<float>(balance().GoldLevelAdd) * 0.02f * level * level);
    // Fits is not searched, so a gap that only Fits holds, or no range at all, leaves the gold as
    // it is. The factors turn 120 gold into about 96, 150 or 180.
    const auto band = find_band(player_level, dungeon_level, {TooHigh, IsLess, TooSmall});
    return band ? Amounts::Whole(static_cast<float>(gold) * kGoldFactors[*band]) : gold;
}

std::uint64_t GetDiamondsCount(std::uint64_t player_level, std::uint64_t dungeon_level) {
    return draw_amount(player_level, dungeon_level,
                       {balance().DiamondsPlayerLevelIsTooHigh, balance().DiamondsPlayerLevelFits,
                        balance().DiamondsPlayerLevelIsLess, balance().DiamondsPlayerLevelIsTooSmall});
}

std::uint64_t GetMagicKeysCount(std::uint64_t player_level, std::uint64_t dungeon_level) {
    return draw_amount(player_level, dungeon_level,
                       {balance().MagicKeysPlayerLevelIsTooHigh, balance().MagicKeysPlayerLevelFits,
                        balance().MagicKeysPlayerLevelIsLess, balance().MagicKeysPlayerLevelIsTooSmall});
}

void GetGems(std::uint64_t player_level, std::uint64_t dungeon_level, Items& items) {
    const ByBand<RangeInt> counts{balance().GemsPlayerLevelIsTooHigh, balance().GemsPlayerLevelFits,
                                  balance().GemsPlayerLevelIsLess, balance().GemsPlayerLevelIsTooSmall};
    draw_items(all_of(ItemType::Gem), draw_inclusive(counts[band_for_items(player_level, dungeon_level)]),
               items);
}

void GetBooks(std::uint64_t player_level, std::uint64_t dungeon_level, Items& items) {
    const ByBand<RangeInt> counts{balance().BooksPlayerLevelIsTooHigh, balance().BooksPlayerLevelFits,
                                  balance().BooksPlayerLevelIsLess, balance().BooksPlayerLevelIsTooSmall};
    const Band band = band_for_items(player_level, dungeon_level);
    Candidates books;
    // A book's quality belongs to its kind, so the band decides which kinds are candidates. If
    // none is left, no book is added.
    for (const ItemInfo* info : ItemsManager::GetInfoList(ItemType::Book))
        if (info->HasTag(ItemTag::Chest) && kBookQualities[band].Inside(info->Quality()))
            books.Add(info, info->ChestChance());
    draw_items(books, counts[band].Rand(), items);
}

void GetUsedItems(Items& items) {
    draw_items(all_of(ItemType::Potion), balance().PotionsCount, items);
}

void GetCommonDressedItems(std::uint64_t player_level, std::uint64_t dungeon_level, std::int32_t extra_count,
                           Items& items) {
    // The extra count moves both ends: in the band Fits, 3 to 7 becomes 5 to 9 for an extra_count
    // of 2.
    const RangeInt count = kCommonCounts[band_for_items(player_level, dungeon_level)];
    draw_dressed_items(player_level,
                       {{count.Min + extra_count, count.Max + extra_count},
                        item_levels(player_level, dungeon_level, balance().CommonItemsLevelSpread),
                        {Common, Common}},
                       items);
}

void GetTopDressedItems(std::uint64_t player_level, std::uint64_t dungeon_level, std::int32_t extra_count,
                        Items& items) {
    // The band changes the quality and the highest level here, not the number: without extras the
    // range is 1 to 2.
    draw_dressed_items(player_level,
                       {{extra_count + 1, extra_count + 2},
                        item_levels(player_level, dungeon_level, balance().TopItemsLevelSpread),
                        kTopQualities[band_for_items(player_level, dungeon_level)]},
                       items);
}

}  // namespace LevelLootGenerator
