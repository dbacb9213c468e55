/*
 * Shows the contents of the town chest as a grid of cells and fills it anew whenever the chest
 * reports a change. Showing the window fills the grid and subscribes to the chest; hiding it drops
 * the subscription. Occupied slots are gathered in order and dealt out to the cells, so a cell's
 * place on screen can differ from its slot in the chest. The slot identifier kept in each cell
 * leads a click back to the right item. With nothing stored, the list gives way to a text and a
 * button to the inventory.
 */
#include "windows/town/gui_town_chest_window.h"

#include <algorithm>
#include <utility>

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/front/gui_keyboard.h"
#include "gui/widgets/gui_lists.h"
#include "gui/widgets/gui_parts.h"

namespace {

constexpr std::size_t kSlotsAtLine = 4, kMinSlotsAtScreen = 8;

/// Whole lines.
std::size_t visible_cells(std::size_t used, std::size_t capacity) {
    // Adding three before the division rounds up: 9 used cells give 12 / 4 = 3 lines, while 8 give
    // 11 / 4 = 2.
    const std::size_t lines = (used + kSlotsAtLine - 1) / kSlotsAtLine;
    // The capacity is applied last and wins over both whole lines and the minimum: 9 used of 10
    // gives 10 cells, not 12, and a chest of 6 slots shows 6.
    return std::min(std::max(lines * kSlotsAtLine, kMinSlotsAtScreen), capacity);
}

}  // namespace

void GUITownChestSlot::SetItem(std::shared_ptr<ItemData> item, const SlotIdentifier& slot) {
    // The parameter is empty after the move, so the lines below must read the member.
    item_data = std::move(item);
    slot_identifier = slot;
    if (itemSlot) itemSlot->SetItem(item_data, 1);
    if (backgroundImage) backgroundImage->SetColor({1, 1, 1, item_data ? 1.f : 0.f});
}

void GUITownChestSlot::OnClick() {
    if (!item_data) return GameGUIBase::HideItemInfoWindow();
    // The panel is given the chest and the slot, so the identifier has to be the item's real place
    // there and not the index of the cell.
    GameGUIBase::ShowItemInfo(PlayerProfile::GamePlayer().TownChest(), slot_identifier);
}

void GUITownChestSlot::SetDisabled(bool disabled) {
    GUIParts::SetDisabled(disabled, itemSlot, button);
}

void GUITownChestSlot::Describe(engine::Fields& fields) {
    fields("button", button);
    fields("backgroundImage", backgroundImage);
    fields("itemSlot", itemSlot);
}

void GUITownChestSlot::Created() {
    if (button) button->Clicked().Connect(connections, [this] { OnClick(); });
}

void GUITownChestWindow::Init() {
    GUIWindow::Init();
    on_click(closeButton, [this] { HideIfOpen(); });
    on_click(inventoryButton, [this] {
        GameGUIBase::ShowInventory();
        HideIfOpen();
    });
    // The click is only reported here; closing is not decided in this handler.
    on_click(windowBackgroundTrigger, [this] { runActionEvent(WindowAction::BackgroundClicked); });
}

void GUITownChestWindow::Show() {
    GUIWindow::Show();
    GUIParts::SetTextKey(title, "town_chest_title");
    update_grid();
    // Dropping the old connection first keeps a second Show without a Hide in between from leaving
    // two, which would fill the grid twice for each change.
    connection.DisconnectAll();
    PlayerProfile::GamePlayer().TownChest().EventInventoryChanged().Connect(connection,
                                                                            [this] { update_grid(); });
}

void GUITownChestWindow::Hide() {
    GUIWindow::Hide();
    connection.DisconnectAll();
    // The item panel may have been opened from one of the cells, so it goes together with the
    // window.
    GameGUIBase::HideItemInfoWindow();
}

void GUITownChestWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, closeButton, inventoryButton);
    for (const auto& slot : slots) GUIParts::SetDisabled(disabled, slot);
}

void GUITownChestWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("closeButton", closeButton);
    fields("title", title);
    fields("capacityText", capacityText);
    fields("scrollRectObject", scrollRectObject);
    fields("slotContainer", slotContainer);
    fields("slotPrefab", slotPrefab);
    fields("emptyChestInfoText", emptyChestInfoText);
    fields("inventoryButton", inventoryButton);
    fields("inventoryButtonText", inventoryButtonText);
    fields.Optional("windowBackgroundTrigger", windowBackgroundTrigger);
    fields("emptyChestInfoTextKey", emptyChestInfoTextKey);
    fields("inventoryButtonTextKey", inventoryButtonTextKey);
}

void GUITownChestWindow::update_grid() {
    const Inventory& chest = PlayerProfile::GamePlayer().TownChest();
    const std::int32_t num_slots = chest.GetNumSlots(SlotType::Inventory);
    std::vector<SlotIdentifier> used;
    // Walking in slot order keeps the chest's own order after packing: items in slots 0, 3 and 7
    // land in cells 0, 1 and 2.
    for (std::int32_t index = 0; index < num_slots; ++index)
        if (chest.GetItem({SlotType::Inventory, index})) used.push_back({SlotType::Inventory, index});

    const auto capacity = static_cast<std::size_t>(num_slots);
    GUIParts::FillContainer(
        slotContainer, slotPrefab, slots, visible_cells(used.size(), capacity),
        [&](GUITownChestSlot& cell, std::size_t index) {
            // Cells past the last item get null. Their slot is a mere filler and may even name an
            // occupied one: in the example above cell 3 is given slot 3. That does no harm, since
            // a click on a cell without an item returns before it reads the slot.
            if (index < used.size())
                cell.SetItem(chest.GetItem(used[index]), used[index]);
            else
                cell.SetItem(nullptr, {SlotType::Inventory, static_cast<std::int32_t>(index)});
            cell.Object().SetTag(index == 0 ? GUIKeyboard::kMainTag : "");
        });
    // Counts items, not cells, so the text does not include the empty cells that pad the grid.
    show_fill(used.size(), capacity);
}

void GUITownChestWindow::show_fill(std::size_t used, std::size_t capacity) {
    GUIParts::SetText(capacityText, GUIParts::Translated("chest_capacity") + ": " + std::to_string(used) +
                                        " / " + std::to_string(capacity));
    // The list and the trio of text, button and label for an empty chest exclude each other, so
    // both conditions must stay opposites.
    GUIParts::SetActive(scrollRectObject, used > 0);
    GUIParts::SetActive(emptyChestInfoText, used == 0);
    GUIParts::SetActive(inventoryButton, used == 0);
    GUIParts::SetTextKey(emptyChestInfoText, emptyChestInfoTextKey);
    GUIParts::SetTextKey(inventoryButtonText, inventoryButtonTextKey);
}
