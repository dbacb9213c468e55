#pragma once

#include <cstdint>

/// The town's street follows the calendar.
enum class GameSeason : std::int32_t { Summer, Winter };
