#include "windows/hero/gui_inventory_window_base.h"

#include <algorithm>

#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "items/inventory/inventory.h"

namespace {

/// Calls `visit(view, slot)` for each slot of the bag that has a view.
template <class Views, class Visit>
void for_each_slot(const Inventory& inventory, SlotType bag, const Views& views, Visit visit) {
    const std::int32_t count = std::min(inventory.GetNumSlots(bag), static_cast<std::int32_t>(views.size()));
    for (std::int32_t index = 0; index < count; ++index)
        if (GUIInventorySlot* view = views[static_cast<std::size_t>(index)])
            visit(*view, SlotIdentifier{bag, index});
}

}  // namespace

void GUIInventoryWindowBase::ShowMarkedItemHelp(std::string_view text_key) {
    updateItems();
    if (!help_message_slot || text_key.empty()) return;
    GameGUIBase::ShowHelpMessage(text_key, helpMessagePosition.Get(), help_message_slot->CutoutTransform());
    hide_help_at_ok();
}

void GUIInventoryWindowBase::Hide() {
    GUIWindow::Hide();
    connection_help_message.DisconnectAll();
}

void GUIInventoryWindowBase::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields.Optional("helpMessagePosition", helpMessagePosition);
    marks_pool.Describe(fields);
}

void GUIInventoryWindowBase::show_items(Inventory& inventory, SlotType bag, const Slots& views) {
    for_each_slot(inventory, bag, views, [&inventory](GUIInventorySlot& view, SlotIdentifier slot) {
        view.Init(inventory);
        view.SetItem(inventory.GetItem(slot), inventory.GetNumItems(slot), slot);
    });
}

void GUIInventoryWindowBase::fill_slots(Inventory& inventory, SlotType bag, const Slots& views) {
    show_items(inventory, bag, views);
    help_message_slot = nullptr;
    for_each_slot(inventory, bag, views, [&](GUIInventorySlot& view, SlotIdentifier slot) {
        const std::shared_ptr<ItemData> item = inventory.GetItem(slot);
        if (!item || !item->IsMarked()) return unmark(view);
        marks_pool.SetMarked(view, true, Object());
        if (!help_message_slot) help_message_slot = view;
    });
}

void GUIInventoryWindowBase::unmark(GUIInventorySlot& view) {
    marks_pool.SetMarked(view, false, Object());
}

void GUIInventoryWindowBase::hide_help_at_ok() {
    connection_help_message.DisconnectAll();
    GameGUIBase::EventHelpMessageWindowAction().Connect(connection_help_message, [this](WindowAction action) {
        if (action != WindowAction::YesClicked) return;
        GameGUIBase::HideHelpMessage();
        connection_help_message.DisconnectAll();
    });
}
