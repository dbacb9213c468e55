/*
 * Registers the components of the inventory window, the chest window and the hero's figure with
 * the list passed in.
 */
#include "windows/hero/components.h"

#include "engine/templates/component_list.h"
#include "windows/hero/gui_chest_window.h"
#include "windows/hero/gui_inventory_window.h"
#include "windows/hero/ui_player.h"
#include "windows/hero/ui_player_picture.h"

void AddHeroWindowComponents(engine::ComponentList& list) {
    list.Add<GUIInventoryWindow, GUIChestWindow, UIPlayer, UIPlayerPicture, UIPlayerRotator>();
}
