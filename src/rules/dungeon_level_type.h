#pragma once

#include <cstdint>

/// What a dungeon is built of.
enum class DungeonLevelType : std::int32_t { SecretLibrary, CrystallCave, Sewers, Canyon, Mansion, Count };
