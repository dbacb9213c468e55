#pragma once

#include <cstdint>

/// Which short lines appear over the player's head, as bits.
enum class HeadMessageMode : std::int32_t {
    Disabled = 0,
    Overweight = 1,
    LowHP = 2,
    DetectShrine = 4,
    Poison = 8,
    DrinkPotion = 16,
    Enabled = 31,
    DisabledShrine = 27,
};
