#include <gtest/gtest.h>

#include "core/save/saved_values.h"
#include "game/saved_game.h"
#include "rules/balance/game_variables.h"
#include "save/save_blocks.h"
#include "support/calendar.h"
#include "town/arena/arena_manager.h"

using namespace ArenaManager;
using enum FightDifficulty;
using namespace std::chrono_literals;

namespace {

constexpr std::int64_t kMinute = 60 * kTicksPerSecond;

struct Bookie : SavedGame {
    explicit Bookie(std::uint64_t level = 6, std::uint64_t gold = 1000, std::uint64_t diamonds = 100) {
        PlayerProfile::GamePlayer().PlayerStats().SetLevel(level);
        PlayersInventory().AddGold(gold);
        PlayersInventory().AddDiamonds(diamonds);
        PlayerProfile::SaveGame();
    }
    void Restart() {
        ArenaManager::Reset();
        Start();
    }
};

void Fight(FightDifficulty kind, Level::LevelState result = Level::LevelState::Win) {
    ASSERT_TRUE(TryStartFight(kind));
    OnArenaEnd(result);
}

void SetBalance(const std::string& values) {
    GameVariables::Load(ParseDocument("<GameVariables><Arena>" + values + "</Arena></GameVariables>"));
}

/// A block up to its counts of losses, with an hour until the next refill.
BinaryUnit OldBlock(std::uint8_t refreshes, std::int32_t attempts, std::int32_t wins) {
    BinaryUnit unit;
    SaveWriter(unit.Stream())(PackDate(engine::Clock::UtcNow() + 60 * kMinute), refreshes, attempts, attempts,
                              attempts, wins, wins, wins, 0, 0, 0);
    return unit;
}

bool Read(BinaryUnit& unit) {
    unit.Stream().Seek(0);
    return LoadData(unit);
}

}  // namespace

TEST(ArenaBooks, WinsRaiseOpponentsAndStakes) {
    struct Case {
        FightDifficulty kind;
        std::uint64_t player_level;
        int wins;
        std::uint64_t enemy_level, gold, diamonds;
    };
    const Case cases[] = {
        {Warmup, 2, 0, 1, 0, 0},          {Warmup, 6, 2, 4, 0, 0},  {Competition, 6, 0, 10, 100, 0},
        {Competition, 30, 1, 12, 120, 0}, {Unequal, 6, 0, 6, 0, 5}, {Unequal, 6, 2, 16, 0, 15},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.enemy_level);
        const Bookie game(c.player_level);
        for (int i = 0; i < c.wins; ++i) Fight(c.kind);
        EXPECT_EQ(GetFightBet(c.kind), (::Reward{.Gold = c.gold, .Diamonds = c.diamonds}));
        Fight(c.kind, Level::LevelState::Lose);
        EXPECT_EQ(LevelDifficulty(), c.enemy_level) << "a loss doesn't end the run of wins";
    }
}

TEST(ArenaBooks, AFightThatIsLeftCostsStakeAndAttemptAndIsNotCounted) {
    Bookie game(6, 100, 4);
    EXPECT_FALSE(TryStartFight(Unequal));
    PlayerProfile::GamePlayer().EventPlayerAction().Connect([&game](PlayerActionEvent) {
        BinaryData file = game.File();
        BinaryUnit books;
        SaveData(books);
        EXPECT_EQ(books.Stream().Length(), 47);
        EXPECT_TRUE(Read(UnitOf(file, BinaryUnitType::ArenaManager)));
        EXPECT_EQ(GetCurrentAttempts(Competition), 2) << "who hears of it finds it in the file";
    });
    EXPECT_TRUE(TryStartFight(Competition));

    game.Restart();
    EXPECT_EQ(PlayersInventory().Gold(), 0u);
    EXPECT_EQ(PlayersInventory().Diamonds(), 4u);
    EXPECT_EQ(GetCurrentAttempts(Competition), 2);
    EXPECT_EQ(GetCurrentAttempts(Unequal), 3);
    EXPECT_EQ(GetCurrentCompetitionLevel(), 1);
    EXPECT_EQ(CurrentDifficulty(), Warmup);
}

TEST(ArenaBooks, ThePrizeIsDrawnOnceAndSavedWithTheResult) {
    using enum Level::LevelState;
    struct Case {
        Level::LevelState result;
        const char* losers_share;
        std::uint64_t prize;
    };
    const Case cases[] = {{Win, "#f:0,0", 200},
                          {Lose, "#f:0.125,0.125", 12},
                          {Lose, "#f:0.375,0.375", 38},
                          {InProgress, "#f:1,1", 0}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.prize);
        SetBalance(std::string("<LoseGoldRangeMultiplier>") + c.losers_share + "</LoseGoldRangeMultiplier>");
        Bookie game(6, 100);
        Fight(Competition, c.result);
        EXPECT_EQ(ArenaManager::Reward().Gold, c.prize);
        game.Restart();
        EXPECT_EQ(PlayersInventory().Gold(), c.prize);
        EXPECT_EQ(GetCurrentCompetitionLevel(), c.result == Win ? 2 : 1);
    }
}

TEST(ArenaBooks, AStartOfTheProgramCatchesUpWithTheRefills) {
    struct Case {
        int year, day, hour, minute;  // he has left on 15 July 2026 at noon
        bool is_refilled;
        std::int64_t minutes_left;
    };
    const Case cases[] = {
        {2026, 15, 19, 0, false, 60}, {2026, 16, 4, 0, true, 60},  {2026, 16, 12, 59, true, 1},
        {2026, 16, 13, 1, true, 479}, {2025, 15, 12, 0, true, 60},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << c.year << ' ' << c.day << ' ' << c.hour);
        Calendar::Set(2026, 7, 15);
        Bookie game;
        Refresh();
        Fight(Unequal);
        Calendar::Set(c.year, 7, c.day, c.hour, c.minute);
        game.Restart();
        EXPECT_EQ(GetCurrentAttempts(Unequal), c.is_refilled ? 3 : 2);
        EXPECT_EQ(GetFightBet(Unequal).Diamonds, c.is_refilled ? 5u : 10u);
        EXPECT_EQ(RefreshesDone(), c.is_refilled ? 0 : 1);
        EXPECT_EQ(TimeBeforeRefresh(), c.minutes_left * kMinute);
    }
}

TEST(ArenaBooks, TheTimedRefillOfAFirstRunAllowsTwoMore) {
    SetBalance("<RefreshPeriod>0.5</RefreshPeriod>");  // too short to be meant
    const Bookie game;
    Refresh();
    Refresh();
    Fight(Warmup);
    Calendar::Pass(8h - 1s);
    Update();
    EXPECT_FALSE(CanRefresh());
    EXPECT_EQ(GetCurrentAttempts(Warmup), 4);

    Calendar::Pass(10min);
    Update();
    EXPECT_TRUE(CanRefresh());
    EXPECT_EQ(GetCurrentAttempts(Warmup), 5);
    EXPECT_EQ(TimeBeforeRefresh(), 480 * kMinute);
}

TEST(ArenaBooks, OldAndDamagedBlocksAreReadAsFarAsTheyGo) {
    const Bookie game;
    Fight(Unequal);
    BinaryUnit old = OldBlock(1, 2, 7);
    ASSERT_TRUE(Read(old));
    EXPECT_EQ(GetCurrentCompetitionLevel(), 8);
    EXPECT_EQ(GetFightBet(Unequal).Diamonds, 5u) << "it has no runs of wins";

    BinaryUnit wild = OldBlock(200, 1000, -5);
    SaveWriter(wild.Stream())(std::uint8_t{255}, std::uint8_t{255});
    ASSERT_TRUE(Read(wild));
    EXPECT_EQ(RefreshesDone(), 2);
    EXPECT_EQ(GetCurrentAttempts(Warmup), 5);
    EXPECT_EQ(GetCurrentCompetitionLevel(), 1);
    EXPECT_EQ(GetFightBet(Unequal).Diamonds, 20u);

    BinaryUnit cut;
    cut.Stream().WriteInt32(1);
    EXPECT_FALSE(Read(cut));
}
