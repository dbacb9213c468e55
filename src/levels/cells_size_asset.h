#pragma once

#include <string>
#include <vector>

#include "engine/templates/fields.h"

/// The size of the cells from which each kind of dungeon is built.
struct CellsSizeAsset {
    struct Cell {
        std::string type;
        float size = 0;  // metres

        void Describe(engine::Fields& fields) {
            fields("type", type);
            fields("size", size);
        }
    };
    std::vector<Cell> cells;

    void Describe(engine::Fields& fields) { fields.Each("Cell", cells); }
    /// From here on levels are built with these sizes. Placeholder: no levels are built.
    void Init() const {}
};
