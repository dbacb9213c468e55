#include "windows/later_windows.h"

#include <string>

#include "gui/widgets/gui_parts.h"
#include "items/item_data.h"

void GUITownerWindow::Show(std::span<const std::string_view> text_keys, ImageMode, Mode, BuildingType) {
    std::string speech;
    for (const std::string_view key : text_keys)
        speech += (speech.empty() ? "" : "\n") + GUIParts::Translated(key);
    show_text(speech);
}
