#include "windows/arena/gui_arena_warriors_window.h"

#include <string>

#include "characters/game_player.h"
#include "core/sound/sound_manager.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "rules/game_flow.h"

void GUIArenaContinueTab::Show() {
    if (IsShown()) return;
    GUIArenaTab::Show();
    GUIParts::SetShown(toTown, true);
    show_purse();
}

void GUIArenaContinueTab::Describe(engine::Fields& fields) {
    GUIArenaTab::Describe(fields);
    fields("toTown", toTown);
    fields("goldText", goldText);
    fields("diamondsText", diamondsText);
}

void GUIArenaContinueTab::Created() {
    GUIArenaTab::Created();
    on_click(toTown, [this] {
        if (IsShown()) GameFlow::LoadTown();
    });
    HumanInventory& purse = PlayerProfile::GamePlayer().PlayerInventory();
    purse.EventGoldChanged().Connect(connections, [this] { show_purse(); });
    purse.EventDiamondsChanged().Connect(connections, [this] { show_purse(); });
}

void GUIArenaContinueTab::show_purse() {
    const HumanInventory& purse = PlayerProfile::GamePlayer().PlayerInventory();
    GUIParts::SetText(goldText, std::to_string(purse.Gold()));
    GUIParts::SetText(diamondsText, std::to_string(purse.Diamonds()));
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
