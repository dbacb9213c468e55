#pragma once

#include "items/item_data.h"
#include "windows/gui_plain_window.h"
#include "windows/items/item_state.h"

/// A weapon, a shield or something to wear. Placeholder: it can only be taken from the ground.
class GUIItemInfoWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(const std::shared_ptr<ItemData>& item, ItemState state, GUIWindow* parent_window) {
        Show(parent_window);
        if (state != ItemState::World) return show_text(item->GetTooltip());
        const auto action = item->IsMarked() ? WindowAction::Dress : WindowAction::FromLevelToInventory;
        show_text(item->GetTooltip(), "item.take", [this, action] { Hide(action); });
    }
    void Show(StoresManager::StoreItemData&) { Show(); }
    /// To sell it.
    void Show(const std::shared_ptr<ItemData>&, const SlotIdentifier&) { Show(); }
    void ShowUpgrade(const std::shared_ptr<ItemData>&, const SlotIdentifier&, CraftMode) { Show(); }
};
