/*
 * Lifts an old save game to the current format by running a chain of steps, each from one version
 * to the next. The first Migrate gathers what the steps need from the level and item managers, so
 * those must be filled by then; the second picks the first step by the save's version, runs the
 * rest in order and rewinds the streams for the readers.
 */
#include "game/save/migration/migration_manager.h"

#include <algorithm>

#include "game/save/migration/migration_steps.h"
#include "items/items_manager.h"
#include "levels/map/levels_manager.h"

namespace MigrationManager {
namespace {

constexpr int kFirstVersion = 2;
constexpr void (*kSteps[])(BinaryData&, const MigrationContent&) = {
    Migrate_2_3,   Migrate_3_4,   Migrate_4_5,   Migrate_5_6,   Migrate_6_7,   Migrate_7_8,
    Migrate_8_9,   Migrate_9_10,  Migrate_10_11, Migrate_11_12, Migrate_12_13, Migrate_13_14,
    Migrate_14_15, Migrate_15_16, Migrate_16_17, Migrate_17_18, Migrate_18_19, Migrate_19_20,
    Migrate_20_21, Migrate_21_22, Migrate_22_23, Migrate_23_24, Migrate_24_25,
};
// Each new version needs its step at the end of the table: 2 + 23 steps = 25.
static_assert(kFirstVersion + std::size(kSteps) == BinaryData::Version);

/// The owners read each unit from its start.
void rewind(BinaryUnit& unit) {
    unit.Stream().Seek(0);
    for (int i = 0; i < unit.NumChildren(); ++i) rewind(unit.GetChild(i));
}

}  // namespace

bool Migrate(BinaryData& save_data) {
    MigrationContent content;
    for (int i = 0; i < LevelsManager::NumMapLevels(); ++i)
        content.map_levels.push_back(
            {LevelsManager::GetMapLevelAt(i).Id(), LevelsManager::GetMapLevelAt(i).LevelId()});
    // An unknown id gives a null pointer, for which dynamic_cast yields null, so it counts as no
    // level item.
    content.is_level_item = [](std::uint16_t id) {
        return dynamic_cast<const LevelItemInfo*>(ItemsManager::GetInfo(id)) != nullptr;
    };
    return Migrate(save_data, content);
}

bool Migrate(BinaryData& save_data, const MigrationContent& content) {
    const int version = save_data.LoadVersion();
    if (version == -1 || version == BinaryData::Version) return false;
    if (version == 1) {
        save_data.Clear();
        return false;
    }
    // Version 23 starts at index 21, Migrate_23_24, and ends with Migrate_24_25.
    for (int from = std::max(version, kFirstVersion); from < BinaryData::Version; ++from)
        kSteps[from - kFirstVersion](save_data, content);
    // The steps leave the streams wherever they last read or wrote.
    for (int i = 0; i < save_data.NumUnits(); ++i) rewind(save_data.GetUnit(i));
    return true;
}

}  // namespace MigrationManager
