/*
 * Shows one text and closes by either of two buttons. Show puts in a fixed text, which show_text
 * replaces with the caller's.
 */
#include "windows/gui_plain_window.h"

#include "gui/widgets/gui_parts.h"

void GUIPlainWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("title", title);
    fields("text", text);
    fields("closeButton", closeButton);
    fields("okButton", okButton);
}

void GUIPlainWindow::Init() {
    GUIWindow::Init();
    on_click(closeButton, [this] { HideIfOpen(); });
    on_click(okButton, [this] { HideIfOpen(); });
}

void GUIPlainWindow::Show() {
    GUIWindow::Show();
    GUIParts::SetTextKey(text, "function_unavailable");
    GUIParts::SetShown(okButton, true);
}

void GUIPlainWindow::show_text(std::string_view content) {
    // Has to come first, because Show sets the fixed text and would overwrite the content.
    Show();
    GUIParts::SetText(text, content);
    if (okButton) okButton->SetText("ok_button");
}
