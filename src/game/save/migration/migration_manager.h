#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "core/save/binary_data.h"

/// Brings a save game of an older format up to the current one, version by version, before anybody reads it.
namespace MigrationManager {

/// What some steps ask of the game's data.
struct MigrationContent {
    struct MapPoint {
        std::uint16_t id = 0, level_id = 0;
    };
    std::vector<MapPoint> map_levels;
    std::function<bool(std::uint16_t item_id)> is_level_item;
};

/// False when nothing had to be done, and for a save of the first version, which is emptied.
/// It also takes over locks from before version 4, and deletes a file that version 6 made useless.
bool Migrate(BinaryData& save_data);  // with the loaded data
bool Migrate(BinaryData& save_data, const MigrationContent& content);

}  // namespace MigrationManager
