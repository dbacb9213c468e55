#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/engine_types.h"
#include "core/texts/ranges.h"

enum class LevelDifficulty { Child, Easy, Normal, Hard, VeryHard, Impossible, Unknown };

/// How hard a dungeon level is for the player, judged by how far its recommended level is above his own.
namespace DifficultyManager {

struct DifficultyParameters {
    LevelDifficulty Difficulty = LevelDifficulty::Unknown;
    RangeInt LevelRange{1, 1};  // of recommended level minus player's level
    float ExpMultiplier = 1;
    std::string LocalizationKey;
};

void Reset();
void Load(const XmlNode& root);

/// Each level below all ranges takes a tenth from the experience of the first entry. What lies above them or
/// in a gap gets the last entry.
DifficultyParameters GetDifficultyParameters(std::uint64_t player_level,
                                             std::uint64_t dungeon_recommended_level);

LevelDifficulty GetDifficulty(std::string_view text);

}  // namespace DifficultyManager
