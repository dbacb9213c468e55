#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "town/tutorials/tutorial_type.h"

class BinaryUnit;
class TutorialBase;

/// The lessons that open the town and the game's features one by one. They don't start themselves: the
/// dungeon and the town do that.
namespace TutorialManager {

void Reset();
/// All of them, in the order of their types.
void Init(std::vector<std::unique_ptr<TutorialBase>> lessons);
void Update();

void StartTutorial(TutorialType type);
void DoneTutorial(TutorialType type);
TutorialState GetTutorialState(TutorialType type);
bool IsTutorialInProgress(TutorialType type);
/// As the last `Update` found it.
bool IsAnyTutorialInProgress();
/// "intro", "town1" and so on, in any case.
TutorialType GetTutorialType(std::string_view text);

void Save(BinaryUnit& unit);
/// False when a record can't be read; that costs only itself.
bool Load(BinaryUnit& unit);
/// Asks a saved block, and leaves the lessons as they are.
bool IsDoneIn(const BinaryUnit& unit, TutorialType type);
/// For a new game.
void ClearState();

}  // namespace TutorialManager
