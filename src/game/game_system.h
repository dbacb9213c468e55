#pragma once

#include <cstdint>

#include "events/event.h"

struct LevelData;

/// The running game as a whole.
namespace GameSystem {

void Reset();

/// Whether all documents are there; the event runs at that moment.
bool IsDataLoaded();
GameEvent::Event<>& EventDataLoaded();

/// The level chosen for the dungeon; it stays through scene changes. Null before one is chosen.
LevelData* CurrentLevelData();
void SetCurrentLevel(std::uint16_t level_id);
bool IsIntroLevel();

}  // namespace GameSystem
