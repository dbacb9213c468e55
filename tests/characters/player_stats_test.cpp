#include "characters/stats/player_stats.h"

#include <gtest/gtest.h>

#include "items/inventory/human_inventory.h"
#include "rules/balance/experience_manager.h"

namespace {

TEST(PlayerStats, ExperienceRaisesAsManyLevelsAsItPays) {
    HumanInventory inventory({4, 20, true});
    PlayerStats stats(inventory);
    stats.SetStartValues();
    const std::uint64_t two_levels = ExperienceManager::GetExp(1) + ExperienceManager::GetExp(2);
    stats.AddExperience(two_levels - 1);
    EXPECT_EQ(stats.Level(), 2u);
    stats.AddExperience(1);
    EXPECT_EQ(stats.Level(), 3u);
    EXPECT_EQ(stats.CurrentExperience(), 0u);
    EXPECT_EQ(stats.StatPoints(), 9u);
}

TEST(PlayerStats, ComeBackFromTheSaveGame) {
    HumanInventory inventory({4, 20, true});
    PlayerStats stats(inventory);
    stats.SetStartValues();
    stats.AddExperience(ExperienceManager::GetExp(1) + 7);
    BinaryUnit unit(BinaryUnitType::PlayerStats);
    stats.SaveStats(unit);
    EXPECT_EQ(unit.Stream().Length(), 104);

    PlayerStats loaded(inventory);
    unit.Stream().Seek(0);
    EXPECT_TRUE(loaded.LoadStats(unit));
    EXPECT_EQ(loaded.Level(), 2u);
    EXPECT_EQ(loaded.CurrentExperience(), 7u);
    EXPECT_EQ(loaded.GetStatBase(PlayerStatType::Agility), 5u);

    std::vector<std::uint8_t> bytes = unit.Stream().GetBytes();
    bytes.resize(96);
    BinaryUnit cut(BinaryUnitType::PlayerStats);
    cut.Stream() = DataStream(bytes);
    EXPECT_FALSE(loaded.LoadStats(cut));
}

}  // namespace
