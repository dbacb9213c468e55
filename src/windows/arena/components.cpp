#include "windows/arena/components.h"

#include "engine/templates/component_list.h"
#include "town/arena/arena_gui.h"
#include "windows/arena/gui_arena_warriors_window.h"
#include "windows/arena/gui_arena_welcome_tab.h"
#include "windows/arena/gui_daily_challenge_tab.h"
#include "windows/arena/gui_fight_info_window.h"

void AddArenaWindowComponents(engine::ComponentList& list) {
    list.Add<ArenaGUI, GUIArenaWarriorsWindow, GUIWarriorsPrizeTab, GUIArenaContinueTab>();
    list.Add<GUIArenaWelcomeTab, GUIArenaTab, GUIStartFightButton, GUIFightInfoWindow>();
    list.Add<GUIDailyChallengeTab>();
}
