#include "save/game_lock.h"

#include <algorithm>
#include <array>
#include <vector>

namespace GameLock {
namespace {

struct Building {
    explicit Building(int num_tabs = 0) : is_tab_locked(static_cast<std::size_t>(num_tabs)) {}

    bool HasTab(int tab) const { return tab >= 0 && tab < static_cast<int>(is_tab_locked.size()); }
    void SetFullLocked(bool locked);
    void Save(DataStream& stream) const;
    bool Load(DataStream& stream);

    bool is_main_locked = false;
    std::vector<bool> is_tab_locked;  // a save may bring more of them than the window has, but never less
};

struct State {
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

void Building::Save(DataStream& stream) const {
    stream.WriteBool(is_main_locked);
    stream.WriteInt16(static_cast<std::int16_t>(is_tab_locked.size()));
    for (const bool locked : is_tab_locked) stream.WriteBool(locked);
}

bool Building::Load(DataStream& stream) {
    std::int16_t count;
    if (!stream.ReadBool(is_main_locked) || !stream.ReadInt16(count) || count < 0) return false;
    is_tab_locked.assign(std::max(static_cast<std::size_t>(count), is_tab_locked.size()), false);
    for (int i = 0; i < count; ++i) {
        bool locked;
        if (!stream.ReadBool(locked)) return false;
        is_tab_locked[static_cast<std::size_t>(i)] = locked;
    }
    return true;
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
        DataStream& stream = unit.CreateChildUnit(BinaryUnitType::BuildingLocked).Stream();
        stream.WriteInt16(static_cast<std::int16_t>(i));
        state.buildings[i].Save(stream);
    }
    for (const bool locked : state.features) unit.Stream().WriteBool(locked);
}

bool Load(BinaryUnit& unit) {
    for (int i = 0; i < unit.NumChildren(); ++i) {
        DataStream& stream = unit.GetChild(i).Stream();
        stream.Seek(0);
        std::uint16_t index;
        if (!stream.ReadInt16(index)) return false;
        if (index < state.buildings.size() && !state.buildings[index].Load(stream)) return false;
    }
    return std::ranges::all_of(state.features, [&](bool& locked) { return unit.Stream().ReadBool(locked); });
}

}  // namespace GameLock
