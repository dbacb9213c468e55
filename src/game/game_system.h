#pragma once

#include <cstdint>

struct LevelData;

/// The running game as a whole.
namespace GameSystem {

void Reset();

/// The level chosen for the dungeon; it stays through scene changes. Null before one is chosen.
LevelData* CurrentLevelData();
void SetCurrentLevel(std::uint16_t level_id);

}  // namespace GameSystem
