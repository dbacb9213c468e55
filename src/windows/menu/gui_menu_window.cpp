/*
 * Offers the buttons that fit the place the player is in, and turns each choice into the
 * WindowAction that the window closes with. Closing and continuing carry no action. A dead hero
 * takes away the continue button and also stops the plain Hide.
 */
#include "windows/menu/gui_menu_window.h"

#include "characters/game_player.h"
#include "characters/player.h"
#include "gui/widgets/gui_parts.h"
#include "levels/level.h"
#include "levels/map/current_level.h"

namespace {

// With no player object the answer is false, and the menu closes as usual.
bool is_hero_dead() {
    const Player* const player = GamePlayer::Player();
    return player && player->IsDead();
}

}  // namespace

void GUIMenuWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("retryButton", retryButton);
    fields("toTownButton", toTownButton);
    fields("menuButton", menuButton);
    fields("settingsButton", settingsButton);
    fields.Optional("closeButton", closeButton);
    fields("continueButton", continueButton);
    fields("retryText", retryText);
    fields("toTownText", toTownText);
    fields("menuText", menuText);
    fields("settingsText", settingsText);
}

void GUIMenuWindow::Init() {
    GUIWindow::Init();
    on_click(retryButton, [this] { Hide(WindowAction::Retry); });
    on_click(toTownButton, [this] { Hide(WindowAction::ToTown); });
    on_click(menuButton, [this] { Hide(WindowAction::ToMenu); });
    on_click(settingsButton, [this] { Hide(WindowAction::Settings); });
    on_click(closeButton, [this] { HideIfOpen(); });
    on_click(continueButton, [this] { HideIfOpen(); });
    // Renews the labels if the language changes after the window was shown.
    Localization::EventLangChanged().Connect(connections, [this] { update_labels(); });
}

void GUIMenuWindow::Show() {
    GUIWindow::Show();
    update_labels();
    const Level* level = Level::Instance();
    // Outside a level the menu offers the main menu and settings. The intro level offers retry and
    // the main menu, an arena only the town, and the other levels retry and the town.
    const bool is_intro = level && !level->IsArenaLevel() && CurrentLevel::IsIntro();
    GUIParts::SetActive(continueButton, !is_hero_dead());
    GUIParts::SetActive(retryButton, level && !level->IsArenaLevel());
    GUIParts::SetActive(toTownButton, level && !is_intro);
    GUIParts::SetActive(menuButton, !level || is_intro);
    GUIParts::SetActive(settingsButton, !level);
}

void GUIMenuWindow::Hide() {
    if (!is_hero_dead()) GUIWindow::Hide();
}

void GUIMenuWindow::update_labels() {
    GUIParts::SetTextKey(retryText, "menu_retry");
    GUIParts::SetTextKey(toTownText, "menu_town");
    GUIParts::SetTextKey(menuText, "menu_menu");
    GUIParts::SetTextKey(settingsText, "main_scene.button.settings");
}
