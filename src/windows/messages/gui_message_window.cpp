/*
 * Two windows that show a message. In `GUIMessageWindow` the overloads of `Show` that take a text
 * all end in `ShowText`, which opens the window and picks one button, OK or close. Some of them
 * adjust the window afterwards, and that has to follow the call. They take text keys, while
 * `ShowText` takes the finished text.
 */
#include "windows/messages/gui_message_window.h"

#include "gui/widgets/gui_parts.h"

void GUIMessageWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("closeButton", closeButton);
    fields.Optional("okButtonLayoutObject", okButtonLayoutObject);
    fields.Optional("okButton", okButton);
    fields.Optional("title", title);
    fields("text", text);
}

void GUIMessageWindow::Init() {
    GUIWindow::Init();
    on_click(closeButton, [this] { Hide(); });
    on_click(okButton, [this] { Hide(WindowAction::YesClicked); });
}

void GUIMessageWindow::Show(std::string_view text_key, std::string_view button_text_key) {
    // Shows OK and hides the close button, which the end of this method therefore brings back.
    Show(text_key, true);
    if (okButton) okButton->SetText(button_text_key);
    GUIParts::SetShown(closeButton, true);
}

void GUIMessageWindow::Show(std::string_view text_key, GUIWindow* parent_window, bool show_ok_button) {
    ShowText(GUIParts::Translated(text_key), parent_window, show_ok_button);
}

void GUIMessageWindow::Show(std::string_view title_key, std::string_view text_key, bool show_ok_button) {
    Show(text_key, show_ok_button);
    GUIParts::SetTextKey(title, title_key);
}

void GUIMessageWindow::ShowText(std::string_view content, GUIWindow* parent_window, bool show_ok_button) {
    // A message that takes the place of another must not leave that one's parents disabled.
    SetParetsDisabled(false);
    Show(parent_window);
    GUIParts::SetText(text, content);
    // When OK is asked for but this window has no such button, the close button comes instead.
    const bool has_ok = show_ok_button && okButton;
    GUIParts::SetActive(okButtonLayoutObject, has_ok);
    GUIParts::SetShown(okButton, has_ok);
    GUIParts::SetShown(closeButton, !has_ok);
}

void GUIBigMessageWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("okButtonLayoutObject", okButtonLayoutObject);
    fields("okButton", okButton);
    fields("text", text);
}

void GUIBigMessageWindow::Init() {
    GUIWindow::Init();
    // Unlike the OK of `GUIMessageWindow`, this one hands no `YesClicked` to `Hide`.
    on_click(okButton, [this] { Hide(); });
}

void GUIBigMessageWindow::Show(std::string_view text_key, bool show_ok_button) {
    Show();
    GUIParts::SetTextKey(text, text_key);
    GUIParts::SetActive(okButtonLayoutObject, show_ok_button);
    GUIParts::SetShown(okButton, show_ok_button);
}
