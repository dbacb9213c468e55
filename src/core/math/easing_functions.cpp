/*
 * Turns progress along a movement into an eased position by calling one of a table of small
 * functions. The enum value serves directly as the index, so the table has to keep the order in
 * which `Type` lists its curves.
 */
#include "core/math/easing_functions.h"

#include <array>
#include <cmath>
#include <cstddef>

namespace EasingFunctions {
namespace {

constexpr float kPi = 3.1415927f;
// How far the back curves swing out: a tenth of the way.
constexpr float kBack = 1.70158f;
constexpr float kInOutBack = kBack * 1.525f;

constexpr float cube(float x) {
    return x * x * x;
}

float ease_in_out_back(float x) {
    const float from_end = x < 0.5f ? 2 * x : 2 * x - 2;
    const float bend = x < 0.5f ? -kInOutBack : kInOutBack;
    const float curve = from_end * from_end * ((kInOutBack + 1) * from_end + bend) / 2;
    return x < 0.5f ? curve : curve + 1;
}

using easing_function = float (*)(float);
constexpr std::array<easing_function, 11> functions{
    [](float x) { return x; },
    [](float x) { return (kBack + 1) * cube(x) - kBack * x * x; },
    [](float x) { return 1 + (kBack + 1) * cube(x - 1) + kBack * (x - 1) * (x - 1); },
    ease_in_out_back,
    [](float x) { return cube(x); },
    [](float x) { return 1 - cube(1 - x); },
    [](float x) { return x < 0.5f ? 4 * cube(x) : 1 - cube(2 - 2 * x) / 2; },
    [](float x) { return 1 - std::cos(x * kPi / 2); },
    [](float x) { return std::sin(x * kPi / 2); },
    [](float x) { return (1 - std::cos(kPi * x)) / 2; },
    [](float x) { return std::sin(kPi * x); },
};

}  // namespace

// `x` is passed on unclamped, while a type beyond the table throws std::out_of_range.
float GetValue(Type easing, float x) {
    return functions.at(static_cast<std::size_t>(easing))(x);
}

}  // namespace EasingFunctions
