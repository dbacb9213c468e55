#pragma once

#include "gui/front/game_gui_base.h"
#include "windows/gui_plain_window.h"

/// The offer to get up again. Placeholder: there is none.
class GUIResurrectionWindow : public GUIPlainWindow {
public:
    void Hide() override {
        GUIWindow::Hide();
        GameGUIBase::ShowLevelLootWindow();
    }
};
