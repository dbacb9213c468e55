#include "engine/drawing/camera.h"
#include "engine/drawing/window.h"
#include "engine/scene/clock.h"
#include "gui/hud/game_gui.h"
#include "gui/hud_scene.h"
#include "gui/input/action_binds.h"
#include "gui/input/game_controls.h"
#include "gui/input/object_selector.h"
#include "levels/objects/door.h"
#include "rules/game_state.h"
#include "save/game_lock.h"

using namespace engine;

namespace {

using Controls = HudScene;
constexpr auto Left = ControlAction::Left, Right = ControlAction::Right, Up = ControlAction::Up,
               Down = ControlAction::Down, Attack = ControlAction::Attack, Block = ControlAction::Block;

TEST_F(Controls, WLeadsStraightAheadAndShiftRuns) {
    Hold(Key::W, 1);
    const float walked = hero->Position().z;
    EXPECT_GT(walked, 1);
    Press(Key::LeftShift);
    Hold(Key::W, 1);
    EXPECT_GT(hero->Position().z, 2.2f * walked);
    EXPECT_NEAR(hero->Position().x, 0, 0.01);
}

TEST_F(Controls, AUsedOrDisabledPressCountsAgainOnlyAfterItsRelease) {
    const std::function<void()> ways[] = {
        [] { EXPECT_EQ(GameControls::ClearActionState(Left), 1); },
        [] {
            GameControls::SetMoveEnabled(false);
            GameControls::SetMoveEnabled(true);
        },
    };
    for (const auto& use_up : ways) {
        Press(Key::A);
        Step();
        EXPECT_EQ(GameControls::GetActionStateDelta(Left), 1);
        use_up();
        Run(0.1f);
        EXPECT_EQ(Value(Left), 0);
        Release(Key::A);
        Step();
    }
    GameControls::Disable();
    Hold(Key::A, 0.1f);
    EXPECT_EQ(Value(Left), 0);
    Vec3 tap;
    EXPECT_FALSE(GameControls::IsTouchClick(tap));
}

TEST_F(Controls, KeysAndMouseButtonsPressTheHudInTheSameFrame) {
    Press(Key::J);
    Input::Feed::SecondaryChanged(true);
    Step();
    EXPECT_EQ(Value(Attack), 1);
    EXPECT_EQ(Value(Block), 1);
    Input::Feed::Focus(false);
    Step();
    EXPECT_EQ(Value(Attack) + Value(Block), 0);
    Input::Feed::Focus(true);

    const std::pair<Vec2, float> presses[] = {
        {{800, 450}, 1}, {MiddleOf("Attack"), 1}, {MiddleOf("MapButton"), 0}};
    for (const auto& [pixel, strikes] : presses) {
        Mouse(TouchPhase::Began, pixel);
        EXPECT_EQ(Value(Attack), strikes) << pixel.x;
        Mouse(TouchPhase::Ended, pixel);
        EXPECT_EQ(Value(Attack), 0);
    }
}

TEST_F(Controls, AClickWhereTheStickLivesStrikesUnlessItWasADrag) {
    for (const float way : {3.f, 60.f}) {
        Mouse(TouchPhase::Began, {200, 200});
        Mouse(TouchPhase::Moved, {200 + way, 200});
        EXPECT_EQ(Value(Attack), 0);
        Mouse(TouchPhase::Ended, {200, 200});
        EXPECT_EQ(RunUntil([&] { return hero->IsAttackInProgress(); }, 0.5f), way < 10) << way;
        Run(2);
    }
}

TEST_F(Controls, AHiddenOrLockedButtonStaysWithoutEffect) {
    Press(Key::J);
    Step();
    GameLock::SetLocked(GameLock::Feature::Block, true);
    GameLock::SetLocked(GameLock::Feature::Collect, true);
    GameGUI::HideHUD();
    Step();
    EXPECT_EQ(Value(Attack), 0);
    GameGUI::ShowHUD();
    const Thing& thing = AddThing({0, 0, 0.8f});
    Press(Key::K);
    Run(0.6f);
    EXPECT_EQ(Value(Attack) + Value(Block), 0);
    Tap(Key::E);
    Tap(Key::C);
    EXPECT_TRUE(thing.is_selected);
    EXPECT_EQ(thing.uses, 0);
}

TEST_F(Controls, AWindowEndsAHeldBlowAndTheKeyNeverReachesTheWindow) {
    Press(Key::J);
    Tap(Key::Escape);
    Run(0.5f);
    EXPECT_EQ(Value(Attack), 0);
    Release(Key::J);
    for (const Key key : {Key::J, Key::I, Key::M}) Tap(key);
    Run(0.5f);
    EXPECT_TRUE(GameState::IsPaused());
    Tap(Key::Escape);
    Run(1);
    EXPECT_FALSE(GameState::IsPaused());
    EXPECT_EQ(Value(Attack), 0);
    Press(Key::J);
    Step();
    EXPECT_EQ(Value(Attack), 1);
}

TEST_F(Controls, TheButtonsOfTheNextHudAreFound) {
    Press(Key::K);
    Step();
    hud->Destroy();
    Run(0.05f);
    EXPECT_EQ(Value(Block), 0);
    Mouse(TouchPhase::Began, {100, 100});  // a stick without a radius
    Mouse(TouchPhase::Moved, {150, 100});
    Step();
    EXPECT_EQ(Value(Right), 0);

    Release(Key::K);
    Place("GUI/Hud");
    Run(0.5f);
    Press(Key::K);
    Step();
    EXPECT_EQ(Value(Block), 1);
    EXPECT_EQ(folder.Log().find("dublicate"), std::string::npos);
}

TEST_F(Controls, TheStickWalksInItsInnerRingAndRunsInTheOuter) {
    struct Case {
        Vec2 pushed;
        float right, down, run;
    };
    Mouse(TouchPhase::Began, {300, 300});
    for (const Case& c : {Case{{60, 0}, 0.5f, 0, 0}, {{0, -100}, 0, 100 / 120.f, 1}, {{240, 0}, 1, 0, 1}}) {
        Mouse(TouchPhase::Moved, Vec2(300, 300) + c.pushed);
        Run(0.1f);
        EXPECT_FLOAT_EQ(Value(Right), c.right);
        EXPECT_FLOAT_EQ(Value(Down), c.down);
        EXPECT_EQ(Value(Left) + Value(Up), 0);
        EXPECT_EQ(Value(ControlAction::Run), c.run);
    }
    EXPECT_EQ(MiddleOf("Knob"), Vec2(420, 300));
    EXPECT_TRUE(GameControls::IsScrollInProgress());

    GameState::SetPaused(true);
    Run(0.05f);
    EXPECT_EQ(Value(Right), 0);
    EXPECT_FALSE(Part("Knob").IsActive());
    EXPECT_FALSE(GameControls::IsScrollInProgress());
}

TEST_F(Controls, ATapMayWanderALittleButADragThatComesBackIsNone) {
    struct Case {
        int width, height;
        std::vector<Vec2> way;
        bool is_tap;
    };
    const Case cases[] = {
        {1280, 720, {{9, 0}}, true},          {1280, 720, {{0, 11}}, false},
        {1920, 1080, {{0, 14}}, true},        {1920, 1080, {{16, 0}}, false},
        {1280, 720, {{0, -8}, {0, 0}}, true}, {1280, 720, {{30, 0}, {0, 0}}, false},
    };
    for (const Case& c : cases) {
        Window::Open({.width = c.width, .height = c.height, .kind = Window::Kind::None});
        Mouse(TouchPhase::Began, {700, 500});
        for (const Vec2 way : c.way) Mouse(TouchPhase::Moved, Vec2(700, 500) + way);
        Mouse(TouchPhase::Ended, Vec2(700, 500) + c.way.back());
        Vec3 tap;
        EXPECT_EQ(GameControls::IsWorldClick(tap), c.is_tap) << c.way.front().x << " " << c.way.front().y;
        Step();
        EXPECT_FALSE(GameControls::IsTouchClick(tap));
    }
}

TEST_F(Controls, ThePointerFindsTheGroundBelowWhatItMeets) {
    SceneObject& table = Scene::Create("Table");
    table.SetPosition({3, 1, 1});
    table.Add<BoxCollider>();
    const auto point_at = [&](Vec3 point) {
        Input::Feed::PointerMoved(camera->Find<Camera>()->WorldToPixel(point));
        Step();
    };
    point_at({3, 1.5f, 1});
    EXPECT_EQ(GameControls::UnderCursorTransform(), &table);
    EXPECT_LT(glm::distance(GameControls::CursorGroundedHitPosition(), {3, 0, 1}), 0.02);
    point_at({-2, 0, 2});
    EXPECT_FALSE(GameControls::UnderCursorTransform());
    EXPECT_LT(glm::distance(GameControls::CursorHitPosition(), {-2, 0, 2}), 0.02);

    Vec3 point;
    EXPECT_FALSE(GameControls::RayIntersectGroundPlane({kUp, kUp}, point));
    EXPECT_FALSE(GameControls::RayIntersectGroundPlane({kUp, kForward}, point));
}

TEST(ActionBinds, TellDoubleAndLongPresses) {
    GameControls::ActionBindKeyBoardDoubleClick twice(Key::Q);
    GameControls::ActionBindKeyBoardLongClick long_press(Key::Q);
    std::string seen;
    for (const char held : std::string("#.##...####.")) {  // a fifth of a second each
        Input::Feed::KeyChanged(Key::Q, held == '#');
        Input::BeginFrame();
        Clock::Advance(0.21f);
        const float doubled = twice.GetState(), lasting = long_press.GetState();
        seen += doubled > 0 ? 'D' : lasting > 0 ? 'L' : '.';
    }
    EXPECT_EQ(seen, "..DD......L.");
}

using Selector = HudScene;

TEST_F(Selector, TakesTheNearestThatHeFacesOrNearlyTouches) {
    struct Case {
        const char* story;
        std::vector<Vec3> places;
        int selected;
        float width = 0.1f;
    };
    const Case cases[] = {
        {"ahead", {{0, 0, 1.9f}}, 0},
        {"too far", {{0, 0, 2.2f}}, -1},
        {"behind", {{0, 0, -1.5f}}, -1},
        {"at his heels", {{0, 0, -0.9f}}, 0},
        {"beside", {{1.5f, 0, 0.6f}}, -1},
        {"beside, but wide", {{2.2f, 0, 0.6f}}, 0, 1.5f},
        {"the nearer", {{0, 0, 1.2f}, {0.3f, 0, 1.6f}}, 0},
        {"of equals the later", {{0, 0, 1.5f}, {0, 0, 1.5f}}, 1},
    };
    for (const Case& c : cases) {
        std::vector<Thing*> things;
        for (const Vec3 place : c.places) things.push_back(&AddThing(place, c.width));
        Run(0.6f);
        EXPECT_EQ(ObjectSelector::Current(), c.selected < 0 ? nullptr : things[c.selected]) << c.story;
        for (Thing* thing : things) thing->Object().Destroy();
    }
}

TEST_F(Selector, ReachesThroughNoWall) {
    AddThing({0, 0, 1.5f});
    Thing& near = AddThing({-0.6f, 0, 1.7f});
    engine::SceneObject& wall = engine::Scene::Create("Wall");
    wall.SetLayer(GameLayer::Wall);
    wall.SetPosition({0.5f, 0, 1});
    wall.Add<engine::BoxCollider>().SetBox({0, 1.5f, 0}, {1.2f, 3, 0.2f});
    Run(0.6f);
    EXPECT_EQ(ObjectSelector::Current(), &near);
}

TEST_F(Selector, FindsBarsByTheSocketOfTheirLever) {
    const auto* const door = Place("Pieces/Parts/LeverGrate", {-1.9f, 0, 2.2f}).Find<Door>();
    Run(0.6f);
    EXPECT_EQ(ObjectSelector::Current(), door);
}

TEST_F(Selector, HoldsOnDuringAnInteractionAndLetsTheGlowDieDown) {
    int changes = 0;
    ObjectSelector::EventSelectionChanged()->Connect([&] { ++changes; });
    Thing& thing = AddThing({0, 0, 1});
    Run(0.6f);
    EXPECT_GT(thing.glow, 0);
    thing.is_usable = false;
    EXPECT_FALSE(ObjectSelector::StartInteraction());
    thing.is_usable = true;
    EXPECT_TRUE(ObjectSelector::StartInteraction());
    hero->Teleport({0, 0, -9}, kForward);
    Run(1);
    EXPECT_TRUE(thing.is_selected);

    GameState::OnSceneLoad(SceneLoadType::NewDungeon);
    Run(2);
    EXPECT_FALSE(thing.is_selected);
    EXPECT_EQ(thing.glow, 0);
    EXPECT_EQ(thing.uses, 1);
    EXPECT_EQ(changes, 1);
}

TEST_F(Selector, OnePressUsesAThingOnce) {
    int clicks = 0;
    GameGUI::EventCollectButtonClick()->Connect([&] { ++clicks; });
    Tap(Key::E);
    EXPECT_EQ(clicks, 0);

    Press(Key::E);  // before there is anything: its click counts
    Step();
    const Thing& door = AddThing({0, 0, 1});
    Run(0.6f);
    EXPECT_EQ(door.uses, 0);
    Release(Key::E);
    Step();
    EXPECT_EQ(door.uses, 1);

    Click(MiddleOf("Collect"));
    EXPECT_EQ(door.uses, 2);
    Hold(Key::E, 1);
    Tap(Key::Q);
    EXPECT_EQ(door.uses, 3);
    Hold(Key::C, 1);
    EXPECT_EQ(door.uses, 4);
    EXPECT_EQ(clicks, 4);
}

}  // namespace
