/*
 * Checks rays, sweeps and overlaps against colliders placed at known spots, without running a
 * frame, so each answer has to come from the scene as it stands at the call. Results go into
 * buffers that the tests own, and a helper joins the names found into one string, which compares
 * content, order and count at once. The tests cover the geometry of the shapes, the rules on
 * layers, triggers, order and full buffers, poses and switches changed just before a query, and
 * sweeps that begin in contact.
 */
#include <gtest/gtest.h>

#include <array>

#include "engine/physics/physics.h"
#include "engine/scene/scene.h"

using namespace engine;
using Physics::Triggers;

namespace {

// Returns the collider, so that its shape can be set in the same statement. The object stands at
// the given position before the collider is added.
template <class T>
T& Place(std::string_view name, Vec3 position, int layer = 0) {
    auto& object = Scene::Create(name);
    object.SetPosition(position);
    object.SetLayer(layer);
    return object.Add<T>();
}

// Takes hits, which have an object member, as well as plain collider pointers; the requires
// expression picks the branch at compile time. Names are joined in the order found and nothing is
// sorted, so a wrong order fails the comparison.
std::string Names(auto found) {
    std::string names;
    for (const auto& entry : found) {
        if constexpr (requires { entry.object; })
            names += entry.object->Name();
        else
            names += entry->Object().Name();
    }
    return names;
}

}  // namespace

TEST(Queries, FindEveryShapeWhereItIs) {
    // Every shape has its middle at y = 1, the height of the queries. The box and the sphere reach
    // 1 m towards the ray from z = 5, so they are met at 4; the capsule reaches 0.5 m and is met
    // at 4.5.
    Place<BoxCollider>("Box", {0, 0, 5}).SetBox({0, 1, 0}, {2, 2, 2});
    Place<SphereCollider>("Sphere", {10, 0, 5}).SetSphere({0, 1, 0}, 1);
    Place<CapsuleCollider>("Capsule", {20, 0, 5}).SetCapsule({0, 1, 0}, 0.5f, 2);
    // Two triangles form a flat square in the plane z = 5, so it is met at exactly 5.
    Place<MeshCollider>("Mesh", {30, 0, 5})
        .SetMesh({{-1, 0, 0}, {-1, 2, 0}, {1, 2, 0}, {1, 0, 0}}, {0, 1, 2, 0, 2, 3});
    auto& tilted = Place<BoxCollider>("Tilted", {40, 1, 5});
    tilted.SetBox(Vec3(0), {1, 1, 1});
    tilted.Object().SetRotation(FromEuler({0, 45, 0}));
    // Scaled to 2 x 1 x 2 and turned by 45 degrees, the box shows the ray an edge. Half the
    // diagonal of its base is the square root of 2, which gives both its distance and its extent
    // in x.
    tilted.Object().SetLocalScale({2, 1, 2});

    struct Case {
        const char* name;
        float x, distance, extent;
    };
    const Case cases[] = {{"Box", 0, 4, 1},
                          {"Sphere", 10, 4, 1},
                          {"Capsule", 20, 4.5f, 0.5f},
                          {"Mesh", 30, 5, 1},
                          {"Tilted", 40, 5 - std::sqrt(2.0f), std::sqrt(2.0f)}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        // The direction is three units long on purpose: distances must still come out in metres,
        // not in multiples of it.
        const auto hit = Physics::Ray({c.x, 1, 0}, {0, 0, 3}, 10);
        ASSERT_TRUE(hit);
        EXPECT_EQ(hit->object->Name(), c.name);
        EXPECT_NEAR(hit->distance, c.distance, 3e-3f);
        EXPECT_NEAR(hit->point.z, c.distance, 3e-3f);
        // The limit is -0.7 rather than -1 because the faces beside the tilted box's edge have a
        // normal z of about -0.707.
        EXPECT_LT(hit->normal.z, -0.7f);
        EXPECT_FALSE(Physics::Ray({c.x, 1, 0}, {0, 0, 1}, c.distance - 0.01f));
        EXPECT_NEAR(hit->collider->WorldBounds().extents.x, c.extent, 1e-3f);
        EXPECT_NEAR(hit->collider->ClosestPointOfBounds({c.x, 1, 0}).z, c.distance, 1e-3f);

        const auto swept = Physics::SweepSphere({c.x, 1, 0}, 0.25f, {0, 0, 1}, 10);
        ASSERT_TRUE(swept);
        // The swept distance is how far the centre travels, so it is shorter than the ray's by the
        // radius: 3.75 for the box.
        EXPECT_NEAR(swept->distance, c.distance - 0.25f, 5e-3f);

        std::array<Collider*, 4> buffer;
        // A point 0.2 m in front of the surface: a radius of 0.21 touches it and one of 0.19 does
        // not. The boxes below reach 0.21 as well, since their sizes count from the middle.
        const float side = c.distance - 0.2f;
        EXPECT_EQ(Names(Physics::OverlapSphere({c.x, 1, side}, 0.21f, buffer)), c.name);
        EXPECT_EQ(Names(Physics::OverlapSphere({c.x, 1, side}, 0.19f, buffer)), "");
        EXPECT_EQ(Names(Physics::OverlapCapsule({c.x, 1, 0}, {c.x, 1, c.distance}, 0.1f, buffer)), c.name);
        EXPECT_EQ(Names(Physics::OverlapBox({c.x, 1, side}, {0.1f, 0.1f, 0.21f}, kNoRotation, buffer)),
                  c.name);
        // Turned by 90 degrees about y, the long x side points along z and reaches the surface;
        // without the rotation it would end 0.1 m short of it.
        EXPECT_EQ(
            Names(Physics::OverlapBox({c.x, 1, side}, {0.21f, 0.1f, 0.1f}, FromEuler({0, 90, 0}), buffer)),
            c.name);
    }
}

TEST(Queries, KeepTheirRules) {
    enum { Wall = 8, Enemy = 16 };
    // Made in another order than they stand in.
    Place<SphereCollider>("C", {0, 0, 6}, Enemy);
    Place<SphereCollider>("A", {0, 0, 2}, Wall);
    Place<SphereCollider>("B", {0, 0, 4}, Enemy);
    Place<SphereCollider>("T", {0, 0, 3}, Enemy).SetTrigger(true);
    Place<SphereCollider>("Q", {0, 0, 8}, Enemy).SetQueryOnly(true);

    std::array<Physics::Hit, 10> hits;
    std::array<Collider*, 10> found;
    const auto ray = [&](float from, float length, LayerMask layers = kAllLayers) {
        return Names(Physics::RayAll({0, 0, from}, kForward, length, hits, layers));
    };
    EXPECT_EQ(ray(0, 20), "ABCQ");
    EXPECT_EQ(ray(0, 20, {Enemy}), "BCQ");
    // C at z = 6 is out of reach of 4 m. The trigger T stands between A and B and is left out,
    // while Q is found although it is for queries only.
    EXPECT_EQ(ray(0, 4), "AB");
    EXPECT_EQ(ray(2, 20), "BCQ") << "it starts inside A";
    EXPECT_EQ(ray(0, 0), "");
    EXPECT_EQ(ray(0, -5), "");
    // C was made first, yet a buffer of two gets A and B: a ray keeps the nearest hits and not the
    // first ones it comes across.
    EXPECT_EQ(Names(Physics::RayAll({0, 0, 0}, kForward, 20, std::span(hits).first(2))), "AB");
    EXPECT_EQ(Physics::SweepSphere({0, 0, 1.6f}, 0.4f, kForward, 20)->object->Name(), "B") << "A overlaps it";

    const auto around = [&](std::size_t most, Triggers triggers = Triggers::Skipped) {
        return Names(
            Physics::OverlapSphere({0, 0, 4}, 9, std::span(found).first(most), kAllLayers, triggers));
    };
    // Overlaps come in the order in which the colliders were made, and a short buffer simply ends
    // that list early. Triggers appear only when asked for.
    EXPECT_EQ(around(10), "CABQ");
    EXPECT_EQ(around(2), "CA");
    EXPECT_EQ(around(10, Triggers::Included), "CABTQ");

    // A sphere that glides along the floor is not stopped by it.
    Place<BoxCollider>("Floor", {50, -0.5f, 0}).SetBox(Vec3(0), {10, 1, 10});
    EXPECT_FALSE(Physics::SweepSphere({50, 0.3f, -4}, 0.3f, kForward, 8));
}

TEST(Queries, SeeThisMomentsPosesAndSwitches) {
    auto& room = Scene::Create("Room");
    auto& thing = Scene::Create("Thing", &room);
    auto& sphere = thing.Add<SphereCollider>();
    const auto there = [](float x) { return Physics::Ray({x, 0, -5}, kForward, 10).has_value(); };
    EXPECT_TRUE(there(0));
    // The sphere must follow a parent that moves, not only its own object. Each check also looks
    // at the place it left.
    room.SetPosition({5, 0, 0});
    EXPECT_TRUE(!there(0) && there(5));
    room.SetPosition({9, 0, 0});
    thing.SetLocalPosition({1, 0, 0});
    EXPECT_TRUE(!there(5) && there(10));
    // The scale acts on the child's offset and on the radius: the centre comes to 9 + 2 x 1 = 11,
    // and the doubled sphere still covers 11.9.
    room.SetLocalScale(Vec3(2));
    EXPECT_TRUE(there(11.9f));
    sphere.SetSphere(Vec3(0), 0.1f);
    EXPECT_TRUE(!there(11.9f) && there(11));
    sphere.SetEnabled(false);
    EXPECT_FALSE(there(11));
    sphere.SetEnabled(true);
    EXPECT_TRUE(there(11));
    room.SetActive(false);
    EXPECT_FALSE(there(11));
    room.SetActive(true);
    thing.SetLayer(7);
    EXPECT_FALSE(Physics::Ray({11, 0, -5}, kForward, 10, {0}));
    // Keeping the local pose means that (1, 0, 0) becomes the position in the world, free of the
    // room's offset and scale.
    thing.SetParent(nullptr, Keep::LocalPose);
    EXPECT_TRUE(there(1));
}

TEST(Queries, ASweepFindsTheWallOnWhichItLeansButNotOneThatHoldsIt) {
    // The wall's face is at z = 0.3. A radius of 0.305 is 5 mm inside it, which counts as leaning:
    // it blocks at distance 0, but only towards the wall. A radius of 0.35 is 5 cm inside, which
    // counts as being held, and the wall is left out.
    Place<BoxCollider>("Wall", {0, 0, 0.8f}).SetBox(Vec3(0), {10, 10, 1});
    const auto leaning = Physics::SweepSphere(Vec3(0), 0.305f, kForward, 1);
    ASSERT_TRUE(leaning);
    EXPECT_EQ(leaning->distance, 0);
    EXPECT_FALSE(Physics::SweepSphere(Vec3(0), 0.305f, {1, 0, 0}, 1)) << "along it";
    EXPECT_FALSE(Physics::SweepSphere(Vec3(0), 0.305f, -kForward, 1)) << "away from it";
    EXPECT_FALSE(Physics::SweepSphere(Vec3(0), 0.35f, kForward, 1));
}
