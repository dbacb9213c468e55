#pragma once

#include "game/save/save_blocks.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "levels/map/current_level.h"
#include "rules/game_flow.h"
#include "windows/gui_plain_window.h"

/// Victory or death, and what follows. Placeholder: it waits for its button.
class GUIEndLevelTextWindow : public GUIPlainWindow {
public:
    using GUIWindow::Show;
    void Show() override {
        GUIPlainWindow::Show();
        GUIParts::SetTextKey(title, PlayerProfile::IsPlayerDead() ? "you_died" : "you_won");
    }
    void Hide() override {
        GUIWindow::Hide();
        if (PlayerProfile::IsPlayerDead() && CurrentLevel::IsIntro()) return GameFlow::LoadIntroLevel();
        GameGUIBase::ShowLevelLootWindow();
    }
};
