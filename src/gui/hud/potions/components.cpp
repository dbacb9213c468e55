#include "gui/hud/potions/components.h"

#include "engine/templates/component_list.h"
#include "gui/hud/potions/gui_save_potion_slot.h"
#include "gui/hud/potions/hud_potion_buttons_manager.h"

void AddPotionComponents(engine::ComponentList& list) {
    list.Add<HUDPotionButton, HUDPotionButtonsManager, GUISavePotionSlot>();
}
