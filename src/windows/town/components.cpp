#include "windows/town/components.h"

#include "engine/templates/component_list.h"
#include "windows/town/buildings/gui_blacksmith_store_tab.h"
#include "windows/town/buildings/gui_dialog_tab.h"
#include "windows/town/buildings/gui_guild_tab.h"
#include "windows/town/buildings/gui_speech_bubble.h"
#include "windows/town/buildings/gui_town_building_window.h"
#include "windows/town/buildings/gui_work_tabs.h"
#include "windows/town/gui_map_level_window.h"
#include "windows/town/gui_stage.h"
#include "windows/town/gui_street_sign.h"
#include "windows/town/gui_sway.h"
#include "windows/town/gui_town_chest_window.h"
#include "windows/town/gui_town_gate_window.h"
#include "windows/town/gui_town_reward_window.h"
#include "windows/town/gui_towner_window.h"
#include "windows/town/gui_warriors_guild_window.h"
#include "windows/town/town_gui.h"

void AddTownWindowComponents(engine::ComponentList& list) {
    list.Add<GUIStage, GUIStagePicture>();
    list.Add<TownGUI, GUIStreetSign, GUITownGateWindow, GUIMapLevelWindow, GUISway>();
    list.Add<GUITownerWindow, GUIWarriorsGuildWindow, GUITownRewardWindow, GUITownChestWindow,
             GUITownChestSlot>();
    list.Add<GUITownBuildingWindow, GUIBuildingTab, GUIDialogTab, GUISpeechBubble>();
    list.Add<GUIGuildTab, GUIWorkTab, GUIWarriorsWorkTab, GUITownWarriorsMission>();
    list.Add<GUIStoreTab, GUIStoreSlot, GUIBlacksmithStoreTab>();
}
