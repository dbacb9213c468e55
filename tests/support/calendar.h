#pragma once

#include <chrono>

#include "core/save/packed_date.h"
#include "engine/scene/clock.h"

/// The date changes the town, so tests and measurements hold the clock. It goes on with their frames.
namespace Calendar {

/// UTC.
inline void Set(int year, int month, int day, int hour = 12, int minute = 0) {
    const std::chrono::sys_days date = std::chrono::year(year) / month / day;
    engine::Clock::SetUtcNow(engine::Clock::UtcOf(date + std::chrono::minutes(60 * hour + minute)));
}

/// A day in July, unless another one has been set.
inline void Hold() {
    if (!engine::Clock::IsUtcHeld()) Set(2026, 7, 15);
}

inline void Pass(std::chrono::seconds time) {
    engine::Clock::SetUtcNow(engine::Clock::UtcNow() + time.count() * kTicksPerSecond);
}

}  // namespace Calendar
