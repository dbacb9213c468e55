/*
 * Plays a miniature game frame by frame to check its start, its pauses, the cover between scenes
 * and a fader. The fixture writes three nearly empty scenes, starts the player, loads the first
 * scene and lets it settle. The tests then ask for a scene or raise an event, step on and look at
 * the scene's name and the opacity. Frames last half a second and the animations one second, so a
 * change is half done after one step and complete after two.
 */
#include "core/player_folder.h"
#include "core/texts/localization.h"
#include "engine/interface/canvas.h"
#include "engine/scene/clock.h"
#include "engine/scene/frame.h"
#include "engine/templates/scenes.h"
#include "game/scenes/scene_loader.h"
#include "game/small_content.h"
#include "game/start/game_system.h"
#include "gui/input/game_controls.h"
#include "levels/run/test_level.h"
#include "rules/game_state.h"

using namespace engine;

namespace {

/// A dungeon that takes its time.
struct SlowLevel : TestLevel {
    // Stays false even after Complete() has run, so whoever waits for this level has to listen to
    // the event; asking again brings no news.
    bool IsGenerationComplete() const override { return false; }
    GameEvent::Event<>& EventGenerationComplete() override { return event_complete; }
    void Complete() { event_complete.Run(); }

    GameEvent::EventInvoker<> event_complete;
};

/// The game with a menu, a town and a dungeon that have nothing but what every scene needs.
struct GameTest : testing::Test {
    GameTest() {
        // The component has to be registered before an XML with a SlowLevel element is placed.
        Components::Register([](ComponentList& list) { list.Add<SlowLevel>(); });
        content.Write("GameSystem.xml", "<GameSystem defaultLang='eng'/>");
        content.Write("CellsSizeAsset.xml", "<CellsSizeAsset/>");
        content.Write(
            "SceneList.xml",
            "<SceneList><Scene index='0' address='Scenes/Menu'/><Scene index='2' address='Scenes/Town'/>"
            "<Scene index='5' address='Scenes/Dungeon'/></SceneList>");
        // Each scene brings its own helper, loader and cover. They differ in name and in whether a
        // click is enabled, which lets a test see whose settings are in force.
        const auto write_scene = [&](const std::string& name, const std::string& click) {
            content.Write(
                "Scenes/" + name + ".xml", R"(<Scene>
              <Object name='Helper'><GameSystemHelper><enableGameTouches>
                <Touch touch='Click' enabled=')" +
                                               click + R"('/></enableGameTouches></GameSystemHelper></Object>
              <Object name='SceneLoader'><Canvas/>
                <SceneLoader guiObject='Cover'><showAnimation duration='1' canvasGroup='Cover'/></SceneLoader>
                <Object name='Cover'><CanvasGroup/></Object></Object>
              <Object name=')" + name + R"('/></Scene>)");
        };
        write_scene("Menu", "false");
        write_scene("Town", "true");
        write_scene("Dungeon", "true");
        player.Start();
        // Connected before the first scene is loaded, so that the load at the start is counted
        // too.
        GameState::EventDataLoaded().Connect([this] { ++data_loads; });
        Scenes::Load(0);
        Step(12);
    }

    /// Half a second each.
    void Step(int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            // Pending assets are finished before the frame runs, so the number of steps a test
            // needs doesn't depend on how fast files are read.
            Assets::FinishAll();
            Frame::Step(0.5f);
        }
    }
    /// The scene, and how much the cover hides of it.
    std::pair<std::string, float> Seen() const {
        // An inactive cover counts as 0 whatever its group's alpha says. The 7 characters cut off
        // are "Scenes/".
        const SceneObject* const cover = Scene::FindNamed("Cover");
        return {Scenes::Current().address.substr(7),
                cover->IsActive() ? cover->Find<CanvasGroup>()->Alpha() : 0};
    }

    SmallContent content;
    PlayerFolder player;
    int data_loads = 0;
};

using View = std::pair<std::string, float>;

TEST_F(GameTest, StartsOnceButEachSceneHasItsTouches) {
    EXPECT_TRUE(GameState::IsDataLoaded());
    EXPECT_TRUE(GameState::IsSaveLoaded());
    EXPECT_EQ(Localization::Lang(), "eng");
    EXPECT_FALSE(GameControls::IsTouchEnabled(TouchAction::Click));
    GameSystem::LoadTown();
    Step(12);
    EXPECT_TRUE(GameControls::IsTouchEnabled(TouchAction::Click));
    EXPECT_EQ(data_loads, 1);
}

TEST_F(GameTest, TimeStandsStillWhilePausedAndUnderTheCover) {
    std::string heard;
    GameState::EventPaused().Connect([&](bool paused) { heard += paused ? "paused " : "on "; });
    GameState::SetPaused(true);
    // Setting the same state again raises no event: "paused" is heard once for these two calls.
    GameState::SetPaused(true);
    Step(2);
    EXPECT_EQ(Clock::Delta(), 0);
    GameState::SetPaused(false);
    Step(2);
    EXPECT_EQ(Clock::Delta(), 0.5f);

    GameState::SetPaused(true);
    GameSystem::LoadTown();  // ends the pause without a word
    EXPECT_TRUE(GameState::IsPaused());
    // These two frames are the second that the cover needs to close, even though the game is
    // paused. The pause lasts until then. No "on" follows in the record, so a listener can't count
    // on hearing the end of a pause when the scene changes.
    Step(2);
    EXPECT_FALSE(GameState::IsPaused());
    EXPECT_EQ(heard, "paused on paused ");
}

TEST_F(GameTest, ScenesChangeBehindTheCover) {
    GameSystem::LoadTown();
    // A request made while another is waiting is dropped, so Town and not Menu appears behind the
    // closed cover.
    GameSystem::LoadMainMenu();  // too late
    Step();
    EXPECT_EQ(Seen(), View("Menu", 0.5f));
    Step();
    EXPECT_EQ(Seen(), View("Town", 1));
    Step(4);
    EXPECT_EQ(Seen(), View("Town", 1));  // until the scene says that it can be seen
    // This call is what lets the cover open; the four frames before it changed nothing. One frame
    // later the alpha has gone from 1 to 0.5.
    GameState::OnSceneLoad(SceneLoadType::Town);
    Step();
    EXPECT_EQ(Seen(), View("Town", 0.5f));

    // The cover is half open here. A request at this point is accepted, unlike the one made while
    // a change was waiting, and the cover closes again before Menu appears.
    GameSystem::LoadMainMenu();  // while it uncovers
    Step(2);
    EXPECT_EQ(Seen(), View("Menu", 1));
    GameState::OnSceneLoad(SceneLoadType::MainMenu);
    Step(6);
    EXPECT_EQ(Seen(), View("Menu", 0));

    GameSystem::LoadSavedLevel();  // an advice takes the cover's place
    Step(6);
    EXPECT_EQ(Seen(), View("Dungeon", 0));

    SceneLoader::LoadScene("Scenes/Town");  // waits for nobody
    Step(6);
    EXPECT_EQ(Seen(), View("Town", 0));
}

TEST_F(GameTest, AFaderWaitsForTheLevel) {
    // The level has to be there before the fader is placed, so that the fader finds something to
    // wait for.
    auto& level = content.Place("<Object name='Level'><SlowLevel/></Object>");
    const auto& group = *content
                             .Place(
                                 "<Object name='Fader'><CanvasGroup/><Fader faderCanvas='.'>"
                                 "<fadeOutAnimation duration='1' minValue='1' maxValue='0' canvasGroup='.'/>"
                                 "</Fader></Object>")
                             .Find<CanvasGroup>();
    Step(3);
    EXPECT_EQ(group.Alpha(), 1);
    level.Find<SlowLevel>()->Complete();
    Step();
    EXPECT_EQ(group.Alpha(), 0.5f);
    // The pointer stays blocked while the fade runs and is let through once alpha is 0.
    EXPECT_TRUE(group.BlocksPointer());
    Step();
    EXPECT_EQ(group.Alpha(), 0);
    EXPECT_FALSE(group.BlocksPointer());
}

}  // namespace
