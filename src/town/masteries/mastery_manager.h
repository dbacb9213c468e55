#pragma once

#include <cstdint>
#include <string_view>

#include "core/engine_types.h"
#include "events/event.h"
#include "town/masteries/mastery_data.h"
#include "town/masteries/mastery_type.h"

/// The seven masteries. The hero trains one at a time, for minutes or hours of the real clock, also while the
/// game is closed.
namespace MasteryManager {

void Reset();
void Load(const XmlNode& root);
/// After the last document. Throws AssetLoadException when a mastery or its training table is missing.
void CheckData();

/// Null for `Count` and `Unknown`.
const MasteryInfo* GetMasteryInfo(MasteryType type);
/// Null also until the save game is read. From then on it stays where it is.
MasteryData* GetMasteryData(MasteryType type);
/// False when no mastery has this name.
bool TrySetMasteryLevel(std::string_view name, std::int32_t level);
/// Some skill has been unlocked, and the player hasn't looked at it yet.
bool CanImproveSomeSkill();

/// Pays for the next level. False when he can't, when there is none, and while a training runs.
bool TryStartTraining(MasteryData& mastery);
/// Its price is paid back.
void BreakTraining();
/// Ends a training whose time has come.
void Update();
/// Null when no training runs.
MasteryData* TrainingMastery();
GameEvent::Event<>& EventTrainingMasteryChanged();

/// The one whose training has ended, until the player has been told; else null.
MasteryData* EndedTrainingMastery();
void SetEndedTrainingMastery(MasteryData& mastery);
/// The file is written.
void ClearEndedTrainingMastery();

void SaveMasteryData(BinaryUnit& unit);
/// False when something couldn't be read; that costs only itself. An empty block is a fresh start.
bool LoadMasteryData(BinaryUnit& unit);
/// For a new game.
void ClearMasteryData();

}  // namespace MasteryManager
