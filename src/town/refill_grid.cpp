#include "town/refill_grid.h"

#include <algorithm>

#include "core/save/packed_date.h"
#include "engine/base/numbers.h"
#include "engine/scene/clock.h"

namespace RefillGrid {
namespace {

constexpr std::int64_t kOrigin = 5 * 60 * 60 * kTicksPerSecond;    // after midnight UTC
constexpr std::int64_t kLongestPeriod = 100 * 365 * kTicksPerDay;  // can still be added to any date

}  // namespace

std::int64_t Ticks(float seconds) {
    const double ticks = static_cast<double>(seconds) * kTicksPerSecond;
    return std::clamp<std::int64_t>(engine::ToInteger<std::int64_t>(ticks).value_or(0), 1, kLongestPeriod);
}

bool IsDue(std::int64_t refill_time, std::int64_t period) {
    const std::int64_t left = refill_time - engine::Clock::UtcNow();
    return left <= 0 || left > period;
}

std::int64_t NextPoint(std::int64_t period) {
    const std::int64_t now = engine::Clock::UtcNow();
    const std::int64_t past = (now % kTicksPerDay - kOrigin) % period;  // negative before 05:00
    return now - past + (past > 0 ? period : 0);
}

}  // namespace RefillGrid
