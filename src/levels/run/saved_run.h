#pragma once

#include <cstdint>

#include "levels/level.h"

/// How the block of a run begins: enough to build its level again.
struct SavedRun {
    Level::LevelState state = Level::LevelState::Loading;
    std::int32_t seed = 0;
    std::uint16_t level_id = 0;
    std::int32_t dead_enemy_count = 0;

    bool List(const auto& save) { return save(state, seed, level_id, dead_enemy_count); }
};
