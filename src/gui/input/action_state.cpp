/*
 * Keeps the largest value of an action's binds and its change since the last update. ClearState()
 * hides a used press until the binds give something other than 1.
 */
#include "gui/input/action_state.h"

#include <algorithm>
#include <limits>

namespace GameControls {

void ActionState::Update() {
    if (!is_enabled) return;
    float value = -std::numeric_limits<float>::infinity();
    for (const auto& bind : binds) value = std::max(value, bind->GetState());
    // Without this, a key that is still held would bring the used press back in the next frame.
    if (value == 1 && clear) return;
    clear = false;
    delta = value - state;
    state = value;
}

float ActionState::ClearState() {
    if (state != 0) clear = true;
    return std::exchange(state, 0.0f);
}

void ActionState::SetEnabled(bool enabled) {
    is_enabled = enabled;
    if (!enabled) ClearState();
}

void ActionState::ResetState() {
    state = 0;
    clear = false;
    for (const auto& bind : binds) bind->ResetState();
}

}  // namespace GameControls
