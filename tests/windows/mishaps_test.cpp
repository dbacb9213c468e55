#include <filesystem>
#include <fstream>

#include "characters/player.h"
#include "engine/app/app.h"
#include "engine/interface/interface.h"
#include "gui/input/game_controls.h"
#include "gui/input/object_selector.h"
#include "levels/level.h"
#include "levels/objects/door.h"
#include "levels/objects/level_trigger.h"
#include "rules/game_flow.h"
#include "support/running_game.h"
#include "windows/windows_scene.h"

using namespace Screen;
using engine::Key;
namespace Feed = engine::Input::Feed;

namespace {

/// What a player does at the wrong moment, in the first dungeon.
struct Mishaps : testing::Test, RunningGame {
    using RunningGame::Run;

    Mishaps() {
        SkipLessons();
        Enter(2);
        Run(2);
    }
    ~Mishaps() override { EXPECT_EQ(TakeErrors(), std::vector<std::string>{}); }

    /// The hero stands before it and has selected it.
    Door& AddLockedDoor() {
        const Vec3 place = GamePlayer::Player()->Position() + engine::kForward * 0.8f;
        Door& door = *StartedGame::Place("Pieces/Parts/LeverGrate", place).Find<Door>();
        Run(1);
        return door;
    }
};

TEST_F(Mishaps, KeysAndMouseTogetherTakeOneKeyForADoor) {
    const std::uint16_t lever = KeyInfo::GetKeyId(KeyInfo::KeyType::Key1);
    Bags().AddInventoryItems(NewItem(lever), 2);
    const Door& door = AddLockedDoor();
    for (const bool down : {true, false}) {
        for (const Key key : {Key::E, Key::C}) Feed::KeyChanged(key, down);
        Click("Hud/Collect");
    }
    EXPECT_TRUE(door.IsOpened());
    EXPECT_TRUE(Bags().TakeItem(lever, 0));
    EXPECT_FALSE(Bags().TakeItem(lever, 0));
}

TEST_F(Mishaps, NoKeyUsesAThingThroughAWindow) {
    Bags().AddInventoryItem(NewItem(KeyInfo::GetKeyId(KeyInfo::KeyType::Key1)));
    const Door& door = AddLockedDoor();
    GameGUIBase::ShowMessage("lack_of_resources", true);
    Settle();
    for (const Key key : {Key::E, Key::C}) Tap(key);
    EXPECT_FALSE(door.IsOpened());
}

TEST_F(Mishaps, ADoubleClickOpensAWindowAndLeavesItOpen) {
    for (const std::string_view button : {"Hud/MenuButton", "Hud/InventoryButton"}) {
        const Vec2 place = MiddleOf(button);
        ClickAt(place);
        ClickAt(place);
        Settle();
        EXPECT_TRUE(GameState::IsPaused()) << button;
        Tap(Key::Escape);
        Settle();
    }
}

TEST_F(Mishaps, AClickIntoAWindowThatFadesOpensNothing) {
    GameGUIBase::ShowDroppedWindow({{NewItem(108), 1}, {NewItem(108), 1}});
    Run(1);
    const Vec2 place = MiddleOf("ItemsDroppedWindow/Slots/Loot");
    Tap(Key::Escape);
    ClickAt(place);
    Settle();
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(Mishaps, AnInteractionThatWasLeftHalfWayDoesNotBlockTheNextLevel) {
    struct Endless : Door {
        void StartInteraction(GamePlayer*) override {}
    };
    engine::SceneObject& holder = AddLockedDoor().Object();
    holder.Find<Door>()->Destroy();
    holder.Add<Endless>();
    Run(1);
    ASSERT_TRUE(ObjectSelector::StartInteraction());
    GameFlow::ClearLevelProgress(true);
    Enter(2);
    const Door& door = AddLockedDoor();
    EXPECT_EQ(ObjectSelector::Current(), &door);
}

TEST_F(Mishaps, LostFocusLeavesNothingPressedAndTheHudFollowsANewSize) {
    for (const Key key : {Key::W, Key::K, Key::Escape}) Feed::KeyChanged(key, true);
    PressAt({200, 200});
    Feed::TouchChanged(engine::kMouseTouch, {320, 200}, engine::TouchPhase::Moved);
    Run(0.2f);
    ASSERT_GT(GameControls::GetActionState(ControlAction::Run), 0);
    Feed::Focus(false);
    engine::Interface::SetScreenSize(Vec2(2520, 1080));
    Run(0.5f);
    Feed::Focus(true);
    using enum ControlAction;
    for (const ControlAction action : {Up, Right, Run, Block})
        EXPECT_EQ(GameControls::GetActionState(action), 0);
    EXPECT_FALSE(GameState::IsPaused()) << "a key that is let go for him is no click";
    EXPECT_GT(MiddleOf("Hud/MenuButton").x, 2400);
    Tap(Key::Escape);
    EXPECT_TRUE(GameState::IsPaused());
}

TEST_F(Mishaps, EnterThatIsHeldWhileTheSceneEndsLeavesNoFingerDown) {
    GameGUIBase::ShowMessage("lack_of_resources", true);
    Settle();
    Feed::KeyChanged(Key::Enter, true);
    Run(0.1f);
    ASSERT_FALSE(engine::Input::Touches().empty());
    GameFlow::ClearLevelProgress(true);
    Enter(2);
    EXPECT_TRUE(engine::Input::Touches().empty());
}

TEST_F(Mishaps, AWindowThatOpensUnderTheCoverDoesNotPauseTheNextScene) {
    GameFlow::ClearLevelProgress(true);
    GameFlow::LoadTown();
    Step();
    GameGUIBase::ShowMenuWindow();
    ASSERT_TRUE(RunUntil(Level::IsTown, 3));
    Run(0.5f);
    EXPECT_EQ(GameState::IsPaused(), GameGUIBase::Instance()->IsSomeWindowShown());
}

TEST_F(Mishaps, AWindowThatClosesOverAFallenHeroBringsNeitherHudNorPotion) {
    Bags().AddInventoryItem(NewItem(108));
    GamePlayer::Player()->ForceDie();
    GameGUIBase::ShowMenuWindow();
    Settle();
    Tap(Key::Escape);
    Settle();
    EXPECT_FALSE(GameGUIBase::IsHudShown());
    Tap(Key::Digit1);
    EXPECT_TRUE(Bags().GetItem(108, 0));
}

TEST_F(Mishaps, SwitchingToAnotherProgramPausesTheGame) {
    Feed::Focus(false);
    engine::App::FollowWindow(false);
    Settle();
    EXPECT_TRUE(GameState::IsPaused() && Find("MenuWindow"));
    Feed::Focus(true);
    engine::App::FollowWindow(false);
}

TEST_F(Mishaps, OnlyAYesEndsTheLevel) {
    for (const std::string_view answer : {"NoButton", "YesButton"}) {
        EXPECT_EQ(Level::Instance()->State(), Level::LevelState::InProgress);
        GameGUIBase::ShowEndLevelConfirmation();
        Settle();
        Click(answer);
        Click(answer);
        Settle();
    }
    EXPECT_NE(Level::Instance()->State(), Level::LevelState::InProgress);
}

TEST_F(Mishaps, AtTheWayOutEnterFinishesAndEscapeGoesOn) {
    for (const Key key : {Key::Escape, Key::Enter}) {
        EXPECT_EQ(Level::Instance()->State(), Level::LevelState::InProgress);
        GameGUIBase::ShowEndLevelConfirmation();
        Settle();
        Tap(key);
        Settle();
    }
    EXPECT_NE(Level::Instance()->State(), Level::LevelState::InProgress);
}

TEST_F(Mishaps, AWayOutAsksOnceTheBagsAreShutThatOpenedAsHeWalkedIn) {
    const engine::SceneObject& door = engine::Scene::FindAll<StartLevelTrigger>().at(0)->Object();
    Feed::KeyChanged(Key::I, true);
    Step();
    Feed::KeyChanged(Key::I, false);
    GamePlayer::Player()->Teleport(door.Position(), engine::kForward);
    Settle();
    EXPECT_TRUE(Find("InventoryWindow") && !Find("SystemMessage"));
    Tap(Key::I);
    Settle();
    EXPECT_TRUE(Find("SystemMessage") && !Find("InventoryWindow"));
}

TEST(BrokenLayout, ALineThatIsNotThereIsReportedOnceAndTheRestWorks) {
    const TemporaryFolder content;
    std::filesystem::copy("data", content.path, std::filesystem::copy_options::recursive);
    std::filesystem::rename(content.path / "GUI/Windows/Settings.xml", content.path / "GUI/Whole.xml");
    std::ofstream(content.path / "GUI/Windows/Settings.xml")
        << "<Object template='GUI/Whole' name='SettingsWindow'><GUISettingsWindow settings='Gone, "
           "Volume'/></Object>";
    engine::Assets::SetFolder(content.path.string());
    const StartedGame game("Scenes/Town");
    StartedGame::Run(1);
    GameGUIBase::ShowSettingsWindow();
    Settle();
    Click("ApplyButton");
    Settle();
    EXPECT_FALSE(GameState::IsPaused());
    EXPECT_EQ(std::ranges::count(game.Errors(), '\n'), 1) << game.Errors();
    EXPECT_TRUE(game.Errors().find("GUISettingsWindow.settings") != std::string::npos);
}

}  // namespace
