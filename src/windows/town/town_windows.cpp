#include "windows/town/town_windows.h"

#include <algorithm>
#include <ranges>

#include "rules/game_state.h"
#include "save/game_lock.h"
#include "town/building_windows.h"
#include "town/feasts/seasons_and_holidays_manager.h"

namespace {

constexpr BuildingType kBuildingsWithTabs[] = {BuildingType::Board, BuildingType::Blacksmith,
                                               BuildingType::Watchtower, BuildingType::Inn,
                                               BuildingType::Store};

void lift_pause_after_the_last(WindowAction action) {
    const GameGUIBase* front = GameGUIBase::Instance();
    if (action == WindowAction::Closed && front && !front->IsSomeWindowShown()) GameState::SetPaused(false);
}

}  // namespace

void TownWindows::Init() {
    for (const BuildingType building : kBuildingsWithTabs) all.emplace_back(WindowOf(building));
    all.insert(all.end(), {gateWindow.Get(), levelWindow.Get(), guildWindow.Get(), townRewardWindow.Get()});
    std::erase(all, nullptr);
    for (GUIWindow* window : all) window->Init();

    const auto report = [this](WindowAction action) {
        BuildingWindows::EventBuildingAction.Run(last_shown_building, action);
    };
    if (gateWindow) gateWindow->EventWindowAction().Connect(connections, report);
    for (const BuildingType building : kBuildingsWithTabs) {
        GUITownBuildingWindow* const window = WindowOf(building);
        if (!window) continue;
        window->EventWindowAction().Connect(connections, report);
        window->EventTabOpened().Connect(connections, [building](std::int32_t tab_index) {
            BuildingWindows::EventBuildingTabOpened.Run(building, tab_index);
        });
    }
    for (GUIWindow* window : all) window->EventWindowAction().Connect(connections, lift_pause_after_the_last);
}

void TownWindows::Tick() {
    for (GUIWindow* window : all) window->Tick();
}

bool TownWindows::IsAnyShown() const {
    return std::ranges::any_of(
        all, [](const GUIWindow* window) { return window && window->Object().IsSwitchedOn(); });
}

bool TownWindows::IsAnyOpen() const {
    return std::ranges::any_of(all, [](const GUIWindow* window) { return window && window->IsOpen(); });
}

void TownWindows::OnEscape() {
    for (GUIWindow* window : all | std::views::reverse)
        if (window->IsOpen()) return window->OnEscape();
}

void TownWindows::ShowBuilding(BuildingType building) {
    last_shown_building = building;
    if (building == BuildingType::Gate && GameLock::GetBuildingMainTabLocked(building))
        return GameGUIBase::ShowTownerWindow("guard_map_locked", TownerImageMode::Guard, TownerMode::Text,
                                             BuildingType::Unknown);
    if (building == BuildingType::Holiday) return SeasonsAndHolidaysManager::OpenCurrentHolidayWindow();
    if (SeasonsAndHolidaysManager::ShowSpecialBuildingWindow(building)) return;
    UpdateLocked(building);
    if (building == BuildingType::Gate) return open(gateWindow);
    if (building == BuildingType::Watchtower && warriors_window_mode != TownGUI::WarriorsWindowMode::Normal)
        return open(guildWindow);
    open(WindowOf(building));
}

void TownWindows::ShowTab(BuildingType building, std::int32_t tab_index) {
    GUITownBuildingWindow* const window = WindowOf(building);
    if (!window) return;
    GameState::SetPaused(true);
    last_shown_building = building;
    window->UpdateLocked(building);
    window->Show(tab_index);
}

void TownWindows::ShowReward(BuildingType person, std::string_view text_key,
                             const std::vector<CountedItemData>& items) {
    if (!townRewardWindow) return;
    GameState::SetPaused(true);
    townRewardWindow->Show(person, text_key, items);
}

void TownWindows::SetWarriorsMode(TownGUI::WarriorsWindowMode mode, std::string_view text_key) {
    warriors_window_mode = mode;
    if (guildWindow && mode != TownGUI::WarriorsWindowMode::Normal) guildWindow->SetMode(mode, text_key);
}

void TownWindows::SetNeedShowHello(bool need) const {
    for (const BuildingType building : kBuildingsWithTabs)
        if (GUITownBuildingWindow* window = WindowOf(building)) window->SetNeedShowHello(need);
}

void TownWindows::UpdateLocked(BuildingType building) const {
    if (GUITownBuildingWindow* window = WindowOf(building)) window->UpdateLocked(building);
}

GUITownBuildingWindow* TownWindows::WindowOf(BuildingType building) const {
    switch (building) {
        case BuildingType::Board:
            return boardWindow;
        case BuildingType::Blacksmith:
            return blacksmithWindow;
        case BuildingType::Watchtower:
            return warriorsWindow;
        case BuildingType::Inn:
            return innWindow;
        case BuildingType::Store:
            return storeWindow;
        default:
            return nullptr;
    }
}

void TownWindows::Describe(engine::Fields& fields) {
    fields("gateWindow", gateWindow);
    fields("levelWindow", levelWindow);
    fields("boardWindow", boardWindow);
    fields("blacksmithWindow", blacksmithWindow);
    fields("warriorsWindow", warriorsWindow);
    fields("innWindow", innWindow);
    fields("storeWindow", storeWindow);
    fields("guildWindow", guildWindow);
    fields("townRewardWindow", townRewardWindow);
    fields("blacksmithStoreTab", blacksmithStoreTab);
    fields("mainStoreTab", mainStoreTab);
}

void TownWindows::open(GUIWindow* window) {
    if (!window) return;
    GameState::SetPaused(true);
    window->Show();
}
