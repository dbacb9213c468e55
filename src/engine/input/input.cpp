/*
 * Collects input events between frames and turns them into a state that holds still for a frame.
 * Feed queues keys, buttons, touches and wheel turns, and BeginFrame applies them; sticks,
 * pointer, secondary button and focus change at once. Changes that would hide each other within
 * one frame wait in the queue for the next. While a KeyGrab lives, the general key queries answer
 * no and the grab reads the keys instead.
 */
#include "engine/input/input.h"

#include <algorithm>
#include <array>
#include <vector>

#include "engine/base/log.h"
#include "engine/input/key_grab.h"

namespace engine::Input {
namespace {

/// Keeps something for the next frame. In slow frames a player taps faster than they pass: of the taps that
/// wait, the third is dropped, so that the game never lags behind his hands.
template <class News>
void postpone(std::vector<News>& later, const News& news, auto same, auto begins) {
    // `same` picks the entries of one key or finger, `begins` those that start a tap. With down,
    // up, down, up, down, up waiting, a new down removes the third pair and takes its place.
    // Entries of others keep their order.
    std::size_t taps = 0, last = 0;
    for (std::size_t i = 0; i < later.size(); ++i)
        if (same(later[i]) && begins(later[i])) {
            ++taps;
            last = i;
        }
    if (taps < 3 || !begins(news)) return later.push_back(news);
    // The third has ended by now, since another one begins.
    const auto tail = later.begin() + static_cast<std::ptrdiff_t>(last);
    later.erase(std::remove_if(tail, later.end(), same), later.end());
    later.push_back(news);
}

/// Keys and buttons that are down. What goes down in a frame stays down for all of it, so that a quick tap
/// between two frames is not lost.
struct Switches {
    struct Change {
        int which;
        bool down;
    };
    // `fresh` marks what went down in this frame, `fed` holds the changes still to be applied,
    // oldest first.
    std::array<bool, 96> held{}, fresh{};
    std::vector<Change> fed;

    void BeginFrame() {
        fresh = {};
        std::vector<Change> later;
        for (const Change& change : fed) {
            const auto i = static_cast<std::size_t>(change.which);
            // Once a change of a key waits, its later ones have to wait as well, or they would
            // overtake it.
            const bool waits = std::any_of(later.begin(), later.end(),
                                           [&](const Change& l) { return l.which == change.which; });
            // Take down, up, down within one frame: the first down counts now and the rest waits.
            // The next frame applies both the up and the down, so the second press is fresh again.
            if (waits || (!change.down && fresh[i])) {
                postpone(
                    later, change, [&](const Change& l) { return l.which == change.which; },
                    [](const Change& l) { return l.down; });
                continue;
            }
            // Compares with the old `held`, so it has to come before the assignment. A repeated
            // down of a held key is not fresh.
            fresh[i] = change.down && !held[i];
            held[i] = change.down;
        }
        fed = std::move(later);
    }

    // Drops what waits and queues a release for whatever is held; the keys come up with the next
    // BeginFrame.
    void LetGoOfAll() {
        fed.clear();
        for (std::size_t i = 0; i < held.size(); ++i)
            if (held[i]) fed.push_back({static_cast<int>(i), false});
    }
};

struct State {
    Switches keys, pad;
    std::vector<Touch> touches, fed_touches;
    Vec2 pointer{0}, left_stick{0}, right_stick{0};
    float wheel = 0, fed_wheel = 0;
    bool secondary = false, has_pad = false, focused = true, told_focused = true;
    bool are_keys_grabbed = false;  // in this frame
};

State state;
// Kept out of State, so that Reset does not upset the count while grabs are alive.
int key_grabs = 0;
GameEvent::EventInvoker<bool> focus_changed;
void (*rumbler)(float, float) = nullptr;

bool is_over(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}

void advance_touches() {
    // A touch that is over stays visible for one frame and leaves here. The others rest unless an
    // event below says otherwise.
    std::erase_if(state.touches, is_over);
    for (Touch& touch : state.touches) touch.phase = TouchPhase::Stationary;

    std::vector<Touch> later;
    for (const Touch& fed : state.fed_touches) {
        const auto same = [&](const Touch& touch) { return touch.id == fed.id; };
        const auto touch = std::find_if(state.touches.begin(), state.touches.end(), same);
        const bool waits = std::any_of(later.begin(), later.end(), same);
        if (touch == state.touches.end()) {
            // A finger that is not known can only begin; its stray moves and ends are dropped.
            if (fed.phase == TouchPhase::Began && !waits) state.touches.push_back(fed);
            continue;
        }
        // A finger shows one phase a frame: its beginning and its end each get their own.
        const bool just_began = touch->phase == TouchPhase::Began;
        const bool begins_anew = fed.phase == TouchPhase::Began;  // the device has kept its end to itself
        if (waits || is_over(*touch) || (just_began && is_over(fed)) || begins_anew) {
            // The old touch is cancelled in this frame and the new beginning waits for the next,
            // so that both can be seen under the same id.
            if (begins_anew && !waits && !just_began && !is_over(*touch))
                touch->phase = TouchPhase::Cancelled;
            postpone(later, fed, same, [](const Touch& l) { return l.phase == TouchPhase::Began; });
            continue;
        }
        touch->position = fed.position;
        // A finger that moves in its first frame gets the new position but still shows Began.
        if (!just_began) touch->phase = fed.phase;
    }
    state.fed_touches = std::move(later);
}

}  // namespace

void Reset() {
    state = {};
    rumbler = nullptr;
}

void BeginFrame() {
    state.keys.BeginFrame();
    // Taken once a frame: when a grab ends in mid-frame, the key that ended it stays hidden from
    // the game until the next one.
    state.are_keys_grabbed = key_grabs > 0;
    state.pad.BeginFrame();
    advance_touches();
    state.wheel = std::exchange(state.fed_wheel, 0.0f);
    // Focus that is lost and regained between two frames is not announced. The new value is noted
    // before the handlers run.
    if (state.told_focused != state.focused) {
        state.told_focused = state.focused;
        log::Guarded("Input::FocusChanged", [] { focus_changed.Run(state.focused); });
    }
}

std::span<const Touch> Touches() {
    return state.touches;
}
bool IsHeld(Key key) {
    return !state.are_keys_grabbed && state.keys.held[static_cast<std::size_t>(key)];
}
bool WentDown(Key key) {
    return !state.are_keys_grabbed && state.keys.fresh[static_cast<std::size_t>(key)];
}
Vec2 PointerPosition() {
    return state.pointer;
}
bool IsSecondaryHeld() {
    return state.secondary;
}
float Wheel() {
    return state.wheel;
}
bool HasPad() {
    return state.has_pad;
}
bool IsHeld(PadButton button) {
    return state.pad.held[static_cast<std::size_t>(button)];
}
bool WentDown(PadButton button) {
    return state.pad.fresh[static_cast<std::size_t>(button)];
}
Vec2 LeftStick() {
    return state.left_stick;
}
Vec2 RightStick() {
    return state.right_stick;
}
GameEvent::Event<bool>& FocusChanged() {
    return focus_changed;
}
bool HasFocus() {
    return state.focused;
}

void Rumble(float strength, float seconds) {
    if (rumbler && state.has_pad) rumbler(strength, seconds);
}

void SetRumbler(void (*rumble)(float strength, float seconds)) {
    rumbler = rumble;
}

void Feed::KeyChanged(Key key, bool down) {
    state.keys.fed.push_back({static_cast<int>(key), down});
}
void Feed::PadChanged(PadButton button, bool down) {
    state.pad.fed.push_back({static_cast<int>(button), down});
}

void Feed::SticksMoved(Vec2 left, Vec2 right) {
    state.left_stick = left;
    state.right_stick = right;
}

// A pad that goes away can send no releases, so its buttons are let go and its sticks centred
// here.
void Feed::PadConnected(bool connected) {
    state.has_pad = connected;
    if (!connected) {
        state.pad.LetGoOfAll();
        SticksMoved({0, 0}, {0, 0});
    }
}

// The pointer follows at once, while the touch itself waits for BeginFrame.
void Feed::TouchChanged(int id, Vec2 position, TouchPhase phase) {
    state.fed_touches.push_back({id, position, phase});
    state.pointer = position;
}

void Feed::PointerMoved(Vec2 position) {
    state.pointer = position;
}
void Feed::SecondaryChanged(bool down) {
    state.secondary = down;
}
// Adds up, since several turns may arrive before BeginFrame takes the sum.
void Feed::WheelTurned(float notches) {
    state.fed_wheel += notches;
}

void Feed::Focus(bool focused) {
    state.focused = focused;
    if (focused) return;
    state.keys.LetGoOfAll();
    state.pad.LetGoOfAll();
    state.secondary = false;
    // A copy, because the loop appends to fed_touches. A finger may be cancelled more than once
    // this way; the surplus is dropped after it has left the list.
    std::vector<Touch> fingers = state.touches;  // and those that have come down since the last frame
    fingers.insert(fingers.end(), state.fed_touches.begin(), state.fed_touches.end());
    for (const Touch& touch : fingers)
        if (!is_over(touch)) state.fed_touches.push_back({touch.id, touch.position, TouchPhase::Cancelled});
}

}  // namespace engine::Input

namespace engine {

// Works at once, not just from the next frame. Grabs are counted, so the keys stay taken until the
// last one is gone.
KeyGrab::KeyGrab() {
    ++Input::key_grabs;
    Input::state.are_keys_grabbed = true;
    Input::state.keys.fresh = {};  // what has gone down so far was not meant for it
}

KeyGrab::~KeyGrab() {
    --Input::key_grabs;
}

// Reads the state directly, past the check that silences Input::WentDown. Grabs that live side by
// side see the same keys.
bool KeyGrab::WentDown(Key key) const {
    return Input::state.keys.fresh[static_cast<std::size_t>(key)];
}

}  // namespace engine
