/*
 * Checks the debug messages and shapes that can be drawn over the game. Messages are read back as
 * the labels shown after a frame, each written as text@x,y, and shapes as the lines that
 * DebugLines holds. Since Visualizer, DebugLines and the clock are global, the fixture sets them
 * up and resets them around each test.
 */
#include "core/screen/visualizer.h"

#include <algorithm>

#include "core/components.h"
#include "core/math/scene_math.h"
#include "engine/content.h"
#include "engine/drawing/debug_lines.h"
#include "engine/interface/interface.h"
#include "engine/interface/labels.h"
#include "engine/scene/clock.h"
#include "engine/scene/frame.h"

using namespace engine;

namespace {

// Messages reach the screen only when Visualizer::Draw runs in the overlay pass, so the scene
// needs a component that calls it.
struct GuiPass : Component {
    void DrawOverlay() override { Visualizer::Draw(); }
};

struct VisualizerTest : testing::Test {
    VisualizerTest() {
        Interface::SetScreenSize({});  // the window's
        Scene::Create("System").Add<GuiPass>();
        Visualizer::is_enabled = true;
        Visualizer::show_fps = false;
    }
    // A time scale of 0, or lines that are still waiting, would otherwise reach the next test.
    ~VisualizerTest() override {
        Visualizer::Reset();
        DebugLines::Reset();
        Clock::Reset();
    }

    /// What stands on the screen after another frame.
    static std::string Frame(float seconds = 0.1f) {
        // Before :: only types and namespaces are looked up, so this is the engine's Frame and not
        // a call to this method.
        Frame::Step(seconds);
        std::string seen;
        for (const auto& label : Labels::Shown())
            seen += label.text + "@" + std::to_string(static_cast<int>(label.place.x)) + "," +
                    std::to_string(static_cast<int>(label.place.y)) + " ";
        return seen;
    }
    TestContent content;
};

}  // namespace

TEST_F(VisualizerTest, TimedMessagesMoveUpAndWaitWhileTheGameIsPaused) {
    Visualizer::Message("a");
    EXPECT_EQ(Frame(1.5f), "a@10,0 ");
    Visualizer::Message("b");
    Clock::SetTimeScale(0);
    // Ten seconds pass in real time but none in the game, so both messages stay.
    for (int i = 0; i < 10; ++i) EXPECT_EQ(Frame(1), "a@10,0 b@10,10 ");
    Clock::SetTimeScale(1);
    // "a" is now 2.5 game seconds old and gone, while "b" is 1 second old and moves up to the
    // first row.
    EXPECT_EQ(Frame(1), "b@10,0 ");
    for (int i = 0; i < 25; ++i) Visualizer::Message(std::to_string(i));
    // No time passes here, so "b" is gone for lack of room and not because of its age. Rows are 10
    // apart, which puts the last of 25 at 240.
    const std::string seen = Frame(0);
    EXPECT_TRUE(seen.starts_with("0@10,0 ")) << "only 25 have room: " << seen;
    EXPECT_TRUE(seen.ends_with("24@10,240 ")) << seen;
}

TEST_F(VisualizerTest, OtherMessagesLastThreeFrames) {
    UtilsMath::current_camera = &Scene::Create("Camera").Add<Camera>();
    Visualizer::Message2D({0.5f, 0.1f}, "2d");
    Visualizer::Message3D({0, 0, 10}, "3d");
    // The window is 1280 by 720: half and a tenth give 640,72, and a point straight ahead of the
    // camera lands in the middle.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Frame(), "2d@640,72 3d@640,360 ");
    EXPECT_EQ(Frame(), "");
    Visualizer::Message3D({0, 0, 10}, "lost");
    UtilsMath::current_camera = nullptr;
    EXPECT_EQ(Frame(), "");
    // Only one frame has passed since the message was given, so its three frames are not what
    // ended it.
    UtilsMath::current_camera = Scene::FindAll<Camera>().front();
    EXPECT_EQ(Frame(), "") << "without a camera they were dropped";
}

TEST_F(VisualizerTest, IsSilentUnlessEnabled) {
    Visualizer::show_fps = true;
    Visualizer::Message("kept");
    // "kept" was queued before this and survives the pause; "never" and the point are refused at
    // once.
    Visualizer::is_enabled = false;
    Visualizer::Message("never");
    Visualizer::RenderPoint(Vec3(0), {}, 1);
    EXPECT_EQ(Frame(0.1f), "");
    EXPECT_TRUE(DebugLines::All().empty());
    Visualizer::is_enabled = true;
    // One frame of 0.025 seconds makes 40 frames per second.
    EXPECT_EQ(Frame(0.025f), "FPS: 40@1152,5 kept@10,0 ");

    Components::Register(AddCoreComponents);
    Visualizer::is_enabled = false;
    content.Place("<Object name='Counter'><FPSViewer/></Object>");
    // FPSViewer draws its own rate, 1 / 0.05 = 20, even while Visualizer is off.
    EXPECT_EQ(Frame(0.05f), "FPS: 20@1180,5 ");
}

TEST_F(VisualizerTest, ShapesHaveTheirSizeAndLastTheirTime) {
    using namespace Visualizer;
    struct Case {
        const char* name;
        void (*draw)();
        std::size_t lines;
        Vec3 lowest, highest;
        DebugLines::Behind behind;
    };
    using enum DebugLines::Behind;
    // Each size is half an extent: a point's arms reach 0.1 by default, and the bounds around {1,
    // 1, 1} go from 0, -1, -2 to 2, 3, 4. The capsule's spine runs from y = 1 to 4, and its radius
    // of 1 extends that to 0 and 5. A quarter turn around y swaps the box's x and z.
    const Case cases[] = {
        {"point", [] { RenderPoint(Vec3(1, 2, 3), {}, 0); }, 2, {0.9f, 1.9f, 3}, {1.1f, 2.1f, 3}, Shown},
        {"large point", [] { RenderPoint(Vec3(1, 2, 3), {}, 1, 0); }, 2, {0, 1, 3}, {2, 3, 3}, Shown},
        {"flat point", [] { RenderPoint(Vec2(1, 2), {}, 0); }, 2, {0.9f, 1.9f, 0}, {1.1f, 2.1f, 0}, Shown},
        {"line",
         [] {
             RenderLine3D({1, 2, 3}, {4, 5, 6}, 0);
         },
         1,
         {1, 2, 3},
         {4, 5, 6},
         Shown},
        {"sphere",
         [] {
             RenderSphere({1, 2, 3}, 2, {}, 0);
         },
         96,
         {-1, 0, 1},
         {3, 4, 5},
         Hidden},
        {"capsule",
         [] {
             RenderCapsule({0, 1, 0}, 3, 1, {}, 0);
         },
         100,
         {-1, 0, -1},
         {1, 5, 1},
         Hidden},
        {"bounds",
         [] {
             RenderBoundBox({{1, 1, 1}, {1, 2, 3}}, {}, 0);
         },
         12,
         {0, -1, -2},
         {2, 3, 4},
         Shown},
        {"turned box",
         [] {
             RenderBox({}, {1, 2, 3}, FromEuler({0, 90, 0}), {}, 0);
         },
         12,
         {-3, -2, -1},
         {3, 2, 1},
         Shown},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        c.draw();
        // Starts inside out, so that the first line sets both corners; the shapes all lie well
        // within 100.
        Vec3 lowest(100), highest(-100);
        for (const auto& line : DebugLines::All()) {
            lowest = glm::min(lowest, glm::min(line.from, line.to));
            highest = glm::max(highest, glm::max(line.from, line.to));
            EXPECT_EQ(line.behind, c.behind);
        }
        // Also shows that nothing is left of the shape before.
        EXPECT_EQ(DebugLines::All().size(), c.lines);
        EXPECT_NEAR(glm::distance(lowest, c.lowest), 0, 1e-5);
        EXPECT_NEAR(glm::distance(highest, c.highest), 0, 1e-5);
        Frame();
        EXPECT_TRUE(DebugLines::All().empty()) << "a duration of 0 is one frame";
    }
    RenderLine3D({}, kUp, 0.25f);
    Frame();
    Frame();
    // 0.2 of the 0.25 seconds are over, so the line is still there; the next frame makes it 0.3.
    EXPECT_EQ(DebugLines::All().size(), 1u);
    Frame();
    EXPECT_TRUE(DebugLines::All().empty());
}
