#pragma once

#include "items/item_data.h"
#include "windows/gui_plain_window.h"
#include "windows/items/item_state.h"

/// A potion, a book or anything else that lies in stacks. Placeholder: only its name.
class GUIConsumablesInfoWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void ShowInfoWindow(const std::shared_ptr<ItemData>& item, ItemState) { show_text(item->GetTooltip()); }
    void ShowBuyWindow(StoresManager::StoreItemData&) { Show(); }
};
