#include "support/mouse_hand.h"

#include <utility>

#include "support/screen.h"

using engine::Key;
using engine::TouchPhase;
namespace Feed = engine::Input::Feed;

namespace {

// Pixels.
constexpr Vec2 kStickPlace{200, 200}, kInTheWorld{700, 500};
constexpr float kWalkingPull = 70;

}  // namespace

void MouseHand::KeyChanged(Key key, bool down) {
    if (key == Key::K) return Feed::SecondaryChanged(down);
    if (down && (key == Key::J || key == Key::E || key == Key::Digit1)) tapped = key;
    if (down)
        held.insert(key);
    else
        held.erase(key);
    if (grip == Grip::Stick && stick_way() == Vec2(0)) release();
}

void MouseHand::Update() {
    if (grip == Grip::Stick && tapped == Key::None) {
        pointer = kStickPlace + kWalkingPull * glm::normalize(stick_way());
        return Feed::TouchChanged(engine::kMouseTouch, pointer, TouchPhase::Moved);
    }
    if (grip != Grip::None) return release();
    const Key key = std::exchange(tapped, Key::None);
    if (key == Key::J)
        press(Grip::Click, kInTheWorld);
    else if (key != Key::None)
        press(Grip::Click, Screen::MiddleOf(key == Key::E ? "Hud/Collect" : "Hud/Potion1"));
    else if (stick_way() != Vec2(0))
        press(Grip::Stick, kStickPlace);
}

void MouseHand::press(Grip new_grip, Vec2 pixel) {
    grip = new_grip;
    pointer = pixel;
    Feed::TouchChanged(engine::kMouseTouch, pointer, TouchPhase::Began);
}

void MouseHand::release() {
    grip = Grip::None;
    Feed::TouchChanged(engine::kMouseTouch, pointer, TouchPhase::Ended);
}

Vec2 MouseHand::stick_way() const {
    return {held.contains(Key::D) - held.contains(Key::A), held.contains(Key::W) - held.contains(Key::S)};
}
