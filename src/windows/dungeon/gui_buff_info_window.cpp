#include "windows/dungeon/gui_buff_info_window.h"

#include "engine/templates/fields.h"
#include "gui/hud/gui_buff.h"
#include "gui/widgets/gui_parts.h"

void GUIBuffInfoWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("closeButton", closeButton);
    fields("effects", effects);
}

void GUIBuffInfoWindow::Init() {
    GUIWindow::Init();
    on_click(closeButton, [this] { Hide(); });
}

void GUIBuffInfoWindow::Show(const GUIBuff& buff) {
    Show();
    effects.SetEffects(&buff.Effects());
}

void GUIBuffInfoWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, closeButton);
}
