#pragma once

#include "gui/front/gui_window.h"

/// The quest that is being followed. Placeholder: it remembers it and shows nothing.
class GUIQuestWindow : public GUIWindow {
public:
    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show(Quest& quest) { last_quest = &quest; }
    void Hide() override { last_quest = nullptr; }
    /// Out of sight for a while, and back.
    void Stash() {}
    void Pop() {}

private:
    Quest* last_quest = nullptr;
};
