#pragma once

#include "game/save/save_blocks.h"
#include "windows/gui_plain_window.h"

/// The cards that a shrine deals. Placeholder: there are none, it only saves.
class GUIShrineWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show(bool by_shrine) {
        Show();
        if (by_shrine) PlayerProfile::SaveGame();
    }
    /// The cards lie on the table.
    static GameEvent::Event<>& EventShow() { return event_show; }

private:
    static inline GameEvent::EventInvoker<> event_show;
};
