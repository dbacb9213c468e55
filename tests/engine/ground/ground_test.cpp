/*
 * Builds walkable ground from boxes and other colliders, then asks it for nearest points and
 * paths. Most cases share the Hall, whose colliders are made first and turned into ground by
 * Build, so a test adds its own objects before calling it. The last argument of Nearest and
 * FindPath is a mask of the kinds of ground allowed, in which 1 stands for plain floor and 8 for
 * the spiders' one.
 */
#include "engine/ground/ground.h"

#include <gtest/gtest.h>

#include "engine/ground/ground_tiles.h"
#include "engine/physics/box.h"
#include "engine/physics/collider.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

enum { Floors = 6, Walls = 8, Doors = 9 };

/// A hall of 40 x 20 m, two halves with a wall between and a door in its middle. It spans several tiles.
class Hall : public testing::Test {
protected:
    // The walls leave a gap from z = -1 to 1, which the leaf fills. Its layer isn't among those
    // that Build takes, so by itself it closes nothing.
    Hall() {
        AddBox("Floor", {0, -0.5f, 0}, {40, 1, 20}, Floors);
        AddBox("Wall1", {0, 1.5f, -5.5f}, {1, 3, 9}, Walls);
        AddBox("Wall2", {0, 1.5f, 5.5f}, {1, 3, 9}, Walls);
        AddBox("Slab", {12, 0, 5}, {3, 0.5f, 3}, Floors);  // low enough to step on
        AddBox("Leaf", {0, 1, 0}, {0.2f, 2, 2}, Doors);
    }
    static void Build() { Ground::Build({Floors, Walls}); }
};

}  // namespace

TEST_F(Hall, FindsPointsOnLevelFloorsWhereTheyAre) {
    Build();
    // The last three are on the slab, whose top is at 0.25, and close beside it: it begins at x =
    // 10.5 and ends at z = 6.5.
    for (const Vec3 point : {Vec3(5, 0, 5), Vec3(-12.8f, 0, 0), Vec3(19, 0, 9), Vec3(3.21f, 0, -7.77f),
                             Vec3(12, 0.25f, 5), Vec3(10.3f, 0, 5), Vec3(14, 0, 7)}) {
        const auto found = Ground::Nearest(point, 0.1f, 1);
        ASSERT_TRUE(found);
        EXPECT_LT(glm::distance(*found, point), 0.05f);
    }
    // The wall reaches 0.5 to either side, further than the 0.3 searched.
    EXPECT_FALSE(Ground::Nearest({0, 0, 5}, 0.3f, 1)) << "inside the wall";
    const auto beside = Ground::Nearest({0, 0, 5}, 2, 1);
    ASSERT_TRUE(beside);
    EXPECT_NEAR(std::abs(beside->x), 0.8f, 0.15f);  // half the wall and the walker's radius
    EXPECT_FALSE(Ground::Nearest({30, 0, 0}, 5, 1));
    EXPECT_FALSE(Ground::Nearest({5, 0, 5}, 1, 8));
}

TEST_F(Hall, LeadsThroughTheDoorWhileItIsOpen) {
    auto& obstacle = Scene::FindNamed("Leaf")->Add<GroundObstacle>();
    obstacle.SetBox(Vec3(0), {0.2f, 2, 2});
    Build();
    const Vec3 from(-5, 0, 6), to(5, 0, 6);
    const GroundPath closed = Ground::FindPath(from, to, 1);
    EXPECT_EQ(closed.status, PathStatus::Partial);
    EXPECT_LT(closed.corners.back().x, 0);

    // The ground isn't built again here: switching the obstacle off and on has to be enough to
    // open and close the way.
    obstacle.Object().SetActive(false);
    const GroundPath open = Ground::FindPath(from, to, 1);
    EXPECT_EQ(open.status, PathStatus::Complete);
    EXPECT_LT(glm::distance(open.corners.front(), from), 0.01f);
    EXPECT_LT(glm::distance(open.corners.back(), to), 0.01f);
    // Tight round the door posts: (-5,6) to (-0.8,0.7), through, and back out.
    EXPECT_NEAR(open.Length(), 2 * std::hypot(4.2f, 5.3f) + 1.6f, 0.4f);

    obstacle.Object().SetActive(true);
    EXPECT_EQ(Ground::FindPath(from, to, 1).status, PathStatus::Partial);
    obstacle.Object().Destroy();
    Scene::Reset();
    // The start is 5 m beyond the floor's rim at z = 10, so there is no path at all instead of a
    // partial one.
    EXPECT_EQ(Ground::FindPath({-19, 0, 15}, to, 1).status, PathStatus::Invalid);
}

TEST_F(Hall, KeepsToTheAreasOfTheMask) {
    // Another way round the door for spiders only, and a pit for nobody.
    AddBox("Web", {0, 0.01f, -10.75f}, {6, 0.02f, 1.5f}, Floors)
        .Object()
        .Add<GroundArea>()
        .SetKind(GroundKind::Spider);
    AddBox("Pit", {10, 0.01f, 0}, {4, 0.02f, 4}, Floors).Object().Add<GroundArea>();
    // On this layer the leaf is built in as a wall, and the web along the outside is the only way
    // round.
    Scene::FindNamed("Leaf")->SetLayer(Walls);
    Build();
    const Vec3 from(-5, 0, -6), to(5, 0, -6);
    EXPECT_EQ(Ground::FindPath(from, to, 1).status, PathStatus::Partial);
    // Both bits are needed, as the way leads over plain floor to the web and back.
    EXPECT_EQ(Ground::FindPath(from, to, 1 | 8).status, PathStatus::Complete);
    EXPECT_FALSE(Ground::Nearest({10, 0, 0}, 1, 0xff));
    EXPECT_TRUE(Ground::Nearest({0, 0, -10.8f}, 0.2f, 8));
}

TEST(Ground, GrowsOnEveryShapeButNotInsideIt) {
    AddBox("Floor", {0, -0.5f, 0}, {30, 1, 30}, Floors);
    AddBox("Block", {-8, 2, 0}, {6, 4, 6}, Walls).Object().SetRotation(FromEuler({0, 30, 0}));
    auto& pillar = Scene::Create("Pillar");
    pillar.SetLayer(Walls);
    pillar.Add<CapsuleCollider>().SetCapsule({0, 2, 0}, 2, 8);
    auto& ramp = AddBox("Ramp", {8, 0, 0}, {4, 0.2f, 8}, Floors).Object();
    // Half its length of 4 m rises by 4 * sin 30° = 2 m, up to the height of the stage, which
    // begins at z = 3 where the ramp ends near 3.5.
    ramp.SetRotation(FromEuler({-30, 0, 0}));
    auto& stage = Scene::Create("Stage");
    stage.SetLayer(Floors);
    stage.SetPosition({8, 2, 6});
    stage.Add<MeshCollider>().SetMesh({{-2, 0, -3}, {-2, 0, 3}, {2, 0, 3}, {2, 0, -3}}, {0, 1, 2, 0, 2, 3});
    Ground::Build({Floors, Walls});
    EXPECT_FALSE(Ground::Nearest({-8, 0, 0}, 1.5f, 1));
    EXPECT_FALSE(Ground::Nearest({0, 0, 0}, 1.5f, 1));
    const GroundPath up = Ground::FindPath({8, 0, -8}, {8, 2, 7}, 1);
    EXPECT_EQ(up.status, PathStatus::Complete);
    EXPECT_NEAR(up.corners.back().y, 2, 0.05f);
}

TEST_F(Hall, WaysOverFreeGroundAreStraightAcrossTiles) {
    Build();
    for (float z = -9; z < 9; z += 1.3f) {
        const Vec3 from(-19, 0, z), to(-2, 0, -z);
        EXPECT_NEAR(Ground::FindPath(from, to, 1).Length(), glm::distance(from, to), 0.01f) << z;
    }
    // Two legs of hypot(18.2, 8.3) = 20.0 and 1.6 through the wall make 41.6.
    EXPECT_LT(Ground::FindPath({-19, 0, -9}, {19, 0, -9}, 1).Length(), 41.8f) << "through the door";
}

TEST_F(Hall, NoSmallIslandIsGroundAlsoWhereTilesMeet) {
    const float kRim = kTileCells * kCell;
    // A walker's radius of 0.3 off each side leaves 1 m of the crates' tops, too little to count,
    // but 2.4 m of the stage's.
    for (const float x : {7.0f, kRim}) AddBox("Crate", {x, 0.5f, -5}, {1.6f, 1, 1.6f}, Walls);
    AddBox("Stage", {-kRim, 0.5f, -5}, {3, 1, 3}, Walls);
    Build();
    for (const float x : {7.0f, kRim}) EXPECT_FALSE(Ground::Nearest({x, 1, -5}, 0.5f, 1)) << x;
    EXPECT_TRUE(Ground::Nearest({-kRim, 1, -5}, 0.5f, 1));
}

TEST_F(Hall, LeadsThroughNoGapInWhichTheStoutAreCaught) {
    SceneObject& post = AddBox("Post", {0, 1, 0}, {1, 2, 0.6f}, Walls).Object();
    Build();
    // The gap of 2 m less the post of 0.6 leaves 0.7 twice, which is refused though a walker is
    // only 0.6 wide.
    EXPECT_EQ(Ground::FindPath({-5, 0, 0}, {5, 0, 0}, 1).status, PathStatus::Partial)
        << "0.7 m on both sides";
    post.SetPosition({0, 1, 0.3f});
    // The post is a plain collider and no GroundObstacle, so the ground is built anew after the
    // move.
    Build();
    EXPECT_EQ(Ground::FindPath({-5, 0, 0}, {5, 0, 0}, 1).status, PathStatus::Complete) << "1 m on one side";
}

TEST_F(Hall, OnlyFloorsGiveGround) {
    AddBox("Table", {-10, 0.5f, 0}, {4, 1, 4}, Walls);
    Build();
    EXPECT_TRUE(Ground::Nearest({-10, 1, 0}, 0.5f, 1));
    // The second list names the layers that may be walked on. The table still blocks: the floor
    // beneath it isn't found either.
    Ground::Build({Floors, Walls}, {Floors});
    EXPECT_FALSE(Ground::Nearest({-10, 1, 0}, 1.5f, 1));
    EXPECT_TRUE(Ground::Nearest({-5, 0, 0}, 0.1f, 1));
}
