#include "windows/lessons/lessons.h"

#include "levels/level.h"
#include "rules/game_state.h"
#include "windows/lessons/intro_tutorial.h"
#include "windows/lessons/level_tutorial.h"
#include "windows/lessons/magic_chest_tutorial.h"
#include "windows/lessons/potion_tutorial.h"
#include "windows/lessons/potions_tab_tutorial.h"
#include "windows/lessons/town_first_tutorial.h"
#include "windows/lessons/town_second_tutorial.h"
#include "windows/lessons/town_third_tutorial.h"

std::vector<std::unique_ptr<TutorialBase>> MakeLessons() {
    std::vector<std::unique_ptr<TutorialBase>> lessons;
    lessons.push_back(std::make_unique<IntroTutorial>());
    lessons.push_back(std::make_unique<TownFirstTutorial>());
    lessons.push_back(std::make_unique<LevelTutorial>());
    lessons.push_back(std::make_unique<TownSecondTutorial>());
    lessons.push_back(std::make_unique<TownThirdTutorial>());
    lessons.push_back(std::make_unique<MagicChestTutorial>());
    lessons.push_back(std::make_unique<PotionTutorial>());
    lessons.push_back(std::make_unique<PotionsTabTutorial>());
    return lessons;
}

bool IsHeroPlaying() {
    const Level* const level = Level::Instance();
    return level && level->State() == Level::LevelState::InProgress && !GameState::IsPaused();
}
