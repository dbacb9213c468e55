#pragma once

#include <cstdint>

#include "levels/level_data.h"
#include "levels/map_level.h"

/// All dungeon levels and the points of the world map.
/// Placeholder: it knows only the levels that somebody adds, and the map is empty.
namespace LevelsManager {

void Reset();
void AddLevel(const LevelInfo& info);
int NumLevels();

/// Null when no level has this id; the miss is logged.
LevelData* GetLevel(std::uint16_t id);

/// For a new game.
inline void ClearLevelsData() {}

int NumMapLevels();
const MapLevel& GetMapLevelAt(int index);

}  // namespace LevelsManager
