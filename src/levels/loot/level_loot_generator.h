#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "items/item_data.h"

/// What there is to find in a dungeon. A player below the dungeon's level finds more and better things, one
/// far above it fewer. The seed has no part in it.
namespace LevelLootGenerator {

using Items = std::vector<std::shared_ptr<ItemData>>;

std::uint64_t GetGoldCount(std::uint64_t player_level, std::uint64_t dungeon_level);
std::uint64_t GetDiamondsCount(std::uint64_t player_level, std::uint64_t dungeon_level);
std::uint64_t GetMagicKeysCount(std::uint64_t player_level, std::uint64_t dungeon_level);

// These append to `items`.
void GetGems(std::uint64_t player_level, std::uint64_t dungeon_level, Items& items);
void GetBooks(std::uint64_t player_level, std::uint64_t dungeon_level, Items& items);
/// Potions.
void GetUsedItems(Items& items);
/// Weapons, shields and clothes, no kind twice.
void GetCommonDressedItems(std::uint64_t player_level, std::uint64_t dungeon_level, std::int32_t extra_count,
                           Items& items);
void GetTopDressedItems(std::uint64_t player_level, std::uint64_t dungeon_level, std::int32_t extra_count,
                        Items& items);

}  // namespace LevelLootGenerator
