/*
 * Lists what a chest of the given mode may hold, each row with a title and a chance. Show asks
 * MagicChest for the number of items, and FillContainer calls back for every row, which gets its
 * text and chance by index.
 */
#include "windows/feasts/gui_magic_chest_info_window.h"

#include "engine/templates/fields.h"
#include "gui/widgets/gui_lists.h"
#include "gui/widgets/gui_numbers.h"
#include "gui/widgets/gui_parts.h"
#include "town/feasts/magic_chest.h"

void GUIMagicChestInfo::SetInfo(std::string_view title_text, float chance) {
    GUIParts::SetText(title, title_text);
    GUIParts::SetText(percentText, GUINumbers::ChanceText(chance));
}

void GUIMagicChestInfo::Describe(engine::Fields& fields) {
    fields("title", title);
    fields("percentText", percentText);
}

void GUIMagicChestInfoWindow::Init() {
    GUIWindow::Init();
    on_click(okButton, [this] { Hide(); });
}

void GUIMagicChestInfoWindow::Show(MagicChest::Mode mode) {
    // The inherited Show without arguments opens the window; this overload then fills it.
    Show();
    GUIParts::SetTextKey(title, "magic_chest.info.title");
    GUIParts::SetShown(okButton, true);
    const auto count = static_cast<std::size_t>(MagicChest::GetNumChestItems(mode));
    GUIParts::FillContainer(
        infoContainer, infoPrefab, infos, count, [mode](GUIMagicChestInfo& row, std::size_t index) {
            // The index is the only link between row and item, so the count and this lookup have
            // to agree for the same mode.
            const auto [text, chance] =
                MagicChest::GetChestItemTitleChance(mode, static_cast<std::int32_t>(index));
            row.SetInfo(text, chance);
        });
}

void GUIMagicChestInfoWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, okButton);
}

void GUIMagicChestInfoWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("title", title);
    fields("okButton", okButton);
    fields("infoContainer", infoContainer);
    fields("infoPrefab", infoPrefab);
}
