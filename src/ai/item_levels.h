#pragma once

#include <cstdint>

#include "core/texts/ranges.h"

/// The levels from which an enemy's things are drawn: about its own, and now and then just the player's.
RangeUlong DrawItemLevels(std::uint64_t enemy_level, std::uint64_t lowest);
