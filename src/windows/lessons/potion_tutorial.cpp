#include "windows/lessons/potion_tutorial.h"

#include "town/tutorials/tutorial_manager.h"

using Stage = PotionTutorialPart::Stage;

void PotionTutorial::Update() {
    potion_tutorial.Update();
    if (potion_tutorial.CurrentStage() == Stage::Done) Done();
}

void PotionTutorial::Done() {
    tear_down();
    TutorialManager::DoneTutorial(TutorialType::PotionsTab);
    TutorialBase::Done();
}

void PotionTutorial::onSceneLoaded(SceneLoadType scene) {
    if (potion_tutorial.CurrentStage() >= Stage::DrinkPotion) return Done();
    potion_tutorial.ClearState();  // its quest may have come from the save game
    is_dungeon(scene) ? set_up() : ClearState();
}
