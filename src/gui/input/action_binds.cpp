/*
 * Computes the values of the binds that need more than a single key query. The timed ones compare
 * the key with what they remembered at the previous call, so they depend on being asked regularly.
 * The ones tied to the HUD look their button up through find_button() and cope with its absence.
 */
#include "gui/input/action_binds.h"

#include <utility>

#include "engine/scene/clock.h"
#include "gui/hud/combat_buttons.h"
#include "gui/hud/game_gui.h"
#include "gui/input/game_touches.h"

namespace GameControls {
namespace {

using ButtonType = GUICallbackButton::GUIButtonType;

// Types other than attack and block give the collect button. The callers check the result for
// null.
GUICallbackButton* find_button(ButtonType type) {
    if (type == ButtonType::AttackButton) return GUIAttackButton::Instance();
    if (type == ButtonType::BlockButton) return GUIBlockButton::Instance();
    return GUICollectButton::Instance();
}

}  // namespace

float ActionBindKeyboardRepeat::GetState() {
    show(is_held());
    return ActionBindKeyboard::GetState();
}

void ActionBindKeyboardRepeat::ResetState() {
    show(false);
}

void ActionBindKeyboardRepeat::show(bool pressed) {
    GUICallbackButton* const button = find_button(button_type);
    // Without a button `looks_pressed` is left alone, so a key that is still held presses the
    // button once it appears.
    if (!button || std::exchange(looks_pressed, pressed) == pressed) return;
    button->DoTransition(pressed ? GUICallbackButton::State::Pressed : GUICallbackButton::State::Normal);
}

float ActionBindKeyBoardDoubleClick::GetState() {
    if (!is_held()) {
        double_click = false;
    } else if (!last_state) {
        const double now = engine::Clock::Time();
        // Judged only at the moment of a press. Presses at 10.0 and 10.4 seconds are 0.4 apart and
        // give 1 until the key is let go; a second one at 10.5 gives 0 but can open the next pair.
        double_click = last_tap_time && now - *last_tap_time <= kTapSpeed;
        last_tap_time = now;
    }
    last_state = is_held();
    return double_click ? 1 : 0;
}

void ActionBindKeyBoardDoubleClick::ResetState() {
    last_tap_time.reset();
    last_state = double_click = false;
}

float ActionBindKeyBoardLongClick::GetState() {
    if (!is_held())
        start_tap_time.reset();
    else if (!start_tap_time)
        start_tap_time = engine::Clock::Time();
    // A key that went down at 3.0 seconds gives 1 from 3.6 until it is let go.
    return start_tap_time && engine::Clock::Time() - *start_tap_time >= kTapTime ? 1 : 0;
}

float ActionBindMoveStick::GetState() {
    const Vec2 value = stick.GetValue();
    // The order has to match StickValue, which serves as the index.
    const float by_part[] = {value.x, -value.x, value.y, -value.y};
    return by_part[static_cast<std::size_t>(stick_value)];
}

float ActionBindMoveStickInMaxCircle::GetState() {
    return GameGUI::MoveStickInMaxCircle() ? 1 : 0;
}

float ActionBindGUIButton::GetState() {
    // No connections means that no button is followed yet, so each call looks for one.
    if (connections.Empty())
        if (GUICallbackButton* const button = find_button(button_type)) follow(*button);
    return is_pressed ? 1 : 0;
}

void ActionBindGUIButton::follow(GUICallbackButton& button) {
    using Callback = GUICallbackButton::GUIButtonCallbackType;
    button.GetEvent(Callback::ButtonDown).Connect(connections, [this] { is_pressed = true; });
    button.GetEvent(Callback::ButtonUp).Connect(connections, [this] { is_pressed = false; });
    button.GetEvent(Callback::ButtonDestroy).Connect(connections, [this] {
        // A destroyed button sends no more releases, so the press is dropped here. Emptying the
        // connections lets GetState() find the next button.
        is_pressed = false;
        connections.DisconnectAll();
    });
}

}  // namespace GameControls
