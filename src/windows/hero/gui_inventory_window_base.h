#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "gui/front/gui_window.h"
#include "gui/widgets/gui_mark_pool.h"
#include "gui/widgets/slots/gui_inventory_slot.h"

/// A window that shows a bag as a grid of slots and draws the eye to marked items. It never moves an item: a
/// click on a slot opens the item's panel.
class GUIInventoryWindowBase : public GUIWindow {
public:
    void UpdateInventoryGUI() { updateItems(); }
    /// Points a help bubble at the first marked item, if there is one.
    void ShowMarkedItemHelp(std::string_view text_key);
    void RemoveSlotSelection() { GUIInventorySlot::RemoveSelection(); }

    using GUIWindow::Hide;
    void Hide() override;

    void Describe(engine::Fields& fields) override;

protected:
    using Slots = std::vector<engine::Ref<GUIInventorySlot>>;

    virtual void updateItems() = 0;

    /// As many slots as there are both in the bag and among the views.
    static void show_items(Inventory& inventory, SlotType bag, const Slots& views);
    /// The same, with a mark on each marked item.
    void fill_slots(Inventory& inventory, SlotType bag, const Slots& views);
    void unmark(GUIInventorySlot& view);
    /// The next OK of the help bubble hides it.
    void hide_help_at_ok();

private:
    engine::Ref<engine::SceneObject> helpMessagePosition;  // without one the bubble stands beside the slot
    GUIMarkPool marks_pool;

    engine::Ref<GUIInventorySlot> help_message_slot;
    GameEvent::EventConnections connection_help_message;
};
