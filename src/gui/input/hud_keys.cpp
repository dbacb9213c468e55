#include "gui/input/hud_keys.h"

#include <utility>

#include "engine/interface/interface.h"
#include "engine/templates/fields.h"
#include "gui/input/game_controls.h"
#include "gui/input/pointer_reach.h"

using engine::TouchPhase;
namespace Input = engine::Input;

namespace {

/// Far from the numbers of real fingers.
constexpr int kFirstFinger = 1000;
int fingers = 0;

/// The veil around a help bubble's hole hides no world: with the attack button in the hole he strikes
/// anywhere.
bool is_world(Vec2 pixel) {
    const engine::SceneObject* const top = engine::Interface::FindAt(pixel);
    return !top || top->Tag() == "Veil";
}

}  // namespace

void HudKeys::Press::Describe(engine::Fields& fields) {
    fields("button", button);
    fields("key", key);
    fields("mouse", mouse);
}

void HudKeys::Describe(engine::Fields& fields) {
    fields.Each("Press", presses);
}

void HudKeys::Created() {
    for (Press& press : presses) {
        press.finger = kFirstFinger + fingers++;
        press.was_held = is_held(press);
    }
    // The keys are let go for the player when he leaves the window; that is no click.
    Input::FocusChanged().Connect(connections, [this] { let_go_of_all(); });
}

void HudKeys::Update() {
    follow_left_button();
    for (Press& press : presses)
        if (press.button) update(press, is_held(press));
}

/// Where the stick lives only the end of a press tells a blow from a walk, so the blow comes then.
void HudKeys::follow_left_button() {
    is_left_clicked = false;
    for (const engine::Touch& touch : Input::Touches()) {
        if (touch.id != engine::kMouseTouch) continue;
        if (touch.phase == TouchPhase::Began && is_world(touch.position)) {
            is_left_held = !GameControls::IsMoveStickPlace(touch.position);
            if (!is_left_held) stick_press = touch.position;
        }
        if (stick_press && engine::Interface::IsDrag(touch.position - *stick_press)) stick_press.reset();
        if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled) continue;
        is_left_clicked = stick_press && touch.phase == TouchPhase::Ended;
        is_left_held = false;
        stick_press.reset();
    }
}

bool HudKeys::is_held(const Press& press) const {
    return Input::IsHeld(press.key) ||
           (press.mouse == MouseButton::Left && (is_left_held || is_left_clicked)) ||
           (press.mouse == MouseButton::Right && Input::IsSecondaryHeld());
}

void HudKeys::let_go_of_all() {
    is_left_held = false;
    stick_press.reset();
    for (Press& press : presses)
        if (press.is_down) send(press, TouchPhase::Cancelled);
}

void HudKeys::update(Press& press, bool held) {
    const bool went_down = !std::exchange(press.was_held, held) && held;
    if (!press.is_down) {
        if (went_down && PointerReach::IsUncovered(press.button->Object())) send(press, TouchPhase::Began);
    } else if (!PointerReach::IsUncovered(press.button->Object())) {
        send(press, TouchPhase::Cancelled);
    } else if (!held) {
        send(press, TouchPhase::Ended);
    }
}

void HudKeys::send(Press& press, TouchPhase phase) {
    press.is_down = phase == TouchPhase::Began;
    const Vec2 place = press.button ? PointerReach::MiddleOf(press.button->Object()) : Vec2(0);
    engine::Interface::SendPointer({press.finger, place, phase});
}
