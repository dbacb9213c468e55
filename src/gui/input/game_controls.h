#pragma once

#include <cstdint>

/// What a finger can do.
enum class TouchAction : std::int32_t { Move, Scroll, Click };

/// Fingers, keys and pad as the player's actions.
/// Placeholder: it only remembers which touches count.
namespace GameControls {

void Reset();
inline void Init() {}
inline void Update() {}

bool IsTouchEnabled(TouchAction touch);
void SetTouchEnabled(TouchAction touch, bool enabled);
/// As if all keys and fingers were let go.
inline void ResetStatesAndTouches() {}

}  // namespace GameControls
