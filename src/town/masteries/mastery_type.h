#pragma once

#include <cstdint>

/// What the hero can train. The numbers are those in the save game.
enum class MasteryType : std::int32_t {
    Survival,
    Armor,
    Shields,
    Swords,
    Axes,
    Maces,
    Hummers,
    Count,
    Unknown
};
