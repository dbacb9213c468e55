/*
 * Keeps the level table in one static state: the infos, and for each of them a LevelData that
 * points into the first map.
 */
#include "levels/levels_manager.h"

#include <string>
#include <vector>

#include "core/files/game_log.h"
#include "core/math/ordered_map.h"

namespace LevelsManager {
namespace {

struct State {
    OrderedMap<std::uint16_t, LevelInfo> levels_info;
    OrderedMap<std::uint16_t, LevelData> levels_data;
    std::vector<MapLevel> map_levels;
};
State state;

}  // namespace

void Reset() {
    state = {};
}

void AddLevel(const LevelInfo& info) {
    // The LevelData must point to the stored copy, not to the argument, which may be gone after
    // the call. Adding an id again overwrites its info.
    LevelInfo& own = state.levels_info[info.id] = info;
    state.levels_data[info.id] = LevelData{&own};
}

int NumLevels() {
    return static_cast<int>(state.levels_data.size());
}

LevelData* GetLevel(std::uint16_t id) {
    LevelData* const level = state.levels_data.Find(id);
    if (!level) GameLog::Error("LevelManager::GetMapItemState Can't find level " + std::to_string(id));
    return level;
}

int NumMapLevels() {
    return static_cast<int>(state.map_levels.size());
}

// The index must lie between 0 and NumMapLevels() - 1.
const MapLevel& GetMapLevelAt(int index) {
    return state.map_levels[static_cast<std::size_t>(index)];
}

}  // namespace LevelsManager
