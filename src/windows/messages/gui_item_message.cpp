/*
 * Fills a message with a text and an icon or items. The setters all end in `SetTextAndItems`,
 * which clears the icon and switches on as many slots as there are items.
 */
#include "windows/messages/gui_item_message.h"

#include "gui/widgets/gui_parts.h"
#include "items/item_data.h"

void GUIItemMessage::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("title", title);
    fields("icon", icon);
    fields("slots", slots);
}

void GUIItemMessage::SetTextAndIcon(std::string_view text, const engine::Asset<engine::Sprite>& sprite) {
    // Clears the icon, so it has to come before the sprite is set; its one empty item keeps the
    // first slot on.
    SetTextAndItem(text, CountedItemData{});
    GUIParts::SetSprite(icon, sprite);
}

void GUIItemMessage::SetTextAndItem(std::string_view text, const std::shared_ptr<ItemData>& item) {
    SetTextAndItem(text, CountedItemData{item, 1});
}

void GUIItemMessage::SetTextAndItem(std::string_view text, const CountedItemData& item) {
    SetTextAndItems(text, {&item, 1});
}

void GUIItemMessage::SetTextAndItems(std::string_view text, std::span<const CountedItemData> items) {
    GUIParts::SetText(title, text);
    GUIParts::SetSprite(icon, nullptr);
    for (std::size_t i = 0; i < slots.size(); ++i) {
        GUIParts::SetActive(slots[i], i < items.size());
        if (slots[i] && i < items.size()) slots[i]->SetItem(items[i].Item, items[i].Count);
    }
}
