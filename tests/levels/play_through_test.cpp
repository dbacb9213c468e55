#include "support/play_through.h"

#include <gtest/gtest.h>

#include "support/running_game.h"

TEST(PlayThrough, TheFirstDungeonCanBeWon) {
    RunningGame game;
    const RunReport report = PlayThrough(game, 2, 1);
    EXPECT_EQ(report.outcome, RunReport::Outcome::Won) << report.Line();
}
