/*
 * Registers the component types of the chest window and of its info window with the list that the
 * caller passes in.
 */
#include "windows/feasts/components.h"

#include "engine/templates/component_list.h"
#include "windows/feasts/gui_magic_chest.h"
#include "windows/feasts/gui_magic_chest_info_window.h"
#include "windows/feasts/gui_magic_chest_window.h"

void AddFeastWindowComponents(engine::ComponentList& list) {
    list.Add<GUIMagicChestWindow, GUIMagicChestOpenButton, GUIMagicChest>();
    list.Add<GUIMagicChestInfoWindow, GUIMagicChestInfo>();
}
