#include "game/game_system.h"

#include "levels/levels_manager.h"

namespace GameSystem {
namespace {

struct State {
    LevelData* current_level_data = nullptr;
};
State state;

}  // namespace

void Reset() {
    state = {};
}

LevelData* CurrentLevelData() {
    return state.current_level_data;
}

void SetCurrentLevel(std::uint16_t level_id) {
    state.current_level_data = LevelsManager::GetLevel(level_id);
}

}  // namespace GameSystem
