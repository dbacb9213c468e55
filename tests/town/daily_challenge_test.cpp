#include "town/quests/daily_challenge_manager.h"

#include <gtest/gtest.h>

#include "core/documents.h"
#include "core/save/packed_date.h"
#include "engine/scene/clock.h"
#include "game/saved_game.h"
#include "save/save_blocks.h"

using namespace DailyChallengeManager;

namespace {

constexpr std::int64_t kMinute = 60 * kTicksPerSecond;
constexpr std::int64_t kHour = 60 * kMinute;
constexpr std::int64_t kMidnight = 739'000 * kTicksPerDay;

std::string Daily(int id, const std::string& type, const std::string& tags = "") {
    const std::string number = std::to_string(id);
    return "<Quest name='q" + number + "' id='" + number + "' type='daily" + type + "' tags='" + tags +
           "' one_scene='false'><Task type='empty'/></Quest>";
}

/// One required quest, 101, and three random ones.
struct Inn : SavedGame {
    explicit Inn(const std::string& tags_102 = "", const std::string& tags_103 = "") {
        quests = Daily(101, "required") + Daily(102, "random", tags_102) + Daily(103, "random", tags_103) +
                 Daily(104, "random");
        Start();
        SetTime(kMidnight + 12 * kHour);
        ClearData();
    }
    ~Inn() { engine::Clock::SetUtcNow({}); }

    static void SetTime(std::int64_t utc) { engine::Clock::SetUtcNow(utc); }
    /// The program ends and starts again.
    void Restart() {
        PlayerProfile::SaveGame();
        Start();
    }
};

void FinishAll() {
    for (int i = 0; i < NumDailyQuests(); ++i) GetQuest(i).Done();
}

}  // namespace

TEST(DailyChallenge, ANewOneComesEveryMorning) {
    struct Case {
        std::int64_t now, next;  // after midnight
    };
    const Case cases[] = {
        {5 * kHour - kTicksPerSecond, 5 * kHour},
        {5 * kHour + kTicksPerSecond, kTicksPerDay + 5 * kHour},
    };
    Inn inn;
    for (const Case& c : cases) {
        inn.SetTime(kMidnight + c.now);
        ClearData();
        EXPECT_EQ(TimeBeforeRefresh(), c.next - c.now);
    }
    FinishAll();
    EXPECT_TRUE(IsDone());
    inn.SetTime(kMidnight + kTicksPerDay + 5 * kHour - 1);
    Update();
    EXPECT_TRUE(IsDone());
    inn.SetTime(kMidnight + kTicksPerDay + 5 * kHour + 1);
    Update();
    EXPECT_FALSE(IsDone());
    EXPECT_EQ(GetQuest(0).Id(), 101);
    EXPECT_EQ(GetQuest(0).QuestState(), TaskQuestState::Running);
}

TEST(DailyChallenge, RandomQuestsNeverShareATag) {
    Inn inn("FindItem", "Arena, FindItem");
    for (int day = 0; day < 20; ++day) {
        ClearData();
        ASSERT_EQ(NumDailyQuests(), 1 + 2);
        EXPECT_EQ(GetQuest(1).Tags() & GetQuest(2).Tags(), 0);
    }
}

TEST(DailyChallenge, TheRewardIsThatOfTheMorning) {
    Inn inn;
    PlayerProfile::GamePlayer().PlayerStats().AddExperience(100'000'000);
    const std::uint64_t level = PlayerProfile::GamePlayer().PlayerStats().Level();
    ASSERT_GT(level, 1u);
    EXPECT_EQ(GetReward().Gold, 300u + 25);
    ClearData();
    EXPECT_FALSE(IsRewardGained());

    Load(ParseDocument(
        R"(<DailyChallenge><RandomQuests/><Gold baseCount="7"/><Diamonds count="2"/></DailyChallenge>)"));
    const Reward reward = GetReward();
    EXPECT_EQ(reward.Gold, 7u);
    EXPECT_EQ(reward.Diamonds, 2u);
    EXPECT_TRUE(IsRewardGained());
    ClearData();
    EXPECT_EQ(NumDailyQuests(), 1 + 3);
}

TEST(DailyChallenge, ItGoesOnAfterTheNextStartUntilItsTimeIsUp) {
    Inn inn;
    int changes = 0;
    EventChanged().Connect([&] { ++changes; });
    SetIsChallengeViewed(true);
    SetIsChallengeViewed(true);
    EXPECT_EQ(changes, 1);
    const std::uint16_t second = GetQuest(1).Id();

    inn.Restart();
    EXPECT_TRUE(IsChallengeViewed());
    EXPECT_FALSE(IsDone());
    EXPECT_EQ(TimeBeforeRefresh(), 17 * kHour);
    ASSERT_EQ(NumDailyQuests(), 1 + 3);
    EXPECT_EQ(GetQuest(1).Id(), second);
    FinishAll();
    EXPECT_TRUE(IsDone());

    inn.SetTime(kMidnight + 2 * kTicksPerDay);
    inn.Restart();
    EXPECT_FALSE(IsChallengeViewed());
    EXPECT_FALSE(IsDone());
    EXPECT_EQ(TimeBeforeRefresh(), 5 * kHour);
}

TEST(DailyChallenge, AQuestThatIsGoneBringsANewChallenge) {
    Inn inn;
    PlayerProfile::SaveGame();
    inn.quests = Daily(201, "required");
    inn.Start();
    ASSERT_EQ(NumDailyQuests(), 1);
    EXPECT_EQ(GetQuest(0).Id(), 201);
}

TEST(DailyChallenge, TheShippedDocumentLoads) {
    Inn inn;
    Load(ShippedDocument("QuestsInfo/DailyChallenge"));
    EXPECT_EQ(GetReward().Gold, 300u + 25);
    EXPECT_ANY_THROW(Load(ParseDocument("<Challenge/>")));
}

TEST(DailyChallenge, GoesOnAfterTheClockOnceStoodAYearAhead) {
    Inn inn;
    inn.SetTime(kMidnight + 365 * kTicksPerDay);
    Update();
    inn.SetTime(kMidnight + 12 * kHour);
    Update();
    EXPECT_EQ(TimeBeforeRefresh(), 17 * kHour);
}
