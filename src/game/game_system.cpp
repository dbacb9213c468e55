/*
 * Keeps state for the whole game: whether the data are loaded, the event for that moment and the
 * chosen level, all of which Reset replaces together.
 */
#include "game/game_system.h"

#include <optional>

#include "levels/level_data.h"
#include "levels/levels_manager.h"

namespace GameSystem {
namespace {

constexpr std::uint16_t kIntroLevelId = 1;

struct State {
    bool is_data_loaded = false;
    GameEvent::EventInvoker<> event_data_loaded;
    LevelData* current_level_data = nullptr;
};
std::optional<State> state{std::in_place};

}  // namespace

void Reset() {
    // Destroys the old state and builds a new one in place, the event included.
    state.emplace();
}

bool IsDataLoaded() {
    return state->is_data_loaded;
}

GameEvent::Event<>& EventDataLoaded() {
    return state->event_data_loaded;
}

LevelData* CurrentLevelData() {
    return state->current_level_data;
}

void SetCurrentLevel(std::uint16_t level_id) {
    state->current_level_data = LevelsManager::GetLevel(level_id);
}

bool IsIntroLevel() {
    const LevelData* const level = CurrentLevelData();
    // Before a level is chosen this is false.
    return level && level->info->id == kIntroLevelId;
}

}  // namespace GameSystem
