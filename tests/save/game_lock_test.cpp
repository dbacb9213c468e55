/*
 * Saves and loads which buildings, tabs and features are locked, and checks the exact bytes as
 * well as damaged blocks. The locks are state shared by the whole process, so the tests call
 * Reset() before they load or compare. Features lie in the block's own stream and each building in
 * a child unit.
 */
#include "save/game_lock.h"

#include <gtest/gtest.h>

using namespace GameLock;

namespace {

using Bytes = std::vector<std::uint8_t>;

// Builds a block by hand from raw bytes, so that it can also hold what Save would not write.
// Writing leaves the stream at its end; it is set back to 0 for Load to read from the start.
BinaryUnit locks(const Bytes& features, const std::vector<Bytes>& buildings) {
    BinaryUnit unit(BinaryUnitType::TownBuildingsLocked);
    for (const std::uint8_t byte : features) unit.Stream().WriteByte(byte);
    for (const Bytes& bytes : buildings) {
        DataStream& stream = unit.CreateChildUnit(BinaryUnitType::BuildingLocked).Stream();
        for (const std::uint8_t byte : bytes) stream.WriteByte(byte);
    }
    unit.Stream().Seek(0);
    return unit;
}

// One byte for each of the 13 features, where 0 means open.
const Bytes kAllFeaturesOpen(13, 0);

}  // namespace

TEST(GameLock, EverythingCanBeLockedSavedAndLoaded) {
    // Everything is locked first and the exceptions are opened after it; the other way round they
    // would be locked again.
    SetAllBuildingLocked(true);
    SetFullBuildingLocked(BuildingType::Store, false);
    SetBuildingTabLocked(BuildingType::Inn, InnTabs::DailyChallenge, false);
    SetLocked(Feature::Minimap, false);
    BinaryUnit saved(BinaryUnitType::TownBuildingsLocked);
    Save(saved);

    // Reset opens everything, so each lock found after loading must come from the block.
    Reset();
    EXPECT_FALSE(GetBuildingMainTabLocked(BuildingType::Board));
    EXPECT_FALSE(IsLocked(Feature::Sell));

    saved.Stream().Seek(0);
    EXPECT_TRUE(Load(saved));
    EXPECT_TRUE(GetBuildingMainTabLocked(BuildingType::Board));
    EXPECT_TRUE(GetBuildingTabLocked(BuildingType::Blacksmith, BlacksmithTabs::Work));
    EXPECT_TRUE(GetBuildingTabLocked(BuildingType::Inn, InnTabs::Guild));
    EXPECT_FALSE(GetBuildingTabLocked(BuildingType::Inn, InnTabs::DailyChallenge));
    EXPECT_FALSE(GetBuildingMainTabLocked(BuildingType::Store));
    // Opening the full building opened its tabs too, whereas at the inn one tab alone was opened.
    EXPECT_FALSE(GetBuildingTabLocked(BuildingType::Store, StoreTabs::Specials));
    EXPECT_TRUE(IsLocked(Feature::PotionSlots));
    EXPECT_FALSE(IsLocked(Feature::Minimap));
}

TEST(GameLock, TheSavedFormHasAllTabsAndFeatures) {
    Reset();
    BinaryUnit saved(BinaryUnitType::TownBuildingsLocked);
    Save(saved);
    // Each building has its type in two bytes, low byte first, one byte for the main tab, the
    // number of tabs in two bytes and then one byte for each tab. Thus {4, 0, 1, 3, 0, 1, 0, 1} is
    // building 4, the inn, with its main tab locked and the first and last of three tabs locked.
    const std::vector<Bytes> buildings = {{0, 0, 0, 0, 0},
                                          {1, 0, 0, 0, 0},
                                          {2, 0, 0, 4, 0, 0, 0, 0, 0},
                                          {3, 0, 0, 4, 0, 0, 0, 0, 0},
                                          {4, 0, 0, 3, 0, 0, 0, 0},
                                          {5, 0, 0, 4, 0, 0, 0, 0, 0}};
    EXPECT_EQ(saved.Stream().GetBytes(), kAllFeaturesOpen);
    ASSERT_EQ(saved.NumChildren(), 6);
    for (int i = 0; i < 6; ++i) EXPECT_EQ(saved.GetChild(i).Stream().GetBytes(), buildings[std::size_t(i)]);
}

TEST(GameLock, DamagedAndForeignBlocksGiveWhatTheyHold) {
    const auto inn_tab = [](int tab) { return GetBuildingTabLocked(BuildingType::Inn, tab); };
    struct Case {
        const char* what;
        Bytes features;
        std::vector<Bytes> buildings;
        bool loads;
        bool is_main_locked, is_first_tab_locked, is_last_tab_locked, is_sell_locked;
    };
    const Bytes sell(13, 1);
    // A building that can't be read makes Load fail before the features take effect, so Sell stays
    // open there. Cut features fail as well but keep what was read, and seven bytes are enough to
    // reach Sell. Unknown building types, 6 or -1, are passed over without failure, and the inn
    // after them is still read.
    const Case cases[] = {
        {"no buildings", sell, {}, true, false, false, false, true},
        {"the later of two wins",
         sell,
         {{4, 0, 0, 0, 0}, {4, 0, 1, 3, 0, 1, 0, 1}},
         true,
         true,
         true,
         true,
         true},
        {"fewer tabs than the window has", sell, {{4, 0, 1, 1, 0, 1}}, true, true, true, false, true},
        {"less than no tabs", sell, {{4, 0, 1, 0xff, 0xff}}, false, true, false, false, false},
        {"cut tabs", sell, {{4, 0, 1, 3, 0, 1}}, false, true, true, false, false},
        {"a building of another game",
         sell,
         {{6, 0, 1, 0, 0}, {4, 0, 1, 0, 0}},
         true,
         true,
         false,
         false,
         true},
        {"a building below all", sell, {{0xff, 0xff, 1, 0, 0}}, true, false, false, false, true},
        {"cut features", {1, 1, 1, 1, 1, 1, 1}, {}, false, false, false, false, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Reset();
        BinaryUnit unit = locks(c.features, c.buildings);
        EXPECT_EQ(Load(unit), c.loads);
        EXPECT_EQ(GetBuildingMainTabLocked(BuildingType::Inn), c.is_main_locked);
        EXPECT_EQ(inn_tab(0), c.is_first_tab_locked);
        EXPECT_EQ(inn_tab(InnTabs::DailyChallenge), c.is_last_tab_locked);
        // This index is one past the last tab, and it must count as open even when the tabs before
        // it are locked.
        EXPECT_FALSE(inn_tab(InnTabs::Count));
        EXPECT_EQ(IsLocked(Feature::Sell), c.is_sell_locked);
    }
}
