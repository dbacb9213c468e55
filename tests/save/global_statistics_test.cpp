/*
 * Checks the counters of play time, days, levels and deaths, and the block they are saved in. Time
 * moves just when a test sets the clock, and saving is what adds the time since the last save to
 * the total. The counters are shared by the process, so each test of them starts with Reset().
 */
#include "save/global_statistics.h"

#include <gtest/gtest.h>

#include "core/save/packed_date.h"
#include "engine/scene/clock.h"

using namespace GlobalStatistics;

namespace {

constexpr std::int64_t kMinute = 60 * kTicksPerSecond;
constexpr std::int64_t kNewYear2024 = 638396640000000000;  // midnight

// The block is thrown away; saving is done for its effect on the counters.
void save() {
    BinaryUnit unit(BinaryUnitType::GlobalStatistics);
    Save(unit);
}

}  // namespace

TEST(PackedDate, IsTheFormOfTheSaveGame) {
    // Packing adds 4611686018427387904, which is 2 to the power of 62, to the ticks. Unpacking
    // takes it off again and leaves a number without it as it is.
    EXPECT_EQ(PackDate(621355968000000000), 5233041986427387904);  // 1970
    EXPECT_EQ(PackDate(kNewYear2024), 5250082658427387904);
    EXPECT_EQ(UnpackDate(5250082658427387904), kNewYear2024);
    EXPECT_EQ(UnpackDate(kNewYear2024), kNewYear2024);
}

TEST(GlobalStatistics, SavesCountPlaysDaysAndSeconds) {
    struct Save {
        std::int64_t minutes_since_midnight;
        int plays, days;
        std::uint64_t seconds, seconds_a_minute_later;
    };
    // The count starts ten minutes before midnight, so the save at -5 has 5 minutes and the one at
    // 3 has 13. Setting the clock back takes time away: from minute 2883 to 1440 is 1443 less, and
    // 2893 becomes 1450. The last step would give -1430, and the total stops at 0.
    const Save saves[] = {
        {-5, 1, 0, 5 * 60, 6 * 60},
        {3, 1, 1, 13 * 60, 14 * 60},                 // a few minutes later, but another day
        {2 * 1440 + 3, 1, 2, 2893 * 60, 2894 * 60},  // two days later count as one
        {1440, 1, 3, 1450 * 60, 1451 * 60},          // the clock was set back,
        {-1440, 1, 4, 0, 60},                        // further than was ever played
    };
    engine::Clock::SetUtcNow(kNewYear2024 - 10 * kMinute);
    Reset();
    for (const auto& s : saves) {
        SCOPED_TRACE(s.minutes_since_midnight);
        engine::Clock::SetUtcNow(kNewYear2024 + s.minutes_since_midnight * kMinute);
        save();
        EXPECT_EQ(PlaysCount(), s.plays);
        EXPECT_EQ(PlayDaysCount(), s.days);
        EXPECT_EQ(PlayTimeSeconds(), s.seconds);
        engine::Clock::SetUtcNow(engine::Clock::UtcNow() + kMinute);
        // The global time includes the minute since the last save, while the other total waits for
        // the next save.
        EXPECT_EQ(GlobalPlayTimeSeconds(), s.seconds_a_minute_later);
        EXPECT_EQ(PlayTimeSeconds(), s.seconds);
    }
}

TEST(GlobalStatistics, QuickSavesLoseNoPlayTime) {
    engine::Clock::SetUtcNow(kNewYear2024);
    Reset();
    for (int i = 0; i < 100; ++i) {
        // Each save comes after 0.9 s. If the part below a second were dropped each time, the
        // total would stay 0 instead of 100 * 0.9 = 90.
        engine::Clock::SetUtcNow(engine::Clock::UtcNow() + kTicksPerSecond * 9 / 10);
        save();
    }
    EXPECT_EQ(PlayTimeSeconds(), 90u);
}

TEST(GlobalStatistics, LevelsCountWhenTheyAreStartedWonAndLeft) {
    Reset();
    OnNewLevelStart(7);
    // A level without an id counts as started but leaves the last id at 7.
    OnNewLevelStart({});
    OnLevelLeave();
    OnPlayerDie();
    EXPECT_EQ(LevelsStarted(), 2);
    EXPECT_EQ(LastLevelId(), 7);

    OnLevelEnd(true);
    OnLevelEnd(false);
    EXPECT_EQ(LevelsCompleted(), 1);
}

TEST(GlobalStatistics, AreReadBackAndTheirPlayTimeIsFoundInABlock) {
    Reset();
    engine::Clock::SetUtcNow(engine::Clock::UtcNow() + 100 * kTicksPerSecond);
    OnPlayerDie();
    BinaryUnit unit(BinaryUnitType::GlobalStatistics);
    Save(unit);
    EXPECT_EQ(unit.Stream().Length(), 50);

    struct Case {
        BinaryUnitType type;
        int length;
        std::uint64_t expected;
    };
    // The play time lies within the first 32 bytes, so a block cut there still gives it and one of
    // 31 bytes gives 0. So does a block of another type.
    const Case cases[] = {{BinaryUnitType::GlobalStatistics, 50, 100},
                          {BinaryUnitType::GlobalStatistics, 32, 100},
                          {BinaryUnitType::GlobalStatistics, 31, 0},
                          {BinaryUnitType::PlayerStats, 50, 0}};
    for (const auto& c : cases) {
        BinaryUnit part(c.type);
        unit.Stream().Seek(0);
        part.Stream() = DataStream(unit.Stream(), c.length);
        // Reading must find the play time from any position and put the position back where it
        // was.
        part.Stream().Seek(3);
        EXPECT_EQ(ReadPlayTimeSecondsFromBinaryUnit(part), c.expected) << c.length;
        EXPECT_EQ(part.Stream().Carret(), 3);
    }

    Reset();
    EXPECT_FALSE(IsInited());
    unit.Stream().Seek(0);
    EXPECT_TRUE(Load(unit));
    EXPECT_TRUE(IsInited());
    EXPECT_EQ(PlayTimeSeconds(), 100u);
    EXPECT_EQ(DeathCount(), 1);
}
