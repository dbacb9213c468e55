/*
 * Shows the captain's text with a single button whose label and effect hang on the mode. SetMode
 * stores mode and text and applies them at once, and Show applies what is stored, so the two may
 * be called in either order.
 */
#include "windows/town/gui_warriors_guild_window.h"

#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "town/quests/quest_manager.h"

void GUIWarriorsGuildWindow::Init() {
    GUIWindow::Init();
    on_click(button, [this] { on_button_click(); });
}

void GUIWarriorsGuildWindow::Show() {
    GUIWindow::Show();
    update_mode();
}

void GUIWarriorsGuildWindow::SetMode(TownGUI::WarriorsWindowMode new_mode, std::string_view key) {
    mode = new_mode;
    // Copied into a string, so the caller's text need not outlive the call.
    text_key = key;
    update_mode();
}

void GUIWarriorsGuildWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, button);
}

void GUIWarriorsGuildWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("text", text);
    fields("button", button);
    fields("buttonDefaultTextKey", buttonDefaultTextKey);
    fields("buttonAgreeTextKey", buttonAgreeTextKey);
}

void GUIWarriorsGuildWindow::update_mode() {
    GUIParts::SetTextKey(text, text_key);
    if (!button) return;
    button->SetTextKey(mode == TownGUI::WarriorsWindowMode::Task ? buttonAgreeTextKey : buttonDefaultTextKey);
    button->Show();
}

void GUIWarriorsGuildWindow::on_button_click() {
    if (mode != TownGUI::WarriorsWindowMode::Task) return HideIfOpen();
    // Comes before the report, so that listeners to the action run after the quest call. This
    // branch does not close the window itself.
    QuestManager::DoneQuest("join_guild");
    runActionEvent(WindowAction::YesClicked);
}
