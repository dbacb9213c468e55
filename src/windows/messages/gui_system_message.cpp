/*
 * Puts a yes-or-no question on screen and closes with the action that names the answer; the
 * optional toggle only reports its changes and doesn't hide the window. SetText clears what the
 * last question had set, so PreferYes and AwaitAnswer have to be called after it.
 */
#include "windows/messages/gui_system_message.h"

#include "gui/front/gui_keyboard.h"
#include "gui/widgets/gui_parts.h"

void GUISystemMessage::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("title", title);
    fields.Optional("notShowingToogle", notShowingToogle);
    fields("yesButton", yesButton);
    fields("noButton", noButton);
}

void GUISystemMessage::Init() {
    GUIWindow::Init();
    on_click(yesButton, [this] { Hide(WindowAction::YesClicked); });
    on_click(noButton, [this] { Hide(WindowAction::NoClicked); });
    if (!notShowingToogle) return;
    notShowingToogle->Changed().Connect(connections, [this](bool on) {
        runActionEvent(on ? WindowAction::NotShowingSetYes : WindowAction::NotShowingSetNo);
    });
}

void GUISystemMessage::SetText(std::string_view question) {
    GUIParts::SetText(title, question);
    if (notShowingToogle) notShowingToogle->SetOn(false);
    if (yesButton) yesButton->Object().SetTag("");
    awaits_answer = false;
}

void GUISystemMessage::PreferYes() {
    if (yesButton) yesButton->Object().SetTag(GUIKeyboard::kMainTag);
}

void GUISystemMessage::OnEscape() {
    // Escape counts as a no, but while an answer is awaited it does nothing.
    if (!awaits_answer) Hide(WindowAction::NoClicked);
}
