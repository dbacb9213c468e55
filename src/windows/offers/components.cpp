/*
 * Adds the offers' tab and windows to the component list; the info windows' base is abstract, so
 * only its descendants are named.
 */
#include "windows/offers/components.h"

#include "engine/templates/component_list.h"
#include "windows/offers/gui_iap_store_tab.h"
#include "windows/offers/gui_items_dropped_window.h"
#include "windows/offers/gui_specials_info_windows.h"

void AddOfferComponents(engine::ComponentList& list) {
    list.Add<GUIIAPStoreTab, GUIItemPackInfoWindow, GUIAdsOffInfoWindow, GUICatInBagInfoWindow>();
    list.Add<GUIItemsDroppedWindow>();
}
