#include <utility>

#include "engine/interface/interface.h"
#include "gui/front/gui_style.h"
#include "rules/balance/game_variables.h"
#include "windows/windows_scene.h"

using namespace Screen;

namespace {

using Manager = InTown;

TEST_F(Manager, TheGameIsPausedFromTheFirstWindowUntilTheLastHasClosed) {
    GUIWindow* windows[] = {Windows().settingsWindow, Windows().messageWindow};
    for (int order = 0; order < 2; ++order) {
        EXPECT_FALSE(GameState::IsPaused());
        GameGUIBase::ShowSettingsWindow();
        GameGUIBase::ShowMessage("function_unavailable", true);
        GameGUIBase::ShowMessage("function_unavailable", true);
        Settle();
        windows[order]->Hide();
        Settle();
        EXPECT_TRUE(GameState::IsPaused());
        windows[1 - order]->Hide();
        EXPECT_TRUE(GameState::IsPaused()) << "it still fades";
        Settle();
    }
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(Manager, MessagesTakeEachOthersPlaceAlsoWithinOneFrame) {
    GameGUIBase::ShowHelpMessage("help_walk");
    GameGUIBase::ShowBigMessage("help_walk", true);
    GameGUIBase::ShowTitledMessage("good_weight_title", "good_weight", false);
    Settle();
    EXPECT_FALSE(Find("HelpMessageWindow") || Find("BigMessageWindow"));
    EXPECT_EQ(TextOf("TitledMessageWindow/Title"), "Light load");
    Click("TitledMessageWindow/CloseButton");
    Settle();
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(Manager, EscapeClosesTheLastWindowAndSaysNoToAQuestion) {
    GameGUIBase::ShowSettingsWindow();
    GameGUIBase::ShowSystemMessage("back_to_town_confirmation");
    GameGUIBase::ShowMessage("function_unavailable", true);
    Settle();
    bool said_no = false;
    GameEvent::EventConnections listening;
    GameGUIBase::EventSystemMessageWindowAction().Connect(
        listening, [&](WindowAction action) { said_no |= action == WindowAction::NoClicked; });
    for (const char* topmost : {"MessageWindow", "SystemMessage"}) {
        EXPECT_TRUE(Find(topmost) && !said_no);
        Tap(Key::Escape);
        Settle();
        EXPECT_FALSE(Find(topmost));
        EXPECT_TRUE(Find("SettingsWindow"));
    }
    EXPECT_TRUE(said_no);
    Tap(Key::Escape);
    Settle();
    EXPECT_FALSE(GameState::IsPaused()) << "nor has the key opened the menu";
}

TEST_F(Manager, TheHudReturnsOnlyAfterTheSettingsThatTheMenuHasOpened) {
    Tap(Key::Escape);
    Settle();
    EXPECT_TRUE(Find("MenuWindow/MenuButton"));
    EXPECT_FALSE(Find("MenuWindow/RetryButton") || Find("MenuWindow/ToTownButton"));
    Click("MenuWindow/SettingsButton");
    Settle();
    EXPECT_FALSE(GameGUIBase::IsHudShown());
    ClickAt(kBesideTheWindow);
    Settle();
    EXPECT_TRUE(GameGUIBase::IsHudShown());
}

TEST_F(Manager, StatsAreResetOnlyWhenThereAreSomeAndTheyCanBePaidAndThenOnce) {
    PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    const auto say_yes_twice = [] {
        GameGUIBase::ShowConfirmResetPlayerStatsWindow();
        Windows().statsResetWindow->Hide(WindowAction::YesClicked);
        Windows().statsResetWindow->Hide(WindowAction::YesClicked);
        Settle();
    };
    const std::uint64_t price = stats.CalculateStatsResetPrice(), points = stats.StatPoints() + 1;
    stats.IncStatPoints(1);
    Bags().AddDiamonds(price);
    say_yes_twice();
    EXPECT_EQ(Bags().Diamonds(), price);

    stats.PointToStat(PlayerStatType::Agility);
    Bags().DecreaseDiamonds(1);
    say_yes_twice();
    EXPECT_EQ(stats.StatPoints(), points - 1);

    Bags().AddDiamonds(101);
    say_yes_twice();
    EXPECT_EQ(stats.StatPoints(), points);
    EXPECT_EQ(Bags().Diamonds(), 100u);
}

TEST_F(Manager, StarColoursGoByBandsOfLevels) {
    const auto& colors = GUIStyle::Current().gemStarsColors;
    const auto band = static_cast<std::uint64_t>(GameVariables::Item.GemStarsCount);
    const std::pair<std::uint64_t, std::size_t> cases[] = {
        {0, 0}, {band + 1, 0}, {band + 2, 1}, {2 * band + 2, 2}, {1000, 4}};
    for (const auto& [level, index] : cases)
        EXPECT_EQ(GameGUIBase::GetStarsColor(level), colors.at(index)) << level;
}

TEST_F(Manager, EveryWindowOpensFitsEveryScreenAndCloses) {
    Windows().ForEach([](std::string_view name, auto& held) {
        SCOPED_TRACE(name);
        GUIWindow& window = *held;
        window.GUIWindow::Show();
        Settle();
        EXPECT_TRUE(window.IsShown());
        for (const Vec2 screen : {Vec2(1024, 768), Vec2(2520, 1080), Vec2(1280, 720)}) {
            engine::Interface::SetScreenSize(screen);
            Run(0.05f);
            for (auto* control : window.Object().FindAllBelow<engine::Control>()) {
                const engine::Rect place = control->Node().ScreenRect();
                const bool fits = place.x >= -1 && place.y >= -1 && place.x + place.width <= screen.x + 1 &&
                                  place.y + place.height <= screen.y + 1;
                EXPECT_TRUE(fits || control->Object().template FindAbove<engine::RectMask>())
                    << control->Object().Path() << " at " << screen.x;
            }
        }
        window.GUIWindow::Hide();
        Settle();
        EXPECT_FALSE(window.Object().IsActive());
    });
}

}  // namespace
