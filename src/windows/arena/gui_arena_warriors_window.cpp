#include "windows/arena/gui_arena_warriors_window.h"

#include "core/sound/sound_manager.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "rules/game_flow.h"

void GUIArenaContinueTab::Show() {
    if (IsShown()) return;
    GUIArenaTab::Show();
    GUIParts::SetShown(toTown, true);
}

void GUIArenaContinueTab::Describe(engine::Fields& fields) {
    GUIArenaTab::Describe(fields);
    fields("toTown", toTown);
}

void GUIArenaContinueTab::Created() {
    GUIArenaTab::Created();
    on_click(toTown, [this] {
        if (IsShown()) GameFlow::LoadTown();
    });
}

void GUIArenaWarriorsWindow::Init() {
    GUIWindow::Init();
    on_click(closeButton, [this] { HideIfOpen(); });
    prizeTab->EventClose().Connect(connections, [this] { on_prize_closed(); });
    continueTab->EventClose().Connect(connections, [this] { on_continue_closed(); });
}

void GUIArenaWarriorsWindow::Show() {
    continueTab->Hide();
    GUIWindow::Show();
    to_town_after_close = true;
    prizeTab->ShowArenaReward();
    is_prize_shown = true;
    GUIParts::SetShown(closeButton, false);
}

void GUIArenaWarriorsWindow::Hide() {
    if (is_prize_shown) return prizeTab->Hide();
    GUIWindow::Hide();
    if (to_town_after_close) GameFlow::LoadTown();
}

void GUIArenaWarriorsWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("closeButton", closeButton);
    fields("prizeTab", prizeTab);
    fields("continueTab", continueTab);
}

void GUIArenaWarriorsWindow::on_prize_closed() {
    continueTab->Show();
    is_prize_shown = false;
    SoundManager::PlaySound("PickUpGold");
    GUIParts::SetShown(closeButton, true);
}

void GUIArenaWarriorsWindow::on_continue_closed() {
    to_town_after_close = false;
    HideIfOpen();
}
