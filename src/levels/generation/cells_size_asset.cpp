/*
 * Keeps one table of cell sizes for the whole program: Init copies an asset's entries into it,
 * Reset zeroes it, and a type without an entry reads as 0.
 */
#include "levels/generation/cells_size_asset.h"

#include <array>

#include "levels/run/dungeon_level.h"

namespace {

std::array<float, static_cast<std::size_t>(DungeonLevelType::Count)> cell_sizes{};

}  // namespace

void CellsSizeAsset::Reset() {
    cell_sizes = {};
}

void CellsSizeAsset::Init() const {
    for (const auto& [type, size] : cellParameters)
        cell_sizes[static_cast<std::size_t>(DungeonLevel::GetLevelType(type))] = size;
}

float CellsSizeAsset::GetCellSize(DungeonLevelType type) {
    return cell_sizes.at(static_cast<std::size_t>(type));
}
