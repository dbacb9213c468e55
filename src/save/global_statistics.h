#pragma once

#include <cstdint>
#include <optional>

#include "core/save/binary_unit.h"

/// The player's lifetime in figures, over all runs of the program.
namespace GlobalStatistics {

/// A first play that begins now.
void Reset();

void OnPlayerDie();
void OnNewLevelStart(std::optional<std::uint16_t> level_id);
void OnLevelLeave();
/// Counts only a victory.
void OnLevelEnd(bool is_won);

int PlaysCount();                 // runs of the program with a save
int PlayDaysCount();              // after the first day
std::uint64_t PlayTimeSeconds();  // up to the last save
std::uint64_t GlobalPlayTimeSeconds();
int DeathCount();
int LevelsCompleted();
int LevelsStarted();
int LevelsLeft();
std::uint16_t LastLevelId();

/// Brings the figures up to date first.
void Save(BinaryUnit& unit);
bool Load(BinaryUnit& unit);
bool IsInited();  // Load was tried

/// That of a saved block, by which copies of the save game are compared. 0 when the block is none or broken.
std::uint64_t ReadPlayTimeSecondsFromBinaryUnit(BinaryUnit& unit);

}  // namespace GlobalStatistics
