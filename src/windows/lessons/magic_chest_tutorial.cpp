#include "windows/lessons/magic_chest_tutorial.h"

#include <algorithm>
#include <string_view>

#include "engine/scene/scene.h"
#include "save/game_lock.h"
#include "town/feasts/magic_chest.h"
#include "windows/feasts/gui_magic_chest_window.h"
#include "windows/manager/game_windows_manager.h"
#include "windows/town/town_gui.h"

namespace {

using TownPlace = TownGUI::HelpMessageMode;

constexpr std::string_view kInnkeepersWords[] = {"magic_chest_tutorial.inn_guy.text_1",
                                                 "magic_chest_tutorial.inn_guy.text_2"};

void give_magic_chest() {
    GameLock::SetLocked(GameLock::Feature::MagicChest, false);
    TownGUI::ShowMagicChestButton();
}

void give_town_chest() {
    GameLock::SetLocked(GameLock::Feature::Chest, false);
    TownGUI::ShowChestButton();
}

void hide_town_help(TownPlace place) {
    TownGUI::HideHelpMessage();
    TownGUI::HideHelpMessageAttentionMark(place);
}

bool is_magic_chest_on_top() {
    return std::ranges::any_of(engine::Scene::FindAll<GameWindowsManager>(),
                               [](const GameWindowsManager* windows) {
                                   return dynamic_cast<GUIMagicChestWindow*>(windows->TopWindow()) != nullptr;
                               });
}

}  // namespace

void MagicChestTutorial::Done() {
    tear_down();
    give_magic_chest();
    give_town_chest();
    set_building_locked(BuildingType::Gate, false);
    open_tab(BuildingType::Inn, GameLock::InnTabs::DailyChallenge);
    TownTutorial::Done();
}

void MagicChestTutorial::init() {
    set_building_locked(BuildingType::Gate, true);
    GameLock::SetLocked(GameLock::Feature::MagicChest, true);
    GameLock::SetLocked(GameLock::Feature::Chest, true);
    TownGUI::HideMagicChestButton();
    TownGUI::HideChestButton();
    listen();
}

void MagicChestTutorial::clearState() {
    TownGUI::HideHelpMessage();
}

void MagicChestTutorial::resume() {
    stage == Stage::TownChest ? Done() : TownTutorial::resume();
}

void MagicChestTutorial::update_stage() {
    switch (stage) {
        case Stage::InnGuyText:
            return TownGUI::ShowTownerWindow(kInnkeepersWords, TownerImageMode::BuildingPerson,
                                             TownerMode::Text, BuildingType::Inn);
        case Stage::OpenMagicChest:
            give_magic_chest();
            return TownGUI::ShowHelpMessage("help_window.magic_chest", TownPlace::MagicChest, false);
        case Stage::UseKey:
            // Without one this bubble would hold him for good.
            if (MagicChest::KeysOwned(MagicChest::Mode::Magic) > 0)
                TownGUI::ShowHelpMessage("help_window.use_magic_key", TownPlace::UseMagicKey, false);
            return;
        case Stage::TownChest:
            give_town_chest();
            return TownGUI::ShowHelpMessage("help_window.town_chest", TownPlace::Chest, false);
        default:
            return;  // an event leads on
    }
}

/// Not over a question that he has called up in the pause: it would lie between him and the bubble's button.
bool MagicChestTutorial::plays_in_a_window() const {
    return stage == Stage::UseKey && is_magic_chest_on_top();
}

MagicChestStage MagicChestTutorial::saved_stage() const {
    return stage <= Stage::OpenMagicChest ? Stage::InnGuyText : Stage::TownChest;
}

/// It writes no file of its own. But the next scene reads the lessons again and not the locks, and would
/// find the gate shut by a lesson that has never begun.
void MagicChestTutorial::save_progress() const {
    PlayerProfile::SaveTutorials(false);
}

void MagicChestTutorial::listen() {
    go_on_after(TownGUI::EventTownerWindowAction(), Stage::InnGuyText, Stage::OpenMagicChest);
    on_window(TownGUI::EventHelpMessageWindowAction(), WindowAction::YesClicked, TownGUI::HideHelpMessage);
    TownGUI::EventMagicChestButtonClick().Connect(connections, [this] {
        if (stage != Stage::OpenMagicChest) return;
        hide_town_help(TownPlace::MagicChest);
        go_to_stage(Stage::UseKey);
    });
    MagicChest::EventMagicChestOpened().Connect(connections, [this] {
        hide_town_help(TownPlace::UseMagicKey);
        PlayerProfile::SaveGame();
        go_to_stage(Stage::CloseMagicChest);
    });
    on_window(TownGUI::EventMagicChestWindowAction(), WindowAction::Closed, [this] {
        if (stage == Stage::TownChest) return;
        hide_town_help(TownPlace::UseMagicKey);  // it may have come while the window faded
        go_to_stage(Stage::TownChest);
    });
    TownGUI::EventChestButtonClick().Connect(connections, [this] {
        hide_town_help(TownPlace::Chest);
        Done();
    });
}
