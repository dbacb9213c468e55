#pragma once

#include <optional>

#include "core/animations/animation_base.h"
#include "rules/window_types.h"

/// What the front hands out in a scene without an interface: events that never run.
struct SilentEvents {
    GameEvent::EventInvoker<> plain;
    GameEvent::EventInvoker<bool> flag;
    GameEvent::EventInvoker<WindowAction> window;
    GameEvent::EventInvoker<GUIInventoryTabType> tab;
    GameEvent::EventInvoker<AnimationBase::AnimationAction> animation;

    /// Ends all connections to the earlier ones: nobody must take them for connections to a real window.
    static SilentEvents& Fresh() {
        static std::optional<SilentEvents> events;
        return events.emplace();
    }
};
