/*
 * Puts one page on screen with its text, back button and ok button, and tells listeners when it
 * goes. Either button ends in `Hide` unless a derived tab handles the back button differently.
 */
#include "windows/town/buildings/gui_building_tab.h"

#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"

void GUIBuildingTab::Show() {
    is_shown = true;
    Object().SetActive(true);
    GUIParts::SetActive(text, true);
    setTitle(textKey);
    GUIParts::SetShown(backButton, true);
    // `Show` may run again while the tab is shown; without this the ok button would gain a second
    // handler.
    connection_ok_button_click.DisconnectAll();
    if (okButton)
        okButton->EventClick().Connect(connection_ok_button_click, [this] { on_ok_button_click(); });
    GUIParts::SetShown(okButton, true);
}

void GUIBuildingTab::Hide() {
    // A hidden tab must not switch off a text or back button that another tab is using, nor report
    // its closing twice.
    if (!is_shown) return;
    is_shown = false;
    Object().SetActive(false);
    GUIParts::SetActive(text, false);
    GUIParts::SetShown(backButton, false);
    connection_ok_button_click.DisconnectAll();
    GUIParts::SetShown(okButton, false);
    // Last, so that a listener may show another tab at once without the steps above undoing it.
    event_close.Run();
}

void GUIBuildingTab::SetDisabled(bool disabled) {
    GUIParts::SetDisabled(disabled, backButton, okButton);
}

void GUIBuildingTab::Describe(engine::Fields& fields) {
    fields.Optional("text", text);
    fields("textKey", textKey);
    fields.Optional("backButton", backButton);
    fields.Optional("okButton", okButton);
}

void GUIBuildingTab::Created() {
    on_click(backButton, [this] {
        // Tabs that share a back button all get its click; only the shown one answers.
        if (is_shown) onBackButtonClick();
    });
}

void GUIBuildingTab::setTitle(std::string_view key) {
    GUIParts::SetTextKey(text, key);
}

void GUIBuildingTab::setBackButtonActive(bool active) {
    GUIParts::SetActive(backButton, active);
}

void GUIBuildingTab::on_ok_button_click() {
    if (is_shown) Hide();
}
