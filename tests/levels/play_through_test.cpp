#include "support/play_through.h"

#include <gtest/gtest.h>

#include "support/running_game.h"

TEST(PlayThrough, TheFirstDungeonIsWorthTheWay) {
    RunningGame game;
    const RunReport report = PlayThrough(game, 2, 1);
    SCOPED_TRACE(RunReport::Heading() + '\n' + report.Line());
    EXPECT_EQ(report.outcome, RunReport::Outcome::Won);
    EXPECT_GT(report.levels_gained, 0u);
    EXPECT_GT(report.things_put_on, 0);
    EXPECT_LT(report.lowest_health, 0.8);
}
