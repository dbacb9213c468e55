#pragma once

#include "game/save/save_blocks.h"
#include "rules/game_flow.h"
#include "windows/gui_plain_window.h"

/// What a run has brought. Placeholder: it only leads home.
class GUILevelLootWindow : public GUIPlainWindow {
public:
    void Hide() override {
        GUIWindow::Hide();
        (PlayerProfile::IsPlayerDead() ? GameFlow::ClearLevelProgress : GameFlow::ApplyLevelProgress)(true);
        GameFlow::LoadTown();
    }
};
