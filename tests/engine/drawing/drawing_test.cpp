#include "engine/drawing/drawing.h"

#include <gtest/gtest.h>

#include "engine/drawing/camera.h"
#include "engine/drawing/lights.h"
#include "engine/drawing/room.h"
#include "engine/drawing/shape.h"
#include "engine/drawing/window.h"
#include "engine/scene/frame.h"

namespace engine {
namespace {

constexpr std::uint32_t kRed = 0xff2020e0, kGreen = 0xff20c020, kGrey = 0xff808080;

/// Draws into a hidden place of 160 by 90 pixels.
class DrawingTest : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(Window::Open({.width = 160, .height = 90, .kind = Window::Kind::Hidden}));
        SceneObject& stand = Scene::Create("Camera");
        stand.SetPosition({0, 1, -6});
        stand.Add<Camera>();
        auto& air = Scene::Create("Air").Add<Atmosphere>();
        air.ambientIntensity = 25;
        air.bloom = air.vignette = air.cornerShade = 0;
    }
    void TearDown() override {
        Scene::Reset();
        Window::Close();
    }

    static Color PixelAt(int x, int y) {
        const Picture picture = Drawing::TakePicture();
        const std::uint8_t* pixel =
            &picture.pixels[static_cast<std::size_t>(((picture.height - 1 - y) * picture.width + x) * 4)];
        return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, 1};
    }
};

TEST_F(DrawingTest, ShapesAppearInTheirColoursWhereTheyStand) {
    AddTestBox({-2, 1, 0}, Vec3(1.5f), kRed);
    SceneObject& right = AddTestBox({2, 1, 0}, Vec3(1.5f), kGreen);
    Frame::Step(0.02f);
    const Color at_left = PixelAt(80 - 30, 45), at_right = PixelAt(80 + 30, 45), between = PixelAt(80, 45);
    EXPECT_GT(at_left.r, at_left.g + 0.2f);
    EXPECT_GT(at_right.g, at_right.r + 0.2f);
    EXPECT_LT(between.r + between.g, 0.3f);

    right.Find<Shape>()->OverrideColor("_Color", {0, 0, 1, 1});
    right.SetPosition({0, 1, 0});
    Frame::Step(0.02f);
    EXPECT_LT(PixelAt(80, 45).g, 0.2f);
    EXPECT_EQ(right.Find<Shape>()->GetMaterial().colors.size(), 0u);
}

}  // namespace
}  // namespace engine
