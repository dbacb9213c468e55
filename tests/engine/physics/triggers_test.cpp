/*
 * Checks what a trigger volume reports when bodies enter and leave it, and that a listener may
 * change the scene in the middle of a report. A fixture sets up one volume and one kinematic
 * visitor with two colliders; entering and leaving are written to a string as plus and minus with
 * the name of the collider's object. Reports arrive while a frame runs, so tests change something,
 * step, then read and clear the string. Listeners write through raw pointers, so the scene must be
 * emptied before the strings they point to go away.
 */
#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "engine/physics/physics.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

class Listener : public Component {
public:
    void TriggerEntered(Collider& visitor) override { Note('+', visitor); }
    void TriggerLeft(Collider& visitor) override { Note('-', visitor); }
    void Destroyed() override { gone = true; }

    // The note is written before the reaction runs, so it stays even if the reaction throws. The
    // first check fails the test if any report reaches a listener after its Destroyed. The heard
    // pointer must be set before the first step, as it is used without a test for null.
    void Note(char sign, Collider& visitor) {
        EXPECT_FALSE(gone);
        *heard += sign + visitor.Object().Name();
        if (reaction) reaction();
    }
    std::string* heard = nullptr;
    std::function<void()> reaction;
    bool gone = false;
};

/// A volume of 2 m around the origin, and a visitor with two colliders that stands in it.
class TriggerVolumes : public testing::Test {
protected:
    // Runs after all members are initialized, so the volume, listener, string and visitor exist
    // here. The hand is a child with a collider and no body of its own, which makes it a second
    // collider of the visitor's body.
    TriggerVolumes() {
        auto& box = volume.Add<BoxCollider>();
        box.SetBox(Vec3(0), Vec3(2));
        box.SetTrigger(true);
        body.SetKinematic(true);
        visitor.Add<SphereCollider>();
        auto& hand = Scene::Create("Hand", &visitor);
        hand.Add<SphereCollider>();
        listener.heard = &heard;
    }
    // Empties the scene while the members are still alive, as the body of a destructor runs before
    // its members are destroyed. The listener can therefore still write to the string.
    ~TriggerVolumes() override { Scene::Reset(); }
    void Step() { Frame::Step(Physics::kStep); }

    // The order of these members matters: the listener is added to the volume and the body to the
    // visitor, so each object must be declared before what is added to it.
    SceneObject& volume = Scene::Create("Volume");
    Listener& listener = volume.Add<Listener>();
    std::string heard;
    SceneObject& visitor = Scene::Create("Hero");
    Body& body = visitor.Add<Body>();
};

}  // namespace

TEST_F(TriggerVolumes, ReportEachBodyOnceOnEnteringAndOnLeaving) {
    const Vec3 away(20, 0, 0);
    struct Case {
        const char* what;
        std::function<void()> leave, enter;
    };
    const Case cases[] = {
        {"visitor moves", [&] { visitor.SetPosition(away); },
         [&] {
             // One metre from the origin is right on the volume's side, and the sphere around that
             // point still reaches in.
             visitor.SetPosition({1, 0, 0});
         }},
        {"volume moves", [&] { volume.SetPosition(away); },
         [&] {
             volume.SetPosition({0, 0, 0});
         }},
        {"visitor is switched", [&] { visitor.SetActive(false); }, [&] { visitor.SetActive(true); }},
        {"volume is switched", [&] { volume.SetActive(false); }, [&] { volume.SetActive(true); }},
        {"volume's collider is switched", [&] { volume.Find<Collider>()->SetEnabled(false); },
         [&] { volume.Find<Collider>()->SetEnabled(true); }},
        {"all the visitor's colliders are switched",
         [&] {
             for (auto* c : visitor.FindAllBelow<Collider>()) c->SetEnabled(false);
         },
         [&] {
             for (auto* c : visitor.FindAllBelow<Collider>()) c->SetEnabled(true);
         }},
        {"layers part",
         [&] {
             visitor.SetLayer(3);
             visitor.Children()[0]->SetLayer(3);
         },
         [&] { visitor.SetLayer(0); }},
    };
    // From here on layers 0 and 3 ignore each other, which the last case uses to part the visitor
    // from the volume without moving or switching anything.
    Physics::SetCollides(0, 3, false);
    Step();
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // This checks the entering of the case before, or of the first step for the first case.
        // The last case is checked after the loop.
        EXPECT_EQ(heard, "+Hero");
        heard.clear();
        Step();
        EXPECT_EQ(heard, "");
        c.leave();
        Step();
        // The second step shows that leaving is told once and not repeated, and the same goes for
        // entering below.
        Step();
        EXPECT_EQ(heard, "-Hero");
        heard.clear();
        c.enter();
        Step();
        Step();
    }
    EXPECT_EQ(heard, "+Hero");
    // Off and on again between two steps is both.
    heard.clear();
    volume.SetActive(false);
    volume.SetActive(true);
    Step();
    EXPECT_EQ(heard, "-Hero+Hero");
    // One collider of two goes: the body is still there.
    heard.clear();
    visitor.Find<Collider>()->Destroy();
    Step();
    EXPECT_EQ(heard, "");
    visitor.SetPosition(away);
    Step();
    // The collider on the visitor itself is gone, so the report names the object of the one that
    // is left.
    EXPECT_EQ(heard, "-Hand");
}

TEST_F(TriggerVolumes, CountDestructionAsLeaving) {
    Step();
    visitor.Destroy();
    Step();
    EXPECT_EQ(heard, "+Hero-Hero");

    auto& second = Scene::Create("Second");
    second.Add<SphereCollider>();
    second.Add<Body>().SetKinematic(true);
    Step();
    heard.clear();
    volume.SetActive(false);  // first switched off, then destroyed, without a physics step between
    volume.Destroy();
    Frame::Step(0);
    EXPECT_EQ(heard, "-Second");
}

TEST_F(TriggerVolumes, SurviveWhatTheirListenersDo) {
    SceneObject& pool = Scene::Create("Pool");
    pool.SetActive(false);
    // Each reaction runs inside a report, on entering and again on leaving. They switch off, hang
    // below an inactive pool, move away, throw or destroy, and each must still give exactly one
    // entering and one leaving.
    const std::function<void()> reactions[] = {
        [&] { volume.SetActive(false); },
        [&] { visitor.SetActive(false); },
        [&] { volume.SetParent(&pool); },
        [&] { visitor.SetParent(&pool); },
        [&] {
            visitor.SetPosition({20, 0, 0});
        },
        [&] {
            visitor.SetActive(false);
            throw std::runtime_error("on purpose");
        },
        [&] {
            visitor.Destroy();
            volume.Destroy();
        },
    };
    for (const auto& reaction : reactions) {
        heard.clear();
        listener.reaction = reaction;
        Step();
        Step();
        EXPECT_EQ(heard, "+Hero-Hero") << "reaction " << &reaction - reactions;
        // The last reaction has destroyed both objects, so there is nothing left to restore and
        // their references must not be used again.
        if (&reaction == std::end(reactions) - 1) break;
        // Cleared first, so that putting the objects back cannot set it off.
        listener.reaction = nullptr;
        for (SceneObject* object : {&volume, &visitor}) {
            object->SetParent(nullptr);
            object->SetPosition(Vec3(0));
            object->SetActive(true);
        }
    }
}

TEST_F(TriggerVolumes, AlsoTellTheBodyAboveThem) {
    auto& zone = Scene::Create("Zone");
    zone.Add<Body>().SetKinematic(true);
    // These strings end with the test body, before the fixture's destructor runs. That is why the
    // scene is reset at the end of the test itself: a leaving reported later would be written to
    // strings that no longer exist.
    std::string heard_above, heard_by_visitor;
    zone.Add<Listener>().heard = &heard_above;
    visitor.Add<Listener>().heard = &heard_by_visitor;
    volume.SetParent(&zone);
    Step();
    EXPECT_EQ(heard, "+Hero");
    EXPECT_EQ(heard_above, "+Hero");
    // Only the volume's side is told; a listener on the visitor hears nothing of the volume it
    // enters.
    EXPECT_EQ(heard_by_visitor, "");
    Scene::Reset();  // while the listeners still have their notes
}
