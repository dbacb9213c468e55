/*
 * Walks through the whole game as a player does, from the main menu to movie, town, dungeon, arena
 * and back, mostly by clicking on buttons. Reaches waits for the next scene by its name and then
 * until it accepts input, and Answer lets the screen settle around a click. Saved runs and the
 * statistics are checked on the way, and the fixture fails any test that leaves errors behind.
 */
#include <filesystem>
#include <fstream>

#include "engine/templates/scenes.h"
#include "gui/input/game_controls.h"
#include "gui/map/game_map.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "levels/map/current_level.h"
#include "rules/game_flow.h"
#include "save/save_blocks.h"
#include "support/running_game.h"
#include "windows/windows_scene.h"

using namespace Screen;
using engine::Key;

namespace {

struct SceneToScene : testing::Test, RunningGame {
    using RunningGame::Run;

    ~SceneToScene() override { EXPECT_EQ(TakeErrors(), std::vector<std::string>{}); }

    /// And until it can be used.
    bool Reaches(std::string_view scene, float seconds = 5) {
        // The result is fixed when the scene changes. The wait after it is there because a scene
        // ignores clicks in its first moments, as the main menu test shows.
        const bool has = RunUntil([scene] { return engine::Scenes::Current().name == scene; }, seconds);
        Run(2.5f);
        return has;
    }
    void Answer(std::string_view button) {
        Settle();
        Click(button);
        Settle();
    }
    void ChooseFromMenu(std::string_view button) {
        GameGUIBase::ShowMenuWindow();
        Answer(button);
    }
    Level& Begin(std::uint16_t level_id) {
        SkipLessons();
        Level& level = Enter(level_id);
        Run(2);
        return level;
    }
};

TEST_F(SceneToScene, ANewPlayerSeesTheMovieAndWakesInTheIntro) {
    Click("NewGameButton");
    Run(2.5f);
    ASSERT_TRUE(Find("NewGameButton") && !Find("ContinueButton")) << "the early click was for nothing";
    Click("NewGameButton");
    // The second click comes before the scene has changed and must not disturb the start.
    Click("NewGameButton");
    ASSERT_TRUE(Reaches("intro"));
    EXPECT_EQ(TextOf("Caption"), "They called it a cellar.");
    EXPECT_FALSE(Find("SkipButton"));
    Run(15);
    EXPECT_TRUE(Find("Stage4") && !Find("Stage1"));
    ASSERT_TRUE(Reaches("dungeon"));
    EXPECT_TRUE(CurrentLevel::IsIntro());
}

TEST_F(SceneToScene, TheMovieIsSkippedInTwoSteps) {
    GameFlow::LoadIntroMovie();
    ASSERT_TRUE(Reaches("intro"));
    // A click anywhere only brings up the skip button; the movie ends when that is pressed.
    ClickAt({640, 360});
    Answer("SkipButton");
    // One second is far less than the movie takes, so arriving in time proves the skip.
    EXPECT_TRUE(Reaches("dungeon", 1));
}

TEST_F(SceneToScene, TheMouseLeadsFromTheMenuThroughTheGateAndHomeAgain) {
    SkipLessons();
    Relaunch();
    Run(2.5f);
    EXPECT_FALSE(Find("NewGameButton"));
    Click("ContinueButton");
    ASSERT_TRUE(Reaches("town"));
    // The help may or may not come up here, and while open it would be in the way of the clicks
    // below.
    if (Find("HelpMessageWindow")) Answer("HelpMessageWindow/OkButton");
    ClickAt({640, 400});
    Run(2);
    Answer("Level1/Point");
    Answer("GoButton");
    ASSERT_TRUE(Reaches("dungeon"));
    Answer("ToDungeonButton");
    Run(1);

    for (const auto& [button, action] :
         {std::pair{"Attack", ControlAction::Attack}, {"Block", ControlAction::Block}}) {
        const Vec2 place = MiddleOf(std::string("Hud/") + button);
        // The action counts only while the button is held, so it is read between press and
        // release, after one step has taken the press in.
        PressAt(place);
        Step();
        EXPECT_GT(GameControls::GetActionState(action), 0) << button;
        ReleaseAt(place);
    }
    Run(2);
    Bags().AddInventoryItems(NewItem(108), 1);
    Answer("Hud/Potion1");
    EXPECT_EQ(LevelsStatistics::PotionsUsed(), 1);
    Answer("Hud/MapButton");
    EXPECT_TRUE(engine::Scene::FindAll<GameMap>().at(0)->IsShown());
    Answer("Hud/MapButton");
    Answer("Hud/MenuButton");
    EXPECT_FALSE(Find("MenuWindow/SettingsButton") || Find("MenuWindow/MenuButton"));
    Answer("ToTownButton");
    Answer("YesButton");
    ASSERT_TRUE(Reaches("town"));
    EXPECT_FALSE(PlayerProfile::HasSavedLevel() || GameState::IsPaused());
    EXPECT_EQ(LevelsStatistics::GetLevelStatistics()->LeavesFromMenu, 1);
}

TEST_F(SceneToScene, ARetryThatWasAskedTwiceAndRefusedDoesNotComeWithALaterYes) {
    const engine::Ref<Level> level = Begin(2);
    ChooseFromMenu("RetryButton");
    // Asks for the retry a second time while the first question is still open. The one No has to
    // clear both; a leftover would be carried out by the Yes to the unrelated question below.
    Windows().menuWindow->Show();
    Windows().menuWindow->Hide(WindowAction::Retry);
    Answer("NoButton");
    GameGUIBase::ShowSystemMessage("delete_item_confirmation");
    Answer("YesButton");
    Run(2);
    // The reference still holds only if the level hasn't been rebuilt.
    ASSERT_TRUE(level);

    ChooseFromMenu("RetryButton");
    Answer("YesButton");
    EXPECT_TRUE(RunUntil([&level] { return !level; }, 3));
    EXPECT_EQ(LevelsStatistics::GetLevelStatistics()->Retries, 1);
}

TEST_F(SceneToScene, LeavingByTheStartDoorLeadsToTheLootOnlyOnAYes) {
    Begin(2);
    for (const std::string_view answer : {"NoButton", "YesButton"}) {
        // On the second round this shows that the No has let the game go on.
        EXPECT_FALSE(GameState::IsPaused());
        GameGUIBase::ShowBackToTownConfirmation();
        Answer(answer);
    }
    EXPECT_TRUE(Windows().levelLootWindow->IsOpen() && GameState::IsPaused());
    EXPECT_EQ(LevelsStatistics::GetLevelStatistics()->LeavesFromStartDoor, 1);
}

TEST_F(SceneToScene, TheTownAsksAboutASavedRunAndOnlyANoDropsIt) {
    // The seed tells whether he comes back to the same run or to a newly built level.
    const std::int32_t seed = Begin(2).GenerationSeed();
    PlayerProfile::SaveGame();
    const auto come_back = [this] {
        Relaunch();
        Run(2.5f);
        Tap(Key::Enter);
        return Reaches("town") && Find("SystemMessage");
    };
    ASSERT_TRUE(come_back());
    // Neither Escape nor a click beside the window may count as an answer. Had one of them meant
    // no, Enter couldn't lead back to the dungeon.
    Tap(Key::Escape);
    ClickAt(kBesideTheWindow);
    Tap(Key::Enter);
    ASSERT_TRUE(Reaches("dungeon"));
    EXPECT_EQ(Level::Instance()->GenerationSeed(), seed);

    ASSERT_TRUE(come_back());
    Answer("NoButton");
    // Starts again to read the file itself, not what the game has in memory.
    Relaunch();
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
}

TEST_F(SceneToScene, ARunThatWaitsInALevelThatWasRebuiltGoesOnAndLeadsHome) {
    RelaunchFrom("run_waits_in_level_10");
    const std::uint64_t gold = Bags().Gold();
    EXPECT_EQ(Continue().State(), Level::LevelState::InProgress);
    Run(2);
    // The old save may name units that can't be loaded any more, and that is the only error
    // allowed. Taking the list here also keeps the destructor from failing on it.
    for (const std::string& error : TakeErrors())
        EXPECT_NE(error.find("Level::load_level_objects: can't load unit"), error.npos) << error;
    ChooseFromMenu("ToTownButton");
    Answer("YesButton");
    ASSERT_TRUE(Reaches("town"));
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
    EXPECT_EQ(Bags().Gold(), gold);
    EXPECT_TRUE(Bags().RightHandItem());
}

TEST_F(SceneToScene, TheMenuOfTheArenaLeadsBackToTheTown) {
    SkipLessons();
    GameFlow::LoadArena();
    ASSERT_TRUE(Reaches("arena"));
    GameGUIBase::ShowMenuWindow();
    EXPECT_FALSE(Find("RetryButton"));
    Answer("ToTownButton");
    EXPECT_TRUE(Reaches("town"));
}

// Stands outside the fixture, because it expects errors and the fixture would fail on them.
TEST(MainMenu, WithoutAButtonToGoOnWithSaysSoInsteadOfCrashing) {
    // Declared before the game, so the folder is deleted only after the game has gone. Working on
    // a copy keeps the real data unchanged.
    const TemporaryFolder content;
    std::filesystem::copy("data", content.path, std::filesystem::copy_options::recursive);
    // The stream is a temporary and closes at the end of this line, so the bare button is on disk
    // before the game loads it.
    std::ofstream(content.path / "GUI/Common/Button.xml") << "<Object name='Button'/>";
    engine::Assets::SetFolder(content.path.string());
    const StartedGame game("menu");
    StartedGame::Run(0.2f);
    EXPECT_TRUE(game.Errors().find("MainScene.newGameButton") != std::string::npos);
    EXPECT_TRUE(game.Errors().find("the main menu has no button to go on with") != std::string::npos);
}

}  // namespace
