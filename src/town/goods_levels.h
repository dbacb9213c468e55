#pragma once

#include <cstdint>

#include "core/texts/ranges.h"

/// What the town sells and gives away lies so many levels around the hero's. One who has outgrown all gear is
/// still offered the last of it.
RangeUlong GoodsLevels(std::uint64_t spread);
