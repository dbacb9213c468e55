#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/engine_types.h"
#include "core/math/weighted_list.h"

/// A kind of room in a layout, such as a hall of the library, and the pieces of which it may be made. Every
/// `Load` throws an AssetLoadException.
struct LevelCell {
    struct Prefab {
        std::uint8_t Id = 0;  // part of the ids of saved objects
        std::string Address;
    };

    /// Pieces of which the room gets one at most: its walls, its furniture, its chest.
    struct CellPrefabCollection {
        float EmptyChance = 0;
        WeightedList<Prefab> Prefabs;

        void Load(const XmlNode& element);
        /// Without id and address when it gives none.
        Prefab GetPrefab(GameRandom::RandomType stream) const;
    };

    struct Variation {
        std::vector<CellPrefabCollection> PrefabCollections;

        void Load(const XmlNode& element);
    };

    std::uint16_t Id = 0;
    std::string Name;
    WeightedList<Variation> Variations;

    void Load(const XmlNode& element);
    /// Null when it has none.
    const Variation* GetVariation(GameRandom::RandomType stream) const;
};

/// All kinds of rooms, from the documents "LevelCells".
namespace LevelCellsManager {

void Reset();
void Load(const XmlNode& root);
bool HasLevelCell(std::uint16_t id);
/// Null when none has this id; the miss is logged.
const LevelCell* GetLevelCell(std::uint16_t id);

}  // namespace LevelCellsManager
