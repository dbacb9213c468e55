/*
 * Checks how interface elements adapt to the screen, and how strongly a gamepad shakes. Canvases
 * and panels are placed from XML, then the screen size or density changes and a frame passes
 * before the result is read. The haptic test needs no scene and records the pulses through a
 * replaced rumbler.
 */
#include "core/screen/ui_scaler.h"

#include "core/components.h"
#include "core/screen/game_haptic.h"
#include "engine/content.h"
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/components.h"
#include "engine/interface/interface.h"
#include "engine/scene/frame.h"

using namespace engine;

namespace {

struct UIScalerTest : testing::Test {
    UIScalerTest() {
        // The tags in the XML below can be used only once their components are registered.
        Components::Register(AddInterfaceComponents);
        Components::Register(AddCoreComponents);
    }
    TestContent content;
};

}  // namespace

TEST_F(UIScalerTest, CanvasesFollowTheScreenAndItsChanges) {
    Interface::SetScreenSize(Vec2{1000, 580});
    const auto* by_shape =
        content.Place("<Object name='a'><Canvas/><UIAspectRatioChecker/></Object>").Find<Canvas>();
    const auto* by_density =
        content.Place("<Object name='b'><Canvas scaling='ConstantSize'/><DpiUIScaler/></Object>")
            .Find<Canvas>();
    // A height of at most 0.58 of the width gives a match of 1; the squarer 1024 by 768, at 0.75,
    // gives 0.
    EXPECT_EQ(by_shape->Match(), 1) << "exactly 0.58 follows the height";
    struct Case {
        Vec2 screen;
        float density, match, scale;
    };
    // The scale is 7.5 divided by the height in inches, kept between 0.5 and 1.7. 1080 / 160 is
    // 6.75 inches, 480 dots per inch would give 3.33 and is cut to 1.7, and 60 would give 0.42 and
    // is raised to 0.5. The order matters: the case without a density expects the 0.5 left by the
    // one before it.
    const Case cases[] = {
        {{1920, 1080}, 480, 1, 1.7f},   {{1920, 1080}, 160, 1, 7.5f / 6.75f}, {{1920, 1080}, 60, 1, 0.5f},
        {{1024, 768}, 0, 0, 0.5f},  // a screen that tells nothing changes nothing
        {{1024, 768}, 96, 0, 7.5f / 8},
    };
    for (const auto& c : cases) {
        // A frame on another screen makes each case a real change, even where two cases have the
        // same size.
        Interface::SetScreenSize(Vec2{1, 1});
        DpiUIScaler::screen_density = 0;
        Frame::Step(0.01f);
        Interface::SetScreenSize(c.screen);
        DpiUIScaler::screen_density = c.density;
        Frame::Step(0.01f);
        EXPECT_EQ(by_shape->Match(), c.match);
        EXPECT_FLOAT_EQ(by_density->ScaleFactor(), c.scale);
    }
}

TEST_F(UIScalerTest, PanelsTakeHalfOfTheirWindow) {
    Interface::SetScreenSize(Vec2{2000, 720});
    SceneObject& canvas = content.Place(
        "<Object name='Canvas'><Canvas/><Object name='Window'><Rectangle at='Stretch'/>"
        "<Object name='Part'><Rectangle at='Left' size='10 50'/><UIHalfWidthSetter windowRect='Window'/>"
        "</Object></Object></Object>");
    Frame::Step(0.01f);
    Rectangle& part = *Rectangle::Of(*canvas.FindNamed("Part"));
    EXPECT_EQ(part.Size(), Vec2(1000, 50));
    Interface::SetScreenSize(Vec2{1000, 720});
    Frame::Step(0.01f);
    // Half of 1000 would be 500, but the panel does not become narrower than 620.
    EXPECT_EQ(part.Size().x, 620);

    Rectangle& window = *Rectangle::Of(*canvas.FindNamed("Window"));
    window.SetWidth(1500);
    // Applies the new width at once, without waiting for a frame or a change of screen.
    part.Object().Find<UIHalfWidthSetter>()->Set();
    EXPECT_EQ(part.Size().x, 750);
}

TEST(GameHaptic, PulsesAsStrongAsTheBlowUnlessThePlayerHasSwitchedItOff) {
    // Static, because the lambda for the rumbler captures nothing and can still reach it.
    static std::vector<std::pair<float, float>> pulses;
    Input::SetRumbler([](float strength, float seconds) { pulses.emplace_back(strength, seconds); });
    Input::Feed::PadConnected(true);
    Input::BeginFrame();
    using enum HapticFeedbackType;
    for (const auto type : {None, Light, Medium, Heavy}) GameHaptic::PlayFeedback(type);
    GameHaptic::is_vibration_enabled = false;
    GameHaptic::PlayFeedback(Heavy);
    // Five calls give three pulses: None is silent, and so is Heavy once vibration is off.
    EXPECT_EQ(pulses, (std::vector<std::pair<float, float>>{{0.3f, 0.03f}, {0.6f, 0.06f}, {1.0f, 0.12f}}));
}
