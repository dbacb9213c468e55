#pragma once

#include <cstdint>

#include "game/save/player_account.h"

/// The numbers of both are those in the save game.
enum class TutorialType : std::int32_t {
    Intro,
    TownFirst,
    Level,
    TownSecond,
    TownThird,
    MagicChest,
    Potion,
    PotionsTab,
};
enum class TutorialState : std::int32_t { None, Running, Done };

/// The lessons that open the town and the game's features one by one. Placeholder: none ever begins.
namespace TutorialManager {

inline void Init() {}
inline void Update() {}

inline TutorialState GetTutorialState(TutorialType type) {
    return type == TutorialType::Intro && !PlayerProfile::IsNewGame() ? TutorialState::Done
                                                                      : TutorialState::None;
}
inline bool IsTutorialInProgress(TutorialType type) {
    return GetTutorialState(type) == TutorialState::Running;
}
inline void StartTutorial(TutorialType) {}
/// For a new game.
inline void ClearState() {}

}  // namespace TutorialManager
