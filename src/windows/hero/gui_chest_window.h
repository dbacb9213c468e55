#pragma once

#include "characters/game_player.h"
#include "gui/widgets/gui_parts.h"
#include "windows/gui_plain_window.h"

/// What lies in a chest of a level. Placeholder: its button takes everything.
class GUIChestWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(std::string_view chest_title, Inventory& inventory) {
        show_text("", "button.take", [this, &inventory] {
            for (std::int32_t index = inventory.GetNumSlots(SlotType::Inventory); index-- > 0;)
                if (const auto [item, count] = inventory.TakeAllItems({SlotType::Inventory, index}); item)
                    PlayerProfile::GamePlayer().PlayerInventory().AddInventoryItems(item, count);
            Hide();
        });
        GUIParts::SetText(title, chest_title);
    }
    void RemoveSlotSelection() {}
    void ShowMarkedItemHelp(std::string_view /*text_key*/) {}
};
