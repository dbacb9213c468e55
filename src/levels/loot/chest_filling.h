#pragma once

#include <cstdint>
#include <span>

class Chest;
class LevelInfo;

/// Spreads the loot of a new run over its chests, the best things into the best chests. What finds no place
/// is not in the level.
void FillChests(std::span<Chest* const> chests, const LevelInfo& level, std::uint64_t player_level);
