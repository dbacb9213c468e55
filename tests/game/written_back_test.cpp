#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <iterator>

#include "core/save/binary_data.h"
#include "engine/base/enum_words.h"
#include "save/save_blocks.h"
#include "support/calendar.h"
#include "support/running_game.h"

namespace {

using Type = BinaryUnitType;

constexpr const char* kName = "christmas_eve";

BinaryData read_stored() {
    std::ifstream file(std::string("tests/saves/") + kName + ".data", std::ios::binary);
    DataStream stream({std::istreambuf_iterator<char>(file), {}});
    BinaryData data;
    EXPECT_TRUE(data.Load(stream));
    return data;
}

/// Later builds may have added units, and values at the end of one, but nothing is lost or changed.
bool holds(const BinaryUnit& unit, const BinaryUnit& stored) {
    std::vector<std::uint8_t> bytes = unit.Stream().GetBytes();
    const std::vector<std::uint8_t> stored_bytes = stored.Stream().GetBytes();
    bytes.resize(std::min(bytes.size(), stored_bytes.size()));
    if (unit.Type() != stored.Type() || bytes != stored_bytes) return false;
    for (int i = 0; i < stored.NumChildren(); ++i) {
        bool is_there = false;
        for (int k = 0; k < unit.NumChildren() && !is_there; ++k)
            is_there = holds(unit.GetChild(k), stored.GetChild(i));
        if (!is_there) return false;
    }
    return true;
}

}  // namespace

/// Reading and writing may agree with each other and still not with the files that players have.
TEST(StoredSave, IsWrittenBackAsItWasRead) {
    constexpr Type read_at_start[] = {Type::PlayerInventory,      Type::PlayerItemsBag,
                                      Type::PlayerStats,          Type::PlayerCurrency,
                                      Type::MasteryManager,       Type::LevelsData,
                                      Type::StoresManager,        Type::TownChest,
                                      Type::ActiveQuests,         Type::TownBuildingsLocked,
                                      Type::PlayerLevelVariables, Type::TutorialManager,
                                      Type::MagicChest,           Type::IAPStore,
                                      Type::ArenaManager,         Type::LevelsStatistics,
                                      Type::SalaryManager,        Type::DailyChallenge,
                                      Type::HolidaysManager,      Type::DisappearItems,
                                      Type::PotionSlots,          Type::PlayerGlobalVariables};
    constexpr Type read_below[] = {Type::ShrineCards, Type::PlayerLevelInventory};

    BinaryData stored = read_stored();
    const auto expect_same = [&](const Type type) {
        SCOPED_TRACE(engine::EnumText(type));
        PlayerProfile::Blocks::Save({type}, false);
        int i = 0;
        while (stored.GetUnit(i).Type() != type) ++i;
        EXPECT_TRUE(holds(PlayerProfile::Blocks::Unit(type), stored.GetUnit(i)));
    };

    Calendar::Set(2026, 12, 24, 12, 15);  // when it was written, so that nothing is due
    RunningGame game;
    game.RelaunchFrom(kName);
    std::ranges::for_each(read_at_start, expect_same);
    game.Continue();
    std::ranges::for_each(read_below, expect_same);
}
