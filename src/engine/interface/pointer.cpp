/*
 * Turns touches, the mouse and the wheel into calls to handlers on scene objects. A press looks up
 * its handlers once, and its moves and its release then go to these, wherever the finger is by
 * then. Handlers may change the scene or send pointers themselves, so shared state is updated
 * before they are called, and the calls work on copies.
 */
#include "engine/interface/pointer.h"

#include <algorithm>
#include <exception>
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/interface/interface.h"

namespace engine {
namespace {

/// Handlers of one kind: the acting ones of one object.
template <class T>
using Handlers = std::vector<Ref<T>>;

struct Press {
    PointerEvent event;
    Handlers<IPressHandler> pressed;
    Ref<SceneObject> click_object;
    Handlers<IDragHandler> draggers;
    bool dragging = false;
};

struct Pointers {
    std::vector<Press> presses;  // one for each finger that is down
    Handlers<IHoverHandler> hovered;
};
Pointers pointers;

/// A finger never rests quite still. In pixels of a screen that is 720 high.
constexpr float kDragThreshold = 10;

// Handler interfaces are not components themselves, so each active component is asked by a cast
// whether it implements T.
template <class T>
Handlers<T> acting_on(const SceneObject& object) {
    Handlers<T> handlers;
    for (const auto& component : object.Components())
        if (component->IsActive())
            if (auto* handler = dynamic_cast<T*>(component.get())) handlers.emplace_back(handler);
    return handlers;
}

// Climbs from the object itself to the first one with an acting handler, and gives null when there
// is none up to the root.
template <class T>
SceneObject* nearest_with(SceneObject* object) {
    while (object && acting_on<T>(*object).empty()) object = object->Parent();
    return object;
}

template <class T>
Handlers<T> nearest(SceneObject* object) {
    object = nearest_with<T>(object);
    return object ? acting_on<T>(*object) : Handlers<T>();
}

/// An error in one handler is logged, and the others go on.
template <class T, class... Parameters, class... Arguments>
void tell(const Handlers<T>& handlers, void (T::*call)(Parameters...), const Arguments&... arguments) {
    for (const Ref<T>& held : handlers) {
        // Read afresh for each handler, since an earlier one may have destroyed it.
        T* handler = held;
        if (!handler) continue;
        try {
            (handler->*call)(arguments...);
        } catch (const std::exception& error) {
            const auto* component = dynamic_cast<const Component*>(handler);
            log::Error("Pointer event of '" + component->Object().Path() + "': " + error.what());
        }
    }
}

void begin_press(const Touch& touch) {
    SceneObject* hit = Interface::FindAt(touch.position);
    Press press;
    press.event = {touch.id, touch.position, {0, 0}, touch.position};
    press.pressed = nearest<IPressHandler>(hit);
    press.click_object = nearest_with<IClickHandler>(hit);
    press.draggers = nearest<IDragHandler>(hit);
    // The list gets a copy, so the handlers told below cannot invalidate the press being used
    // here.
    pointers.presses.push_back(press);
    tell(press.pressed, &IPressHandler::PointerPressed, press.event);
}

void move_press(Press& press, Vec2 position) {
    press.event.moved = position - press.event.position;
    press.event.position = position;
    if (press.draggers.empty()) return;
    // Copies, because a handler may change the list of presses and leave `press` dangling. Nothing
    // below touches `press` once the first handler has been told.
    const PointerEvent event = press.event;
    const auto draggers = press.draggers;
    if (!press.dragging) {
        // Measured from where the press began, so many small moves add up to a drag.
        if (!Interface::IsDrag(position - event.began)) return;
        press.dragging = true;
        const auto object_of = [](auto* handler) {
            const auto* component = dynamic_cast<const Component*>(handler);
            return component ? &component->Object() : nullptr;
        };
        // Whoever was pressed on the way to the dragged object is let go.
        Handlers<IPressHandler> released;
        // Dragging a list by a button in it releases the button. If the same object handles both,
        // it stays pressed until the finger lifts.
        if (!press.pressed.empty() &&
            object_of(press.pressed.front().Get()) != object_of(draggers.front().Get()))
            released.swap(press.pressed);
        // Without its click object the press can no longer end in a click, even if the finger
        // comes back.
        if (press.click_object != object_of(draggers.front().Get())) press.click_object = nullptr;
        tell(released, &IPressHandler::PointerReleased, event);
        tell(draggers, &IDragHandler::DragBegan, event);
    }
    tell(draggers, &IDragHandler::Dragged, event);
}

auto find_press(int finger) {
    return std::find_if(pointers.presses.begin(), pointers.presses.end(),
                        [&](const Press& press) { return press.event.finger == finger; });
}

void end_press(int finger, bool may_click) {
    const auto found = find_press(finger);
    if (found == pointers.presses.end()) return;
    // Taken out of the list before any handler is told, so an event sent from a handler does not
    // find this press again.
    const Press press = std::move(*found);
    pointers.presses.erase(found);
    // Found before the release is told, since a handler may open something over it.
    SceneObject* below =
        may_click ? nearest_with<IClickHandler>(Interface::FindAt(press.event.position)) : nullptr;
    // The release must meet the same object as the press. Null is ruled out first, or two misses
    // would count as a match.
    const bool clicked = below && below == press.click_object;
    const auto click_handlers = clicked ? acting_on<IClickHandler>(*below) : Handlers<IClickHandler>();
    tell(press.pressed, &IPressHandler::PointerReleased, press.event);
    tell(click_handlers, &IClickHandler::PointerClicked, press.event);
    if (press.dragging) tell(press.draggers, &IDragHandler::DragEnded, press.event);
}

}  // namespace

bool Interface::IsDrag(Vec2 way) {
    // The threshold grows with the screen: at a height of 1440 it is 10 * 1440 / 720 = 20 pixels.
    // Reaching it exactly is enough.
    return glm::length(way) >= kDragThreshold * ScreenSize().y / 720;
}

void Interface::SendPointer(const Touch& touch) {
    switch (touch.phase) {
        case TouchPhase::Began:
            // A finger that begins again without having ended gives up its old press without a
            // click, which keeps it to one press per finger.
            end_press(touch.id, false);
            begin_press(touch);
            break;
        case TouchPhase::Moved:
        case TouchPhase::Stationary:
        case TouchPhase::Ended:
            // A lifted finger may have moved since its last event, so that move is told before the
            // release.
            if (const auto press = find_press(touch.id);
                press != pointers.presses.end() && press->event.position != touch.position)
                move_press(*press, touch.position);
            // Searched for again by its id, since handlers of the move may have changed the list.
            if (touch.phase == TouchPhase::Ended) end_press(touch.id, true);
            break;
        case TouchPhase::Cancelled:
            end_press(touch.id, false);
            break;
    }
}

// Compares the whole chain of handlers under the cursor with the former one. Moving between two
// buttons of a panel exits one and enters the other, while the panel, found in both chains, hears
// nothing.
void Interface::MoveCursor(Vec2 position) {
    PointerEvent event;
    event.position = event.began = position;
    Handlers<IHoverHandler> now;
    for (SceneObject* object = FindAt(position); object; object = object->Parent())
        for (auto& handler : acting_on<IHoverHandler>(*object)) now.push_back(std::move(handler));
    const auto only_in = [](const auto& from, const auto& others) {
        Handlers<IHoverHandler> rest;
        for (const auto& handler : from)
            if (std::find(others.begin(), others.end(), handler.Get()) == others.end())
                rest.push_back(handler);
        return rest;
    };
    const auto left = only_in(pointers.hovered, now), entered = only_in(now, pointers.hovered);
    // Stored before anyone is told, so a handler that moves the cursor again is compared with the
    // new state.
    pointers.hovered = std::move(now);
    tell(left, &IHoverHandler::PointerExited, event);
    tell(entered, &IHoverHandler::PointerEntered, event);
}

void Interface::TurnWheel(Vec2 position, float notches) {
    // Only the nearest object with a wheel handler hears of it; those further up do not.
    tell(nearest<IWheelHandler>(FindAt(position)), &IWheelHandler::WheelTurned, notches);
}

void Interface::FollowInput() {
    // Nodes move below a resting pointer too.
    MoveCursor(Input::PointerPosition());
    // A handler may run the game on, so the list is a copy.
    const std::vector<Touch> touches(Input::Touches().begin(), Input::Touches().end());
    for (const Touch& touch : touches) SendPointer(touch);
    if (Input::Wheel() != 0) TurnWheel(Input::PointerPosition(), Input::Wheel());
}

// Forgets presses and hovers without telling their handlers.
void ResetPointers() {
    pointers = {};
}

}  // namespace engine
