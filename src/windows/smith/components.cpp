#include "windows/smith/components.h"

#include "engine/templates/component_list.h"
#include "windows/smith/gui_craft_mode_tab.h"
#include "windows/smith/gui_craft_tab.h"
#include "windows/smith/gui_finished_work.h"
#include "windows/smith/gui_item_level_up_window.h"
#include "windows/smith/gui_item_melt_window.h"
#include "windows/smith/gui_item_quality_up_window.h"

void AddSmithWindowComponents(engine::ComponentList& list) {
    list.Add<GUICraftModeTab, GUICraftTab>();
    list.Add<GUIItemLevelUpWindow, GUIItemQualityUpWindow, GUIItemMeltWindow, GUIFinishedWork>();
}
