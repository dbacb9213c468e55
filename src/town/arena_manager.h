#pragma once

#include <cstdint>

#include "levels/level.h"

/// How often the player may fight in the arena, and how he did. Placeholder: each fight is a warm-up, and
/// none counts.
namespace ArenaManager {

enum class FightDifficulty : std::int32_t { Warmup, Competition, Unequal };

/// Of the fight that the player has chosen, and the level of its opponents.
inline FightDifficulty CurrentDifficulty() {
    return FightDifficulty::Warmup;
}
inline std::uint64_t LevelDifficulty() {
    return 1;
}
inline void OnArenaEnd(Level::LevelState) {}

/// New attempts every day.
inline void Update() {}
/// For a new game.
inline void SetInitValues() {}

}  // namespace ArenaManager
