#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/templates/fields.h"
#include "windows/town/buildings/gui_store_tab.h"
#include "windows/town/buildings/gui_town_building_window.h"
#include "windows/town/gui_town_gate_window.h"
#include "windows/town/gui_town_reward_window.h"
#include "windows/town/gui_warriors_guild_window.h"
#include "windows/town/town_gui.h"

/// The windows that the town has besides those of the window manager. They share its pause: the game goes on
/// when the last of both kinds has closed.
class TownWindows {
public:
    void Init();
    void Tick();

    /// From its opening until it has faded out.
    bool IsAnyShown() const;
    /// Until it begins to fade out.
    bool IsAnyOpen() const;
    /// It goes to the topmost.
    void OnEscape();

    void ShowBuilding(BuildingType building);
    void ShowTab(BuildingType building, std::int32_t tab_index);
    void ShowReward(BuildingType person, std::string_view text_key,
                    const std::vector<CountedItemData>& items);
    void SetWarriorsMode(TownGUI::WarriorsWindowMode mode, std::string_view text_key);
    void SetNeedShowHello(bool need) const;
    void UpdateLocked(BuildingType building) const;

    /// Null for the gate, and for what is no building.
    GUITownBuildingWindow* WindowOf(BuildingType building) const;

    void Describe(engine::Fields& fields);

    engine::Ref<GUIMapLevelWindow> levelWindow;
    engine::Ref<GUIWarriorsGuildWindow> guildWindow;
    engine::Ref<GUITownRewardWindow> townRewardWindow;
    engine::Ref<GUIStoreTab> blacksmithStoreTab, mainStoreTab;

private:
    void open(GUIWindow* window);

    engine::Ref<GUITownBuildingWindow> boardWindow, blacksmithWindow, warriorsWindow, innWindow, storeWindow;
    engine::Ref<GUITownGateWindow> gateWindow;

    std::vector<engine::Ref<GUIWindow>> all;  // from the back to the front
    BuildingType last_shown_building = BuildingType::Unknown;
    TownGUI::WarriorsWindowMode warriors_window_mode = TownGUI::WarriorsWindowMode::Normal;
    GameEvent::EventConnections connections;
};
