#pragma once

#include <cstdint>

/// Moments in UTC count ticks of 100 ns since the first day of year 1, as the engine's clock does. The save
/// game keeps them packed: the two top bits tell the kind of time, which is always UTC.
inline constexpr std::int64_t kTicksPerSecond = 10'000'000;
inline constexpr std::int64_t kTicksPerDay = 24 * 60 * 60 * kTicksPerSecond;

constexpr std::int64_t PackDate(std::int64_t utc_ticks) {
    return utc_ticks | std::int64_t{1} << 62;
}
constexpr std::int64_t UnpackDate(std::int64_t packed) {
    return packed & ((std::int64_t{1} << 62) - 1);
}
