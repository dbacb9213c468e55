/*
 * Holds the level descriptions, the player's data for each level and the points of the world map
 * in one State, keyed by id. Load and LoadMapLevels fill it from the documents and must run before
 * LoadLevelsData or CreateDefaultLevelsData, which need the descriptions. A first LoadLevelsData
 * and CreateDefaultLevelsData both finish with complete_levels_data, which gives each described
 * level its data and runs the event. In a save, each level or point is a child unit that begins
 * with its id.
 */
#include "levels/map/levels_manager.h"

#include <optional>
#include <string>

#include "core/files/game_log.h"
#include "core/math/ordered_map.h"
#include "levels/level_documents.h"
#include "save/save_file.h"

namespace LevelsManager {
namespace {

struct State {
    OrderedMap<std::uint16_t, LevelInfo> levels_info;
    // Each LevelData points at its LevelInfo in levels_info, so those entries must stay in place
    // as long as these live.
    OrderedMap<std::uint16_t, LevelData> levels_data;
    OrderedMap<std::uint16_t, MapLevel> map_levels;
    bool is_loaded = false;
    GameEvent::EventInvoker<> event_load;
};
std::optional<State> state{std::in_place};

// An id that the data no longer have is logged but counts as read, so KeepNotUnderstood is not
// called for it. A unit that is too short, or a second one with the same id, gives false.
bool load_level(std::uint16_t id, BinaryUnit& unit) {
    const LevelInfo* const info = state->levels_info.Find(id);
    if (!info) {
        GameLog::Error("LevelManager::Load Can't find level info with id = " + std::to_string(id));
        return true;
    }
    LevelData level(*info);
    return level.Load(unit) && state->levels_data.Add(id, std::move(level));
}

bool load_map_level(std::uint16_t id, BinaryUnit& unit) {
    if (MapLevel* const point = state->map_levels.Find(id)) return point->Load(unit);
    GameLog::Error("Can't find map level with id " + std::to_string(id));
    return true;
}

/// False when it is damaged.
bool load_child(BinaryUnit& unit) {
    const bool is_level = unit.Type() == BinaryUnitType::LevelData;
    if (!is_level && unit.Type() != BinaryUnitType::MapLevelData) return false;
    // save_each has written the id first; the level or point reads on from behind it.
    unit.Stream().Seek(0);
    std::uint16_t id;
    return unit.Stream().ReadInt16(id) && (is_level ? load_level(id, unit) : load_map_level(id, unit));
}

/// A point that is newer than the save has waited behind one that he has completed long ago.
void reveal_new_points() {
    // Shown and unmarked is taken as completed. Repeating this at each load changes nothing more,
    // since Reveal touches only hidden points. A point revealed here is NeedShow, so those behind
    // it do not open in turn.
    for (auto& [id, point] : state->map_levels)
        if (point.CurrentState() == MapLevel::State::Shown && !point.IsMarked()) point.OnLevelComplete();
}

void complete_levels_data() {
    // Add refuses an id that is already there, so loaded levels keep their data and only the
    // others start fresh.
    for (const auto& [id, info] : state->levels_info) state->levels_data.Add(id, LevelData(info));
    state->is_loaded = true;
    state->event_load.Run();
}

template <class Entries>
void save_each(const Entries& entries, BinaryUnitType type, BinaryUnit& unit) {
    for (const auto& [id, entry] : entries) {
        BinaryUnit& child = unit.CreateChildUnit(type);
        child.Stream().WriteInt16(id);
        entry.Save(child);
    }
}

}  // namespace

void Reset() {
    // Destroys the old entries and the event with them. Pointers from GetLevel and GetMapLevel end
    // here, so CurrentLevel must not go on using one.
    state.emplace();
}

void Load(const XmlNode& root) {
    LevelDocuments::ExpectTag(root, "Levels", "LevelManager::Load: wrong xml tag: ");
    LevelDocuments::LoadEach(root, "Level", "LevelManager::Load: can't load level",
                             [](const XmlNode& element) {
                                 LevelInfo info;
                                 info.Load(element);
                                 if (!state->levels_info.Add(info.Id(), info))
                                     throw AssetLoadException("LevelManager::Load: dublicate level id = " +
                                                              std::to_string(info.Id()));
                             });
}

void LoadMapLevels(const XmlNode& root) {
    LevelDocuments::ExpectTag(root, "MapLevels", "LevelManager::LoadMapLevels: wrong xml tag: ");
    LevelDocuments::LoadEach(
        root, "Level", "LevelManager::LoadMapLevels: can't load level", [](const XmlNode& element) {
            MapLevel point;
            point.Load(element);
            if (!state->map_levels.Add(point.Id(), point))
                throw AssetLoadException("LevelManager::LoadMapLevels: dublicate map level id = " +
                                         std::to_string(point.Id()));
        });
}

bool IsLoaded() {
    return state->is_loaded;
}

GameEvent::Event<>& EventLoad() {
    return state->event_load;
}

LevelData* GetLevel(std::uint16_t id) {
    LevelData* const level = state->levels_data.Find(id);
    if (!level) GameLog::Error("LevelManager::GetMapItemState Can't find level " + std::to_string(id));
    return level;
}

MapLevel* GetMapLevel(std::uint16_t id) {
    MapLevel* const point = state->map_levels.Find(id);
    if (!point) GameLog::Error("LevelManager::GetMapLevel Can't find level " + std::to_string(id));
    return point;
}

int NumMapLevels() {
    return static_cast<int>(state->map_levels.size());
}

MapLevel& GetMapLevelAt(int index) {
    // The index must be from 0 to NumMapLevels() - 1; it is not checked here.
    return state->map_levels.begin()[index].second;
}

void SetMapLevel(std::uint16_t map_level_id, std::uint16_t level_id) {
    if (MapLevel* const point = GetMapLevel(map_level_id)) point->SetLevel(level_id);
}

void ShowAll() {
    for (auto& [id, point] : state->map_levels) point.Reveal();
}

void HideAll() {
    // Takes back points in any state, while ShowAll changes only hidden ones. The marks stay.
    for (auto& [id, point] : state->map_levels) point.SetState(MapLevel::State::Hidden);
}

void SaveLevelsData(BinaryUnit& unit) {
    save_each(state->levels_data, BinaryUnitType::LevelData, unit);
    save_each(state->map_levels, BinaryUnitType::MapLevelData, unit);
}

bool LoadLevelsData(BinaryUnit& unit) {
    // Data that are already there stay as they are, and the event does not run again.
    if (!state->levels_data.empty()) return true;
    for (int i = 0; i < unit.NumChildren(); ++i) {
        // A bad unit costs only itself: if the third of five levels can't be read, four are loaded
        // and complete_levels_data makes the third anew.
        if (load_child(unit.GetChild(i))) continue;
        GameLog::Error("LevelManager::LoadLevelsData: can't load unit " + std::to_string(i));
        SaveFile::KeepNotUnderstood();
    }
    // Needs the saved states, so it follows the loop, and it comes before the event so that
    // listeners find the new points revealed.
    reveal_new_points();
    complete_levels_data();
    return true;
}

void CreateDefaultLevelsData() {
    // In place: the chosen level points at one of them.
    for (auto& [id, level] : state->levels_data) level = LevelData(level.Info());
    complete_levels_data();
}

void ClearLevelsData() {
    // Resets only the points; CreateDefaultLevelsData renews the data of the levels.
    for (auto& [id, point] : state->map_levels) point.SetToDefault();
    state->event_load.Run();
}

}  // namespace LevelsManager
