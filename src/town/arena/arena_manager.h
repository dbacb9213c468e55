#pragma once

#include <cstdint>

#include "core/save/binary_unit.h"
#include "events/event.h"
#include "levels/level.h"
#include "rules/reward.h"

/// The arena's books: how often the player may still fight, against whom, what he stakes and what he wins.
/// Each change is in the save file when its operation returns.
namespace ArenaManager {

enum class FightDifficulty : std::int32_t { Warmup, Competition, Unequal, Count };

void Reset();
/// Brings new attempts when their time has come.
void Update();

std::int32_t GetCurrentAttempts(FightDifficulty difficulty);
/// So many a refill brings.
std::int32_t GetMaxAttempts(FightDifficulty difficulty);
/// One more than all the competitions that he has won.
std::int32_t GetCurrentCompetitionLevel();
::Reward GetFightBet(FightDifficulty difficulty);

/// Takes the bet and an attempt; whether one is left, the caller asks. False when he can't pay.
bool TryStartFight(FightDifficulty difficulty);
/// Of the fight that the player has chosen, and the level of its opponents. One that nobody chose is a
/// warm-up.
FightDifficulty CurrentDifficulty();
std::uint64_t LevelDifficulty();
/// Counts a win or a loss and pays its prize, which is his even if he never sees it.
void OnArenaEnd(Level::LevelState result);
/// What the last fight has paid.
const ::Reward& Reward();

/// A refill before its time, which he has bought or watched a film for.
void Refresh();
bool CanRefresh();
std::uint8_t RefreshesDone();      // since the last one that came by itself
std::int64_t TimeBeforeRefresh();  // ticks of 100 ns; negative once it is due
/// After every refill.
GameEvent::Event<>& EventRefresh();

void SaveData(BinaryUnit& unit);
/// False when the block is too short; then `SetInitValues` follows.
bool LoadData(BinaryUnit& unit);
/// For a new game.
void SetInitValues();

}  // namespace ArenaManager
