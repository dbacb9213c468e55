#include "core/math/scene_math.h"
#include "engine/content.h"
#include "engine/drawing/window.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/clock.h"
#include "engine/scene/frame.h"
#include "gui/cameras/camera_focus_point.h"
#include "gui/cameras/town_camera.h"
#include "gui/hud_scene.h"
#include "gui/input/game_controls.h"
#include "rules/game_state.h"
#include "town/town_building.h"

using namespace engine;

namespace {

struct HerosCamera : HudScene {
    Vec3 Offset() const { return camera->Position() - hero->Position(); }
};

TEST_F(HerosCamera, RestsBehindHimAndComesCloserAtAWall) {
    EXPECT_LT(glm::distance(Offset(), {0, 6.7f, -3.9f}), 0.001);
    SceneObject& wall = AddWall({0, 0, -1}, {6, 3, 0.5f});
    Run(2);
    EXPECT_NEAR(Offset().z, -0.5, 0.05);
    wall.SetLayer(GameLayer::WallCameraIgnore);
    Run(2);
    EXPECT_NEAR(Offset().z, -3.45, 0.05);
}

/// Whoever attacks him from the south stands close behind that wall.
TEST_F(HerosCamera, RisesBeforeTheWallOfTheRoomBelowHidesAFight) {
    Place("Pieces/Library/Parts/Side").SetPose({-3.75f, 0, -2.5f}, FromEuler({0, 180, 0}));
    Run(2);
    EXPECT_GT(Offset().z, -1);
}

TEST_F(HerosCamera, StopsShortOfASideWallAndStaysInTheMiddleOfAPassage) {
    AddWall({8.5f, 0, 0}, {1, 3, 20});
    Press(Key::LeftShift);
    Press(Key::D);
    EXPECT_FALSE(RunUntil([&] { return camera->Position().x > 4.8f; }, 5));
    Release(Key::D);
    EXPECT_GT(hero->Position().x, 7.5);
    EXPECT_NEAR(camera->Position().x, 4.6, 0.05);
    AddWall({5.5f, 0, 0}, {1, 3, 20});
    hero->Teleport({7, 0, 0}, kForward);
    Run(3);
    EXPECT_NEAR(camera->Position().x, 7, 0.05);
}

TEST_F(HerosCamera, KeepsARunningHeroInThePicture) {
    Press(Key::LeftShift);
    for (const Key key : {Key::S, Key::D, Key::W, Key::A}) {
        Hold(key, 3);
        const Vec2 seen = UtilsMath::current_camera->WorldToViewport(hero->Position());
        EXPECT_LT(glm::distance(seen, Vec2(0.5f)), 0.2) << seen.x << " " << seen.y;
    }
}

TEST(CameraShake, DiesDownInTheGamesTimeAndLeavesNoTrace) {
    SceneObject& eye = Scene::Create("Camera");
    eye.Add<GameCamera>();
    GameCamera::ShakeCurrent({0.3f, 0.2f, 0.5f});
    GameCamera::ShakeCurrent({0.3f, 0, 9});
    Frame::Step(0.1f);
    EXPECT_LT(glm::distance(eye.Position(), {-0.304f, -0.257f, -0.023f}), 0.002);
    Clock::SetTimeScale(0);
    Frame::Step(0.1f);
    EXPECT_NEAR(eye.Position().x, -0.304, 0.002);
    Clock::SetTimeScale(1);
    for (int frame = 0; frame < 5; ++frame) Frame::Step(0.1f);
    EXPECT_LT(glm::length(eye.Position()), 1e-6);
}

TEST_F(HerosCamera, SwingsToFaceASideDoorUntilHeLeavesIt) {
    for (const float side : {1.f, -1.f}) {
        SceneObject& door = Place("Pieces/Parts/Gate");
        door.SetPose({side * 3, 0, 0}, FromEuler({0, 90, 0}));
        Instantiate(*Assets::LoadNow<Template>("Pieces/Parts/DoorFocus"), &door);
        Run(0.1f);
        hero->Teleport({side * 2, 0, 0}, kForward);
        Run(6);
        EXPECT_LT(Offset().x * side, -0.5) << side;
        hero->Teleport({0, 0, -9}, kForward);
        Run(15);
        EXPECT_NEAR(Offset().x, 0, 0.05);
        door.Destroy();
    }
}

/// Three houses at -6, 0 and 5.
struct Street : testing::Test {
    Street() {
        const auto house = [](std::string type, int x) {
            return "<Object name='" + type + "' layer='TownBuilding' position='" + std::to_string(x) +
                   " 0 0'><BoxCollider size='3 3 3'/><TownBuilding buildingType='" + type + "'/></Object>";
        };
        town = content.Place("<Object name='Town'>" + house("Gate", -6) + house("Store", 0) +
                             house("Inn", 5) + R"(
              <Object name='Eye' position='0 0 -10'><Camera/>
                <TownCamera scrollRect='View'><buildings>
                  <House Building='Gate' ClickPosition='0' PositionRange='#f:0,0.3'/>
                  <House Building='Store' ClickPosition='0.55' PositionRange='#f:0.3,0.8'/>
                  <House Building='Inn' ClickPosition='1' PositionRange='#f:0.8,1'/>
                </buildings></TownCamera>
                <TownCameraManager townCamera='.'><aspectOptions>
                  <Aspect Width='5' Height='2' Camera='Wide'/><Aspect Width='3' Height='2' Camera='Narrow'/>
                </aspectOptions></TownCameraManager>
              </Object>
              <Object name='Wide'><Camera fieldOfView='40' enabled='false'/><TownCameraSettings/></Object>
              <Object name='Narrow'><Camera fieldOfView='60' enabled='false'/><TownCameraSettings/></Object>
              <Object name='Screen'><Canvas/>
                <Object name='View' scale='-1 1 1'><Rectangle at='Stretch' pivot='0.5 0.5'/><ScrollView vertical='false'/>
                  <Object name='Length'><Rectangle size='3280 720'/></Object>
                </Object>
                <Object name='Button'><Rectangle size='50 50'/><Button/></Object>
              </Object>
            </Object>)");
        camera = town->FindBelow<TownCamera>();
        TownCamera::EventBuildingClicked().Connect(connections,
                                                   [this](BuildingType type) { opened.push_back(type); });
        Run(2);
    }

    static void Run(int frames) {
        for (int i = 0; i < frames; ++i) {
            Frame::Step(0.016f);
        }
    }
    static void Drag(Vec2 from, Vec2 to) {
        for (const auto& [at, phase] :
             {std::pair{from, TouchPhase::Began}, {to, TouchPhase::Moved}, {to, TouchPhase::Ended}}) {
            Input::Feed::TouchChanged(kMouseTouch, at, phase);
            Run(1);
        }
    }
    static void Tap(Key key) {
        Input::Feed::KeyChanged(key, true);
        Input::Feed::KeyChanged(key, false);
        Run(2);
    }
    std::string Selected() const {
        std::string names;
        for (const auto* house : town->FindAllBelow<TownBuilding>())
            if (house->IsSelected()) names += house->Object().Name();
        return names;
    }

    struct Controls : Component {
        void Update() override { GameControls::Update(); }
    };
    TestContent content;
    Controls& controls = Scene::Create("Controls").Add<Controls>();
    Ref<SceneObject> town;
    Ref<TownCamera> camera;
    std::vector<BuildingType> opened;
    GameEvent::EventConnections connections;
};

TEST_F(Street, FollowsTheFingerAndSelectsTheHouseBeforeIt) {
    town->FindBelow<ScrollView>()->SetNormalizedPosition({0.25f, 0});
    Run(1);
    EXPECT_NEAR(camera->Object().Position().x, 2.25, 0.001);
    EXPECT_EQ(Selected(), "Store");
    Drag({100, 100}, {1200, 100});
    EXPECT_EQ(Selected(), "Gate");
    EXPECT_TRUE(opened.empty());
    camera->SetCameraToBuilding(BuildingType::Inn);
    camera->ScrollCameraToBuilding(BuildingType::Board);
    Run(9);
    EXPECT_EQ(Selected(), "Inn");
}

TEST_F(Street, OpensAHouseByClickOrKeyButNotThroughAButtonOrInAPause) {
    const Vec2 gate = UtilsMath::current_camera->WorldToPixel({-6, 0, -1.5f});
    Drag({640, 360}, {640, 360});
    GameState::SetPaused(true);
    Drag(gate, gate);
    Tap(Key::Enter);
    GameState::SetPaused(false);
    EXPECT_TRUE(opened.empty());

    Drag(gate, gate);
    Run(60);
    EXPECT_EQ(Selected(), "Gate");
    for (const Key key : {Key::D, Key::D, Key::D, Key::Enter}) Tap(key);
    Run(60);
    EXPECT_EQ(Selected(), "Inn");
    EXPECT_EQ(opened, (std::vector{BuildingType::Gate, BuildingType::Inn}));
}

TEST_F(Street, BlendsItsFieldOfViewByTheScreensShape) {
    const std::tuple<int, int, float> screens[] = {
        {1000, 500, 50}, {500, 1000, 50}, {650, 500, 60}, {1500, 500, 40}};
    for (const auto& [width, height, field] : screens) {
        Window::Open({.width = width, .height = height, .kind = Window::Kind::None});
        Run(1);
        EXPECT_FLOAT_EQ(UtilsMath::current_camera->fieldOfView, field) << width;
    }
}

}  // namespace
