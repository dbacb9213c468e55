#include "engine/drawing/drawing.h"

#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/lights.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/renderer/gl.h"
#include "engine/drawing/room.h"
#include "engine/drawing/shape.h"
#include "engine/drawing/window.h"
#include "engine/physics/physics.h"
#include "engine/physics/shown_motion.h"
#include "engine/scene/frame.h"

namespace engine {
namespace {

constexpr std::uint32_t kRed = 0xff2020e0, kGreen = 0xff20c020, kWhite = 0xffffffff;

class DrawingTest : public testing::Test {
protected:
    HiddenWindow window;

    void SetUp() override {
        SceneObject& stand = Scene::Create("Camera");
        stand.SetPosition({0, 1, -6});
        stand.Add<Camera>();
        auto& air = Scene::Create("Air").Add<Atmosphere>();
        air.ambientIntensity = 25;
        air.bloom = air.vignette = air.cornerShade = 0;
    }

    static Color PixelAt(int x, int y) {
        const Picture picture = Drawing::TakePicture();
        const std::uint8_t* pixel =
            &picture.pixels[static_cast<std::size_t>(((picture.height - 1 - y) * picture.width + x) * 4)];
        return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
    }
};

TEST_F(DrawingTest, SnowLiesOnTopOfWhatCatchesIt) {
    Scene::Create("Sun").Add<SunLight>().intensity = 0;
    Scene::FindAll<Atmosphere>().at(0)->snow = 1;
    AddTestBox({-2, -1, 1}, {2, 1, 5}, kRed).Find<Shape>()->OwnMaterial().numbers["catchesSnow"] = 1;
    AddTestBox({2, -1, 1}, {2, 1, 5}, kRed);
    Frame::Step(0.02f);
    const auto is_red = [](Vec3 place) {
        const Vec3 pixel = Scene::FindAll<Camera>().at(0)->WorldToPixel(place);
        const Color color = PixelAt(static_cast<int>(pixel.x), static_cast<int>(pixel.y));
        return color.r > color.g + 0.1f;
    };
    EXPECT_FALSE(is_red({-2, -0.5f, 0}));
    EXPECT_TRUE(is_red({-2, -1, -1.5f}));
    EXPECT_TRUE(is_red({2, -0.5f, 0}));
}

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

/// Remembers where pictures have shown it.
struct SeenShape : Shape {
    std::vector<float> places;
    void Prepare() override { places.push_back(Object().Position().x); }
};

TEST_F(DrawingTest, PicturesShowBodiesBetweenTheirSteps) {
    SceneObject& walker = Scene::Create("Walker");
    auto& body = walker.Add<Body>();
    body.SetGravity(false);
    body.SetVelocity({3, 0, 0});
    auto& hat = Scene::Create("Hat", &walker).Add<SeenShape>();
    for (int frame = 0; frame < 15; ++frame) {
        Frame::Step(1 / 60.0f);
        EXPECT_NEAR(std::remainder(walker.Position().x, 0.06f), 0, 1e-4f) << "a whole number of steps";
        if (frame < 3) continue;
        EXPECT_NEAR(hat.places.back() - hat.places[hat.places.size() - 2], 0.05f, 1e-4f);
    }
    EXPECT_NEAR(ShownMotion::PositionOf(hat.Object()).x, hat.places.back(), 1e-4f);
    walker.SetPosition({0, 0, 2});
    EXPECT_EQ(ShownMotion::PositionOf(walker), Vec3(0, 0, 2)) << "no way leads from one place to the other";
}

/// A green square, two metres wide, in the middle of the picture.
struct Writing : QuadSource {
    Writing() { enlist(); }
    ~Writing() { leave_list(); }
    const SceneObject* Place() const override { return nullptr; }
    const Texture* GetTexture() const override { return nullptr; }
    bool IsText() const override { return true; }
    void AddTriangles(const Eye&, std::vector<QuadVertex>& triangles) const override {
        AddQuad(triangles, {-1, 0, 0}, 2.0f * kRight, 2.0f * kUp, {0, 0, 1, 1}, kGreen, {1, 0});
    }
};

TEST_F(DrawingTest, TextsHaveTheirOwnColourInAnyLightAndStandBehindWhatIsNearer) {
    const Writing writing;
    Scene::FindAll<Atmosphere>().at(0)->exposure = 0.1f;
    AddTestBox({-0.5f, 1, -1}, {0.5f, 4, 0.5f}, kRed);
    AddTestBox({0.5f, 1, 1}, {0.5f, 4, 0.5f}, kRed);
    Frame::Step(0.02f);
    EXPECT_NEAR(PixelAt(80, 45).g, 0xc0 / 255.0f, 0.01f);
    EXPECT_LT(PixelAt(80 - 8, 45).g, 0.2f);
    EXPECT_NEAR(PixelAt(80 + 6, 45).g, 0xc0 / 255.0f, 0.01f);
}

TEST_F(DrawingTest, AFlatLightShowsWhatNoLampReaches) {
    AddTestBox({0, 1, 0}, Vec3(2), kRed);
    for (SunLight* sun : Scene::FindAll<SunLight>()) sun->SetEnabled(false);
    for (PointLight* lamp : Scene::FindAll<PointLight>()) lamp->SetEnabled(false);
    Scene::Create("Night").Add<Atmosphere>().ambientIntensity = 0;
    Frame::Step(0.02f);
    EXPECT_LT(PixelAt(80, 45).r, 0.1f);
    Scene::FindNamed("Camera")->Find<Camera>()->flatLight = 1;
    Frame::Step(0.02f);
    EXPECT_GT(PixelAt(80, 45).r, 0.6f);
}

TEST_F(DrawingTest, AFireThatNobodySawBurnsInFullAndShowsBeforeAClearBackground) {
    auto& camera = *Scene::FindNamed("Camera")->Find<Camera>();
    camera.background = {0, 0, 0, 0};
    SceneObject& place = Scene::Create("Fire");
    place.SetPosition({0, 1, -100});
    auto& fire = place.Add<Particles>();
    fire.rate = 20;
    fire.speed = {0, 0};
    fire.size = {1, 1};
    fire.adds = 1;
    for (int i = 0; i < 10; ++i) Frame::Step(0.1f);
    std::vector<QuadVertex> triangles;
    fire.AddTriangles({}, triangles);
    EXPECT_TRUE(triangles.empty()) << "behind the camera it costs nothing";

    place.SetPosition({0, 1, 0});
    Frame::Step(0.001f);
    EXPECT_GT(PixelAt(80, 45).a, 0.9f);
    EXPECT_EQ(PixelAt(5, 5).a, 0);
}

TEST_F(DrawingTest, CamerasDrawTheirLayersIntoTexturesOnRequest) {
    AddTestBox({0, 1, 0}, Vec3(3), kRed).SetLayer(5);
    SceneObject& stand = Scene::Create("Map");
    stand.SetPose({0, 10, 0}, FromEuler({90, 0, 0}));
    auto& map = stand.Add<Camera>();
    map.straight = map.onRequest = true;
    map.straightHeight = 6;
    map.targetSize = {32, 32};
    map.layers = {5};
    map.background = {0, 0, 0, 0};
    Scene::FindNamed("Camera")->Find<Camera>()->layers = {0};
    Scene::FindNamed("Camera")->Find<Camera>()->background = {0, 0, 1, 1};

    const BatchVertex corners[] = {{{0, 0}, {0, 0}}, {{160, 0}, {1, 0}},  {{160, 90}, {1, 1}},
                                   {{0, 0}, {0, 0}}, {{160, 90}, {1, 1}}, {{0, 90}, {0, 1}}};
    const Batch batch{.vertices = corners, .texture = map.Target().get()};
    const auto red_in_the_middle = [&] {
        Frame::Step(0.02f);
        Drawing::DrawInterface({&batch, 1});
        return PixelAt(80, 45).r;
    };
    EXPECT_LT(red_in_the_middle(), 0.1f);
    map.Request();
    EXPECT_GT(red_in_the_middle(), 0.4f);
    EXPECT_LT(PixelAt(4, 45).r, 0.2f);  // beside the box, where the screen shows through
    EXPECT_GT(PixelAt(4, 45).b, 0.4f);
}

TEST_F(DrawingTest, InterfaceBatchesAreCutAndColoured) {
    Texture letter(1, 1, Texture::Kind::Coverage);
    letter.Edit()[0] = 255;
    const BatchVertex corners[] = {
        {{0, 0}, {0, 0}, kGreen}, {{160, 0}, {1, 0}, kGreen}, {{80, 180}, {1, 1}, kGreen}};
    const Batch batches[] = {
        {.vertices = corners, .texture = &letter, .clip = Rect{0, 0, 80, 90}, .look = BatchLook::Coverage}};
    Frame::Step(0.02f);
    Drawing::DrawInterface(batches);
    EXPECT_NEAR(PixelAt(70, 20).g, 0xc0 / 255.0f, 0.02f);
    EXPECT_LT(PixelAt(90, 20).g, 0.1f);
    letter.Edit()[0] = 0;
    Frame::Step(0.02f);
    Drawing::DrawInterface(batches);
    EXPECT_LT(PixelAt(70, 20).g, 0.1f);
}

TEST_F(DrawingTest, FiguresInLamplightHaveShadowsOnTheFloor) {
    AddTestBox({0, -0.5f, 0}, {20, 1, 20}, kWhite);
    SceneObject& lamp = Scene::Create("Lamp");
    lamp.SetPosition({-3, 2.5f, 0});
    lamp.Add<PointLight>().intensity = 8;
    Scene::FindAll<Atmosphere>()[0]->ambientIntensity = 0;
    Camera& camera = *Scene::FindAll<Camera>()[0];
    camera.Object().SetPose({0, 8, 0}, FromEuler({90, 0, 0}));
    const auto brightness_at = [&](Vec3 place) {
        const Vec3 pixel = camera.WorldToPixel(place);
        return PixelAt(static_cast<int>(pixel.x), static_cast<int>(pixel.y)).r;
    };
    Frame::Step(0.02f);
    const float lit = brightness_at({1, 0, 0});
    AddTestBox({0, 0.8f, 0}, {0.5f, 1.6f, 0.5f}, kWhite);
    Frame::Step(0.02f);
    EXPECT_LT(brightness_at({1, 0, 0}), lit * 0.6f);  // behind the box
    EXPECT_GT(brightness_at({1, 0, 2}), lit * 0.8f);  // beside its shadow
}

TEST_F(DrawingTest, RefusedShadersAreReportedOnce) {
    std::vector<std::string> lines;
    log::SetSink([&](log::Level, std::string_view line) { lines.emplace_back(line); });
    const gl::Program broken("water", "#version 330 core\nvoid main() { gl_Position = wave; }", "");
    log::SetSink({});
    EXPECT_FALSE(broken);
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NE(lines[0].find("water"), std::string::npos);
}

TEST(WindowTest, TinyOnesAreDrawnAndMissingDisplaysAreNoError) {
    HiddenWindow tiny(1, 1);
    Scene::Create("Camera").Add<Camera>();
    Frame::Step(0.02f);
    EXPECT_EQ(Drawing::TakePicture().pixels.size(), 4u);

    EXPECT_FALSE(Window::Open({.width = 300, .height = 200, .kind = Window::Kind::None}));
    EXPECT_EQ(Window::Size(), glm::ivec2(300, 200));
    Frame::Step(0.02f);
    EXPECT_TRUE(Drawing::TakePicture().pixels.empty());
}

}  // namespace
}  // namespace engine
