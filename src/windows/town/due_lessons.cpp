#include "windows/town/due_lessons.h"

#include <cstdint>

#include "characters/game_player.h"
#include "save/game_lock.h"
#include "town/feasts/magic_chest.h"
#include "town/tutorials/tutorial_manager.h"

namespace DueLessons {
namespace {

constexpr std::uint64_t kArenaLevel = 5;

bool is_done(TutorialType lesson) {
    return TutorialManager::GetTutorialState(lesson) == TutorialState::Done;
}

bool is_ahead(TutorialType lesson) {
    return TutorialManager::GetTutorialState(lesson) == TutorialState::None;
}

/// One at a visit, and none beside one that he broke off.
void start_later_lesson() {
    for (const TutorialType lesson : {TutorialType::MagicChest, TutorialType::TownThird})
        if (TutorialManager::IsTutorialInProgress(lesson)) return;
    if (is_ahead(TutorialType::MagicChest) && MagicChest::KeysOwned(MagicChest::Mode::Magic) > 0)
        TutorialManager::StartTutorial(TutorialType::MagicChest);
    else if (is_ahead(TutorialType::TownThird) &&
             PlayerProfile::GamePlayer().PlayerStats().Level() >= kArenaLevel)
        TutorialManager::StartTutorial(TutorialType::TownThird);
}

}  // namespace

void CatchUp() {
    if (!is_done(TutorialType::Intro) || !is_ahead(TutorialType::TownFirst)) return;
    if (!is_ahead(TutorialType::Level) || !GameLock::GetBuildingMainTabLocked(BuildingType::Gate))
        TutorialManager::DoneTutorial(TutorialType::TownFirst);
}

void Start() {
    using enum TutorialType;
    if (!is_done(Intro)) return;
    if (is_ahead(TownFirst)) return TutorialManager::StartTutorial(TownFirst);
    if (is_done(TownFirst) && is_done(Level) && is_ahead(TownSecond))
        TutorialManager::StartTutorial(TownSecond);
    else if (is_done(TownSecond))
        start_later_lesson();
    if (is_done(TownFirst) && is_ahead(PotionsTab)) TutorialManager::StartTutorial(PotionsTab);
}

}  // namespace DueLessons
