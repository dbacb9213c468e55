#pragma once

#include <cstdint>

class LevelData;
class LevelInfo;

/// The level that is chosen for the dungeon. It stays through changes of scene.
namespace CurrentLevel {

void Reset();
void Set(LevelData* level);

// Null before one is chosen.
LevelData* Data();
const LevelInfo* Info();
std::uint16_t Id();  // 0 then

/// The cellar in which a new game begins. It has no loot and is never saved.
inline constexpr std::uint16_t kIntroId = 1;
bool IsIntro();

}  // namespace CurrentLevel
