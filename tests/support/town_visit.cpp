#include "support/town_visit.h"

#include <stdexcept>
#include <string>

#include "engine/scene/scene.h"
#include "game/start/game_system.h"
#include "gui/cameras/town_camera.h"
#include "gui/front/game_gui_base.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "support/screen.h"
#include "town/tutorials/tutorial_manager.h"

TownVisit::TownVisit() {
    for (int lesson = 0; lesson < static_cast<int>(TutorialType::Count); ++lesson)
        TutorialManager::DoneTutorial(static_cast<TutorialType>(lesson));
    GameLock::SetAllBuildingLocked(false);
    PlayerProfile::SetGameIsNotNew();
    PlayerProfile::SaveGame();
    GoToTown();
}

void TownVisit::GoToTown() {
    const engine::Ref<GameGUIBase> old_front = GameGUIBase::Instance();
    GameSystem::LoadTown();
    if (!RunUntil([&] { return !old_front && GameGUIBase::Instance() && !GameState::IsLeavingScene(); }, 10))
        throw std::runtime_error("the town doesn't load");
    Run(0.8f);  // it is uncovered, and no pop-up has come yet
}

void TownVisit::Open(BuildingType building) {
    engine::Scene::FindAll<TownCamera>().at(0)->SetCameraToBuilding(building);
    Step();
    Press("Sign/EnterButton");
}

void TownVisit::Open(BuildingType building, std::string_view tab) {
    Open(building);
    Press("MainTab/" + std::string(tab) + "Button");
}

void TownVisit::Press(std::string_view names) {
    Screen::Click(names);
    Screen::Settle();
}

void TownVisit::Leave() {
    Press("Houses/CloseButton");
}
