/*
 * Runs a small world written as text, to see that ground, physics, animation and components work
 * together. A figure asks for a path round a wall, walks it by setting its body's velocity and
 * counts steps from animation events, while a snare in the gap and a falling jar react to physics.
 * The test builds the ground, steps 600 frames and then checks where everything has ended.
 */
#include "engine/animation/animator.h"
#include "engine/components.h"
#include "engine/content.h"
#include "engine/ground/ground.h"
#include "engine/physics/physics.h"
#include "engine/scene/frame.h"

using namespace engine;

namespace {

/// Follows a path over the ground and counts its steps.
struct Wanderer : Component, AnimationListener {
    // Needs the goal bound and the ground built, which is why the test calls Build before its
    // first frame.
    void Started() override { path = Ground::FindPath(Object().Position(), goal->Position(), 1); }
    void PhysicsUpdate() override {
        const bool walks = next < path.corners.size();
        Object().Find<Animator>()->Set("Walks", walks);
        Vec3 way = walks ? path.corners[next] - Object().Position() : Vec3(0);
        // Height is left out, so a corner above or below the body's origin can still be reached.
        way.y = 0;
        if (walks && glm::length(way) < 0.1f) ++next;
        // Normalizing a vector of length 0 would divide by zero, so the figure stands still
        // instead. After the last corner this also stops it, since a body without friction would
        // glide on.
        Object().Find<Body>()->SetVelocity(glm::length(way) > 0 ? glm::normalize(way) * 3.0f : Vec3(0));
    }
    void OnAnimationEvent(AnimationEvent& event) override {
        event("OnStep", [this] { ++steps; });
    }
    void Describe(Fields& fields) override { fields("goal", goal); }

    Ref<SceneObject> goal;
    GroundPath path;
    // Corner 0 is taken as the place where the figure stands. With an empty path there is no
    // corner 1 either, and it does not walk.
    std::size_t next = 1;
    int steps = 0;
};

struct Snare : Component {
    void TriggerEntered(Collider&) override {
        ++caught;
        // Switches off its own object, trigger included, so that the count stays at 1.
        Object().SetActive(false);
    }
    int caught = 0;
};

/// Breaks as soon as it lies still.
struct Jar : Component {
    void ContactBegan(const Contact&) override { landed = true; }
    void Update() override {
        // The jar also has no speed before it starts to fall, so without landed it would break in
        // the air.
        if (landed && glm::length(Object().Find<Body>()->Velocity()) < 0.01f) Object().Destroy();
    }
    bool landed = false;
};

}  // namespace

TEST(Yard, IsWalkedThroughFromTextAlone) {
    TestContent content;
    Components::Register(AddEngineComponents);
    Components::Register([](ComponentList& list) { list.Add<Wanderer, Snare, Jar>(); });
    content.Write("Animators/Figure.xml", R"(<Animator><Clips from="Clips/Figure"/><Truth name="Walks"/>
        <Layer><State name="Idle"><To state="Walk" if="Walks"/></State>
               <State name="Walk" clip="walk"><To state="Idle" if="!Walks"/></State></Layer></Animator>)");
    // The walk lasts a second and loops, and its event lies at 0.5, so each round gives one step.
    content.Write("Clips/Figure.xml", R"(<Clips><Pose name="left" Leg="20"/><Pose name="right" Leg="-20"/>
        <Clip name="walk" length="1" loops="true"><Key at="0" pose="left"/><Key at="0.5" pose="right"/>
          <Event at="0.5" name="OnStep"/></Clip></Clips>)");
    // The wall reaches from z = -10, the ground's edge, to 5, so the straight way of 10 m is
    // closed. The figure has to go round the end through the gate, which spans z from 5 to 9.
    SceneObject& yard = content.Place(R"(
        <Object name="Yard">
          <GroundSurface layers="1"/>
          <BoxCollider center="0 -0.5 0" size="20 1 20"/>
          <Object name="Wall" position="0 1 -2.5"><BoxCollider size="1 2 15"/></Object>
          <Object name="Gate" position="0 1 7"><BoxCollider trigger="true" size="1 2 4"/><Snare/></Object>
          <Object name="Jar" layer="5" position="5 3 5"><Body/><SphereCollider radius="0.2"/><Jar/></Object>
          <Object name="Goal" position="5 0 -5"/>
          <Object name="Figure" layer="5" position="-5 0 -5">
            <Body mass="70" friction="0" gravity="false" lockRotation="true"/>
            <CapsuleCollider center="0 0.95 0" radius="0.3" height="1.8"/>
            <Animator controller="Animators/Figure"/><Wanderer goal="Goal"/>
            <Object name="Leg"/>
          </Object>
        </Object>)");
    yard.Find<GroundSurface>()->Build();
    // Both references are taken while the jar exists; they have to turn empty by themselves when
    // it is destroyed.
    const Ref<SceneObject> jar = yard.FindChild("Jar");
    const Ref<Jar> jar_itself = jar->Find<Jar>();
    for (int i = 0; i < 600; ++i) Frame::Step(Physics::kStep);

    const SceneObject& figure = *yard.FindChild("Figure");
    // Wider than the 0.1 m at which the figure counts a corner as reached and stops.
    EXPECT_LT(glm::distance(figure.Position(), Vec3(5, 0, -5)), 0.2f);
    // 25 m at 3 m a second take a good 8 s, so more than 6 leaves room for the start and the turn.
    EXPECT_GT(figure.Find<Wanderer>()->steps, 6);  // some 25 m at 3 m and one step a second
    EXPECT_EQ(yard.FindChild("Gate")->Find<Snare>()->caught, 1);
    EXPECT_FALSE(yard.FindChild("Gate")->IsActive());
    EXPECT_FALSE(jar || jar_itself);
    EXPECT_EQ(content.TakeLog(), std::vector<std::string>{});
}
