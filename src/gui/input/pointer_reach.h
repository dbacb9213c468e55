#pragma once

#include "core/engine_types.h"
#include "engine/interface/interface.h"

/// A key presses a control as a finger on its middle would, so it reaches only what a finger can.
namespace PointerReach {

/// In pixels.
inline Vec2 MiddleOf(engine::SceneObject& control) {
    return engine::Rectangle::For(control).ScreenRect().Middle();
}

/// False while it is hidden or lies below a window.
inline bool IsUncovered(engine::SceneObject& control) {
    const engine::SceneObject* const top = engine::Interface::FindAt(MiddleOf(control));
    return top && top->IsBelow(control);
}

}  // namespace PointerReach
