/*
 * Adds the slot types to the list it is given: stars, inventory, loot and prize slots first, then
 * packs, bags, crafting cells and the store's currency, which is no item.
 */
#include "gui/widgets/slots/components.h"

#include "engine/templates/component_list.h"
#include "gui/widgets/slots/gui_craft_slots.h"
#include "gui/widgets/slots/gui_iap_store_currency_slot.h"
#include "gui/widgets/slots/gui_inventory_slot.h"
#include "gui/widgets/slots/gui_loot_slots.h"
#include "gui/widgets/slots/gui_prize_slot.h"
#include "gui/widgets/slots/gui_stars_item_slot.h"

void AddSlotComponents(engine::ComponentList& list) {
    list.Add<GUIStarsItemSlot, GUIInventorySlot, GUILootSlot, GUIPrizeSlot>();
    list.Add<GUIItemsPackSlot, GUICatInBagSlot, GUICraftSlot, GUICraftIngredientSlot,
             GUIIAPStoreCurrencySlot>();
}
