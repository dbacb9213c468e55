#pragma once

#include <cstdint>

#include "core/engine_types.h"
#include "core/save/binary_unit.h"
#include "events/event.h"
#include "rules/reward.h"
#include "town/quests/quest.h"

/// The inn's challenge: every day from 05:00 UTC some quests, and one reward when all are done.
namespace DailyChallengeManager {

void Reset();
/// The document "DailyChallenge".
void Load(const XmlNode& root);
/// Chooses new quests when the day is over.
void Update();

int NumDailyQuests();
Quest& GetQuest(int index);
std::int64_t TimeBeforeRefresh();  // ticks of 100 ns; negative once it is due

bool IsChallengeViewed();
void SetIsChallengeViewed(bool viewed);
bool IsDone();
bool IsRewardGained();
/// Counts as taken from here on. Whoever asks gives it to the player and saves.
Reward GetReward();
/// Anything of the above has changed.
GameEvent::Event<>& EventChanged();

void SaveData(BinaryUnit& unit);
/// False when the block is no challenge; then `ClearData` follows.
bool LoadData(BinaryUnit& unit);
/// A new challenge at once.
void ClearData();

}  // namespace DailyChallengeManager
