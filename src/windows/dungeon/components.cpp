#include "windows/dungeon/components.h"

#include "engine/templates/component_list.h"
#include "windows/dungeon/gui_advice_screen.h"
#include "windows/dungeon/gui_buff_info_window.h"
#include "windows/dungeon/gui_end_level_text_window.h"
#include "windows/dungeon/gui_level_loot_window.h"
#include "windows/dungeon/gui_quest_window.h"
#include "windows/dungeon/gui_resurrection_window.h"
#include "windows/dungeon/gui_shrine_card_info_window.h"
#include "windows/dungeon/gui_shrine_window.h"
#include "windows/dungeon/gui_turning_light.h"

void AddDungeonWindowComponents(engine::ComponentList& list) {
    list.Add<GUIAdviceScreen, GUIBuffInfoWindow, GUIQuestWindow, GUITurningLight>();
    list.Add<GUIShrineWindow, GUIShrineCard, GUIShrineCardInfoWindow>();
    list.Add<GUIEndLevelTextWindow, GUIResurrectionWindow, GUILevelLootWindow>();
}
