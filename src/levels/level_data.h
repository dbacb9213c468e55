#pragma once

#include "levels/level_info.h"

/// What the player has achieved in a level.
struct LevelData {
    const LevelInfo* info;
};
