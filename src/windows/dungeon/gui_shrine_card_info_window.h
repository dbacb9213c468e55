#pragma once

#include "windows/gui_plain_window.h"

/// One card that the hero has. Placeholder: it shows nothing.
class GUIShrineCardInfoWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(const ShrineCard&) { Show(); }
};
