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
    on_click(okButton, [this] {
        if (!IsOpen()) return;
        const auto press = on_ok;
        press ? press() : Hide();
    });
}

void GUIPlainWindow::Show() {
    GUIWindow::Show();
    GUIParts::SetTextKey(text, "function_unavailable");
    GUIParts::SetShown(okButton, true);
    on_ok = nullptr;
}

void GUIPlainWindow::show_text(std::string_view content, std::string_view button_key,
                               std::function<void()> press) {
    Show();
    GUIParts::SetText(text, content);
    if (okButton) okButton->SetText(button_key);
    on_ok = std::move(press);
}
