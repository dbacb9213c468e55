#pragma once

#include <cstdint>

#include "core/engine_types.h"

/// What the data say of a dungeon level.
struct LevelInfo {
    std::uint16_t id = 0;
    bool enable_fog = false;
    bool override_light_color = false;
    Color ambient_light_color{0, 0, 0, 1};
};
