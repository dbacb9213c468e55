/*
 * Pages through a list of text keys: `Show` starts at the first, the next button moves on, and
 * going past the last page hides the tab.
 */
#include "windows/town/buildings/gui_dialog_tab.h"

#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"

void GUIDialogTab::Show() {
    if (IsShown()) return;
    GUIBuildingTab::Show();
    show_page(0);
}

void GUIDialogTab::Hide() {
    if (!IsShown()) return;
    GUIBuildingTab::Hide();
    GUIParts::SetShown(nextButton, false);
}

void GUIDialogTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("infoStoryKeys", infoStoryKeys);
    fields.Optional("nextButton", nextButton);
}

void GUIDialogTab::Created() {
    GUIBuildingTab::Created();
    on_click(nextButton, [this] { next_page(); });
}

void GUIDialogTab::next_page() {
    if (!IsShown()) return;
    // Adding to the index instead of subtracting from the size keeps an empty list from wrapping
    // around.
    if (current_story_index + 1 >= infoStoryKeys.size()) return Hide();
    show_page(current_story_index + 1);
}

void GUIDialogTab::show_page(std::size_t index) {
    current_story_index = index;
    // With no pages, the title that the base set from `textKey` stays.
    if (index < infoStoryKeys.size()) setTitle(infoStoryKeys[index]);
    // With 3 pages the button shows at indexes 0 and 1, but not at 2.
    GUIParts::SetShown(nextButton, index + 1 < infoStoryKeys.size());
}
