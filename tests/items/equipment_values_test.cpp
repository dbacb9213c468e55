/*
 * Checks that armor, damage and block grow with the level, and that the right row is picked for a
 * level. Small XML rows are parsed, loaded into the info types and then asked for their values.
 * The second test also reads the log for complaints about overlapping level ranges.
 */
#include "items/equipment/equipment_values.h"

#include <gtest/gtest.h>

#include "core/documents.h"
#include "core/player_folder.h"

namespace {

ClothesParametersInfo ClothesRow(const std::string& armor, const std::string& level_add) {
    ClothesParametersInfo row;
    row.Load(ParseDocument("<Row><Armor>" + armor + "</Armor><ArmorLevelAdd>" + level_add +
                           "</ArmorLevelAdd></Row>"));
    return row;
}

TEST(EquipmentValues, GrowWithEachLevel) {
    struct Case {
        const char *armor, *level_add;
        std::uint64_t level, expected;
    };
    // The addition counts from level 1 and the sum is cut to a whole number: 50 + 2.5 * 9 = 72.5
    // gives 72. Level 0 counts as level 1, a sum below zero gives 0, and one past the largest
    // number stops there.
    const Case cases[] = {
        {"50", "2.5", 10, 72}, {"50", "2.5", 20, 97},
        {"0", "0.7", 11, 7},   {"0", "1.8", 6, 9},
        {"3", "2", 0, 3},      {"3", "-1", 3, 1},
        {"3", "-2", 9, 0},     {"18446744073709551615", "1", 2, UINT64_MAX},
    };
    for (const auto& c : cases)
        EXPECT_EQ(ClothesRow(c.armor, c.level_add).GetArmor(c.level), c.expected) << c.armor << c.level_add;

    HandItemParametersInfo row;
    row.Load(
        ParseDocument("<Row><Damage>#ul:10-12</Damage><DamageMinLevelAdd>1.5</DamageMinLevelAdd>"
                      "<DamageMaxLevelAdd>2</DamageMaxLevelAdd><Block>4</Block>"
                      "<BlockLevelAdd>0.5</BlockLevelAdd><Armor>1</Armor></Row>"));
    // Level 3 adds twice: 3 and 4 to the damage, 1 to the block.
    EXPECT_EQ(row.HandItemParameters(3), (HandItemParameters{{13, 16}, 5, 1}));
    EXPECT_EQ((HandItemParameters{{7, 7}, 0, 0}).DamageRand(), 7u);
}

TEST(EquipmentValues, ComeFromTheRowForTheLevel) {
    const PlayerFolder player;
    const auto row = [](const std::string& level, const std::string& armor) {
        return ParseDocument("<Row level='#ul:" + level + "'><Armor>" + armor + "</Armor></Row>");
    };
    LevelRows<ClothesParametersInfo> rows;
    EXPECT_EQ(rows.ForLevel(5).GetArmor(5), 0u);
    // Rows may come in any order. Levels below the first range take the first row, and 25, past
    // the last, takes the last.
    rows.Load(row("11-20", "2"), "Boots ");
    rows.Load(row("1-10", "1"), "Boots ");
    for (const auto& [level, armor] : {std::pair(0u, 1u), {10u, 1u}, {15u, 2u}, {25u, 2u}})
        EXPECT_EQ(rows.ForLevel(level).GetArmor(level), armor) << level;
    EXPECT_EQ(player.Log().find("Boots "), std::string::npos);

    // Where ranges overlap the lower start wins, so 15 goes to 5-30 before 11-20. The overlap is
    // logged, but the row is still used.
    rows.Load(row("5-30", "3"), "Boots ");
    EXPECT_EQ(rows.ForLevel(7).GetArmor(7), 1u);
    EXPECT_EQ(rows.ForLevel(15).GetArmor(15), 3u);
    EXPECT_NE(player.Log().find("Boots [1,10] and [5,30]"), std::string::npos);
    EXPECT_NE(player.Log().find("Boots [5,30] and [11,20]"), std::string::npos);
}

}  // namespace
