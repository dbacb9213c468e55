#pragma once

/// The curves along which the interface moves.
namespace EasingFunctions {

enum class Type {
    Linear,
    EaseInBack,
    EaseOutBack,
    EaseInOutBack,
    EaseInCubic,
    EaseOutCubic,
    EaseInOutCubic,
    EaseInSine,
    EaseOutSine,
    EaseInOutSine,
    Sin,  // rises to 1 at the middle and falls back
};

/// `x` runs from 0 to 1; the back curves swing past both ends.
float GetValue(Type easing, float x);

}  // namespace EasingFunctions
