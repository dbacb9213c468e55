#pragma once

#include "events/event.h"
#include "rules/scene_load_type.h"

/// What all ask and few may know: whether the game is paused, how far its start has come, where the player
/// is. Whoever knows sets it.
namespace GameState {

void Reset();

/// Also while a scene is being covered for the next one.
bool IsPaused();
void SetPaused(bool paused);
GameEvent::Event<bool>& EventPaused();  // only by `SetPaused`

/// The old scene is being covered for the next one.
bool IsLeavingScene();

/// Whether all documents are there; the event runs at that moment.
bool IsDataLoaded();
GameEvent::Event<>& EventDataLoaded();

/// From then on the player is complete. The event also runs for each scene that loads him and for a new game.
bool IsSaveLoaded();
GameEvent::Event<>& EventSaveLoaded();

/// The scene holds a level, and that is no arena.
bool IsDungeon();

/// Each scene says so itself, as soon as it can be seen.
void OnSceneLoad(SceneLoadType type);
GameEvent::Event<SceneLoadType>& EventSceneLoaded();

// For those who know.
void OnDataLoaded();
void SetSaveLoaded(bool loaded);
void SetDungeon(bool is_dungeon);
void SetLeavingScene(bool is_leaving);
/// Nobody is told: those who would listen go with their scene.
void ForgetPause();

}  // namespace GameState
