/*
 * Adds a button to the plain tab that answers a click with a message that the function is
 * unavailable.
 */
#include "windows/town/buildings/gui_guild_tab.h"

#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"

void GUIGuildTab::Show() {
    if (IsShown()) return;
    GUIBuildingTab::Show();
    GUIParts::SetShown(guildButton, true);
}

void GUIGuildTab::SetDisabled(bool disabled) {
    GUIBuildingTab::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, guildButton);
}

void GUIGuildTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("guildButton", guildButton);
}

void GUIGuildTab::Created() {
    GUIBuildingTab::Created();
    on_click(guildButton, [this] {
        // The handler is connected once and stays connected while the tab is hidden, so it checks
        // for itself.
        if (IsShown()) GameGUIBase::ShowMessage("function_unavailable", false);
    });
}
