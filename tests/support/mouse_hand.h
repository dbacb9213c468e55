#pragma once

#include <set>

#include "core/engine_types.h"
#include "engine/input/input.h"

/// Does with the mouse what the scripted player would do with the keys: it drags the stick, strikes with the
/// left button, blocks with the right one and clicks the HUD. It has one pointer, so a blow lets go of the
/// stick.
class MouseHand {
public:
    void KeyChanged(engine::Key key, bool down);
    /// After each frame.
    void Update();

private:
    enum class Grip { None, Stick, Click };

    void press(Grip new_grip, Vec2 pixel);
    void release();
    Vec2 stick_way() const;

    std::set<engine::Key> held;
    engine::Key tapped = engine::Key::None;  // it is carried out when the pointer is free
    Grip grip = Grip::None;
    Vec2 pointer{0};
};
