/*
 * Shows one inventory and follows it. Show keeps a pointer to the chest and subscribes to its
 * changes, which refill the slots through updateItems until Hide drops the subscription.
 */
#include "windows/hero/gui_chest_window.h"

#include "engine/templates/fields.h"
#include "gui/front/gui_keyboard.h"
#include "gui/widgets/gui_parts.h"
#include "items/inventory/inventory.h"

void GUIChestWindow::Init() {
    GUIWindow::Init();
    on_click(closeButton, [this] { HideIfOpen(); });
}

void GUIChestWindow::Show(std::string_view chest_title, Inventory& chest) {
    Show(nullptr);
    GUIParts::SetText(title, chest_title);
    inventory = &chest;
    // Show may be called again without Hide, and the window would then still follow the previous
    // chest.
    connection.DisconnectAll();
    chest.EventInventoryChanged().Connect(connection, [this] { updateItems(); });
    updateItems();
}

void GUIChestWindow::Hide() {
    GUIInventoryWindowBase::Hide();
    connection.DisconnectAll();
}

void GUIChestWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    for (const auto& slot : slots) GUIParts::SetDisabled(disabled, slot);
}

void GUIChestWindow::Describe(engine::Fields& fields) {
    GUIInventoryWindowBase::Describe(fields);
    fields("title", title);
    fields("closeButton", closeButton);
    fields("slots", slots);
}

void GUIChestWindow::updateItems() {
    // Null until a chest has been shown.
    if (!inventory) return;
    fill_slots(*inventory, SlotType::Inventory, slots);

    // Enter goes for the first thing that is left.
    bool is_found = false;
    for (std::int32_t index = 0; GUIInventorySlot * slot : slots) {
        // index advances only until the first item is found. With items in 1 and 2, slot 1 gets
        // the tag and the others have theirs cleared.
        const bool is_first = !is_found && inventory->GetItem({SlotType::Inventory, index++});
        if (slot) slot->Object().SetTag(is_first ? GUIKeyboard::kMainTag : "");
        is_found |= is_first;
    }
}
