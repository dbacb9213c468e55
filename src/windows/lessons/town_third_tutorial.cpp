/*
 * Unlocks the arena tab of the watchtower as soon as it is set up, shows one message about it, and
 * is done when he confirms that.
 */
#include "windows/lessons/town_third_tutorial.h"

#include "gui/front/game_gui_base.h"
#include "save/game_lock.h"

void TownThirdTutorial::init() {
    open_tab(BuildingType::Watchtower, GameLock::WatchtowerTabs::Arena);
    on_window(GameGUIBase::EventHelpMessageWindowAction(), WindowAction::YesClicked, [this] {
        if (waits_in(Stage::HelpArena)) Done();
    });
}

void TownThirdTutorial::clearState() {
    GameGUIBase::HideHelpMessage();
}

void TownThirdTutorial::update_stage() {
    GameGUIBase::ShowHelpMessage("help_arena");
}
