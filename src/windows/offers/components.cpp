#include "windows/offers/components.h"

#include "engine/templates/component_list.h"
#include "windows/offers/gui_items_dropped_window.h"

void AddOfferComponents(engine::ComponentList& list) {
    list.Add<GUIItemsDroppedWindow>();
}
