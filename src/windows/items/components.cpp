#include "windows/items/components.h"

#include "engine/templates/component_list.h"
#include "windows/items/gui_consumables_info_window.h"
#include "windows/items/gui_gem_info_window.h"
#include "windows/items/gui_item_info_window.h"

void AddItemWindowComponents(engine::ComponentList& list) {
    list.Add<GUIItemInfoWindow, GUIGemInfoWindow, GUIConsumablesInfoWindow>();
}
