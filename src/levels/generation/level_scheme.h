#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "core/math/weighted_list.h"
#include "levels/generation/cell_type.h"
#include "rules/dungeon_level_type.h"

/// The layout of a dungeon: a row of sections, of each of which one scheme is drawn. Every `Load` throws an
/// AssetLoadException.
struct LevelScheme {
    /// A room at its place.
    struct Cell {
        std::uint8_t SchemeId = 0;  // unique in the layout; part of the ids of saved objects
        std::uint16_t Id = 0;       // of its `LevelCell`
        Vec3 Position{0};
        ::CellType CellType = ::CellType::Normal;
        std::string ConnectionTypes;

        void Load(const XmlNode& element);
        static ::CellType GetCellType(std::string_view text);
    };

    /// Rooms, and the sets of enemies and chests that fit into them.
    struct Scheme {
        std::vector<Cell> Cells;
        WeightedList<std::string> EnemyPrefabs, UniqueChestPrefabs;

        void Load(const XmlNode& element);
        // Empty when it has none.
        std::string GetEnemyPrefabKey(GameRandom::RandomType stream) const;
        std::string GetUniqueChestPrefabKey(GameRandom::RandomType stream) const;
    };

    struct Section {
        WeightedList<Scheme> Schemes;

        void Load(const XmlNode& element);
        /// Null when it has none.
        const Scheme* GetScheme(GameRandom::RandomType stream) const;
    };

    std::string Name;
    DungeonLevelType LevelType = DungeonLevelType::SecretLibrary;
    std::vector<Section> Sections;

    void Load(const XmlNode& element);
    /// A line for each room of an unknown kind, which leaves a hole, and each id that a run can have twice.
    std::vector<std::string> Mistakes() const;
};

/// All layouts, from the documents "LevelSchemes".
namespace LevelSchemesManager {

void Reset();
void Load(const XmlNode& root);
/// Null when none has this name; the miss is logged.
const LevelScheme* GetLevelScheme(std::string_view name);

}  // namespace LevelSchemesManager
