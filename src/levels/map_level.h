#pragma once

#include <cstdint>

/// A point of the world map and the level that it shows at present.
struct MapLevel {
    std::uint16_t id = 0;
    std::uint16_t level_id = 0;
};
