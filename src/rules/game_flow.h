#pragma once

class LevelData;

/// The big turns of the game, which levels and windows set off and only `game/` can carry out. `ResetGame`
/// sets each to the operation of the same name in `GameSystem` or `PlayerProfile`, where it is explained.
namespace GameFlow {

// From scene to scene, by `GameSystem`.
inline void (*LoadMainMenu)();
inline void (*LoadIntroMovie)();
inline void (*LoadIntroLevel)();
inline void (*LoadTown)();
inline void (*LoadArena)();
inline void (*LoadLevel)(LevelData* level);
inline void (*LoadCurrentLevel)();
inline void (*LoadSavedLevel)();

// The player and his run, by `PlayerProfile`.
inline void (*ClearGameSave)();
inline void (*LoadPlayer)();
inline void (*LoadRun)();  // `PlayerProfile::LoadCurrentLevel`
inline void (*OnShrineActivated)();
inline void (*OnPlayerDie)();
inline void (*Resurrect)();
inline void (*ApplyLevelProgress)(bool save_to_file);
inline void (*ClearLevelProgress)(bool save_to_file);

}  // namespace GameFlow
