/*
 * Runs rigid bodies through whole frames and checks where they end up, how fast they move and what
 * they touched. The tests build small scenes from boxes, balls and capsules, change bodies through
 * their objects or directly, then advance time in fixed steps. A listener component collects the
 * names of what its body struck, which turns contact callbacks into values to compare. Expected
 * positions follow from the sizes: floors are 1 m thick with their centre at y = -0.5, so their
 * top lies at y = 0.
 */
#include <gtest/gtest.h>

#include <vector>

#include "engine/physics/box.h"
#include "engine/physics/physics.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

/// Hears the contacts of its object's body.
class Feeler : public Component {
public:
    // The name and normal are stored before the object may be destroyed, so a test can still see
    // the contact that caused it. The normal points from the other collider towards this body: a
    // crate lying on a floor gets one that points up.
    void ContactBegan(const Contact& contact) override {
        felt.push_back(contact.other.Object().Name());
        normal = contact.normal;
        if (destroys_itself) Object().Destroy();
    }
    std::vector<std::string> felt;
    Vec3 normal{0};
    bool destroys_itself = false;
};

// The sphere is centred on the object, so a ball at rest has its position one radius above the
// floor, 0.5 by default.
Body& AddBall(Vec3 center, float radius = 0.5f) {
    auto& object = Scene::Create("Ball");
    object.SetPosition(center);
    object.Add<SphereCollider>().SetSphere(Vec3(0), radius);
    return object.Add<Body>();
}

// Adding 0.5 before the cast rounds to the nearest count, so a quotient such as 9.9999 for 0.2 s
// still gives ten steps. Each frame is exactly one physics step long.
void RunFor(float seconds) {
    for (int i = 0; i < static_cast<int>(seconds / 0.02f + 0.5f); ++i) Frame::Step(Physics::kStep);
}

}  // namespace

TEST(Bodies, FallComeToRestAndFeelTheFloorOnce) {
    AddBox("Floor", {0, -0.5f, 0}, {20, 1, 20});
    // The crate is 1 m high, so it falls 1.5 m and comes to rest with its centre at y = 0.5.
    Body& crate = AddBox("Crate", {0, 2, 0}, Vec3(1)).Object().Add<Body>();
    auto& feeler = crate.Object().Add<Feeler>();
    RunFor(0.2f);
    EXPECT_LT(crate.Velocity().y, -1.5f);
    RunFor(6);
    EXPECT_NEAR(crate.Object().Position().y, 0.5f, 0.02f);
    EXPECT_NEAR(glm::length(crate.Velocity()), 0, 0.01f);
    // One entry after more than six seconds means that lying on the floor is not reported again in
    // later steps.
    EXPECT_EQ(feeler.felt, std::vector<std::string>{"Floor"});
    EXPECT_GT(feeler.normal.y, 0.99f);

    // It has fallen asleep; what it lies on goes away.
    Scene::FindNamed("Floor")->SetActive(false);
    // Nothing touches the crate itself here, so it falls only if the loss of its support wakes it.
    RunFor(0.5f);
    EXPECT_LT(crate.Object().Position().y, 0);
}

TEST(Bodies, LoseSpeedToDragAndNoneToWallsWithoutFriction) {
    AddBox("Wall", {1, 1, 0}, {1, 4, 40});
    auto& fighter = Scene::Create("Fighter");
    fighter.Add<CapsuleCollider>().SetCapsule({0, 0.9f, 0}, 0.3f, 1.8f);
    auto& body = fighter.Add<Body>();
    body.SetGravity(false);
    body.SetDrag(10);
    body.SetVelocity({0, 0, 5});
    RunFor(0.02f);
    EXPECT_NEAR(body.Velocity().z, 4, 1e-4f);  // 5 x (1 - 10 x 0.02)
    // The position moves with the speed left after drag: 4 x 0.02 = 0.08, not 5 x 0.02 = 0.1.
    EXPECT_NEAR(fighter.Position().z, 0.08f, 1e-4f);

    // 100 x 0.02 = 2 would turn the velocity round if the loss were not limited to the whole of
    // it.
    body.SetDrag(100);  // takes all at once, never more
    RunFor(0.02f);
    EXPECT_EQ(body.Velocity(), Vec3(0));

    body.SetDrag(0);
    body.SetFriction(0);
    body.SetLockRotation(true);
    // The velocity is set anew before each step because the wall takes away its x part. The wall's
    // face is at x = 0.5 and the capsule's radius is 0.3, so x ends at 0.2. Along the wall nothing
    // is lost: 0.08 + 50 x 2 x 0.02 = 2.08.
    for (int i = 0; i < 50; ++i) {
        body.SetVelocity({2, 0, 2});
        RunFor(0.02f);
    }
    EXPECT_NEAR(fighter.Position().x, 0.2f, 0.02f);
    EXPECT_NEAR(fighter.Position().z, 2.08f, 0.02f);
    EXPECT_EQ(fighter.Rotation(), kNoRotation);
}

TEST(Bodies, FollowTheirObjectAtOnce) {
    AddBox("Floor", {0, -0.5f, 0}, {20, 1, 20});
    Body& ball = AddBall({0, 5, 0});
    RunFor(0.1f);
    ball.Object().SetPosition({3, 0.5f, 0});
    ball.SetVelocity(Vec3(0));
    // No step has run since the move. The ray starts at y = 3 and the ball's top is at y = 1, so
    // 2.1 m reach the ball but not the floor, 3 m away.
    EXPECT_TRUE(Physics::Ray({3, 3, 0}, {0, -1, 0}, 2.1f));
    RunFor(0.02f);
    EXPECT_NEAR(ball.Object().Position().x, 3, 1e-3f);
    EXPECT_NEAR(ball.Object().Position().y, 0.5f, 0.01f);

    ball.SetKinematic(true);
    ball.Object().SetPosition({0, 4, 0});
    RunFor(1);
    EXPECT_EQ(ball.Object().Position(), Vec3(0, 4, 0));
    ball.SetKinematic(false);
    RunFor(0.2f);
    EXPECT_LT(ball.Object().Position().y, 4);
}

TEST(Bodies, MoveWithTheirChildrenAsOne) {
    AddBox("Floor", {0, -0.5f, 0}, {20, 1, 20});
    auto& hammer = Scene::Create("Hammer");
    hammer.SetPosition({0, 2, 0});
    auto& body = hammer.Add<Body>();
    for (const float x : {-1.0f, 1.0f}) {
        auto& end = Scene::Create("End", &hammer);
        end.SetLocalPosition({x, 0, 0});
        end.Add<BoxCollider>().SetBox(Vec3(0), Vec3(0.5f));
        EXPECT_EQ(end.Find<Collider>()->AttachedBody(), &body);
    }
    RunFor(3);
    // The ends are boxes of 0.5 m, so the hammer's origin rests half of that above the floor.
    EXPECT_NEAR(hammer.Position().y, 0.25f, 0.02f);
    EXPECT_GT(hammer.Up().y, 0.999f);

    hammer.Children()[1]->SetActive(false);  // and it tips over no more: one end lies flat by itself
    RunFor(1);
    EXPECT_NEAR(hammer.Position().y, 0.25f, 0.02f);
    hammer.Children()[0]->SetParent(nullptr);
    EXPECT_EQ(Scene::FindNamed("End")->Find<Collider>()->AttachedBody(), nullptr);
}

TEST(Bodies, StopAtThinWallsWhenContinuous) {
    AddBox("Wall", {0, 0, 5}, {10, 10, 0.05f});
    // At 60 m/s a shot covers 1.2 m in a step. Its centre goes from z = 4.8 to 6.0 and overlaps
    // the 5 cm wall at neither place, so without the continuous setting it passes unnoticed. The
    // second collider checks that a body of several shapes is stopped too, and feels the wall
    // once.
    for (const bool continuous : {false, true}) {
        for (const int colliders : {1, 2}) {
            SCOPED_TRACE(testing::Message() << continuous << " " << colliders);
            Body& shot = AddBall(Vec3(0), 0.1f);
            if (colliders == 2) shot.Object().Add<SphereCollider>().SetSphere({0, 0.1f, 0}, 0.1f);
            auto& feeler = shot.Object().Add<Feeler>();
            shot.SetGravity(false);
            shot.SetContinuous(continuous);
            shot.SetVelocity({0, 0, 60});
            RunFor(0.2f);
            EXPECT_EQ(shot.Object().Position().z < 5, continuous);
            EXPECT_EQ(feeler.felt.size(), continuous);
            shot.Object().Destroy();
            // Destruction is carried out in a frame, so this one clears the shot away before the
            // next starts from the same place.
            RunFor(0.02f);
        }
    }
}

TEST(Bodies, MeetOnlyTheLayersOfTheTable) {
    enum { Ground = 1, Item = 2, Ghost = 3 };
    Physics::SetCollides(Ghost, Ground, false);
    AddBox("Floor", {0, -0.5f, 0}, {20, 1, 20}, Ground);
    Body& ball = AddBall({0, 0.6f, 0});
    ball.Object().SetLayer(Item);
    RunFor(0.5f);
    EXPECT_GT(ball.Object().Position().y, 0.45f);
    ball.Object().SetLayer(Ghost);
    RunFor(0.5f);
    EXPECT_LT(ball.Object().Position().y, 0);

    // Of two colliders, one meets the floor.
    Body& pair = AddBall({5, 0.6f, 0});
    // The layer that counts is that of each collider's own object. The pair's own sphere sinks
    // through the floor, while the foot, 0.2 m higher, rests with its centre at y = 0.5 and so
    // holds the pair at 0.3.
    pair.Object().SetLayer(Ghost);
    auto& foot = Scene::Create("Foot", &pair.Object());
    foot.SetLayer(Item);
    foot.SetLocalPosition({0, 0.2f, 0});
    foot.Add<SphereCollider>().SetSphere(Vec3(0), 0.5f);
    pair.SetLockRotation(true);
    RunFor(1);
    EXPECT_NEAR(pair.Object().Position().y, 0.3f, 0.02f);
}

TEST(Bodies, MayBeDestroyedByWhatTheyFeel) {
    AddBox("Floor", {0, -0.5f, 0}, {20, 1, 20});
    // The step's top is level with the floor's and its edge lies under the ball, so the ball can
    // meet both in the same physics step, the second after it was already told to go.
    AddBox("Step", {0.5f, -0.5f, 0}, {1, 1, 1});
    Ref<Body> ball = AddBall({0, 0.6f, 0});
    ball->Object().Add<Feeler>().destroys_itself = true;
    RunFor(0.5f);
    EXPECT_FALSE(ball);
}

TEST(Bodies, RunOverSeamsAndAlongWallsOfPiecesAsOverOnePiece) {
    // The walls' faces are at x = 0.3, just where the capsule's side is, so the runner presses on
    // them from the start while it crosses a seam every metre.
    for (int i = 0; i < 30; ++i) {
        AddBox("Tile", {0, -0.5f, static_cast<float>(i)}, {4, 1, 1});
        AddBox("Wall", {0.8f, 1.5f, static_cast<float>(i)}, {1, 3, 1});
    }
    SceneObject& runner = Scene::Create("Runner");
    runner.Add<CapsuleCollider>().SetCapsule({0, 0.9f, 0}, 0.3f, 1.8f);
    auto& body = runner.Add<Body>();
    body.SetLockRotation(true);
    body.SetFriction(0);
    float highest = 0;
    for (int step = 0; step < 250; ++step) {
        // The y part is passed on as it is, so gravity and any bump from a seam would show in the
        // height.
        body.SetVelocity({2, body.Velocity().y, 4.7f});
        Frame::Step(Physics::kStep);
        highest = std::max(highest, runner.Position().y);
    }
    EXPECT_LT(highest, 0.002f);
    // 250 steps of 0.02 s are 5 s, or 23.5 m, which is still on the tiles. Catching on a seam
    // would leave the runner short of that.
    EXPECT_NEAR(runner.Position().z, 5 * 4.7f, 0.05f);
}
