#pragma once

#include "engine/base/math.h"

/// What components implement to hear of fingers and the mouse on their interface node. The topmost node that
/// takes hits gets an event first, and then the nearest object above it with a component that handles it.
/// Handlers may hide, disable or destroy anything.
namespace engine {

struct PointerEvent {
    int finger = 0;
    Vec2 position{0};  // pixels from the lower left
    Vec2 moved{0};     // since the last event of this finger
    Vec2 began{0};     // where it was pressed
};

class IPressHandler {
public:
    virtual void PointerPressed(const PointerEvent& event) = 0;
    /// Always comes after a press, also when hidden or disabled meanwhile.
    virtual void PointerReleased(const PointerEvent& event) = 0;

protected:
    ~IPressHandler() = default;
};

/// A click is a release over the handler that was pressed.
class IClickHandler {
public:
    virtual void PointerClicked(const PointerEvent& event) = 0;

protected:
    ~IClickHandler() = default;
};

/// Everything from the node under the pointer upwards is entered.
class IHoverHandler {
public:
    virtual void PointerEntered(const PointerEvent& event) = 0;
    virtual void PointerExited(const PointerEvent& event) = 0;

protected:
    ~IHoverHandler() = default;
};

/// A drag begins once the pointer has moved a little way. A button below then gets its release but no click.
class IDragHandler {
public:
    virtual void DragBegan(const PointerEvent&) {}
    virtual void Dragged(const PointerEvent& event) = 0;
    virtual void DragEnded(const PointerEvent&) {}

protected:
    ~IDragHandler() = default;
};

class IWheelHandler {
public:
    /// Notches; away from the player is positive.
    virtual void WheelTurned(float notches) = 0;

protected:
    ~IWheelHandler() = default;
};

}  // namespace engine
