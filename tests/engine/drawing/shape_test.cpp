/*
 * Checks cameras, shapes and particles without drawing anything, by comparing the numbers they
 * report with ones worked out by hand. The objects live in the global scene and move on with the
 * global clock and frame. Tests that change these put them back at their end, so that the next one
 * starts afresh.
 */
#include "engine/drawing/shape.h"

#include <gtest/gtest.h>

#include "engine/content.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/room.h"
#include "engine/drawing/window.h"
#include "engine/scene/clock.h"
#include "engine/scene/frame.h"

namespace engine {
namespace {

void ExpectNear(Vec3 a, Vec3 b, float most = 0.001f) {
    EXPECT_LT(glm::distance(a, b), most)
        << a.x << ' ' << a.y << ' ' << a.z << " instead of " << b.x << ' ' << b.y << ' ' << b.z;
}

TEST(CameraTest, PointsLeadToPixelsAndBack) {
    Window::Open({.width = 200, .height = 100, .kind = Window::Kind::None});
    SceneObject& stand = Scene::Create("Camera");
    stand.SetPose({5, 1, 0}, FromEuler({0, 90, 0}));  // looks along +x, so right is -z
    auto& camera = stand.Add<Camera>();
    camera.fieldOfView = 90;
    ExpectNear(camera.WorldToPixel({15, 1, 0}), {100, 50, 10});
    // At 90 degrees and 10 ahead, the view reaches 10 up and, being twice as wide as high, 20 to
    // the side. So 5 up is half of the upper 50 pixels, and 10 to the right half of the right 100.
    ExpectNear(camera.WorldToPixel({15, 6, -10}), {150, 75, 10});
    EXPECT_LT(camera.WorldToPixel({0, 1, 0}).z, 0);  // behind
    for (const bool straight : {false, true}) {
        camera.straight = straight;
        const Vec3 point{12, 2, 1.5f}, pixel = camera.WorldToPixel(point);
        const Ray ray = camera.PixelToRay(Vec2(pixel));
        // This comes back to the point only if the direction has length 1 and the ray runs through
        // the point.
        ExpectNear(ray.from + ray.direction * glm::distance(ray.from, point), point, 0.01f);
    }
    Scene::Reset();
}

TEST(SkinnedShapeTest, JointsCanBeReplacedByThoseOfAnotherRig) {
    // A copy, because the box comes as a finished asset and needs joints added.
    auto bent = std::make_shared<Model>(*MakeTestBox(Vec3(1), 0xffffffff));
    bent->joints = {"arm"};
    // Leads from the model into the joint's space as it is at rest: the box's centre (0, 0, 0)
    // becomes (0, -1, 0). A joint at (0, 1, 0) brings it back to the origin, and one at (5, 4, 0)
    // takes it to (5, 3, 0).
    bent->to_joint = {glm::inverse(PoseMatrix({0, 1, 0}, kNoRotation, Vec3(1)))};
    SceneObject& clothes = Scene::Create("Clothes");
    SceneObject& own = Scene::Create("arm", &clothes);
    own.SetLocalPosition({0, 1, 0});
    auto& shape = Scene::Create("Sleeve", &clothes).Add<SkinnedShape>();
    shape.SetModel(bent);
    shape.FindJoints();
    ASSERT_EQ(shape.Joints().size(), 1u);
    EXPECT_EQ(shape.Joints()[0], &own);
    ExpectNear(shape.WorldBounds().center, {0, 0, 0});  // at rest

    SceneObject& wearer = Scene::Create("OtherArm");
    wearer.SetPosition({5, 1, 0});
    SceneObject* const joints[] = {&wearer, nullptr};  // one more than it has
    shape.SetJoints(joints);
    ExpectNear(shape.WorldBounds().center, {5, 0, 0});
    wearer.SetPosition({5, 4, 0});
    ExpectNear(shape.WorldBounds().center, {5, 3, 0});
    Scene::Reset();
}

TEST(ShapeTest, OwnMaterialsAndOverridesLeaveTheSharedOneAlone) {
    auto shared = std::make_shared<Material>();
    shared->colors["_Color"] = {1, 0, 0, 1};
    auto& a = *AddTestBox({}, Vec3(1), 0xffffffff).Find<Shape>();
    auto& b = *AddTestBox({}, Vec3(1), 0xffffffff).Find<Shape>();
    a.SetMaterial(shared);
    b.SetMaterial(shared);
    a.OwnMaterial().colors["_Color"] = {0, 1, 0, 1};
    EXPECT_EQ(a.ShownColor("_Color", {}), (Color{0, 1, 0, 1}));
    b.OverrideColor("_Color", {0, 0, 1, 1});
    EXPECT_EQ(b.ShownColor("_Color", {}), (Color{0, 0, 1, 1}));
    b.ClearOverrides();
    // Red again, not green: neither a's own material nor b's override has touched the shared one.
    EXPECT_EQ(b.ShownColor("_Color", {}), (Color{1, 0, 0, 1}));
    Scene::Reset();
}

TEST(ShapeTest, AMaterialThatIsNotThereIsMissedOnce) {
    TestContent content;
    auto model = std::make_shared<Model>();
    model->parts.push_back({"Materials/Moss", {}, {}});
    for (int i = 0; i < 3; ++i) Scene::Create("Stone").Add<Shape>().SetModel(model);
    // Three shapes ask for the material, but the log has a single line.
    EXPECT_EQ(content.TakeLog(), std::vector<std::string>{"Materials/Moss: no such file"});
}

TEST(ParticlesTest, StoppedOnesLiveOutTheirTimeAndRealTimeGoesOnInPauses) {
    auto& scaled = Scene::Create("Smoke").Add<Particles>();
    auto& real = Scene::Create("Spark").Add<Particles>();
    real.realTime = true;
    for (Particles* particles : {&scaled, &real}) {
        particles->rate = 100;
        particles->life = {0.5f, 0.5f};
    }
    Frame::Step(0.1f);
    EXPECT_TRUE(scaled.IsEmitting());
    scaled.Stop();
    real.Stop();
    EXPECT_FALSE(scaled.IsEmitting());
    EXPECT_TRUE(scaled.IsAlive());

    Clock::SetTimeScale(0);
    // One second passes, twice the life of a particle, but at time scale 0 only the one in real
    // time feels it.
    for (int i = 0; i < 10; ++i) Frame::Step(0.1f);
    EXPECT_TRUE(scaled.IsAlive());
    EXPECT_FALSE(real.IsAlive());
    // The scale is global and would slow down later tests as well.
    Clock::SetTimeScale(1);
    for (int i = 0; i < 10; ++i) Frame::Step(0.1f);
    EXPECT_FALSE(scaled.IsAlive());

    scaled.loops = false;
    scaled.duration = 0.3f;
    scaled.Play();
    // After 0.5 s it has outlasted its duration of 0.3 s and, not looping, ends by itself without
    // a call of Stop.
    for (int i = 0; i < 5; ++i) Frame::Step(0.1f);
    EXPECT_FALSE(scaled.IsEmitting());
    Scene::Reset();
}

}  // namespace
}  // namespace engine
