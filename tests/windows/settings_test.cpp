/*
 * Opens the settings window and the small windows around it, works them by click or key, and then
 * checks the texts shown, the stored settings and the reports sent. A window is left to settle
 * after it opens, so that its controls can be found and clicked. The profile's page addresses are
 * shared by the whole program, so tests that set one clear it again.
 */
#include "engine/interface/layout.h"
#include "rules/balance/game_variables.h"
#include "save/game_settings.h"
#include "save/player_account.h"
#include "windows/menu/invitations.h"
#include "windows/windows_scene.h"

using namespace Screen;

namespace {

using Settings = InTown;

// The first pass leaves by the close button. The checks at the start of the second pass, names on
// and volume 100, then prove that nothing was kept.
TEST_F(Settings, CountOnlyWhenTheyAreApplied) {
    for (const std::string button : {"CloseButton", "ApplyButton"}) {
        EXPECT_TRUE(GameSettings::ParametersCurrent().ShowItemNames);
        GameGUIBase::ShowSettingsWindow();
        Settle();
        EXPECT_EQ(TextOf("Volume/Title"), "Volume: 100");
        Click("SettingsSlider");
        Click("ShowItemNames");
        EXPECT_EQ(TextOf("Volume/Title"), "Volume: 50");
        Click("SettingsWindow/" + button);
        Settle();
    }
    // Starts the settings afresh, so that the checks below see what was stored and not what was
    // left in memory.
    GameSettings::Reset();
    GameSettings::Init();
    EXPECT_FALSE(GameSettings::ParametersCurrent().ShowItemNames);
    EXPECT_EQ(GameSettings::ParametersCurrent().Volume, 0.5f);
}

TEST_F(Settings, OfferStoreAndPagesOnlyWhereThereAreSome) {
    GameGUIBase::ShowSettingsWindow();
    EXPECT_FALSE(Find("Settings/Store") || Find("RateUsButton") || Find("FacebookButton"));
    EXPECT_FALSE(Find("Settings/Language") || Find("Settings/Vibration")) << "one language, no game pad";

    GameSettings::Parameters parameters = GameSettings::ParametersCurrent();
    // That is 12.5 percent, which the window shows as 12.
    parameters.Volume = 0.125f;
    parameters.StoreType = IAP::StoreType::RuStore;
    GameSettings::Apply(parameters);
    // The page is needed only while the window is being built: it is cleared right after, and the
    // button is still there to click.
    PlayerProfile::store_page = "https://example.org";
    GameGUIBase::ShowSettingsWindow();
    PlayerProfile::store_page.clear();
    Settle();
    EXPECT_EQ(TextOf("Volume/Title"), "Volume: 12");
    Click("Settings/Store/RightButton");
    EXPECT_EQ(TextOf("Settings/Store/OptionText"), "Google Play");
    Click("RateUsButton");
    EXPECT_TRUE(Find("RateUsWindow") && !Find("RateUsWindow/NotShowingToogle"));
}

TEST_F(Settings, AnInvitationThatCameByItselfCanBeSwitchedOff) {
    GameGUIBase::ShowFacebookWindow(InvitationMode::PopUp);
    Settle();
    EXPECT_EQ(TextOf("RewardCount"), "x10");
    EXPECT_TRUE(Find("AfterTutorialInfoText"));
    PlayerProfile::GamePlayer().PlayerStats().SetLevel(GameVariables::Other.FacebookPopUpFirstLevel);
    Click("FacebookWindow/NotShowingToogle");
    EXPECT_FALSE(PlayerProfile::NeedShowFacebookPopUp()) << "it would open nothing";
    PlayerProfile::social_page = "https://example.org";
    // Still wanted although the toggle has been clicked, because the toggle takes effect when the
    // window closes.
    EXPECT_TRUE(PlayerProfile::NeedShowFacebookPopUp());
    Click("FacebookWindow/CloseButton");
    EXPECT_FALSE(PlayerProfile::NeedShowFacebookPopUp());
    PlayerProfile::social_page.clear();
}

TEST_F(Settings, AnInvitationThatIsOpenedHereStaysSwitchedOff) {
    // Set beforehand, because a window opened by a button has no toggle and so must leave the flag
    // alone when it closes.
    PlayerProfile::SetRateUsDontShowAgain(true);
    GameGUIBase::ShowRateUsWindow(InvitationMode::Button);
    Settle();
    Click("RateUsWindow/CloseButton");
    EXPECT_TRUE(PlayerProfile::RateUsInvitation().is_dont_show_again);
}

TEST_F(Settings, TheKeysReachEveryControl) {
    GameGUIBase::ShowSettingsWindow();
    Settle();
    Tap(Key::Down);
    EXPECT_NEAR(glm::distance(MiddleOf("Keyboard/Frame"), MiddleOf("ApplyButton")), 0, 1);
    Tap(Key::Up);
    Tap(Key::Enter);                                        // the last toggle
    for (int steps = 0; steps < 3; ++steps) Tap(Key::Tab);  // past Apply and the close button
    // Each press takes off 5, from 100 to 90.
    Tap(Key::Left);
    Tap(Key::Left);
    EXPECT_EQ(TextOf("Volume/Title"), "Volume: 90");

    // Moving the pointer takes the frame away, and Enter then goes to Apply, which stores the
    // toggle switched off above.
    engine::Input::Feed::PointerMoved(kBesideTheWindow);
    Step();
    EXPECT_FALSE(Find("Keyboard/Frame"));
    Tap(Key::Enter);  // the main button
    Settle();
    EXPECT_FALSE(GameSettings::ParametersCurrent().ImprovedShadersEnabled);
    EXPECT_FALSE(GameState::IsPaused()) << "the key has opened no building";
}

TEST_F(Settings, TheKeysScrollAListToWhatTheyChoose) {
    // One slot to a row puts the tenth slot far down, so the list has to scroll to show it.
    engine::SceneObject& sample = Place("GUI/Samples/Inventory");
    sample.FindNamed("Slots")->Find<engine::GridLayout>()->Destroy();
    sample.FindNamed("Slots")->Add<engine::ColumnLayout>();
    Step();
    for (int steps = 0; steps < 14; ++steps) Tap(Key::Tab);  // four tabs, then the slots
    EXPECT_NEAR(glm::distance(MiddleOf("Keyboard/Frame"), MiddleOf("InventorySample/Slot10")), 0, 1);
    EXPECT_TRUE(engine::Rectangle::For(*Find("InventorySample/View"))
                    .ScreenRect()
                    .Contains(MiddleOf("InventorySample/Slot10")));
}

TEST_F(Settings, TheChoiceOfAStoreIsReportedBeforeItsWindowCloses) {
    using enum WindowAction;
    // Listens before the first window opens, or the first Opened would be missed. The store button
    // gives three reports, the close button two.
    Reports reports(GameGUIBase::EventChooseStoreWindowAction());
    for (const std::string button : {"RuStoreButton", "CloseButton"}) {
        GameGUIBase::ShowChooseStoreWindow();
        Settle();
        Click("ChooseStoreWindow/" + button);
        Settle();
    }
    EXPECT_EQ(reports.Take(), (std::vector{Opened, ChooseRuStore, Closed, Opened, Closed}));
}

TEST_F(Settings, EnterAloneThrowsNothingAway) {
    Reports reports(GameGUIBase::EventSystemMessageWindowAction());
    GameGUIBase::ShowSystemMessage("delete_item_confirmation");
    Settle();
    Tap(Key::Enter);
    Tap(Key::Enter);
    // However often Enter is pressed, the last answer reported is no.
    EXPECT_EQ(reports.back(), WindowAction::NoClicked);
}

}  // namespace
