#include <string>
#include <vector>

#include "levels/map/current_level.h"
#include "levels/map/level_data.h"
#include "levels/map/levels_manager.h"
#include "save/game_lock.h"
#include "support/calendar.h"
#include "support/town_visit.h"
#include "town/quests/quest_manager.h"
#include "windows/town/town_gui.h"
#include "windows/windows_scene.h"

using namespace Screen;
using enum BuildingType;

namespace {

struct Buildings : testing::Test, TownVisit {
    using Key = engine::Key;

    Buildings() {
        TownGUI::EventBuildingAction().Connect(connections,
                                               [this](BuildingType building, WindowAction action) {
                                                   if (action == WindowAction::HelloReaded)
                                                       greeted.push_back(building);
                                               });
        TownGUI::EventBuildingTabOpened().Connect(
            connections, [this](BuildingType, int tab) { opened_tabs.push_back(tab); });
    }
    ~Buildings() override { EXPECT_EQ(TakeErrors(), std::vector<std::string>{}); }

    /// The names of all tabs that can be seen.
    static std::string Tabs() {
        std::string names;
        if (const engine::SceneObject* place = Find("Houses/Place"))
            for (const engine::SceneObject* tab : place->Children())
                if (tab->IsActive() && tab->Name().ends_with("Tab")) names += tab->Name();
        return names;
    }
    static void Hit(Key key) {
        Tap(key);
        Settle();
    }

    std::vector<BuildingType> greeted;
    std::vector<int> opened_tabs;
    GameEvent::EventConnections connections;
};

TEST_F(Buildings, EveryTabOpensByItsNumberAndLeadsBack) {
    const std::pair<BuildingType, std::vector<const char*>> houses[] = {
        {Blacksmith, {"Talk", "Smithy", "Trade"}},
        {Watchtower, {"Talk", "Arena", "Missions", "Training"}},
        {Inn, {"Talk", "Guild", "Challenge"}},
        {Store, {"Talk", "", "Trade", "Offers"}}};
    for (const auto& [building, tabs] : houses) {
        Open(building);
        for (int index = -1; const std::string tab : tabs) {
            ++index;
            if (tab.empty()) continue;  // the trader has no work for anybody
            SCOPED_TRACE(tab);
            Press("MainTab/" + tab + "Button");
            EXPECT_FALSE(Find("MainTab"));
            EXPECT_EQ(std::exchange(opened_tabs, {}), std::vector{index});
            Press("Houses/BackButton");
            EXPECT_EQ(Tabs(), "MainTab");
            EXPECT_TRUE(Find("Keeper/Speech") && !Find("Houses/BackButton"));
        }
        Leave();
        EXPECT_FALSE(GameState::IsPaused());
    }
}

TEST_F(Buildings, TheSmithGreetsThenRefusesAndLetsHimInOnceUnlocked) {
    GameLock::SetBuildingMainTabLocked(Blacksmith, true);
    TownGUI::SetNeedShowHello(true);
    Open(Blacksmith);
    EXPECT_EQ(Tabs(), "HelloTab");
    Hit(Key::Enter);
    EXPECT_EQ(greeted, std::vector{Blacksmith});
    EXPECT_EQ(Tabs(), "LockedTab");
    Hit(Key::Enter);
    EXPECT_FALSE(Find("BlacksmithWindow") || GameState::IsPaused());

    Open(Blacksmith);
    Leave();
    GameLock::SetBuildingMainTabLocked(Blacksmith, false);
    Open(Blacksmith);
    EXPECT_EQ(Tabs(), "MainTab");
}

TEST_F(Buildings, WhoLeavesDuringTheGreetingHasBeenGreeted) {
    TownGUI::SetNeedShowHello(true);
    Open(Inn);
    Hit(Key::Escape);
    EXPECT_FALSE(Find("InnWindow") || Find("MenuWindow"));
    EXPECT_EQ(greeted, std::vector{Inn});
    Open(Inn);
    EXPECT_EQ(Tabs(), "MainTab");
    Leave();
    EXPECT_EQ(greeted, std::vector{Inn});
}

TEST_F(Buildings, AGreetingThatIsTakenBackDoesNotCountAsHeard) {
    TownGUI::SetNeedShowHello(true);
    TownGUI::ShowTrainingTab();
    Settle();
    EXPECT_EQ(Tabs(), "HelloTab");
    TownGUI::SetNeedShowHello(false);
    Leave();
    TownGUI::ShowTrainingTab();
    Settle();
    EXPECT_EQ(Tabs(), "TrainingTab");
    EXPECT_EQ(opened_tabs, std::vector{3});
    EXPECT_TRUE(greeted.empty());
    Leave();
    Open(Watchtower);
    EXPECT_EQ(Tabs(), "MainTab");
}

TEST_F(Buildings, ALockHoldsOnlyWhereTheKeeperHasAnAnswerForIt) {
    GameLock::SetFullBuildingLocked(Inn, true);
    Open(Inn, "Guild");
    EXPECT_EQ(Tabs(), "GuildTab");
    Hit(Key::Enter);
    EXPECT_EQ(TextOf("MessageWindow/Text"), "Every chair is taken tonight.");
    Hit(Key::Escape);
    Hit(Key::Backspace);
    Press("ChallengeButton");
    EXPECT_EQ(Tabs(), "ChallengeLockedTab");
    Hit(Key::Enter);
    EXPECT_EQ(Tabs(), "MainTab");
}

TEST_F(Buildings, TheKeysAloneLeadToAnyTabAndOutAgain) {
    for (const Key key : {Key::D, Key::Enter, Key::Down, Key::Down, Key::Enter}) Hit(key);
    EXPECT_EQ(Tabs(), "TrainingTab") << "the first arrow chooses the main button, the second the one below";
    Hit(Key::Backspace);
    EXPECT_EQ(Tabs(), "MainTab");
    Hit(Key::Escape);
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(Buildings, AStoryIsToldPageByPageAndBeginsAnew) {
    Open(Inn, "Talk");
    Hit(Key::Enter);
    Hit(Key::Enter);
    EXPECT_EQ(TextOf("TalkTab/Words"), "I keep their tables free.");
    EXPECT_FALSE(Find("NextButton"));
    Hit(Key::Enter);
    Press("TalkButton");
    EXPECT_EQ(TextOf("TalkTab/Words"), "They all sit here before they go down.");
}

TEST_F(Buildings, OnlyTheFirstMissionClickedStartsAndItsPayIsAllItsReward) {
    LevelsManager::GetLevel(9)->SetReward({.Diamonds = 5});
    Open(Watchtower, "Missions");
    EXPECT_EQ(TextOf("Mission1/Pay/ValueText"), "550");
    EXPECT_EQ(TextOf("Mission2/Recommended/ValueText"), "29");
    Click("Mission2");
    Click("Mission1");
    EXPECT_EQ(CurrentLevel::Id(), 9);
    const auto gold = Bags().Gold(), diamonds = Bags().Diamonds();
    CurrentLevel::Data()->AddRewardToInventory(Bags());
    EXPECT_EQ(Bags().Gold(), gold + 1200);
    EXPECT_EQ(Bags().Diamonds(), diamonds);
}

TEST_F(Buildings, AtChristmasTheSmithHasWork) {
    Open(Blacksmith);
    EXPECT_TRUE(Find("TradeButton") && !Find("WorkButton"));

    Calendar::Set(2026, 12, 24);
    Relaunch();
    GoToTown();
    while (GameGUIBase::Instance()->IsSomeWindowShown()) Hit(Key::Enter);
    const Quest& quest = *QuestManager::GetQuest("find_christmas_hat");
    Open(Blacksmith, "Work");
    EXPECT_EQ(TextOf("WorkTab/Words"), quest.Info());
    Press("AgreeButton");
    EXPECT_EQ(quest.QuestState(), TaskQuestState::Running);
    Press("WorkButton");
    EXPECT_EQ(TextOf("WorkTab/Words"), quest.ProgressInfo());
    EXPECT_TRUE(Find("WorkTab/OkButton") && !Find("AgreeButton"));
}

TEST_F(Buildings, TheCaptainTakesHimIntoTheGuildAtTheDoor) {
    using Mode = TownGUI::WarriorsWindowMode;
    QuestManager::StartQuest("join_guild", false);
    TownGUI::WarriorsWindowSetMode(Mode::Task, "warriors_window_join_guild");
    Open(Watchtower);
    EXPECT_EQ(TextOf("GuildWindow/OkButton"), "Agreed");
    Hit(Key::Escape);
    EXPECT_FALSE(Find("GuildWindow") || Find("MenuWindow"));
    Open(Watchtower);
    Reports reports(TownGUI::EventGuildWindowAction());
    Hit(Key::Enter);
    EXPECT_EQ(reports.Take(), std::vector{WindowAction::YesClicked});
    EXPECT_EQ(QuestManager::GetQuestState("join_guild"), TaskQuestState::Done);

    TownGUI::WarriorsWindowSetMode(Mode::Text, "guild_ready");
    Hit(Key::Enter);
    EXPECT_FALSE(Find("GuildWindow") || GameState::IsPaused());
    TownGUI::WarriorsWindowSetMode(Mode::Normal, "");
    Open(Watchtower);
    EXPECT_EQ(Tabs(), "MainTab");
}

}  // namespace
