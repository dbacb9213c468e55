#pragma once

#include <cstdint>

#include "core/engine_types.h"
#include "events/event.h"
#include "game/scenes/scene_load_type.h"

struct GameSystemSettings;
struct LevelData;

/// The running game as a whole: it starts everything once, steps it each frame, pauses it and goes from scene
/// to scene.
namespace GameSystem {

void Reset();

/// Starts the game. Each scene asks for it, only the first call counts.
void Init(const GameSystemSettings& settings);
/// The managers' part of a frame.
void Update();
/// A scene goes, with its sounds and enemies.
void OnSceneDestroyed();
/// The player left the window; when he comes back, `in_background` is false.
void OnBackground(bool in_background);

/// Whether all documents are there; the event runs at that moment.
bool IsDataLoaded();
GameEvent::Event<>& EventDataLoaded();

/// Also while a scene is being loaded.
bool IsPaused();
void SetPaused(bool paused);
GameEvent::Event<bool>& EventPaused();  // only by `SetPaused`

/// Each scene says so itself, as soon as it can be seen.
void OnSceneLoad(SceneLoadType type);
GameEvent::Event<SceneLoadType>& EventSceneLoaded();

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
