#pragma once

#include <string>
#include <vector>

#include "engine/templates/fields.h"
#include "rules/dungeon_level_type.h"

/// The size of the cells from which each kind of dungeon is built.
struct CellsSizeAsset {
    struct CellTypeParameters {
        std::string type;
        float size = 0;  // metres

        void Describe(engine::Fields& fields) {
            fields("type", type);
            fields("size", size);
        }
    };
    std::vector<CellTypeParameters> cellParameters;

    void Describe(engine::Fields& fields) { fields.Each("Cell", cellParameters); }

    static void Reset();
    /// From here on levels are built with these sizes.
    void Init() const;
    static float GetCellSize(DungeonLevelType type);
};
