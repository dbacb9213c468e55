/*
 * Holds the locks of buildings, their tabs and single features in one state that is indexed
 * directly by the enum values. Saving gives each building a child unit of its own and puts the
 * features into the parent's stream; loading goes through the children first and the features
 * last.
 */
#include "save/game_lock.h"

#include <algorithm>
#include <array>

#include "core/save/saved_values.h"

namespace GameLock {
namespace {

struct Building {
    explicit Building(std::size_t num_tabs = 0) : is_tab_locked(num_tabs) {}

    // Guards the tab index for the getter and the setter: a negative or too large tab reads as
    // unlocked and sets nothing.
    bool HasTab(int tab) const { return tab >= 0 && tab < static_cast<int>(is_tab_locked.size()); }
    void SetFullLocked(bool locked);
    // Serves writer and reader alike, which keeps the order of the fields the same in both.
    bool List(const auto& save) { return save(is_main_locked, is_tab_locked); }
    bool Load(const SaveReader& save);

    bool is_main_locked = false;
    SavedList<std::int16_t, bool> is_tab_locked;
};

struct State {
    // The entries stand in the order of `BuildingType`, because `get` uses its value as the index.
    std::array<Building, static_cast<std::size_t>(BuildingType::BuildingsCount)> buildings{
        Building(),
        Building(),
        Building(BlacksmithTabs::Count),
        Building(WatchtowerTabs::Count),
        Building(InnTabs::Count),
        Building(StoreTabs::Count),
    };
    std::array<bool, static_cast<std::size_t>(Feature::Count)> features{};
};
State state;

Building& get(BuildingType type) {
    return state.buildings[static_cast<std::size_t>(type)];
}

void Building::SetFullLocked(bool locked) {
    is_main_locked = locked;
    is_tab_locked.assign(is_tab_locked.size(), locked);
}

/// A save may bring more tabs than the window has, but never less.
bool Building::Load(const SaveReader& save) {
    const std::size_t num_tabs = is_tab_locked.size();
    const bool is_read = List(save);
    // With the four watchtower tabs, a list of two is widened to max(4, 2) = 4 and a list of six
    // stays at six, so the window's own tab numbers remain in range. This happens after a failed
    // read too.
    is_tab_locked.resize(std::max(num_tabs, is_tab_locked.size()));
    return is_read;
}

}  // namespace

void Reset() {
    state = {};
}

bool IsLocked(Feature feature) {
    return state.features[static_cast<std::size_t>(feature)];
}

void SetLocked(Feature feature, bool locked) {
    state.features[static_cast<std::size_t>(feature)] = locked;
}

bool GetBuildingMainTabLocked(BuildingType building) {
    return get(building).is_main_locked;
}

void SetBuildingMainTabLocked(BuildingType building, bool locked) {
    get(building).is_main_locked = locked;
}

bool GetBuildingTabLocked(BuildingType building, int tab) {
    return get(building).HasTab(tab) && get(building).is_tab_locked[static_cast<std::size_t>(tab)];
}

void SetBuildingTabLocked(BuildingType building, int tab, bool locked) {
    if (get(building).HasTab(tab)) get(building).is_tab_locked[static_cast<std::size_t>(tab)] = locked;
}

void SetFullBuildingLocked(BuildingType building, bool locked) {
    get(building).SetFullLocked(locked);
}

void SetAllBuildingLocked(bool locked) {
    for (Building& building : state.buildings) building.SetFullLocked(locked);
    state.features.fill(locked);
}

void Save(BinaryUnit& unit) {
    for (std::size_t i = 0; i < state.buildings.size(); ++i) {
        const SaveWriter save(unit.CreateChildUnit(BinaryUnitType::BuildingLocked).Stream());
        // The index goes in front of the locks, so loading finds the building without relying on
        // the order of the children.
        save(static_cast<std::uint16_t>(i), state.buildings[i]);
    }
    SaveWriter(unit.Stream())(state.features);
}

bool Load(BinaryUnit& unit) {
    for (int i = 0; i < unit.NumChildren(); ++i) {
        DataStream& stream = unit.GetChild(i).Stream();
        stream.Seek(0);
        const SaveReader save(stream);
        std::uint16_t index;
        if (!save(index)) return false;
        // An index beyond the known buildings is passed over and is no failure. A failed read ends
        // the loading, with the earlier buildings already changed and the features untouched.
        if (index < state.buildings.size() && !state.buildings[index].Load(save)) return false;
    }
    return SaveReader(unit.Stream())(state.features);
}

}  // namespace GameLock
