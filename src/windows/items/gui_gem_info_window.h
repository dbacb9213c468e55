#pragma once

#include "items/item_data.h"
#include "windows/gui_plain_window.h"
#include "windows/items/item_state.h"

/// A gem. Placeholder: only its name.
class GUIGemInfoWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(Inventory&, const SlotIdentifier&, const std::shared_ptr<ItemData>& gem) { ShowLootInfo(gem); }
    void ShowInfo(const std::shared_ptr<ItemData>& gem, ItemState) { ShowLootInfo(gem); }
    void ShowLootInfo(const std::shared_ptr<ItemData>& gem) { show_text(gem->GetTooltip()); }
};
