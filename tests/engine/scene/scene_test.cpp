/*
 * Pins down the order in which components get their steps, and what holds when objects are
 * switched, moved, destroyed or throw in the middle of one. Actors append each step with their
 * object's name to a shared string, and the tests compare that string with the full expected
 * story. An actor may also run a function in one chosen step, which is how changes from inside are
 * tried out. Opening an object can write to the story at once, while starting, updates and
 * destruction are written during a frame, so it matters when the story is cleared.
 */
#include "engine/scene/scene.h"

#include <functional>

#include "engine/content.h"
#include "engine/scene/clock.h"
#include "engine/scene/frame.h"

using namespace engine;

namespace {

std::string story;  // "Update a, Update b, "

/// Tells which steps it gets, and does something in one of them.
struct Actor : Component {
    std::string tells = "Created Enabled Disabled Started Update LateUpdate Destroyed";
    std::string acts_in;
    std::function<void()> act;

    // Notes the step first and acts after it, so whatever the action causes at once stands behind
    // it in the story, and a step that throws is still noted. An actor with a step in acts_in
    // needs an act as well, because calling an empty std::function throws.
    void Step(const std::string& step) {
        if (tells.find(step) != std::string::npos) story += step + " " + Object().Name() + ", ";
        if (acts_in == step) act();
    }
    void Created() override { Step("Created"); }
    void Enabled() override { Step("Enabled"); }
    void Disabled() override { Step("Disabled"); }
    void Started() override { Step("Started"); }
    void Update() override { Step("Update"); }
    void LateUpdate() override { Step("LateUpdate"); }
    void Destroyed() override { Step("Destroyed"); }
};

// The lower rank goes first: its object is made last in the test of the order, and still runs
// before all others.
struct EarlyActor : Actor {
    static constexpr int kRank = -1;
};

class SceneSteps : public testing::Test {
protected:
    SceneSteps() { story.clear(); }

    template <class T = Actor>
    T& Add(const char* name, SceneObject* parent = nullptr, const char* acts_in = "",
           std::function<void()> act = {}) {
        // The object is made closed so that the actor has its action before any step runs. Created
        // and Enabled run when it is opened; in an open object they could come before acts_in and
        // act are set.
        SceneObject& object = Scene::CreateClosed(name, parent);
        T& actor = object.Add<T>();
        actor.acts_in = acts_in;
        actor.act = std::move(act);
        const Scene::Opening opening[] = {{&object, true}};
        Scene::Open(opening);
        return actor;
    }
    /// What happened during one frame.
    static std::string Frame() {
        // Clears first, so steps that ran between two frames, such as Enabled after a switch, are
        // not part of the result. The exchange leaves the story empty for what follows.
        story.clear();
        // A name before :: is looked up among types and namespaces only, so this is the engine's
        // Frame and not the function around it.
        Frame::Step(0.01f);
        return std::exchange(story, {});
    }

    TestContent content;
};

}  // namespace

TEST_F(SceneSteps, RunByRankAndThenInHierarchyOrder) {
    SceneObject& a = Add("a").Object();
    Add("b");
    // Made after b but hung below a, so it runs before b: the hierarchy decides, not the time of
    // making.
    Add("a1", &a);
    Add<EarlyActor>("c");
    EXPECT_EQ(story,
              "Created a, Enabled a, Created b, Enabled b, Created a1, Enabled a1, Created c, Enabled c, ");
    // All Started steps come before the first Update, and all Update steps before the first
    // LateUpdate.
    EXPECT_EQ(Frame(),
              "Started c, Started a, Started a1, Started b, Update c, Update a, Update a1, Update b, "
              "LateUpdate c, LateUpdate a, LateUpdate a1, LateUpdate b, ");
    // The order places a behind its sibling b, and a1 moves along with it. The early actor stays
    // in front, since rank counts before the hierarchy.
    a.SetOrder(1);
    EXPECT_EQ(
        Frame(),
        "Update c, Update b, Update a, Update a1, LateUpdate c, LateUpdate b, LateUpdate a, LateUpdate a1, ");
}

TEST_F(SceneSteps, FollowTheSwitchesOfObjectsAndComponents) {
    SceneObject& parent = Scene::Create("parent");
    parent.SetActive(false);
    // Made below an inactive parent, so not even Created runs until the parent is switched on for
    // the first time.
    Actor& actor = Add("a", &parent);
    EXPECT_EQ(Frame(), "");
    parent.SetActive(true);
    parent.SetActive(false);
    EXPECT_EQ(std::exchange(story, {}), "Created a, Enabled a, Disabled a, ");
    // Gives the next frame something to clear away, while the actor is still waiting for its
    // start.
    Scene::Create("other").Destroy();
    EXPECT_EQ(Frame(), "") << "Started waits while it is inactive";
    parent.SetActive(true);
    EXPECT_EQ(Frame(), "Started a, Update a, LateUpdate a, ");
    // With the component itself off, switching the parent off and on brings no steps. Once it is
    // on again it goes straight to Update, as Started runs only once.
    actor.SetEnabled(false);
    parent.SetActive(false);
    parent.SetActive(true);
    EXPECT_EQ(Frame(), "");
    actor.SetEnabled(true);
    EXPECT_EQ(Frame(), "Update a, LateUpdate a, ");
}

TEST_F(SceneSteps, WaitWithAnObjectThatWasSwitchedOffBeforeItStarted) {
    SceneObject* late = nullptr;
    Add("maker", nullptr, "Update", [&] {
        // Update runs again in the second frame, and without this a second object would be made
        // there.
        if (late) return;
        late = &Add("late").Object();
        // The object is made and switched off within one Update, before it has started, and
        // another is destroyed in the same frame. Its start must be neither lost nor run while it
        // is off.
        late->SetActive(false);
        Scene::Create("short").Destroy();
    });
    Frame();
    late->SetActive(true);
    EXPECT_EQ(Frame(), "Started late, Update maker, Update late, LateUpdate maker, LateUpdate late, ");
}

TEST_F(SceneSteps, LetObjectsChangeThemselvesInAnyStep) {
    for (const char* step :
         {"Created", "Enabled", "Started", "Update", "LateUpdate", "Disabled", "Destroyed"}) {
        SCOPED_TRACE(step);
        story.clear();
        // Destroying only marks the object: even if that happens in Created, it still gets its
        // Update and LateUpdate before Disabled and Destroyed.
        const Ref<SceneObject> ref =
            Add("a", nullptr, step, [&] { Scene::FindNamed("a")->Destroy(); }).Object();
        Frame::Step(0.01f);
        if (ref) ref->Destroy();  // the last two steps are reached no other way
        Frame::Step(0.01f);
        EXPECT_EQ(ref, nullptr);
        EXPECT_TRUE(story.ends_with("LateUpdate a, Disabled a, Destroyed a, ")) << story;
    }

    // Hanging an object below this inactive one switches it off in the middle of its step. The bar
    // in the expected texts marks the moment it is hung back.
    SceneObject& pool = Scene::Create("pool");
    pool.SetActive(false);
    struct Case {
        const char* step;
        const char* expected;
    };
    const Case pooling[] = {
        {"Created", "Created a, | Enabled a, Started a, Update a, LateUpdate a, "},
        {"Enabled", "Created a, Enabled a, Disabled a, | Enabled a, Disabled a, "},
        {"Started", "Created a, Enabled a, Started a, Disabled a, | Enabled a, Update a, LateUpdate a, "},
        {"Update",
         "Created a, Enabled a, Started a, Update a, Disabled a, | Enabled a, Update a, Disabled a, "},
        {"LateUpdate",
         "Created a, Enabled a, Started a, Update a, LateUpdate a, Disabled a, "
         "| Enabled a, Update a, LateUpdate a, Disabled a, "},
    };
    for (const auto& c : pooling) {
        SCOPED_TRACE(c.step);
        story.clear();
        SceneObject& home = Scene::Create("home");
        Add("a", &home, c.step, [&] { home.FindChild("a")->SetParent(&pool); });
        Frame::Step(0.01f);
        ASSERT_EQ(pool.Children().size(), 1u);
        story += "| ";
        pool.Children()[0]->SetParent(&home);
        Frame::Step(0.01f);
        EXPECT_EQ(story, c.expected);
        home.Destroy();
        // Empties the pool, as the next case counts on finding exactly one child in it.
        for (SceneObject* child : pool.Children()) child->Destroy();
        Frame::Step(0.01f);
    }
}

TEST_F(SceneSteps, GoOnWhenOneThrows) {
    Add("a", nullptr, "Update", [] { throw std::runtime_error("no sword"); });
    Add("b");
    // The actor that threw still gets its LateUpdate, and b misses nothing.
    EXPECT_EQ(Frame(), "Started a, Started b, Update a, Update b, LateUpdate a, LateUpdate b, ");
    EXPECT_EQ(content.TakeLog(), std::vector<std::string>{"Actor::Update of 'a': no sword"});
}

TEST_F(SceneSteps, DestroyEverythingBelowOnceAndLetReferencesReadNull) {
    SceneObject& a = Add("a").Object();
    Ref<Actor> never_active = Add("a1", &a);
    SceneObject& off = Scene::Create("off", &a);
    off.SetActive(false);
    // It hangs below an inactive object and so has no Disabled step, but it is still told of its
    // destruction.
    Ref<SceneObject> below_off = Add("a2", &off).Object();
    Ref<Component> alone = Add("b");
    a.Destroy();
    // It is already going because of a, and being destroyed twice must not give it a second
    // Destroyed.
    below_off->Destroy();
    alone->Destroy();
    EXPECT_TRUE(never_active && below_off && alone) << "they stay usable until the end of the frame";
    const std::string frame = Frame();
    // The single component b goes before the objects, although a was destroyed first. Below a,
    // everything is disabled before anything is destroyed, and owners come before their children.
    EXPECT_EQ(frame.substr(frame.find("Disabled")),
              "Disabled b, Destroyed b, Disabled a, Disabled a1, Destroyed a, Destroyed a1, Destroyed a2, ");
    EXPECT_FALSE(never_active || below_off || alone);
    // Destroying the component b leaves its object in the scene, empty.
    ASSERT_EQ(Scene::Roots().size(), 1u);
    EXPECT_TRUE(Scene::Roots()[0]->Components().empty());
}

TEST_F(SceneSteps, BringNothingBackThatHasHadItsLastStep) {
    Actor* lamp = nullptr;
    // The pointer is captured by reference, because it gets its value only after Add has returned.
    // Switching the component on in its own Disabled must not bring another Enabled.
    lamp = &Add("lamp", nullptr, "Disabled", [&] { lamp->SetEnabled(true); });
    SceneObject& house = Add("house").Object();
    Add("door", &house, "Destroyed", [&] {
        // Both are already being destroyed by then, so these calls must add nothing to the story.
        house.Find<Actor>()->Destroy();
        house.FindChild("door")->Destroy();
    });
    Frame();
    lamp->Destroy();
    house.Destroy();
    const std::string frame = Frame();
    EXPECT_EQ(
        frame.substr(frame.find("Disabled")),
        "Disabled lamp, Destroyed lamp, Disabled house, Disabled door, Destroyed house, Destroyed door, ");
    EXPECT_EQ(Frame(), "");
}

TEST_F(SceneSteps, LetAnOwnerSaveWhatHangsOnItButNobodyElseEscape) {
    SceneObject* body = nullptr;
    // The owner gets Destroyed before what hangs below it, so it can still take the sword out in
    // time. The sword was disabled with the rest, which is why it is enabled again.
    SceneObject& hero =
        Add("hero", nullptr, "Destroyed", [&] { body->FindChild("sword")->SetParent(nullptr); }).Object();
    body = &hero;
    Ref<SceneObject> sword = Add("sword", body).Object();
    // Tries to save itself in its own Destroyed, which is too late. The cape tries it through the
    // owner, by switching it on in Disabled, and that saves nobody either.
    Add("ghost", body, "Destroyed", [&] { body->FindChild("ghost")->SetParent(nullptr); });
    Add("cape", body, "Disabled", [&] { body->SetActive(true); });
    Ref<SceneObject> hat = Add("hat", body).Object();
    Frame();
    hero.Destroy();
    const std::string frame = Frame();
    EXPECT_EQ(frame.substr(frame.find("Destroyed")),
              "Destroyed hero, Enabled sword, Destroyed ghost, Destroyed cape, Destroyed hat, ");
    EXPECT_TRUE(sword);
    EXPECT_FALSE(hat);
    // There is no Started here, because the sword had it in the first frame and kept that through
    // the rescue.
    EXPECT_EQ(Frame(), "Update sword, LateUpdate sword, ");
}

TEST(Scene, AStepThatGoesWrongOrMeddlesCostsNobodyElseHis) {
    // Both are static because functions of a local class cannot use the automatic variables around
    // them. This story hides the one of the file.
    static std::string story;
    static GameEvent::EventInvoker<> bell;
    struct Meddler : Component {
        // Stays null, so each Update throws, which should cost neither the neighbour nor the later
        // steps.
        Ref<SceneObject> missing;
        void Created() override {
            bell.Connect(connections, [] { story += "heard "; });
        }
        void PhysicsUpdate() override { story += Clock::Delta() == 0.02f ? "step " : "frame "; }
        void Update() override { missing->SetActive(false); }
        // Changes the order of the siblings and rings the bell while the row is being taken down.
        // B must still get its turn, and A's connection must be gone by then: A's ring is heard
        // twice, B's once.
        void Destroyed() override {
            story += Object().Name() + " ";
            Object().SetOrder(2);
            bell.Run();
        }
    };
    TestContent content;
    SceneObject& row = Scene::Create("Row");
    for (const char* name : {"A", "B"}) Scene::Create(name, &row).Add<Meddler>();
    Scene::Create("Door", &row).SetTag("Exit");
    EXPECT_EQ(Scene::FindTagged("Exit"), row.Children()[2]);
    // Too short for a physics step. The second frame brings the total to 0.026 s, enough for one,
    // so A and B write one step each.
    Frame::Step(0.001f);
    EXPECT_EQ(content.TakeLog().size(), 2u) << "the null references";
    row.Destroy();
    Frame::Step(0.025f);
    EXPECT_EQ(story, "step step A heard heard B heard ");
}

TEST(Scene, WhatIsHungBelowSomethingScaledToNothingIsBackWithIt) {
    SceneObject& bubble = Scene::Create("Bubble");
    bubble.SetPose({1, 0, 0}, FromEuler({0, 90, 0}));
    bubble.SetLocalScale(Vec3(0));
    SceneObject& text = Scene::Create("Text");
    text.SetPosition({3, 0, 0});
    // The text keeps its place in the world when hung, but at scale 0 no local offset can be had
    // by dividing by the scale. It must still come back to x = 3 with scale 1. The bubble's turn
    // by 90 degrees moves the 2 m between them to another local axis, so the rotation is tested
    // too.
    text.SetParent(&bubble);
    bubble.SetLocalScale(Vec3(1));
    EXPECT_LT(glm::distance(text.Position(), Vec3(3, 0, 0)), 1e-5f);
    EXPECT_EQ(text.Scale(), Vec3(1));
}
