#include "windows/lessons/lessons.h"

#include "levels/level.h"
#include "rules/game_state.h"
#include "windows/lessons/intro_tutorial.h"
#include "windows/lessons/level_tutorial.h"
#include "windows/lessons/potion_tutorial.h"

namespace {

/// Placeholder: the lessons of the town never begin.
class TownTutorial : public TutorialBase {
public:
    using TutorialBase::TutorialBase;
    void Start() override {}

private:
    void onSceneLoaded(SceneLoadType) override { ClearState(); }
};

}  // namespace

std::vector<std::unique_ptr<TutorialBase>> MakeLessons() {
    std::vector<std::unique_ptr<TutorialBase>> lessons;
    lessons.push_back(std::make_unique<IntroTutorial>());
    lessons.push_back(std::make_unique<TownTutorial>(TutorialType::TownFirst));
    lessons.push_back(std::make_unique<LevelTutorial>());
    lessons.push_back(std::make_unique<TownTutorial>(TutorialType::TownSecond));
    lessons.push_back(std::make_unique<TownTutorial>(TutorialType::TownThird));
    lessons.push_back(std::make_unique<TownTutorial>(TutorialType::MagicChest));
    lessons.push_back(std::make_unique<PotionTutorial>());
    lessons.push_back(std::make_unique<TownTutorial>(TutorialType::PotionsTab));
    return lessons;
}

bool IsHeroPlaying() {
    const Level* const level = Level::Instance();
    return level && level->State() == Level::LevelState::InProgress && !GameState::IsPaused();
}
