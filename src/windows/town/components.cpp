#include "windows/town/components.h"

#include "engine/templates/component_list.h"
#include "windows/town/gui_map_level_window.h"
#include "windows/town/gui_street_sign.h"
#include "windows/town/gui_town_gate_window.h"
#include "windows/town/town_gui.h"

void AddTownWindowComponents(engine::ComponentList& list) {
    list.Add<TownGUI, GUIStreetSign, GUITownGateWindow, GUIMapLevelWindow>();
}
