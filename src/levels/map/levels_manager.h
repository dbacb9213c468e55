#pragma once

#include <cstdint>

#include "events/event.h"
#include "levels/map/level_data.h"
#include "levels/map/map_level.h"

/// All dungeon levels and the points of the world map, and how far the player has come with them.
namespace LevelsManager {

void Reset();
// The documents "Levels" and "MapLevels". They throw an AssetLoadException.
void Load(const XmlNode& root);
void LoadMapLevels(const XmlNode& root);

/// Whether the player's progress is there. The event runs then, and for a new game.
bool IsLoaded();
GameEvent::Event<>& EventLoad();

// Null when none has this id; the miss is logged.
LevelData* GetLevel(std::uint16_t id);
MapLevel* GetMapLevel(std::uint16_t id);

/// In the order of the data.
int NumMapLevels();
MapLevel& GetMapLevelAt(int index);

/// Puts another level on a point.
void SetMapLevel(std::uint16_t map_level_id, std::uint16_t level_id);
void ShowAll();
void HideAll();

void SaveLevelsData(BinaryUnit& unit);
/// Only the first time. A level or point that can't be read, or that the data no longer have, is left out.
bool LoadLevelsData(BinaryUnit& unit);
void CreateDefaultLevelsData();
/// For a new game.
void ClearLevelsData();

}  // namespace LevelsManager
