#pragma once

#include "windows/gui_plain_window.h"

/// The effects behind one icon of the hud. Placeholder: it shows nothing.
class GUIBuffInfoWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(GUIBuff&) { Show(); }
};
