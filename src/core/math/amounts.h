#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

#include "engine/base/numbers.h"

/// Saturating arithmetic for health, damage, points and the like: they stop at 0 and at the largest number.
namespace Amounts {

inline constexpr std::uint64_t kMost = std::numeric_limits<std::uint64_t>::max();

constexpr std::uint64_t Add(std::uint64_t value, std::uint64_t more) {
    return value + std::min(more, kMost - value);
}
constexpr std::uint64_t Subtract(std::uint64_t value, std::uint64_t less) {
    return value - std::min(less, value);
}
constexpr std::uint64_t Multiply(std::uint64_t value, std::uint64_t factor) {
    return factor != 0 && value > kMost / factor ? kMost : value * factor;
}

/// Without its fraction; 0 for not-a-number.
inline std::uint64_t Whole(float value) {
    return engine::ToInteger<std::uint64_t>(value).value_or(0);
}
/// Up or down by the whole part of `change`.
inline std::uint64_t Change(std::uint64_t value, float change) {
    return change < 0 ? Subtract(value, Whole(-change)) : Add(value, Whole(change));
}
/// In single precision, as all rules of a fight are.
inline std::uint64_t Scale(std::uint64_t value, float factor) {
    return Whole(static_cast<float>(value) * factor);
}

}  // namespace Amounts
