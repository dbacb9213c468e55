#include "core/texts/localization.h"
#include "levels/map/current_level.h"
#include "levels/map/level_data.h"
#include "levels/map/levels_manager.h"
#include "save/game_lock.h"
#include "windows/town/town_gui.h"
#include "windows/windows_scene.h"

using namespace Screen;

namespace {

struct Town : InTown {
    static void OpenMap() {
        TownGUI::ShowBuildingWindow(BuildingType::Gate);
        Run(2.5f);
    }
    static void SetHeroLevel(std::uint64_t level) {
        PlayerProfile::GamePlayer().PlayerStats().SetLevel(level);
    }
};

TEST_F(Town, KeysAndSignLeadAlongTheStreetAndIntoItsBuildings) {
    EXPECT_EQ(TextOf("EnterButton"), "Gate");
    Tap(Key::D);
    Run(1);
    Click("Sign/RightButton");
    Run(1);
    EXPECT_EQ(TextOf("EnterButton"), "Smith");
    Tap(Key::Enter);
    Settle();
    EXPECT_TRUE(Find("BlacksmithWindow"));
    Tap(Key::Escape);
    Settle();
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(Town, WhoWalksOnLeavesTheButtonsToWhichTheArrowsHadLed) {
    Tap(Key::Right);
    EXPECT_TRUE(Find("Keyboard/Frame"));
    for (const Key key : {Key::D, Key::D}) Tap(key);
    Run(1);
    EXPECT_FALSE(Find("Keyboard/Frame"));
    Tap(Key::Enter);
    Settle();
    EXPECT_TRUE(Find("BlacksmithWindow"));
}

TEST_F(Town, AClickOnAButtonDoesNotReachTheBuildingBehindIt) {
    const Vec2 on_the_gate{640, 400};
    engine::Rectangle::For(*Find("TownHud/MenuButton")).Object().SetPosition(Vec3(on_the_gate, 0));
    Click("TownHud/MenuButton");
    Settle();
    EXPECT_TRUE(Find("MenuWindow") && !Find("GateWindow"));
    ClickAt(kBesideTheWindow);
    Settle();
    EXPECT_FALSE(GameState::IsPaused());
    ClickAt(on_the_gate + Vec2(0, 60));
    EXPECT_TRUE(Find("GateWindow"));
}

TEST_F(Town, ANewPointAppearsOnceAndHoldsTheMapOpenMeanwhile) {
    TownGUI::ShowBuildingWindow(BuildingType::Gate);
    Settle();
    Tap(Key::Escape);
    EXPECT_FALSE(Find("GateWindow/CloseButton"));
    Run(2);
    EXPECT_EQ(LevelsManager::GetMapLevel(1)->CurrentState(), MapLevel::State::Shown);

    GameGUIBase::ShowMessage("function_unavailable", true);
    Settle();
    Tap(Key::Escape);
    Settle();
    EXPECT_TRUE(GameState::IsPaused()) << "the map is still open";
    Click("GateWindow/CloseButton");
    Settle();
    EXPECT_FALSE(GameState::IsPaused());
    TownGUI::ShowBuildingWindow(BuildingType::Gate);
    Settle();
    EXPECT_TRUE(Find("GateWindow/CloseButton"));
}

TEST_F(Town, APointTellsHowHardItsLevelIsAndStartsIt) {
    OpenMap();
    Click("Level2/Point");
    EXPECT_FALSE(Find("LevelWindow")) << "it is hidden";
    Click("Level1/Point");
    Settle();
    EXPECT_EQ(TextOf("Difficulty/ValueText"), "Normal");
    EXPECT_FALSE(Find("LevelWindow/InfoText"));
    Tap(Key::Escape);
    Settle();
    EXPECT_TRUE(Find("GateWindow") && !Find("LevelWindow") && !Find("Sheet/Selection"));

    SetHeroLevel(3);
    Click("Level1/Point");
    Settle();
    EXPECT_EQ(TextOf("LevelWindow/InfoText"),
              "This place teaches you little.\nExperience: <color=#F0614FFF>-10%</color>");
    Click("LevelWindow/GoButton");
    EXPECT_EQ(CurrentLevel::Id(), 2);
    EXPECT_EQ(CurrentLevel::Data()->MapLevelId(), 1);
}

TEST_F(Town, WhatIsChildsPlayPointsToTheWatchtowerWhenAMissionThereFits) {
    struct Case {
        std::uint64_t hero;
        bool is_watchtower_locked, is_hint_expected;
    };
    for (const Case& c : {Case{25, false, false},
                          {26, false, true},
                          {30, false, true},
                          {30, true, false},
                          {31, false, false}}) {
        SetHeroLevel(c.hero);
        GameLock::SetBuildingMainTabLocked(BuildingType::Watchtower, c.is_watchtower_locked);
        OpenMap();
        Click("Level1/Point");
        Settle();
        EXPECT_EQ(TextOf("Difficulty/ValueText"), "Child's play");
        EXPECT_EQ(
            TextOf("LevelWindow/InfoText").ends_with(Localization::Translated("less_exp_info_missions")),
            c.is_hint_expected)
            << c.hero;
        Tap(Key::Escape);
        Settle();
        Click("GateWindow/CloseButton");
        Settle();
    }
}

TEST_F(Town, ThePointsGrowWithTheHero) {
    struct Case {
        std::uint64_t hero;
        std::vector<int> levels;
    };
    const Case cases[] = {{3, {2, 3, 5, 7, 4, 6}},
                          {4, {10, 3, 5, 7, 4, 6}},
                          {31, {10, 12, 11, 7, 19, 13}},
                          {36, {10, 21, 11, 23, 19, 20}}};
    for (const Case& c : cases) {
        SetHeroLevel(c.hero);
        OpenMap();
        std::vector<int> levels;
        for (std::uint16_t point = 1; point <= 6; ++point)
            levels.push_back(LevelsManager::GetMapLevel(point)->LevelId());
        EXPECT_EQ(levels, c.levels) << c.hero;
    }
    LevelsManager::GetMapLevel(5)->SetMarked(false);
    OpenMap();
    EXPECT_FALSE(LevelsManager::GetMapLevel(5)->IsMarked());
}

}  // namespace
