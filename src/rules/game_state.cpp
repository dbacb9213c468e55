/*
 * Keeps one set of progress flags and the events that go with them. The setters that announce
 * something write the flag first and then run its event, so a listener that asks back already gets
 * the new value. The dungeon and leaving flags change silently.
 */
#include "rules/game_state.h"

#include <optional>

namespace GameState {
namespace {

struct State {
    bool is_paused = false;
    bool is_leaving_scene = false;
    bool is_data_loaded = false;
    bool is_save_loaded = false;
    bool is_dungeon = false;
    GameEvent::EventInvoker<bool> event_paused;
    GameEvent::EventInvoker<> event_data_loaded, event_save_loaded;
    GameEvent::EventInvoker<SceneLoadType> event_scene_loaded;
};
std::optional<State> state{std::in_place};

}  // namespace

void Reset() {
    // Replaces the flags and the event objects together.
    state.emplace();
}

bool IsPaused() {
    return state->is_paused || state->is_leaving_scene;
}
void SetPaused(bool paused) {
    // Compares with the plain flag, not with `IsPaused`: during a scene change the event still
    // runs, though `IsPaused` stays true.
    if (paused == state->is_paused) return;
    state->is_paused = paused;
    state->event_paused.Run(paused);
}
GameEvent::Event<bool>& EventPaused() {
    return state->event_paused;
}

bool IsLeavingScene() {
    return state->is_leaving_scene;
}

bool IsDataLoaded() {
    return state->is_data_loaded;
}
GameEvent::Event<>& EventDataLoaded() {
    return state->event_data_loaded;
}

bool IsSaveLoaded() {
    return state->is_save_loaded;
}
GameEvent::Event<>& EventSaveLoaded() {
    return state->event_save_loaded;
}

bool IsDungeon() {
    return state->is_dungeon;
}

void OnSceneLoad(SceneLoadType type) {
    state->event_scene_loaded.Run(type);
}
GameEvent::Event<SceneLoadType>& EventSceneLoaded() {
    return state->event_scene_loaded;
}

void OnDataLoaded() {
    state->is_data_loaded = true;
    state->event_data_loaded.Run();
}
void SetSaveLoaded(bool loaded) {
    state->is_save_loaded = loaded;
    if (loaded) state->event_save_loaded.Run();
}
void SetDungeon(bool is_dungeon) {
    state->is_dungeon = is_dungeon;
}
void SetLeavingScene(bool is_leaving) {
    state->is_leaving_scene = is_leaving;
}
void ForgetPause() {
    // Since the flag is already false afterwards, a following `SetPaused(false)` runs no event
    // either.
    state->is_paused = false;
}

}  // namespace GameState
