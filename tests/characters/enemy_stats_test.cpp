/*
 * Checks the numbers an enemy gets from its level curve and the limits that hold when single
 * parameters are changed. The first test sets a curve, raises the level and compares the results,
 * including the event sent for damage. The second changes parameters of stats that have no curve.
 */
#include "characters/stats/enemy_stats.h"

#include <gtest/gtest.h>

namespace {

using enum CharacterParameterType;

TEST(EnemyStats, GrowAlongTheirCurve) {
    const AILevelSettings curve{.name = "plain",
                                .base_hp = 25,
                                .base_damage = 7,
                                .base_block = 2,
                                .base_exp = 5,
                                .base_speed_modifier = 2,
                                .hp_to_lvl = 6,
                                .damage_to_lvl = 1.5f,
                                .block_to_lvl = -1,
                                .exp_to_lvl = 3,
                                .anim_speed_to_lvl = 0.25f,
                                .move_speed_to_lvl = 0.5f,
                                .rotate_speed_to_lvl = 10};
    EnemyStats stats(nullptr);
    // Before a curve has been set the speed is 0. That differs from setting a null curve, which
    // further down gives the plain speed of 3.
    EXPECT_EQ(stats.CalcMoveSpeed(3, MovementMode::Run), 0);
    stats.SetLevelSettings(&curve);
    std::uint64_t told = 0;
    // Connected before the level changes, because the new damage is told during SetLevel.
    stats.GetEventParameterUlong(Attack).Connect([&](std::uint64_t damage) { told = damage; });

    // Three steps above level 1. Damage is 7 + 1.5 × 3 = 11.5, cut to 11; health is 25 + 6 × 3 =
    // 43; block would be −1 and stops at 0. Running speed is 3 × 2 × (1 + 0.5 × 3) = 15, while the
    // attack animation leaves out the base modifier: 1 + 0.25 × 3 = 1.75.
    stats.SetLevel(4);
    EXPECT_EQ(told, 11u);
    EXPECT_EQ(stats.GetTotalUlongParameterValue(Health), 43u);
    EXPECT_EQ(stats.GetUlongParameterValue(Block), 0u);
    EXPECT_EQ(stats.KillExperience(), 14u);
    EXPECT_EQ(stats.AttackAnimationSpeed(), (AttackSpeeds{1.75f, 1.75f}));
    EXPECT_EQ(stats.CalcMoveSpeed(3, MovementMode::Run), 15);
    EXPECT_EQ(stats.CalcRotationSpeed(100), 130);

    stats.SetLevelSettings(nullptr);
    EXPECT_EQ(stats.GetTotalUlongParameterValue(Health), 100u);
    EXPECT_EQ(stats.CalcMoveSpeed(3, MovementMode::Run), 3);
}

TEST(EnemyStats, KeepToTheirLimitsAndIgnoreWhatTheyLack) {
    EnemyStats stats(nullptr);
    // Damage is unsigned and starts at 1, so taking away 5 must stop at 0 and not wrap round.
    stats.DecParameter(Attack, std::uint64_t{5});
    stats.IncParameter(MoveSpeedModifier, 20.0f);
    stats.SetParameter(AttackSpeedModifier, 0.0f);
    // Health is already full at 100, so it does not rise. Armor as a float is something these
    // stats lack, and the change is ignored.
    stats.IncParameter(Health, std::uint64_t{5});
    stats.IncParameter(Armor, 5.0f);
    EXPECT_EQ(stats.Damage(), 0u);
    EXPECT_EQ(stats.GetFloatParameterValue(MoveSpeedModifier), 10);
    EXPECT_EQ(stats.GetFloatParameterValue(AttackSpeedModifier), 0.01f);
    EXPECT_EQ(stats.GetUlongParameterValue(Health), 100u);
    EXPECT_EQ(stats.GetFloatParameterValue(Armor), 0);

    stats.ResetParameter(Attack);
    EXPECT_EQ(stats.Damage(), 1u);
}

}  // namespace
