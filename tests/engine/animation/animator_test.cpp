#include "engine/animation/animator.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/animation/components.h"
#include "engine/base/log.h"
#include "engine/content.h"
#include "engine/scene/clock.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"

namespace engine {
namespace {

/// Writes down every event it gets, and acts on some.
class Listener : public Component, public AnimationListener {
public:
    void OnAnimationEvent(AnimationEvent& event) override {
        for (const char* name : {"A", "B", "C", "D", "Enter", "Left"})
            event(name, [&](std::string_view text) { heard += name + std::string(text) + " "; });
        event("SwitchOff", [&] {
            heard += "SwitchOff ";
            Object().Find<Animator>()->SetEnabled(false);
        });
    }
    std::string heard;
};

class Animation : public testing::Test {
protected:
    ~Animation() override {
        Scene::Reset();
        Clock::Reset();
        log::SetSink({});
    }

    void SetUp() override {
        log::SetSink([this](log::Level, std::string_view line) { lines += std::string(line) + "\n"; });
    }

    void Load(const std::string& controller, const std::string& clips) {
        const std::map<std::string, std::string, std::less<>> files{
            {"Test", "<Animator><Clips from=\"Clips\"/>" + controller + "</Animator>"},
            {"Clips", "<Clips>" + clips + "</Clips>"}};
        SceneObject& figure = Scene::Create("Figure");
        joint = &Scene::Create("arm_l", &Scene::Create("body", &figure));
        listener = &figure.Add<Listener>();
        animator = &figure.Add<Animator>();
        animator->SetController(
            LoadController("Test", [&](std::string_view address) { return files.find(address)->second; }));
    }

    float Angle() const {
        const float degrees = ToEuler(joint->LocalRotation()).x;
        return degrees > 180 ? degrees - 360 : degrees;
    }
    std::string Heard() { return std::exchange(listener->heard, {}); }

    std::string lines;
    SceneObject* joint = nullptr;
    Listener* listener = nullptr;
    Animator* animator = nullptr;
};

TEST_F(Animation, EventsComeOnceInOrderAtEveryFrameLength) {
    const char* controller =
        "<Layer><State name=\"Go\" clip=\"Loop\"/></Layer>"
        "<Layer><State name=\"Wait\" clip=\"Once\"/></Layer>";
    const char* clips =
        "<Clip name=\"Loop\" length=\"1\" loops=\"true\"><Event at=\"0\" name=\"A\"/>"
        "  <Event at=\"0.5\" name=\"B\" text=\"!\"/></Clip>"
        "<Clip name=\"Once\" length=\"1.2\"><Event at=\"1.2\" name=\"D\"/><Event at=\"0.7\" "
        "name=\"C\"/></Clip>";
    for (const int frames : {1, 2, 3, 24, 240}) {
        SCOPED_TRACE(frames);
        Load(controller, clips);
        for (int i = 0; i < frames; ++i) Frame::Step(2.4f / static_cast<float>(frames));
        EXPECT_EQ(Heard(), "A B! C A D B! A ");
    }
}

TEST_F(Animation, AStateBeingLeftIsStillTheCurrentOneButFallsSilent) {
    Load(
        "<Truth name=\"Go\"/><Layer>"
        "  <State name=\"Idle\" clip=\"Talk\"><To state=\"Walk\" if=\"Go\" after=\"0.5\" "
        "blend=\"0.2\"/></State>"
        "  <State name=\"Walk\" clip=\"Enter\"/></Layer>",
        "<Clip name=\"Talk\" length=\"1\"><Event at=\"0.5\" name=\"A\"/><Event at=\"0.6\" "
        "name=\"Left\"/></Clip>"
        "<Clip name=\"Enter\" length=\"1\"><Event at=\"0\" name=\"Enter\"/></Clip>");
    animator->Set("Go", true);
    animator->Set("Nobody knows this", 3);
    Frame::Step(0.4f);
    EXPECT_FALSE(animator->IsInTransition(0));
    Frame::Step(0.25f);  // passes the earliest moment: the rest of the frame belongs to the transition
    EXPECT_EQ(Heard(), "A Enter ");
    EXPECT_TRUE(animator->IsInTransition(0));
    EXPECT_EQ(animator->State(0), "Idle");
    Frame::Step(0.1f);
    EXPECT_FALSE(animator->IsInTransition(0));
    EXPECT_EQ(animator->State(0), "Walk");
    EXPECT_EQ(Heard(), "");
}

TEST_F(Animation, DeliveryStopsWhenAnEventSwitchesTheAnimatorOff) {
    Load(
        "<Number name=\"Speed\" start=\"1\"/><Layer><State name=\"Go\" clip=\"Fall\" "
        "speedBy=\"Speed\"/></Layer>",
        "<Clip name=\"Fall\" length=\"1\"><Key at=\"0\" arm_l=\"0\"/><Key at=\"1\" arm_l=\"80\"/>"
        "<Event at=\"0.1\" name=\"A\"/><Event at=\"0.2\" name=\"SwitchOff\"/><Event at=\"0.3\" "
        "name=\"B\"/></Clip>");
    Frame::Step(0.5f);
    EXPECT_EQ(Heard(), "A SwitchOff ");
    EXPECT_NEAR(Angle(), 40, 0.1);
    Frame::Step(0.5f);
    EXPECT_NEAR(Angle(), 40, 0.1) << "switched off, it keeps its pose";

    animator->Set("Speed", 0.5f);
    animator->SetEnabled(true);
    Frame::Step(0.5f);
    EXPECT_EQ(Heard(), "") << "what was left out does not come later";
    EXPECT_GT(Angle(), 50);
    EXPECT_LT(Angle(), 75);
}

TEST_F(Animation, PlayingFromAFractionBringsTheEventsBeforeIt) {
    Load("<Layer><State name=\"Wait\"/><State name=\"Death1\" clip=\"Fall\"/></Layer>",
         "<Clip name=\"Fall\" length=\"2\"><Key at=\"0\" arm_l=\"0\"/><Key at=\"2\" arm_l=\"90\"/>"
         "<Event at=\"1\" name=\"A\"/><Event at=\"1.9\" name=\"B\"/><Event at=\"2\" name=\"C\"/></Clip>");
    animator->Play(0, "Death1", 0.95f);
    EXPECT_EQ(animator->State(0), "Death1");
    Frame::Step(0.01f);
    EXPECT_EQ(Heard(), "A B ");
    EXPECT_GT(Angle(), 85);
    animator->Play(0, "Death2", 0);
    EXPECT_EQ(animator->State(0), "Death1");
    EXPECT_NE(lines.find("no state \"Death2\""), std::string::npos);
}

TEST_F(Animation, ATriggerActsOnceInEveryLayerThatWaitsForIt) {
    Load(
        "<Trigger name=\"Hit\"/>"
        "<Layer><State name=\"Wait\"><To state=\"Hurt\" if=\"Hit\"/></State><State name=\"Hurt\"/></Layer>"
        "<Layer number=\"3\"><To state=\"B\" if=\"Hit\"/><State name=\"A\"/>"
        "  <State name=\"B\"><To state=\"A\" if=\"Hit\"/></State></Layer>",
        "");
    Frame::Step(0.02f);
    EXPECT_EQ(animator->State(0), "Wait");
    animator->Set("Hit", true);
    Frame::Step(0.02f);
    EXPECT_EQ(animator->State(0), "Hurt");
    EXPECT_EQ(animator->State(1), "") << "a free number";
    EXPECT_EQ(animator->State(3), "B");
    Frame::Step(0.02f);
    EXPECT_EQ(animator->State(3), "B") << "the trigger is gone";
}

TEST_F(Animation, ALayerCanGoWhereAnotherOneGoes) {
    Load(R"(<Truth name="Strike"/>
            <Layer><State name="Stand"><To state="Step" if="Layer 1 = Hit"/></State>
                   <State name="Step"><To state="Stand" if="Layer 1 != Hit"/><To state="Stand" if="Layer 1 = Kick"/></State></Layer>
            <Layer><State name="Rest"><To state="Hit" if="Strike" blend="0.5"/></State>
                   <State name="Hit"><To state="Rest" if="!Strike"/></State></Layer>)",
         "");
    EXPECT_EQ(lines, "Test.xml:3: Layer 1 has no state \"Kick\"\n");
    for (const bool strikes : {false, true, false}) {
        animator->Set("Strike", strikes);
        for (int i = 0; i < 2; ++i) Frame::Step(0.2f);
        EXPECT_EQ(animator->State(0), strikes ? "Step" : "Stand");  // it doesn't wait for the blend
    }
}

TEST_F(Animation, LayersCoverEachOtherByWeightAndTouchOnlyTheirJoints) {
    Load(
        "<Layer><State name=\"Idle\" clip=\"low\"/></Layer>"
        "<Layer weight=\"0\"><State name=\"High\" clip=\"high\"/></Layer>"
        "<Layer weight=\"0\" joints=\"body\"><State name=\"Masked\" clip=\"high\"/></Layer>"
        "<Layer weight=\"0\" follows=\"1\" holds=\"shield\"/>"
        "<Layer><State name=\"Wait\"/></Layer>",
        "<Pose name=\"low\" arm_l=\"10\"/><Pose name=\"high\" from=\"low\" body=\"40\" arm_l=\"50\"/>"
        "<Pose name=\"shield\" arm_l=\"-20\"/>");
    struct Case {
        int layer;
        float weight, arm, body;
    };
    const Case cases[] = {{1, 0, 10, 0}, {1, 0.5f, 30, 20}, {1, 1, 50, 40}, {2, 1, 10, 40}, {3, 1, -20, 40}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.layer + c.weight);
        for (const int layer : {1, 2, 3}) animator->SetLayerWeight(layer, layer == c.layer ? c.weight : 0);
        Frame::Step(0.02f);
        EXPECT_NEAR(Angle(), c.arm, 0.5);
        EXPECT_NEAR(ToEuler(joint->Parent()->LocalRotation()).x, c.body, 0.5);
    }
    EXPECT_EQ(animator->State(3), "High");
}

TEST_F(Animation, AStateWithoutAClipLeavesTheJointsAlone) {
    Load(
        "<Truth name=\"Up\"/><Layer><State name=\"Wait\"><To state=\"Up\" if=\"Up\"/></State>"
        "<State name=\"Up\" clip=\"up\"><To state=\"Wait\" if=\"!Up\" blend=\"0.1\"/></State></Layer>",
        "<Pose name=\"up\" arm_l=\"50\"/>");
    joint->SetLocalPosition({0, 5, 0});
    animator->Set("Up", true);
    Frame::Step(0.1f);
    EXPECT_NEAR(Angle(), 50, 0.1);
    animator->Set("Up", false);
    for (int i = 0; i < 3; ++i) Frame::Step(0.1f);
    EXPECT_NEAR(Angle(), 0, 0.1) << "back at rest";
    joint->SetLocalRotation(FromEuler({30, 0, 0}));
    Frame::Step(0.1f);
    EXPECT_NEAR(Angle(), 30, 0.1) << "from there on it belongs to others";
    EXPECT_EQ(joint->LocalPosition(), Vec3(0, 5, 0));
}

TEST_F(Animation, AnotherControllerFindsTheFigureAtRest) {
    Load("<Layer><State name=\"Up\" clip=\"up\"/></Layer>", "<Pose name=\"up\" arm_l=\"50\"/>");
    Frame::Step(0.1f);
    const auto next = [](std::string_view address) -> std::string {
        return address == "Test" ? "<Animator><Clips from=\"Clips\"/><Layer><State name=\"Low\" "
                                   "clip=\"low\"/></Layer></Animator>"
                                 : "<Clips><Pose name=\"low\" arm_l=\"20\"/></Clips>";
    };
    animator->SetController(LoadController("Test", next));
    EXPECT_NEAR(Angle(), 50, 0.1) << "no picture shows it at rest";
    Frame::Step(0.1f);
    EXPECT_NEAR(Angle(), 20, 0.1);
}

TEST_F(Animation, DirectionsAreMixedFromFourClips) {
    Load(
        "<Number name=\"Ahead\" start=\"1\"/><Number name=\"Aside\"/>"
        "<Layer><State name=\"Walk\" clip=\"f\" backClip=\"b\" leftClip=\"l\" rightClip=\"r\""
        " forwardBy=\"Ahead\" rightBy=\"Aside\"/></Layer>",
        "<Pose name=\"f\" arm_l=\"10\"/><Pose name=\"b\" arm_l=\"-10\"/>"
        "<Pose name=\"l\" arm_l=\"20\"/><Pose name=\"r\" arm_l=\"40\"/>");
    struct Case {
        float ahead, aside, angle;
    };
    const Case cases[] = {{1, 0, 10}, {-1, 0, -10}, {1, 1, 40}, {-1, -1, 20}, {1, 0.5f, 25}, {0, 0, 0}};
    for (const Case& c : cases) {
        animator->Set("Ahead", c.ahead);
        animator->Set("Aside", c.aside);
        Frame::Step(0.02f);
        EXPECT_NEAR(Angle(), c.angle, 0.5) << c.ahead << " " << c.aside;
    }
}

TEST_F(Animation, RealTimeGoesOnWhileTheGameIsPaused) {
    Load("<Layer><State name=\"Go\" clip=\"Raise\"/></Layer>",
         "<Clip name=\"Raise\"><Key at=\"0\" arm_l=\"0\"/><Key at=\"1\" arm_l=\"80\"/></Clip>");
    Clock::SetTimeScale(0);
    Frame::Step(0.5f);
    EXPECT_NEAR(Angle(), 0, 0.1);
    animator->SetRealTime(true);
    Frame::Step(0.5f);
    EXPECT_NEAR(Angle(), 40, 0.1);
}

TEST_F(Animation, EachMistakeIsOneLineAndTheRestPlays) {
    struct Case {
        const char *controller, *clips, *line;
    };
    const Case cases[] = {
        {"<Layer><State name=\"A\" clip=\"up\"><To state=\"Nowhere\"/></State></Layer>", "",
         "Test.xml:1: leads to \"Nowhere\", which is no state of its layer\n"},
        {"<Layer><State name=\"A\" clip=\"up\"/>\n<State name=\"B\" clip=\"Jump\"/></Layer>", "",
         "Test.xml:2: there is no clip or pose \"Jump\"\n"},
        {"<Layer><State name=\"A\" clip=\"up\"><To state=\"A\" if=\"Hop\"/></State></Layer>", "",
         "Test.xml:1: there is no parameter \"Hop\"\n"},
        {"<Layer><State name=\"A\" clip=\"up\" colour=\"red\"/></Layer>", "",
         "Test.xml:1: <State> has no value \"colour\"\n"},
        {"<Layer><State name=\"A\" clip=\"up\"/></Layer>",
         "<Pose name=\"x\" tail=\"1\"/>\n<Pose name=\"y\" tail=\"a\"/>",
         "Clips.xml:2: tail=\"a\" should be one or three angles\n"},
        {"<Layer><State name=\"A\" clip=\"up\"/><State name=\"B\" clip=\"wag\"/></Layer>",
         "<Pose name=\"wag\" tail=\"1\"/>", "Test.xml: 'Figure' has no joint tail\n"},
    };
    for (const Case& c : cases) {
        lines.clear();
        Load(c.controller, std::string("<Pose name=\"up\" arm_l=\"50\"/>") + c.clips);
        Frame::Step(0.02f);
        EXPECT_EQ(lines, c.line);
        EXPECT_NEAR(Angle(), 50, 0.1);
        Scene::Reset();
    }
}

TEST_F(Animation, AMirroredPoseSwapsTheSides) {
    Load("<Layer><State name=\"A\" clip=\"other\"/></Layer>",
         "<Pose name=\"up\" arm_r=\"50 20 0\" body=\"0 10 0\" body.move=\"1 2 0\"/>"
         "<Pose name=\"other\" from=\"up\" mirrored=\"true\"/>");
    Frame::Step(0.02f);
    EXPECT_NEAR(Angle(), 50, 0.1);
    EXPECT_NEAR(ToEuler(joint->LocalRotation()).y, 340, 0.1);
    EXPECT_NEAR(ToEuler(joint->Parent()->LocalRotation()).y, 350, 0.1);
    EXPECT_EQ(joint->Parent()->LocalPosition(), Vec3(-1, 2, 0));
}

TEST(AnimatorText, ATemplateNamesItsController) {
    TestContent content;
    Components::Register(AddAnimationComponents);
    content.Write("Animators/Chest.xml",
                  "<Animator><Clips from='Clips/Lid'/><Clips from='Clips/Gone'/><Truth name='IsOpened'/>"
                  "<Layer><State name='Shut'><To state='Open' if='IsOpened'/></State>"
                  "<State name='Open' clip='open'/></Layer></Animator>");
    content.Write("Clips/Lid.xml", "<Clips><Pose name='open' Lid='-90'/></Clips>");
    SceneObject& chest = content.Place(
        "<Object name='Chest' active='false'><Animator controller='Animators/Chest'/><Object "
        "name='Lid'/></Object>");
    chest.Find<Animator>()->Set("IsOpened", true);
    chest.SetActive(true);
    Frame::Step(0.02f);
    EXPECT_NEAR(ToEuler(chest.FindChild("Lid")->LocalRotation()).x, 270, 0.1);
    EXPECT_EQ(content.TakeLog(),
              std::vector<std::string>{"Animators/Chest.xml:1: Clips/Gone: it can't be read"});
}

}  // namespace
}  // namespace engine
