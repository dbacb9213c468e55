/*
 * Checks that refill times lie on a grid that runs in whole periods both ways from five in the
 * morning.
 */
#include "save/refill_grid.h"

#include <gtest/gtest.h>

#include "support/calendar.h"

using namespace std::chrono_literals;

TEST(RefillGrid, ItsPointsLieWholePeriodsFromFiveInTheMorning) {
    struct Case {
        std::chrono::seconds now, period, next;
    };
    // With 8 hours the points are 5, 13, 21 and 29 o'clock, so 23:00 leads to five the next
    // morning. A time exactly on a point gives that point itself.
    const Case cases[] = {
        {4h + 3min, 600s, 4h + 10min}, {5h, 600s, 5h},      {5h + 1s, 600s, 5h + 10min},
        {6h + 59min, 2h, 7h},          {23h, 8h, 24h + 5h}, {1h, 168h, 5h},
    };
    for (const Case& c : cases) {
        Calendar::Set(2026, 7, 15, 0);
        const std::int64_t midnight = engine::Clock::UtcNow();
        Calendar::Pass(c.now);
        EXPECT_EQ(RefillGrid::NextPoint(c.period.count() * kTicksPerSecond) - midnight,
                  c.next.count() * kTicksPerSecond);
    }
}
