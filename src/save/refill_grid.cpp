#include "save/refill_grid.h"

#include <algorithm>
#include <cstdio>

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

std::string MomentText(std::int64_t moment) {
    const std::chrono::year_month_day date = engine::Clock::DateOf(moment);
    const auto second = static_cast<int>(moment % kTicksPerDay / kTicksPerSecond);
    char text[48];
    std::snprintf(text, sizeof text, "%04d-%02u-%02u %02d:%02d:%02d", static_cast<int>(date.year()),
                  static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), second / 3600,
                  second / 60 % 60, second % 60);
    return text;
}

}  // namespace RefillGrid
