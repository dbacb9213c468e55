#pragma once

#include <cmath>
#include <concepts>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

/// Texts to numbers and back, the same in every language of the device, and the one way from a float to
/// an integer.
namespace engine {

/// The whole text must be the number: no white space, nothing behind it. Empty for anything else and
/// for numbers that do not fit the type. Fractions may have an exponent; "inf" and "nan" are no numbers here.
template <class T>
std::optional<T> ParseNumber(std::string_view text);  // int8 to uint64, float, double

/// The shortest text that reads back as the same number.
std::string NumberText(double value);
std::string NumberText(float value);

/// Cuts toward zero and keeps to the limits of the integer; nothing for not-a-number.
template <std::integral Int, std::floating_point Float>
std::optional<Int> ToInteger(Float value) {
    if (std::isnan(value)) return {};
    const Float cut = std::trunc(value);
    // The upper limit may not be a float of its own; the next power of two always is.
    constexpr Float end = static_cast<Float>(std::numeric_limits<Int>::max() / 2 + 1) * 2;
    if (cut >= end) return std::numeric_limits<Int>::max();
    if (cut < static_cast<Float>(std::numeric_limits<Int>::min())) return std::numeric_limits<Int>::min();
    return static_cast<Int>(cut);
}

}  // namespace engine
