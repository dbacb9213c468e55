#pragma once

#include <cstdint>

/// What a cell is to its level.
enum class CellType : std::int32_t { Normal, Start, End };

/// What a side of a cell has: a wall, an opening, or a pipe. Layouts write the four sides as digits, in the
/// order left, right, top, bottom.
enum class CellConnectionType : std::int32_t { None, Normal, Tube };
