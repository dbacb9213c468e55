#pragma once

#include <cstdint>

class BinaryUnit;

/// What has happened in the run in progress, and in each level over all runs. Both are saved.
namespace LevelsStatistics {

void Reset();

/// The counters of one level, in the order of the save game.
struct GlobalLevelStatistics {
    std::int32_t Starts = 0, Completes = 0, Loses = 0;
    std::int32_t LeavesFromStartDoor = 0, LeavesFromMenu = 0, Continues = 0;
    std::int32_t Death = 0, Ressurections = 0, Retries = 0, ShrineActivations = 0;
    std::int32_t LoseStreak = 0;  // long attempts since the last victory

    void ResetLoseStreak() { LoseStreak = 0; }
    void IncrementLoseStreak();
};

/// Of the chosen level; null without one.
GlobalLevelStatistics* GetLevelStatistics();
/// Victories in all levels.
std::int32_t TotalCompletes();

/// A run begins. Before the first one, nothing is counted for a run.
void OnNewLevel();
/// Each frame of a dungeon.
void Update();
void AddExperience(std::uint64_t experience);
void AddKill();
void AddDamageDealed(std::uint64_t damage);
void AddDamageRecieved(std::uint64_t damage);
void AddDamageBlocked(std::uint64_t damage);
void AddHealed(std::uint64_t health);
void AddPotionUse();
void AddSecretFound();

// These count for the chosen level.
void OnNewLevelStart();
void OnLevelContinue();  // writes the save file
void OnLeaveFromStartDoor();
void OnLeaveFromMenu();
void OnRetry();
void OnPlayerDie();
// And these for both.
void OnRessurect();
void AddShrineActivation();
void OnLevelEnd();

// Of the run; they stay after its end.
std::uint64_t Experience();
std::int32_t Killed();
std::uint64_t DamageDealed();
std::uint64_t DamageRecieved();
std::uint64_t DamageBlocked();
std::uint64_t Healed();
std::int32_t PotionsUsed();
std::int32_t Resurrections();
float LevelTime();  // seconds
std::int32_t ShrineActivations();
std::int32_t SecretsFound();

void Save(BinaryUnit& unit);
/// False when a level's counters are cut short; those before it stay.
bool Load(BinaryUnit& unit);

}  // namespace LevelsStatistics
