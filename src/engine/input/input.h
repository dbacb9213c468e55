#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "engine/base/math.h"
#include "events/event.h"

/// What the player's hands do: touches, with the mouse as a finger, keys, wheel and game pad.
/// The window feeds it, and so do scripts and tests; everything shows from the next frame on.
namespace engine {

enum class Key : std::uint8_t {
    None,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    Digit0,
    Digit1,
    Digit2,
    Digit3,
    Digit4,
    Digit5,
    Digit6,
    Digit7,
    Digit8,
    Digit9,
    Escape,
    Enter,
    Tab,
    Space,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    LeftShift,
    RightShift,
    LeftControl,
    RightControl,
    LeftAlt,
    RightAlt,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
};

enum class PadButton : std::uint8_t {
    South,
    East,
    West,
    North,
    Back,
    Start,
    LeftStick,
    RightStick,
    LeftShoulder,
    RightShoulder,
    Up,
    Down,
    Left,
    Right,
};

enum class TouchPhase : std::uint8_t { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int id = 0;
    Vec2 position{0};  // pixels from the lower left
    TouchPhase phase = TouchPhase::Began;
};

/// The left mouse button is the finger of this id.
inline constexpr int kMouseTouch = 0;

namespace Input {

void Reset();

std::span<const Touch> Touches();
bool IsHeld(Key key);
/// True in the one frame in which the key went down.
bool WentDown(Key key);
Vec2 PointerPosition();
/// The right mouse button.
bool IsSecondaryHeld();
/// Notches turned in this frame, away from the player is positive.
float Wheel();

bool HasPad();
bool IsHeld(PadButton button);
bool WentDown(PadButton button);
Vec2 LeftStick();  // each part from -1 to 1, up is positive
Vec2 RightStick();
/// Strength from 0 to 1; nothing without a pad.
void Rumble(float strength, float seconds);

/// Whether the player is at the window now. When he leaves it, held keys are let go and touches cancelled.
GameEvent::Event<bool>& FocusChanged();
bool HasFocus();

/// What happened, in the order in which it happened.
namespace Feed {
void KeyChanged(Key key, bool down);
void PadChanged(PadButton button, bool down);
void SticksMoved(Vec2 left, Vec2 right);
void PadConnected(bool connected);
void TouchChanged(int id, Vec2 position, TouchPhase phase);
void PointerMoved(Vec2 position);
void SecondaryChanged(bool down);
void WheelTurned(float notches);
void Focus(bool focused);
}  // namespace Feed

/// Makes what was fed since the last frame the state of this one.
void BeginFrame();
/// How pulses reach the pad; set by whoever owns the device.
void SetRumbler(void (*rumble)(float strength, float seconds));

}  // namespace Input
}  // namespace engine
