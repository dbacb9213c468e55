#include "windows/arena/gui_arena_welcome_tab.h"

#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"

void GUIArenaWelcomeTab::Show() {
    if (IsShown()) return;
    GUIBuildingTab::Show();
    if (arena_was_shown_in_this_session) return show_arena();
    GUIParts::SetShown(nextButton, true);
    GUIParts::SetShown(nextTimeButton, true);
}

void GUIArenaWelcomeTab::Hide() {
    if (!IsShown()) return;
    GUIBuildingTab::Hide();
    GUIParts::SetShown(nextButton, false);
    GUIParts::SetShown(nextTimeButton, false);
    if (arenaTab) arenaTab->Hide();
}

void GUIArenaWelcomeTab::SetDisabled(bool disabled) {
    GUIBuildingTab::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, nextButton, nextTimeButton, arenaTab);
}

void GUIArenaWelcomeTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("nextButton", nextButton);
    fields("nextTimeButton", nextTimeButton);
    fields("arenaTab", arenaTab);
}

void GUIArenaWelcomeTab::Created() {
    GUIBuildingTab::Created();
    on_click(nextButton, [this] { show_arena(); });
    on_click(nextTimeButton, [this] { onBackButtonClick(); });
}

void GUIArenaWelcomeTab::show_arena() {
    arena_was_shown_in_this_session = true;
    Object().SetActive(false);
    if (arenaTab) arenaTab->Show();
}
