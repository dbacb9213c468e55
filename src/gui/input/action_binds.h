#pragma once

#include <cstdint>
#include <optional>

#include "engine/input/input.h"
#include "gui/input/action_state.h"
#include "gui/widgets/gui_callback_button.h"

class MoveStick;

/// One direction of the stick.
enum class StickValue : std::int32_t { XPositive, XNegative, YPositive, YNegative };

/// The sources from which actions take their values.
namespace GameControls {

/// 1 while a key is held.
class ActionBindKeyboard : public ActionBind {
public:
    explicit ActionBindKeyboard(engine::Key bound) : key(bound) {}
    float GetState() override { return is_held() ? 1 : 0; }

protected:
    bool is_held() const { return engine::Input::IsHeld(key); }

private:
    engine::Key key;
};

/// The same, and a button of the HUD looks pressed meanwhile.
class ActionBindKeyboardRepeat : public ActionBindKeyboard {
public:
    ActionBindKeyboardRepeat(engine::Key bound, GUICallbackButton::GUIButtonType type)
        : ActionBindKeyboard(bound), button_type(type) {}
    float GetState() override;
    void ResetState() override;

private:
    void show(bool pressed);

    GUICallbackButton::GUIButtonType button_type;
    bool looks_pressed = false;
};

/// 1 while a press that has quickly followed another is held.
class ActionBindKeyBoardDoubleClick : public ActionBindKeyboard {
public:
    using ActionBindKeyboard::ActionBindKeyboard;
    float GetState() override;
    void ResetState() override;

private:
    static constexpr double kTapSpeed = 0.45;  // seconds

    std::optional<double> last_tap_time;
    bool last_state = false, double_click = false;
};

/// 1 once a key has been held for a while.
class ActionBindKeyBoardLongClick : public ActionBindKeyboard {
public:
    using ActionBindKeyboard::ActionBindKeyboard;
    float GetState() override;
    void ResetState() override { start_tap_time.reset(); }

private:
    static constexpr double kTapTime = 0.6;  // seconds

    std::optional<double> start_tap_time;
};

/// The pointer's pixels from the left edge while a key is held.
class ActionBindCameraRotation : public ActionBindKeyboard {
public:
    using ActionBindKeyboard::ActionBindKeyboard;
    float GetState() override { return is_held() ? engine::Input::PointerPosition().x : 0; }
};

/// The wheel's notches of this frame.
class ActionBindMouseScroll : public ActionBind {
public:
    float GetState() override { return engine::Input::Wheel(); }
};

/// How far the stick is pushed in one direction; negative in the opposite one.
class ActionBindMoveStick : public ActionBind {
public:
    ActionBindMoveStick(const MoveStick& move_stick, StickValue part)
        : stick(move_stick), stick_value(part) {}
    float GetState() override;

private:
    const MoveStick& stick;
    StickValue stick_value;
};

/// 1 while the stick's knob is in the outer ring.
class ActionBindMoveStickInMaxCircle : public ActionBind {
public:
    float GetState() override;
};

/// 1 while a button of the HUD is held. It finds the button of each new HUD by itself.
class ActionBindGUIButton : public ActionBind {
public:
    explicit ActionBindGUIButton(GUICallbackButton::GUIButtonType type) : button_type(type) {}
    float GetState() override;
    void ResetState() override { is_pressed = false; }

private:
    void follow(GUICallbackButton& button);

    GUICallbackButton::GUIButtonType button_type;
    bool is_pressed = false;
    GameEvent::EventConnections connections;  // empty while there is no button
};

}  // namespace GameControls
