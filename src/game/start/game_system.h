#pragma once

#include <cstdint>

#include "core/engine_types.h"

struct GameSystemSettings;
class LevelData;

/// The running game as a whole: it starts everything once, steps it each frame and goes from scene to scene.
/// How things stand is told by rules/game_state.h.
namespace GameSystem {

void Reset();

/// Before the first scene is loaded: it names sounds.
void StartSound();
/// Starts the game. Each scene asks for it, only the first call counts.
void Init(const GameSystemSettings& settings);
/// The managers' part of a frame.
void Update();
/// A scene goes, with its sounds and enemies.
void OnSceneDestroyed();
/// The player left the window; when he comes back, `in_background` is false.
void OnBackground(bool in_background);

/// The level chosen for the dungeon; it stays through scene changes. Null before one is chosen.
LevelData* CurrentLevelData();
void SetCurrentLevel(std::uint16_t level_id);
bool IsIntroLevel();
// Its light; without a level as in a dark room.
bool EnableFog();
bool OverrideLightColor();
Color AmbientLightColor();

// The ways from scene to scene. All of them end a pause.
void LoadMainMenu();
void LoadIntroMovie();
void LoadIntroLevel();
void LoadTown();
void LoadArena();                  // inside the arena the fight begins anew
void LoadLevel(LevelData* level);  // a new run; null is ignored
void LoadCurrentLevel();           // the same once more
void LoadSavedLevel();             // the run from the save game
bool IsDungeonScene(int build_index);

}  // namespace GameSystem
