/*
 * Plays the training of masteries, the learning of skills and the return of spent points through
 * the windows themselves, and checks texts, purse and points. The fixture brings the hero to known
 * sums and saves them; a test then presses buttons, lets the calendar run where time matters, and
 * relaunches the program. No test calls the save itself, so what is still there after a restart
 * was saved by the actions in the windows. Where a button is clicked twice in a row, the deed must
 * be paid for or refunded once.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <set>

#include "characters/game_player.h"
#include "characters/skills/skill_data.h"
#include "core/texts/localization.h"
#include "gui/front/game_gui_base.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "save/save_blocks.h"
#include "support/calendar.h"
#include "support/screen.h"
#include "support/town_visit.h"
#include "town/masteries/mastery_manager.h"

using namespace std::chrono_literals;
using engine::Key;
using Screen::Find;
using Screen::TextOf;

namespace {

struct SkillsWindows : testing::Test, TownVisit {
    // Empties the purse and the skill points before adding, so that sums such as 1000 - 150 = 850
    // hold whatever the hero began with. The stats reset is unlocked because its button is tested
    // below. The stat points stay as they are, so a test has to read their number first.
    SkillsWindows() {
        GameLock::SetLocked(GameLock::Feature::StatsReset, false);
        Purse().DecreaseGold(Purse().Gold());
        Purse().DecreaseDiamonds(Purse().Diamonds());
        Stats().DecSkillPoints(Stats().SkillPoints());
        Purse().AddGold(1000);
        Purse().AddDiamonds(20);
        PlayerProfile::SaveGame();
    }
    // An error reported during a test fails it here, even if its own checks have passed.
    ~SkillsWindows() override { EXPECT_EQ(TakeErrors(), std::vector<std::string>()); }

    static HumanInventory& Purse() { return PlayerProfile::GamePlayer().PlayerInventory(); }
    static PlayerStats& Stats() { return PlayerProfile::GamePlayer().PlayerStats(); }
    static MasteryData& Swords() { return *MasteryManager::GetMasteryData(MasteryType::Swords); }

    static void Tap(Key key) {
        Screen::Tap(key);
        Screen::Settle();
    }
    void OpenSwords() {
        Press("SkillsButton");
        Press("SkillsWindow/SwordsButton");
    }
    /// What the learn button of a skill answers; nothing when he has learned it.
    std::string Learn(const std::string& skill) {
        Press("Tree/" + skill);
        Press("LearnButton");
        // The text is read before Escape closes the message. A refusal leaves two windows open,
        // the message and the skill's own, and so needs two Escapes; success leaves one.
        const std::string refusal = Find("MessageWindow") ? TextOf("MessageWindow/Text") : "";
        if (!refusal.empty()) Tap(Key::Escape);
        Tap(Key::Escape);
        return refusal;
    }
    /// The program is killed with its windows open.
    void Restart() {
        // No save comes first, so what a test has done must already be in the file.
        Relaunch();
        GoToTown();
    }
};

TEST_F(SkillsWindows, HeTrainsBreaksOffAndTrainsToTheEndOverARestart) {
    Open(BuildingType::Watchtower, "Training");
    EXPECT_EQ(TextOf("Cards/Swords/TimeText") + " " + TextOf("Cards/Swords/PriceText"), "1m 150");
    Press("Cards/Swords");
    Screen::Click("TrainingWindow/TrainingButton");
    Press("TrainingWindow/TrainingButton");  // a double click
    EXPECT_FALSE(Find("TrainingTab/Cards"));
    EXPECT_EQ(TextOf("Running/Title"), "Training: Swords");

    Restart();
    // One payment for two clicks: 1000 - 150.
    EXPECT_EQ(Purse().Gold(), 850u);
    Open(BuildingType::Watchtower, "Training");
    Press("BreakTrainingButton");
    EXPECT_EQ(TextOf("Refund/Number"), "150");
    Press("BreakTrainingConfirmation/NoButton");
    Press("BreakTrainingButton");
    // Yes is clicked twice as well, and the 150 must come back once, giving 1000 and not 1150.
    Screen::Click("BreakTrainingConfirmation/YesButton");
    Press("BreakTrainingConfirmation/YesButton");
    EXPECT_TRUE(Find("TrainingTab/Cards"));

    Restart();
    EXPECT_EQ(Purse().Gold(), 1000u);
    Open(BuildingType::Watchtower, "Training");
    Press("Cards/Swords");
    Press("TrainingWindow/TrainingButton");
    // No frame runs after this minute, so it is the relaunched program that has to find the
    // training ended.
    Calendar::Pass(1min);

    Restart();
    EXPECT_EQ(Swords().Level(), 1);
    ASSERT_TRUE(RunUntil([] { return Find("TrainingEndedMessage") != nullptr; }, 10));
    Screen::Settle();
    EXPECT_EQ(TextOf("TrainingEndedMessage/LevelInfo"), "Level 1\nSword damage +2%");
    Press("NewTrainingButton");
    EXPECT_EQ(TextOf("Cards/Swords/LevelText") + " " + TextOf("Cards/Swords/PriceText"), "1 400");
    EXPECT_TRUE(GameState::IsPaused());

    Restart();
    EXPECT_FALSE(MasteryManager::EndedTrainingMastery()) << "he is told once";
}

TEST_F(SkillsWindows, TheTrainingTabFollowsItsClockAndOffersNothingBeyondTheLastLevel) {
    Swords().SetLevel(9);
    Open(BuildingType::Watchtower, "Training");
    Press("Cards/Swords");
    Press("TrainingWindow/TrainingButton");
    ASSERT_TRUE(Find("MessageWindow")) << "he lacks the gold";
    Tap(Key::Escape);
    // The training window has stayed open under the message, so its button can be pressed again,
    // now with 9000 in the purse.
    Purse().AddGold(8000);
    Press("TrainingWindow/TrainingButton");
    Calendar::Pass(3h + 30min);
    Step();
    // The last level takes four hours. After 3h 30min the frame just run brings the rest a little
    // below 30 minutes.
    EXPECT_EQ(TextOf("Running/TimeText"), "29m 59s");

    Press("BreakTrainingButton");
    Calendar::Pass(30min);
    Screen::Settle();
    EXPECT_FALSE(Find("BreakTrainingConfirmation")) << "there is nothing left to break off";
    EXPECT_TRUE(Find("Cards/Swords/MasteredSign") && !Find("Cards/Swords/PriceText"));
    Press("Cards/Swords");
    EXPECT_TRUE(Find("TrainingWindow") && !Find("TrainingWindow/TrainingButton"));
    EXPECT_FALSE(Find("TrainingWindow/Info")) << "it speaks of the next level";
}

TEST_F(SkillsWindows, HeLearnsWhatHeCanAndIsToldWhatHeLacks) {
    OpenSwords();
    // He lacks both the points and the mastery level here, and the points are named first.
    EXPECT_EQ(Learn("RootSkill"), "You need more skill points.");
    Stats().IncSkillPoints(3);
    EXPECT_EQ(Learn("RootSkill"), "First train this mastery at the watchtower.");
    Swords().SetLevel(3);
    // The mastery is at 3 and there are points to spend, so what is missing is the root skill:
    // once that is learned, the same request succeeds below.
    EXPECT_EQ(Learn("Top/First"), "First raise Swords");
    EXPECT_EQ(Learn("RootSkill"), "");
    EXPECT_TRUE(Find("Tree/Middle/First/Mark") && !Find("Tree/Top/First/Mark")) << "he has seen that one";
    EXPECT_EQ(Learn("Top/First"), "");
    EXPECT_TRUE(Find("Tree/Top/First/Learned") && Find("Tree/Top/Second/Lock"));
    EXPECT_EQ(TextOf("Tree/SkillPoints/Free"), "1");

    Restart();
    // Three were given and two spent, one on each skill.
    EXPECT_EQ(Stats().SkillPoints(), 1u);
    EXPECT_EQ(Swords().SkillPoints(), 2u);
    EXPECT_FLOAT_EQ(Stats().GetFloatParameterValue(CharacterParameterType::AdditionalSwordDamage), 0.08f);
    Press("SkillsButton");
    EXPECT_TRUE(Find("SwordsButton/Mark") && !Find("AxesButton/Mark"));
}

TEST_F(SkillsWindows, ASkillAtItsLastLevelAsksForNothing) {
    Swords().SetLevel(5);
    Stats().IncSkillPoints(9);
    OpenSwords();
    Press("Tree/RootSkill");
    // Five levels use 5 of the 9 points. With 4 left, the learn button is gone because of the last
    // level and not for want of points.
    for (int level = 0; level < 5; ++level) Tap(Key::Enter);
    EXPECT_EQ(TextOf("SkillInfoWindow/LevelInfo"), "Level: 5/5");
    EXPECT_FALSE(Find("LearnButton") || Find("SkillInfoWindow/Needs"));

    // While the skill's window is open, this button closes that one and leaves the big window
    // standing.
    Press("SkillsWindow/CloseButton");
    EXPECT_TRUE(Find("SkillsWindow") && !Find("SkillInfoWindow"));
}

TEST_F(SkillsWindows, SkillPointsComeBackForADiamondWhenThereAreAny) {
    const auto reset = [&] {
        Press("Tree/SkillPoints");
        ASSERT_TRUE(Find("SkillPointsWindow/ResetButton"));
        // The spot is remembered because the second click is aimed at the place, whatever window
        // lies there by then.
        const Vec2 button = Screen::MiddleOf("SkillPointsWindow/ResetButton");
        Screen::ClickAt(button);
        Screen::ClickAt(button);  // a double click doesn't answer the question
        Screen::Settle();
        Screen::Click("SkillPointsResetWindow/ResetButton");
        Press("SkillPointsResetWindow/ResetButton");
    };
    OpenSwords();
    Press("Tree/SkillPoints");
    EXPECT_TRUE(Find("SkillPointsWindow") && !Find("SkillPointsWindow/ResetButton")) << "he has spent none";
    Tap(Key::Escape);

    Swords().SetLevel(1);
    Stats().IncSkillPoints(2);
    Learn("RootSkill");
    reset();
    EXPECT_EQ(TextOf("Tree/RootSkill/Count"), "0");
    Restart();
    // The reset was confirmed by two clicks and has cost one diamond of the 20.
    EXPECT_EQ(Purse().Diamonds(), 19u);
    EXPECT_EQ(Stats().SkillPoints(), 2u);
    EXPECT_EQ(Swords().SkillPoints(), 0u);
}

TEST_F(SkillsWindows, StatPointsComeBackOnceAllAreSpent) {
    const std::uint64_t points = Stats().StatPoints();
    Press("SkillsButton");
    EXPECT_FALSE(Find("SkillsWindow/ResetButton"));
    for (std::uint64_t i = 0; i < points; ++i) Press("SkillsWindow/Strength/PlusTrigger");
    Press("SkillsWindow/ResetButton");
    EXPECT_EQ(TextOf("StatsResetWindow/Diamonds"), "-10");
    // 20 - 11 = 9, one short of the price of 10.
    Purse().DecreaseDiamonds(11);
    Press("StatsResetWindow/ResetButton");
    EXPECT_EQ(TextOf("MessageWindow/Text"), Localization::Translated("lack_of_resources"));
    Tap(Key::Escape);
    // Back to 20, so that 10 remain after the reset.
    Purse().AddDiamonds(11);
    Press("SkillsWindow/ResetButton");
    Press("StatsResetWindow/ResetButton");
    EXPECT_FALSE(Find("SkillsWindow/ResetButton"));

    Restart();
    EXPECT_EQ(Purse().Diamonds(), 10u);
    EXPECT_EQ(Stats().StatPoints(), points);
}

TEST_F(SkillsWindows, ALessonCanHoldItOpen) {
    Press("SkillsButton");
    GameGUIBase::SetSkillsTabsHidden(true);
    GameGUIBase::SetSkillsWindowInteractable(false);
    // Neither the button nor Escape may close the window while it takes no input.
    Press("SkillsWindow/CloseButton");
    Tap(Key::Escape);
    ASSERT_TRUE(Find("SkillsWindow") && !Find("SwordsButton"));

    GameGUIBase::SetSkillsWindowInteractable(true);
    // With an empty text the closing is refused without a word. With a text, as below, a message
    // explains it, and its OK button closes the message alone.
    GameGUIBase::SetSkillsWindowCloseForbidden(true, "");
    Tap(Key::Escape);
    ASSERT_TRUE(Find("SkillsWindow") && !Find("HelpMessageWindow"));
    GameGUIBase::SetSkillsWindowCloseForbidden(true, "skills_window_forbidden_message");
    Press("SkillsWindow/CloseButton");
    Press("HelpMessageWindow/OkButton");
    ASSERT_TRUE(Find("SkillsWindow") && !Find("HelpMessageWindow"));

    GameGUIBase::SetSkillsWindowCloseForbidden(false, "");
    Tap(Key::Escape);
    EXPECT_FALSE(Find("SkillsWindow") || GameState::IsPaused());
}

TEST_F(SkillsWindows, InADungeonTheyOnlyTell) {
    Enter(2);
    GameGUIBase::ShowSkillsWindow();
    Screen::Settle();
    Press("SkillsWindow/SwordsButton");
    Press("Tree/RootSkill");
    EXPECT_TRUE(Find("SkillInfoWindow/Needs") && !Find("LearnButton"));
    Tap(Key::Escape);
    Press("Tree/SkillPoints");
    EXPECT_TRUE(Find("SkillPointsWindow") && !Find("SkillPointsWindow/ResetButton"));
}

TEST_F(SkillsWindows, TheKeysReachEverySkillAndEveryCard) {
    const auto expect_reached = [](std::initializer_list<const char*> controls) {
        std::set<std::string> missed(controls.begin(), controls.end());
        // The pointer moves along with the keys, so a control counts as reached when the pointer
        // stands on its middle. The 25 presses must be enough to go round the whole window.
        // Whatever was not reached stays in the set, and a failure prints its name.
        for (int i = 0; i < 25; ++i) {
            Screen::Tap(Key::Tab);
            std::erase_if(missed, [](const std::string& control) {
                return glm::distance(Screen::MiddleOf(control), engine::Input::PointerPosition()) < 1;
            });
        }
        EXPECT_EQ(missed, std::set<std::string>());
    };
    OpenSwords();
    expect_reached({"ParametersButton", "HummersButton", "MasteryButton", "Tree/SkillPoints",
                    "Tree/RootSkill", "Tree/Top/First", "Tree/Middle/Second", "Tree/Bottom/Third",
                    "SkillsWindow/CloseButton"});
    Tap(Key::Escape);
    Open(BuildingType::Watchtower, "Training");
    expect_reached({"Cards/Survival", "Cards/Swords", "Cards/Hummers"});
}

TEST_F(SkillsWindows, ThePointsOfASaveFromBeforeTheMasteriesCanBeSpent) {
    RelaunchFrom("level_12");
    SkipLessons();
    GoToTown();
    // These points come from the loaded save and not from the fixture, so the result is compared
    // with the number read here.
    const std::uint64_t points = Stats().SkillPoints();
    Swords().SetLevel(1);
    GameGUIBase::ShowSkillInfoWindow(*Swords().RootSkill());
    Screen::Settle();
    Press("LearnButton");
    EXPECT_EQ(Stats().SkillPoints() + 1, points);
    EXPECT_EQ(Swords().RootSkill()->Level(), 1);
}

}  // namespace
