/*
 * Lets a careful player go through at most five runs and checks the diary and the hero afterwards.
 */
#include "support/campaign/campaign.h"

#include <gtest/gtest.h>

#include <set>

#include "support/hero.h"
#include "town/masteries/mastery_data.h"
#include "town/masteries/mastery_manager.h"

TEST(TheCampaign, BeginsWithFiveRunsInWhichTheHeroGrows) {
    Campaign campaign({.temper = Temper::Of(Temper::Kind::Careful), .most_runs = 5});
    const Diary& diary = campaign.Play();

    EXPECT_EQ(diary.faults, std::vector<std::string>{});
    ASSERT_EQ(diary.runs.size(), 5u);
    // A set counts a level that was won twice only once, so three different ones must be won.
    std::set<std::uint16_t> places;
    for (const DiaryEntry& run : diary.runs)
        if (run.is_won) places.insert(run.level_id);
    EXPECT_GE(places.size(), 3u);
    EXPECT_GE(Hero::Stats().Level(), 4u);
    EXPECT_GT(MasteryManager::GetMasteryData(MasteryType::Swords)->SkillPoints(), 0u);
}
