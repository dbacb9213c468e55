/*
 * Pins the game's random numbers by comparing them with fixed sequences, with a second stream of
 * the same seed, and with expected bounds and frequencies. Most count checks go through
 * consumed_by, which seeds Main, runs a draw and finds how far the stream has moved. Main and
 * player_level_item_chance are global, so tests that depend on their state set it first.
 */
#include <gtest/gtest.h>

#include <limits>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "core/math/game_random.h"
#include "core/math/game_utils.h"
#include "core/math/ordered_map.h"
#include "core/math/random_stream.h"

using namespace GameRandom;

namespace {

constexpr std::int32_t kMin = std::numeric_limits<std::int32_t>::min();
constexpr std::int32_t kMax = std::numeric_limits<std::int32_t>::max();
constexpr std::uint64_t kMaxUlong = std::numeric_limits<std::uint64_t>::max();

/// How many raw values `draw` takes from the stream Main.
template <class Draw>
int consumed_by(Draw draw) {
    SetSeed(7, Main);
    draw();
    const float next = GetValue(Main);
    RandomStream same(7);
    // Replays the same seed until a value equals the one that came next from Main; the values
    // passed over are those that draw took. If it took two, next is the third value and count
    // stops at 2.
    for (int count = 0; count < 100; ++count)
        if (static_cast<float>(same.Fraction()) == next) return count;
    // More than 99 values were taken or the streams differ; no test expects -1, so this fails.
    return -1;
}

}  // namespace

// Saved dungeons are built again from these sequences.
TEST(RandomStream, GivesTheSameSequenceForASeedForever) {
    const std::map<std::int32_t, std::vector<std::int32_t>> sequences = {
        {0, {1559595546, 1755192844, 1649316166, 1198642031, 442452829}},
        {1, {534011718, 237820880, 1002897798, 1657007234, 1412011072}},
        {-1, {534011718, 237820880, 1002897798, 1657007234, 1412011072}},
        {42, {1434747710, 302596119, 269548474, 1122627734, 361709742}},
        {kMax, {1559595546, 1755192844, 1649316172, 1198642031, 442452829}},
        {kMin, {1559595546, 1755192844, 1649316172, 1198642031, 442452829}},
    };
    // The sign of a seed has no effect, so 1 and -1 agree. kMin has no positive counterpart in 32
    // bits and gives the same values as kMax.
    for (const auto& [seed, values] : sequences) {
        RandomStream stream(seed);
        for (const std::int32_t value : values) EXPECT_EQ(stream.Next(), value) << seed;
    }

    struct Draws {
        std::int32_t min, max;
        std::vector<std::int32_t> values;
    };
    const Draws draws[] = {
        {0, 100, {6, 7, 77, 51, 79, 82, 16, 73}},
        {-5, 6, {-5, -5, 3, 0, 3, 4, -4, 3}},
        {kMin, kMax, {-143337953, 1663795457, -1712597935}},
    };
    for (const auto& [min, max, values] : draws) {
        RandomStream stream(12345);
        for (const std::int32_t value : values) EXPECT_EQ(stream.Integer(min, max), value) << min;
    }

    RandomStream small(12345);
    for (const std::uint64_t value : {99, 92, 2, 57, 20}) EXPECT_EQ(small.Integer64(0, 100), value);
    // Each 64-bit draw takes eight raw values, so a fresh stream is needed to start from the first
    // of them again.
    RandomStream large(12345);
    EXPECT_EQ(large.Integer64(0, kMaxUlong), 4343707194575986399u);
    EXPECT_EQ(large.Integer64(0, kMaxUlong), 89046935989475092u);
}

TEST(GameRandom, KeepsLargeDrawsWithinTheirBounds) {
    struct Case {
        std::uint64_t min, max, lowest, highest;
    };
    const Case cases[] = {
        {33, 44, 33, 43},
        {44, 33, 33, 43},
        {2, 3, 2, 2},
        {kMaxUlong - 100, kMaxUlong, kMaxUlong - 100, kMaxUlong - 1},
    };
    for (const auto& c : cases) {
        std::uint64_t lowest = kMaxUlong, highest = 0;
        // The upper bound is excluded and swapped bounds are put in order, so {44, 33} also gives
        // 33 to 43. With 2000 draws over at most 100 values, the chance to miss a given end is
        // about 0.99^2000, or two in a billion.
        for (int i = 0; i < 2000; ++i) {
            const std::uint64_t value = RandUlong(c.min, c.max, Level);
            lowest = std::min(lowest, value);
            highest = std::max(highest, value);
        }
        EXPECT_EQ(lowest, c.lowest);
        EXPECT_EQ(highest, c.highest);
    }
}

// A draw more or less would shift everything that is drawn after it.
TEST(GameRandom, ConsumesAFixedNumberOfValues) {
    const std::vector<float> one{1}, nothing{0, 0}, two{2, 2};
    // Equal int bounds still take a value, although the result is certain.
    EXPECT_EQ(consumed_by([] { EXPECT_EQ(Rand(5, 5, Main), 5); }), 1);
    // This difference does not fit into 32 signed bits, and such a wide range costs two values.
    EXPECT_EQ(consumed_by([] { Rand(kMin, kMax, Main); }), 2);
    // Unlike Rand, RandUlong takes nothing when its bounds are equal, but eight values for a range
    // of any other width.
    EXPECT_EQ(consumed_by([] { EXPECT_EQ(RandUlong(10, 10, Main), 10u); }), 0);
    EXPECT_EQ(consumed_by([] { RandUlong(0, 8, Main); }), 8);
    // Chances of 0 and 1 take their value too, so tuning a chance does not shift later draws.
    EXPECT_EQ(consumed_by([] { EXPECT_FALSE(CheckChance(0, Main)); }), 1);
    EXPECT_EQ(consumed_by([] { EXPECT_TRUE(CheckChance(1, Main)); }), 1);
    EXPECT_EQ(consumed_by([] { Rand(Vec3(0), Vec3(1), Main); }), 3);
    // Level is a stream of its own, so drawing from it leaves Main where it was.
    EXPECT_EQ(consumed_by([] { Rand(0, 9, Level); }), 0);
    // With one candidate, or with no chance above zero, index 0 comes back without a draw.
    EXPECT_EQ(consumed_by([&] { EXPECT_EQ(GetRandomFromChances(one, Main), 0); }), 0);
    EXPECT_EQ(consumed_by([&] { EXPECT_EQ(GetRandomFromChances(nothing, Main), 0); }), 0);
    EXPECT_EQ(consumed_by([&] { GetRandomFromChances(two, Main); }), 1);
    // Rand rejects reversed bounds, where RandUlong swaps them.
    EXPECT_THROW(Rand(2, 1, Main), std::invalid_argument);
}

TEST(GameRandom, PicksByWeight) {
    const std::vector<float> chances{1, 0, 3};
    std::vector<int> picked(3);
    SetSeed(1, Main);
    // Weights 1, 0 and 3 add up to 4, so index 0 should come up in a quarter of 4000 draws. The
    // fixed seed makes the count the same in each run.
    for (int i = 0; i < 4000; ++i) ++picked[static_cast<std::size_t>(GetRandomFromChances(chances, Main))];
    EXPECT_NEAR(picked[0], 1000, 100);
    EXPECT_EQ(picked[1], 0);
}

TEST(GameRandom, PicksAmongKeysInTheOrderOfTheirArrival) {
    OrderedMap<std::string, std::vector<int>> lists;
    lists["sword"] = {1};
    lists["axe"] = {};
    lists["bow"] = {2, 3};
    EXPECT_TRUE(GameUtils::IsDictionaryNotEmpty(lists));
    for (const std::int32_t seed : {1, 2, 3, 4, 5, 6}) {
        SetSeed(seed, Main);
        // Two lists have items, so the key is chosen by a draw of 0 or 1, repeated here on a
        // separate stream. "axe" is skipped, and sorted keys would put "bow" first.
        const bool first = RandomStream(seed).Integer(0, 2) == 0;
        EXPECT_EQ(GetRandNotEmptyListKey(lists), first ? "sword" : "bow");
    }
    // Empties the lists but keeps their keys, hence the size of 3 below.
    GameUtils::ClearDictionaryLists(lists);
    EXPECT_FALSE(GameUtils::IsDictionaryNotEmpty(lists));
    EXPECT_EQ(lists.size(), 3u);
}

TEST(GameUtils, GivesItemsThePlayersLevelOnlyWhereBothRangesHaveIt) {
    GameUtils::player_level_item_chance = 1;
    // 6 lies in both ranges and the chance is 1, so the player's level is certain.
    EXPECT_EQ(GameUtils::GetItemLevel(6, {1, 1000}, {5, 2000}), 6u);
    GameUtils::player_level_item_chance = 0;
    // With a chance of 0 the level is drawn from the shared part, which is 7 alone.
    EXPECT_EQ(GameUtils::GetItemLevel(6, {1, 7}, {7, 9}), 7u);
    // Without a chance roll only the eight values of the level are drawn.
    EXPECT_EQ(consumed_by([] { GameUtils::GetItemLevel(6, {0, 7}, {0, 3}); }), 8);
    // 2 lies in both ranges, so the chance is rolled first: one value, then eight for the level.
    EXPECT_EQ(consumed_by([] { GameUtils::GetItemLevel(2, {0, 7}, {0, 3}); }), 9);
}
