/*
 * Sends touches and wheel turns to small canvases and checks which node gets them and what
 * buttons, scroll views, sliders and toggles make of them. Touches go straight to the interface
 * through Touch and Tap, except in one test that feeds them to the input and steps frames, as a
 * window would. A Witness writes the calls it gets into a string, so the order of press, release
 * and click can be compared in one go. Its callbacks let a test change the scene in the middle of
 * an event.
 */
#include "engine/content.h"
#include "engine/interface/canvas.h"
#include "engine/interface/components.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/frame.h"
#include "engine/sound/sound_bank.h"
#include "engine/sound_recorder.h"

using namespace engine;

namespace {

/// Writes down what it hears, and may do something about it.
struct Witness : Component, IPressHandler, IClickHandler {
    std::string heard;
    // Called after the event is written down, so the record is complete even if the callback
    // destroys the node.
    std::function<void()> on_press, on_release;

    void PointerPressed(const PointerEvent&) override {
        heard += "down ";
        if (on_press) on_press();
    }
    void PointerReleased(const PointerEvent&) override {
        heard += "up ";
        if (on_release) on_release();
    }
    void PointerClicked(const PointerEvent&) override { heard += "click "; }
};

struct InterfacePointer : testing::Test {
    InterfacePointer() {
        Interface::Reset();
        Components::Register(AddInterfaceComponents);
        // Witness has to be registered before content is placed, because the markup names it like
        // the engine's own components.
        Components::Register([](ComponentList& list) { list.Add<Witness>(); });
    }
    static void Touch(Vec2 place, TouchPhase phase, int finger = 0) {
        Interface::SendPointer({finger, place, phase});
    }
    static void Tap(Vec2 place) {
        Touch(place, TouchPhase::Began);
        Touch(place, TouchPhase::Ended);
    }
    TestContent content;
};

}  // namespace

TEST_F(InterfacePointer, TheTopmostNodeThatTakesHitsGetsThePointer) {
    // The later node lies on top within a canvas, and the higher order wins between canvases, so
    // Front comes first although Back stands after it. Label covers Low and High but takes no
    // hits. Mask leaves 20 to 60 of High's 80, which is where Wide can be found.
    auto& canvas = content.Place(R"(<Object name='Root'><CanvasGroup/>
        <Object name='Front'><Canvas order='2'/>
          <Object name='Group'><CanvasGroup/><Object name='Lid'>
            <Rectangle at='BottomLeft' size='50 50'/><Image/></Object></Object></Object>
        <Object name='Back'><Canvas order='1'/>
          <Object name='Low'><Rectangle at='BottomLeft' size='100 100'/><Image/></Object>
          <Object name='High'><Rectangle at='BottomLeft' size='80 80'/><Image/>
            <Object name='Mask'><Rectangle at='Stretch' inset='20'/><RectMask/>
              <Object name='Wide'><Rectangle size='200 200'/><Image/></Object></Object></Object>
          <Object name='Label'><Rectangle at='BottomLeft' size='100 100'/><Image hits='false'/></Object></Object>
        </Object>)");
    auto* group = canvas.FindNamed("Group")->Find<CanvasGroup>();
    const auto name_at = [](Vec2 place) {
        const SceneObject* found = Interface::FindAt(place);
        return found ? found->Name() : "";
    };
    EXPECT_EQ(name_at({30, 30}), "Lid");
    EXPECT_EQ(name_at({55, 55}), "Wide");  // cut off by the mask beyond 60
    EXPECT_EQ(name_at({70, 70}), "High");
    EXPECT_EQ(name_at({90, 90}), "Low");
    EXPECT_EQ(name_at({150, 150}), "");
    // A group that is not interactable still catches the pointer; what lies under it is reached
    // once it stops blocking.
    group->SetInteractable(false);
    EXPECT_EQ(name_at({30, 30}), "Lid");
    group->SetBlocksPointer(false);
    EXPECT_EQ(name_at({30, 30}), "Wide");
    canvas.FindNamed("High")->SetActive(false);
    EXPECT_EQ(name_at({30, 30}), "Low");
    // Low turns about its bottom left corner. Turned back by 45 degrees, (80, 10) becomes about
    // (64, -49), outside the square, and (5, 100) becomes about (74, 67), inside it. A test
    // against the unturned rectangle would say yes to both.
    canvas.FindNamed("Low")->SetLocalRotation(FromEuler({0, 0, 45}));
    EXPECT_EQ(name_at({80, 10}), "");
    EXPECT_EQ(name_at({5, 100}), "Low");
    // The group on the root reaches through the nested canvases below it.
    canvas.Find<CanvasGroup>()->SetBlocksPointer(false);
    EXPECT_EQ(name_at({5, 100}), "");
}

TEST_F(InterfacePointer, WhoeverGotThePressGetsTheRelease) {
    // Icon lies on the button without a handler of its own, so a press on it belongs to the
    // nearest handler above it.
    auto& canvas = content.Place(R"(<Object name='Canvas'><Canvas/>
        <Object name='Button'><Rectangle at='BottomLeft' size='100 100'/><Image/><Witness/>
          <Object name='Icon'><Image/></Object></Object>
        <Object name='Other'><Rectangle at='BottomLeft' inset='100 0' size='100 100'/><Image/><Witness/></Object>
        </Object>)");
    SceneObject& button = *canvas.FindChild("Button");
    auto& witness = *button.Find<Witness>();
    auto& other = *canvas.FindChild("Other")->Find<Witness>();
    // Hands out the record and empties it, so each check sees what came since the last one.
    const auto heard = [&] { return std::exchange(witness.heard, ""); };

    Tap({50, 50});
    EXPECT_EQ(heard(), "down up click ");

    // The release goes to the button although the finger is over Other by then. It counts as no
    // click, and Other hears nothing of a touch that began elsewhere.
    Touch({50, 50}, TouchPhase::Began);
    Touch({150, 50}, TouchPhase::Moved);
    Touch({150, 50}, TouchPhase::Ended);
    EXPECT_EQ(heard(), "down up ");
    EXPECT_EQ(other.heard, "");

    // The player has left the window.
    Touch({50, 50}, TouchPhase::Began);
    Touch({50, 50}, TouchPhase::Cancelled);
    EXPECT_EQ(heard(), "down up ");

    Touch({50, 50}, TouchPhase::Began);
    // A button that disappears under the finger still has to hear the release, or it would stay
    // pressed when it comes back.
    button.SetActive(false);
    Touch({50, 50}, TouchPhase::Ended);
    EXPECT_EQ(heard(), "down up ");
    button.SetActive(true);

    // A window opens over it by the press.
    witness.on_press = [&] { content.Place("<Object name='Window'><Canvas order='9'/><Image/></Object>"); };
    Tap({50, 50});
    EXPECT_EQ(heard(), "down up ");
    // The window has to be gone before the next touches, since with order 9 it would take them.
    Scene::FindNamed("Window")->Destroy();
    Frame::Step(0.02f);

    // Two fingers at once.
    witness.on_press = {};
    // Each finger keeps its own press: lifting the first clicks the button, while Other is still
    // held by the second.
    Touch({50, 50}, TouchPhase::Began, 1);
    Touch({150, 50}, TouchPhase::Began, 2);
    Touch({50, 50}, TouchPhase::Ended, 1);
    EXPECT_EQ(heard(), "down up click ");
    EXPECT_EQ(other.heard, "down ");

    // The button goes away in the middle of its own release, and the interface must get through
    // the rest of the tap. After the step, button and witness refer to nothing, so the test asks
    // the canvas, where Other remains.
    witness.on_release = [&] { button.Destroy(); };
    Tap({50, 50});
    Frame::Step(0.02f);
    Tap({50, 50});
    EXPECT_EQ(canvas.Children().size(), 1u);
}

TEST_F(InterfacePointer, TheWindowsTouchesArriveBeforeTheUpdate) {
    auto& canvas = content.Place("<Object name='Canvas'><Canvas/><Button/></Object>");
    int clicks = 0;
    canvas.Find<Button>()->Clicked().Connect([&] { ++clicks; });
    // Both changes come before a single step, yet the click takes two. A quick tap is spread over
    // frames and not lost between them.
    Input::Feed::TouchChanged(0, {50, 50}, TouchPhase::Began);
    Input::Feed::TouchChanged(0, {50, 50}, TouchPhase::Ended);
    Frame::Step(0.02f);
    EXPECT_EQ(clicks, 0);
    Frame::Step(0.02f);
    EXPECT_EQ(clicks, 1);

    Input::Feed::TouchChanged(0, {50, 50}, TouchPhase::Began);
    Frame::Step(0.02f);
    // Losing the focus ends the held touch without a click, so the count stays at 1.
    Input::Feed::Focus(false);
    Frame::Step(0.02f);
    EXPECT_EQ(clicks, 1);
}

TEST_F(InterfacePointer, DisabledButtonsCatchThePointerAndStaySilent) {
    SoundBank bank;
    bank.sounds = {{"click", "click"}};
    Sound::AddBank(std::make_shared<SoundBank>(bank));
    const SoundRecorder& heard = RecordSound();
    auto& canvas = content.Place(R"(<Object name='Canvas'><Canvas/><Witness/>
        <Object name='Group'><CanvasGroup/><Object name='Inner'><CanvasGroup/><Object name='Button'>
        <Button sound='click'/></Object></Object></Object></Object>)");
    auto& button = *canvas.FindNamed("Button")->Find<Button>();
    auto& group = *canvas.FindNamed("Group")->Find<CanvasGroup>();
    auto& behind = *canvas.Find<Witness>();
    int clicks = 0;
    button.Clicked().Connect([&] { ++clicks; });
    const auto clicks_of_tap = [&] {
        clicks = 0;
        Tap({50, 50});
        return clicks;
    };
    EXPECT_EQ(clicks_of_tap(), 1);
    // The outer group is switched off while the inner one stays on: one group that is not
    // interactable anywhere above the button is enough to silence it.
    group.SetInteractable(false);
    EXPECT_EQ(clicks_of_tap(), 0);
    group.SetInteractable(true);
    button.SetInteractable(false);
    EXPECT_EQ(clicks_of_tap(), 0);
    // The disabled button swallowed the taps. Had they passed through it, the canvas behind would
    // have heard them.
    EXPECT_EQ(behind.heard, "");
    // Without its component the button is nobody's.
    button.SetEnabled(false);
    EXPECT_EQ(clicks_of_tap(), 0);
    button.SetEnabled(true);
    button.SetInteractable(true);
    EXPECT_EQ(clicks_of_tap(), 1);
    // Two sounds for the two taps that clicked, the first and the last; the others stayed silent.
    EXPECT_EQ(heard.started.size(), 2u);
    Sound::Reset();
}

TEST_F(InterfacePointer, ScrollViewsTakeDragsFromTheirButtons) {
    auto& canvas = content.Place(R"(<Object name='Canvas'><Canvas/>
        <Object name='View'><Rectangle at='BottomLeft' size='100 100'/><RectMask/><ScrollView horizontal='false'/>
          <Object name='List'><Rectangle at='StretchTop' size='0 300'/>
            <Object name='Slot'><Rectangle at='StretchTop' size='0 50'/><Witness/><Button/></Object></Object></Object>
        </Object>)");
    auto& view = *canvas.FindNamed("View")->Find<ScrollView>();
    auto& slot = *canvas.FindNamed("Slot")->Find<Witness>();
    auto& list = *view.Content();
    // The list is 300 high in a view of 100, so it can move by 200. A normalized position of 1 is
    // the top and 0 the bottom.
    EXPECT_EQ(view.NormalizedPosition().y, 1);

    Touch({50, 80}, TouchPhase::Began);
    // A move of 5 is still a press. At 15 it becomes a drag, and the slot gets its release without
    // a click.
    Touch({50, 85}, TouchPhase::Moved);
    EXPECT_EQ(list.AnchoredPosition().y, 0);
    Touch({50, 95}, TouchPhase::Moved);
    EXPECT_EQ(slot.heard, "down up ");
    Touch({70, 115}, TouchPhase::Moved);
    // The list has followed from 85 to 115, which makes 30; the first 5 are not made up for. The
    // 20 sideways are dropped, as the view does not scroll horizontally.
    EXPECT_EQ(list.AnchoredPosition(), Vec2(0, 30));
    // Going back by 35 from 30 would give -5, so the list stops at its top, 0.
    Touch({50, 80}, TouchPhase::Moved);
    Touch({50, 80}, TouchPhase::Ended);
    EXPECT_EQ(slot.heard, "down up ");
    EXPECT_EQ(list.AnchoredPosition().y, 0);

    // It ends where the content ends.
    Interface::TurnWheel({50, 50}, 3);
    EXPECT_EQ(view.NormalizedPosition().y, 1);
    Interface::TurnWheel({50, 50}, -1);
    EXPECT_EQ(list.AnchoredPosition().y, 60);
    Interface::TurnWheel({50, 50}, -100);
    EXPECT_EQ(list.AnchoredPosition().y, 200);
    EXPECT_EQ(view.NormalizedPosition().y, 0);
    view.SetNormalizedPosition({0, 0.25f});
    // A quarter from the bottom is three quarters from the top: 0.75 * 200 = 150.
    EXPECT_EQ(list.AnchoredPosition().y, 150);
    // Now there are just 20 to scroll, and the next frame has to bring the position back from 150
    // without any touch.
    list.SetHeight(120);  // most of the list has been sold
    Frame::Step(0.02f);
    EXPECT_EQ(list.AnchoredPosition().y, 20);

    view.SetEnabled(false);
    Touch({50, 80}, TouchPhase::Began);
    Touch({50, 95}, TouchPhase::Moved);
    Touch({50, 95}, TouchPhase::Ended);
    EXPECT_EQ(list.AnchoredPosition().y, 20);
}

TEST_F(InterfacePointer, SlidersAndTogglesFollowThePointer) {
    auto& canvas = content.Place(R"(<Object name='Canvas'><Canvas/>
        <Object name='Volume'><Rectangle at='BottomLeft' size='200 20'/>
          <Slider maximum='10' wholeNumbers='true' value='2' fill='Fill' handle='Handle'/>
          <Object name='Fill'/><Object name='Handle'><Rectangle size='10 20'/></Object></Object>
        <Object name='Vibration'><Rectangle at='BottomLeft' inset='0 50' size='20 20'/><Toggle mark='Mark'/>
          <Object name='Mark'/></Object></Object>)");
    auto& slider = *canvas.FindNamed("Volume")->Find<Slider>();
    std::vector<float> told;
    slider.Changed().Connect([&](float value) { told.push_back(value); });
    // Value 2 of 10 fills a fifth of the 200.
    EXPECT_EQ(Rectangle::For(*canvas.FindNamed("Fill")).Size().x, 40);
    Touch({100, 10}, TouchPhase::Began);
    Touch({111, 300}, TouchPhase::Moved);
    Touch({900, 10}, TouchPhase::Moved);
    Touch({900, 10}, TouchPhase::Ended);
    // 100 of 200 gives 5, and 111 gives 5.55, rounded to 6, even with the finger far above the
    // slider. 900 is held at the maximum, and the release there tells nothing new.
    EXPECT_EQ(told, (std::vector<float>{5, 6, 10}));
    EXPECT_EQ(canvas.FindNamed("Handle")->Position().x, 200);

    auto& toggle = *canvas.FindNamed("Vibration")->Find<Toggle>();
    EXPECT_FALSE(canvas.FindNamed("Mark")->IsActive());
    Tap({10, 60});
    EXPECT_TRUE(toggle.IsOn());
    EXPECT_TRUE(canvas.FindNamed("Mark")->IsActive());
}
