/*
 * Finds units, lessons and items in a save game for the migration steps. The item walkers differ
 * in where they look, but all pass their lists to ConvertItems, which hands each item to a step's
 * callback and stops at the first refusal. Results point into the save game itself, and items
 * converted before a stop stay converted.
 */
#include "game/save/migration/migration_tools.h"

#include <string>

#include "core/save/packed_date.h"
#include "engine/scene/clock.h"

namespace MigrationManager {

BinaryUnit* FindUnit(BinaryData& save, BinaryUnitType type) {
    for (int i = 0; i < save.NumUnits(); ++i)
        if (save.GetUnit(i).Type() == type) return &save.GetUnit(i);
    return nullptr;
}

std::int64_t DateNow() {
    return PackDate(engine::Clock::UtcNow());
}

bool ConvertItems(BinaryUnit& list, const ItemConversion& convert) {
    for (int i = 0; i < list.NumChildren(); ++i) {
        BinaryUnit& item = list.GetChild(i);
        if (item.Type() == BinaryUnitType::Item && !convert(item)) return false;
    }
    return true;
}

// The check for exactly three lists also bounds num_lists, which must not be greater than 3.
void ConvertPlayerInventory(BinaryData& save, int num_lists, const ItemConversion& convert) {
    BinaryUnit* const inventory = FindUnit(save, BinaryUnitType::PlayerInventory);
    if (!inventory || inventory->NumChildren() != 3) return;
    for (int i = 0; i < num_lists; ++i) {
        BinaryUnit& list = inventory->GetChild(i);
        if (list.Type() != BinaryUnitType::InventoryList || !ConvertItems(list, convert)) return;
    }
}

void ConvertTownChest(BinaryData& save, const ItemConversion& convert) {
    BinaryUnit* const chest = FindUnit(save, BinaryUnitType::TownChest);
    if (!chest || chest->NumChildren() == 0) return;
    if (chest->GetChild(0).Type() == BinaryUnitType::InventoryList) ConvertItems(chest->GetChild(0), convert);
}

void ConvertStores(BinaryData& save, const ItemConversion& convert) {
    BinaryUnit* const stores = FindUnit(save, BinaryUnitType::StoresManager);
    if (!stores) return;
    for (int i = 0; i < stores->NumChildren(); ++i) {
        BinaryUnit& store = stores->GetChild(i);
        DataStream& stream = store.Stream();
        std::string name;
        std::int64_t next_update_time;
        std::uint8_t refreshes_done;
        stream.Seek(0);
        // The refresh count is not used; reading it only checks that the values before the items
        // are whole.
        if (!stream.ReadString(name) || !stream.ReadInt64(next_update_time) ||
            !stream.ReadByte(refreshes_done))
            return;
        // An overdue store ends the whole walk, not just its own turn. A time equal to now still
        // counts as current.
        if (UnpackDate(next_update_time) < engine::Clock::UtcNow()) return;
        ConvertItems(store, convert);
    }
}

void ConvertLevelsData(BinaryData& save, const ItemConversion& convert) {
    BinaryUnit* const levels = FindUnit(save, BinaryUnitType::LevelsData);
    if (!levels) return;
    for (int i = 0; i < levels->NumChildren(); ++i) {
        BinaryUnit& level = levels->GetChild(i);
        if (level.Type() != BinaryUnitType::LevelData) continue;
        for (int j = 0; j < level.NumChildren(); ++j) {
            BinaryUnit& inventory = level.GetChild(j);
            if (inventory.Type() == BinaryUnitType::Inventory && !ConvertItems(inventory, convert)) return;
        }
    }
}

// An empty optional means that an entry without a readable type came first; an optional holding
// null means that the whole list was read in vain. Callers must test the optional before the
// pointer.
std::optional<BinaryUnit*> FindTutorial(BinaryUnit& tutorials, TutorialType type) {
    for (int i = 0; i < tutorials.NumChildren(); ++i) {
        const auto found = ReadAt<std::int16_t>(tutorials.GetChild(i), 0);
        if (!found) return {};
        if (*found == static_cast<int>(type)) return &tutorials.GetChild(i);
    }
    return nullptr;
}

std::optional<TutorialState> FindTutorialState(BinaryUnit& tutorials, TutorialType type) {
    const auto tutorial = FindTutorial(tutorials, type);
    if (!tutorial) return {};
    if (!*tutorial) return TutorialState::Missing;
    const auto state = ReadAt<std::int16_t>(**tutorial, 2);
    if (!state) return {};
    // The number is not checked against the named states, but 16 bits can never give Missing,
    // which is 65536.
    return static_cast<TutorialState>(*state);
}

}  // namespace MigrationManager
