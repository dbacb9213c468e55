/*
 * Checks the geometry helpers against small scenes built in each test, with expected values that
 * can be worked out by hand.
 */
#include "core/math/scene_math.h"

#include <gtest/gtest.h>

#include "engine/physics/box.h"
#include "engine/physics/physics.h"
#include "engine/scene/scene.h"

using namespace UtilsMath;

TEST(Ground, IsFoundAboveAndBelowAPoint) {
    // Its centre is at -0.5 and it is 1 high, so its top lies at 0; it reaches 10 to each side.
    engine::AddBox("Floor", {0, -0.5f, 0}, {20, 1, 20}, ground_layer);
    engine::AddBox("Ceiling", {0, 2, 0}, {20, 1, 20});  // which is no ground
    struct Case {
        const char* name;
        Vec3 point, expected;
    };
    // Points above and below are moved to the top of the floor, even through the ceiling. A point
    // 0.02 above it stays, as do those without ground in reach: 6 is too high and x = 15 is past
    // the edge.
    const Case cases[] = {
        {"above", {1, 3, 1}, {1, 0, 1}},         {"below", {1, -3, 1}, {1, 0, 1}},
        {"on it", {1, 0.02f, 1}, {1, 0.02f, 1}}, {"too high", {1, 6, 1}, {1, 6, 1}},
        {"beside it", {15, 1, 1}, {15, 1, 1}},
    };
    for (const auto& c : cases)
        EXPECT_NEAR(glm::distance(CorrectGroundPoint(c.point), c.expected), 0, 1e-4) << c.name;
}

TEST(BoxCollider, ContainsItsBorderInItsOwnSpace) {
    auto& box = engine::AddBox("Box", {10, 0, 0}, {2, 2, 2});
    box.SetBox({1, 0, 0}, {2, 2, 2});
    // In its own space the box spans x from 0 to 2; doubled and moved by 10 that gives 10 to 14.
    box.Object().SetLocalScale({2, 1, 1});  // now from 10 to 14
    EXPECT_TRUE(BoxColliderExtension::IsPointInside(box, {14, 1, -1}));
    EXPECT_FALSE(BoxColliderExtension::IsPointInside(box, {14.1f, 0, 0}));
    EXPECT_FALSE(BoxColliderExtension::IsPointInside(box, {9.9f, 0, 0}));
    EXPECT_EQ(Matrix4x4Extention::GetPosition(box.Object().WorldMatrix()), Vec3(10, 0, 0));
}

TEST(Screen, ShowsWhatTheCurrentCameraSees) {
    // Without a current camera no point counts as visible.
    EXPECT_FALSE(IsWorldPointAtScreen({0, 0, 5}));
    auto& camera = engine::Scene::Create("Camera").Add<engine::Camera>();
    // A square target makes the view as wide as it is high. At a depth of 5 it reaches 5 *
    // tan(30°), about 2.89, to each side, so 2.8 is inside and 3 is outside.
    camera.targetSize = {100, 100};
    current_camera = camera;
    EXPECT_TRUE(IsWorldPointAtScreen({0, 0, 5}));
    EXPECT_TRUE(IsWorldPointAtScreen({2.8f, 0, 5}));  // 60 degrees wide
    EXPECT_FALSE(IsWorldPointAtScreen({3, 0, 5}));
    EXPECT_FALSE(IsWorldPointAtScreen({0, -3, 5}));
    EXPECT_FALSE(IsWorldPointAtScreen({0, 0, -5}));

    Vec3 point;
    // The plane is z - 5 = 0, and the ray through the middle of the view runs straight along z.
    EXPECT_TRUE(PlaneRayIntersection({0, 0, 1, -5}, camera.ViewportToRay({0.5f, 0.5f}), point));
    EXPECT_NEAR(glm::distance(point, Vec3(0, 0, 5)), 0, 1e-4);
}

TEST(Throwing, FallsWithTheWorldsGravity) {
    engine::Physics::SetGravity({0, -10, 0});
    // Start plus velocity * time plus half of gravity * time²: y is 1 + 5 * 2 - 10 * 4 / 2 = -9.
    EXPECT_EQ(GetThrowingMotionPoint({0, 1, 0}, {2, 5, 0}, 2), Vec3(4, -9, 0));
}
