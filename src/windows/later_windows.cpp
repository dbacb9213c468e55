#include "windows/later_windows.h"

#include <string>

#include "gui/widgets/gui_parts.h"
#include "items/item_data.h"

void GUIItemsDroppedWindow::Show(const std::vector<CountedItemData>& items) {
    std::string list;
    for (const auto& [item, count] : items)
        if (item) list += (list.empty() ? "" : "\n") + item->Info().Title() + " x" + std::to_string(count);
    show_text(list);
}

void GUITownerWindow::Show(std::span<const std::string_view> text_keys, ImageMode, Mode, BuildingType) {
    std::string speech;
    for (const std::string_view key : text_keys)
        speech += (speech.empty() ? "" : "\n") + GUIParts::Translated(key);
    show_text(speech);
}
