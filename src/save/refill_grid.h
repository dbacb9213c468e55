#pragma once

#include <cstdint>
#include <string>

/// When that which comes again and again is due: goods, tries and challenges. Moments and periods are in the
/// clock's ticks; a period is at least 1.
namespace RefillGrid {

std::int64_t Ticks(float seconds);

/// Also when it lies further ahead than one period: the device's clock once stood in the future.
bool IsDue(std::int64_t refill_time, std::int64_t period);

/// The first moment from now on that lies whole periods before or after today's 05:00 UTC.
std::int64_t NextPoint(std::int64_t period);

/// For the log: "2026-07-15 05:00:00".
std::string MomentText(std::int64_t moment);

}  // namespace RefillGrid
