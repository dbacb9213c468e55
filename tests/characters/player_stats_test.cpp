/*
 * Checks how experience, points, gear and direct changes move the hero's numbers, and what is left
 * of them after a save. Some tests build PlayerStats over an inventory of their own, others use
 * the hero of the HeroNumbers fixture. Those about resets and books go through PlayerProfile and
 * hold a SavedGame for the whole test.
 */
#include "characters/stats/player_stats.h"

#include <gtest/gtest.h>

#include "characters/hero_numbers.h"
#include "core/saved_units.h"
#include "game/saved_game.h"
#include "items/inventory/human_inventory.h"
#include "rules/balance/experience_manager.h"
#include "save/save_blocks.h"

namespace {

TEST(PlayerStats, ExperienceRaisesAsManyLevelsAsItPays) {
    HumanInventory inventory({4, 20, true});
    PlayerStats stats(inventory);
    stats.SetStartValues();
    // One point short of the price of two levels pays for the first alone; the last point must
    // bring the second and leave nothing over.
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

    // The full block is thirteen values of eight bytes, 104 in all. 96 bytes are one value short
    // and must be refused.
    Cut(unit, 96);
    EXPECT_FALSE(loaded.LoadStats(unit));
}

TEST_F(HeroNumbers, ASavedLevelOfZeroCountsAsOne) {
    BinaryUnit unit(BinaryUnitType::PlayerStats);
    // Thirteen zeros have the right length, so the block is accepted and the level raised to 1.
    for (int i = 0; i < 13; ++i) unit.Stream().WriteUInt64(0);
    unit.Stream().Seek(0);
    EXPECT_TRUE(stats.LoadStats(unit));
    EXPECT_EQ(stats.Level(), 1u);
    EXPECT_EQ(Total(Parameter::Health), 66u);
}

TEST_F(HeroNumbers, ANewHeroHasHisNumbers) {
    using enum CharacterParameterType;
    EXPECT_EQ(stats.Damage(), 6u);
    EXPECT_EQ(stats.GetUlongParameterValue(Stamina), 55u);
    const std::pair<Parameter, float> fractions[] = {{Dodge, 0.0125f},
                                                     {CritChance, 0.0675f},
                                                     {Crit, 0.0875f},
                                                     {CarryWeight, 17.5f},
                                                     {MoveSpeedModifier, 1},
                                                     {AttackSpeedModifier, 1.2f},
                                                     {StaminaWasteReduce, 0.2f},
                                                     {ShrineHealing, 0.2f},
                                                     {BestBlockingTime, 0.7f},
                                                     {BleedingDamagePercent, 0.5f},
                                                     {BleedingDuration, 15},
                                                     {StaminaRecoverSpeed, 55.0f / 8},
                                                     {RangeAttackBlockChance, 0}};
    for (const auto& [type, value] : fractions) EXPECT_FLOAT_EQ(Fraction(type), value) << int(type);

    // Health dips before it grows: 119 at levels 2 and 5, back to 120 at 6. The first pair fixes
    // the type of the list, which the bare braces after it then take.
    for (const auto& [level, health] : {std::pair{1u, 120u}, {2, 119}, {5, 119}, {6, 120}, {8, 121}}) {
        stats.SetLevel(level);
        EXPECT_EQ(Total(Health), health) << level;
    }
    EXPECT_THROW(stats.GetUlongParameterValue(Dodge), std::invalid_argument);
    EXPECT_THROW(stats.GetParameterValueType(Count), std::invalid_argument);
}

TEST_F(HeroNumbers, WhatHeHoldsDecidesHowHeBlocksAndStrikes) {
    LoadItems();
    inventory.AddClothes(NewItem(1100));
    EXPECT_EQ(Fraction(Parameter::RangeAttackBlockChance), 0.5f);
    // The weapon alone gave 0.5. With the shield in hand as well, the 1.2 attack speed and the 0.2
    // stamina saving of a hero without one are gone.
    inventory.AddClothes(NewItem(502));
    EXPECT_EQ(Fraction(Parameter::RangeAttackBlockChance), 1);
    EXPECT_EQ(Fraction(Parameter::AttackSpeedModifier), 1);
    EXPECT_EQ(Fraction(Parameter::StaminaWasteReduce), 0);
    EXPECT_EQ(Total(Parameter::Block), inventory.BlockingWeapon()->HandItemParameters().block);

    inventory.SetShieldPosition(ShieldPosition::OnBack);
    EXPECT_EQ(Fraction(Parameter::AttackSpeedModifier), 1.2f);
}

TEST_F(HeroNumbers, OnlySpeedsTakeANegativeIncrease) {
    // Applied, this would leave Dodge at -0.4875; it is ignored and 0.0125 stays.
    stats.IncParameter(Parameter::Dodge, -0.5f);
    EXPECT_FLOAT_EQ(Fraction(Parameter::Dodge), 0.0125f);

    float told = 0;
    stats.GetEventParameterFloat(Parameter::MoveSpeedModifier).Connect([&](float value) { told = value; });
    // 1 - 5 = -4 is held at a floor of 0.01, and the listener is told the value after that limit,
    // not before.
    stats.IncParameter(Parameter::MoveSpeedModifier, -5.0f);
    EXPECT_EQ(told, 0.01f);
    stats.DecParameter(Parameter::StaminaWasteReduce, 0.2f);
    EXPECT_EQ(Fraction(Parameter::StaminaWasteReduce), 0);
}

TEST(PlayerStats, AResetGivesBackWhatWasSpentAndCostsMoreNextTime) {
    const SavedGame game;
    PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    // The reset gives 9 points in all, so 3 were his before these 6. Seven go to Strength, raising
    // damage from 6 to 13, and 2 stay unspent.
    stats.IncStatPoints(6);
    for (int i = 0; i < 7; ++i) stats.PointToStat(PlayerStatType::Strength);
    EXPECT_EQ(stats.Damage(), 13u);
    EXPECT_EQ(stats.CalculateStatsResetPrice(), 10u);

    stats.ResetStats();
    EXPECT_EQ(stats.StatPoints(), 9u);
    EXPECT_EQ(stats.Damage(), 6u);
    EXPECT_EQ(stats.CalculateStatsResetPrice(), 20u);

    // Nine points for twelve calls: Agility goes from 5 to 14 and three calls change nothing.
    for (int i = 0; i < 12; ++i) stats.PointToStat(PlayerStatType::Agility);
    EXPECT_EQ(stats.GetStat(PlayerStatType::Agility), 14u);
}

TEST(PlayerStats, WhatABookTaughtIsSavedBeforeAnybodySavesTheBagsWithoutIt) {
    SavedGame game;
    PlayerProfile::GamePlayer().OnBookRead(3);
    PlayerProfile::SaveInventoryAndChest(true);
    game.Start();
    EXPECT_EQ(PlayerProfile::GamePlayer().PlayerStats().CurrentExperience(), 3u);
}

TEST_F(HeroNumbers, HeTiresOnceAndEveryEffortCostsSomething) {
    stats.SetStartValues();
    int tired = 0;
    stats.EventOnTired().Connect([&] { ++tired; });
    const float full = stats.Stamina();
    // A reduction of 3 would turn the cost negative; a tenth is charged all the same, so 100 costs
    // 10.
    stats.SetParameter(Parameter::StaminaWasteReduce, 3.0f);
    stats.ReduceStamina(100, 0);
    EXPECT_FLOAT_EQ(stats.Stamina(), full - 10);
    EXPECT_EQ(tired, 0);
    // A tenth of 500 is 50, more than the 45 left of 55, so stamina stops at 0. The second call
    // finds it there and must not raise the event again.
    stats.ReduceStamina(500, 0);
    stats.ReduceStamina(500, 0);
    EXPECT_EQ(stats.Stamina(), 0);
    EXPECT_EQ(tired, 1);
}

}  // namespace
