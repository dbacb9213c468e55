/*
 * Checks how the balance values get from a document into the global groups that the game reads. A
 * table of small documents shows what happens to good, bad and absent values; another test draws
 * the part of a bet that is lost. The last one compares the shipped document with the names that
 * the reader knows. The groups are shared by the whole program, so they are reset before each
 * document.
 */
#include "rules/balance/game_variables.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

#include "core/documents.h"
#include "core/math/game_utils.h"
#include "rules/balance/game_variables_document.h"

using namespace GameVariables;

TEST(GameVariables, ComeFromTheDocumentOrKeepTheirDefaults) {
    // The lambdas read the value when they are called, after Load, so the table can be built once.
    // They also bring the different number types to double for one comparison.
    const auto start_stats = [] { return double(Stats.StartStats); };
    const auto tired = [] { return double(Stamina.Tired); };
    const auto fits = [] { return double(LevelLootGeneration.PlayerLevelFits.Min); };
    const auto gold = [] { return double(LevelLootGeneration.GoldBase.Min); };
    const auto gold_add = [] { return double(LevelLootGeneration.GoldLevelAdd); };
    // This value lives in GameUtils, not in a group, though the document sets it through
    // LevelLootGeneration.
    const auto item_chance = [] { return double(GameUtils::player_level_item_chance); };
    const auto attempts = [] { return double(Resurrection.LevelAttempts); };
    const auto red = [] { return double(HeadMessages.TextColor.r); };
    struct Case {
        const char* groups;
        std::function<double()> value;
        double expected;
    };
    // Expected fractions such as 0.15f are floats on purpose: the value was widened from a float,
    // and 0.15 as a double would differ. Unreadable text doesn't always keep the default: "seven"
    // gives 0, but GoldBase stays 150. Names are case sensitive, and a repeated group overrides
    // just what it contains. The bounds of a range may come in either order: "#i:7,-7" has the
    // minimum -7. A bleeding duration of 0 or a period of -1 gives way to 15 and 5.
    const Case cases[] = {
        {"", start_stats, 5},
        {"<Stats><StartStats>7</StartStats></Stats>", start_stats, 7},
        {"<Stats><StartStats>7</StartStats></Stats>", tired, 0.15f},
        {"<Stats><StartStats>seven</StartStats></Stats>", start_stats, 0},
        {"<Stats StartStats='7'/>", start_stats, 5},
        {"<stats><StartStats>7</StartStats></stats>", start_stats, 5},
        {"<Stats><StartStats>7</StartStats></Stats><Stats><StartStats>8</StartStats></Stats>", start_stats,
         8},
        {"<Stats><StartStats>7</StartStats></Stats><Stats/>", start_stats, 7},
        {"<Stamina><Any><Tired>0.5</Tired></Any></Stamina>", tired, 0.5},
        {"<AI><Tired>0.5</Tired></AI>", tired, 0.15f},
        {"<LevelLootGeneration><PlayerLevelFits>#i:7,-7</PlayerLevelFits></LevelLootGeneration>", fits, -7},
        {"<LevelLootGeneration><PlayerLevelFits>5</PlayerLevelFits></LevelLootGeneration>", fits, -3},
        {"<LevelLootGeneration><GoldBase>much</GoldBase></LevelLootGeneration>", gold, 150},
        {"<LevelLootGeneration><GoldLevelAdd>much</GoldLevelAdd></LevelLootGeneration>", gold_add, 0},
        {"", item_chance, 0.4f},
        {"<LevelLootGeneration><PlayerLevelItemChance>0.5</PlayerLevelItemChance></LevelLootGeneration>",
         item_chance, 0.5},
        {"<MagicChest><FirstButtonOpenCount>many</FirstButtonOpenCount></MagicChest>",
         [] { return double(MagicChest.FirstButtonOpenCount); }, 1},
        {"<PlayerToEnemyEffects><BaseBleedingDuration>0</BaseBleedingDuration></PlayerToEnemyEffects>",
         [] { return double(PlayerToEnemyEffects.BaseBleedingDuration); }, 15},
        {"<EnemyToPlayerEffects><BleedingTickPeriod>-1</BleedingTickPeriod></EnemyToPlayerEffects>",
         [] { return double(EnemyToPlayerEffects.BleedingTickPeriod); }, 5},
        {"<Resurrection><LevelAttempts>257</LevelAttempts></Resurrection>", attempts, 1},
        {"<Resurrection><LevelAttempts>255</LevelAttempts></Resurrection>", attempts, 255},
        {"<HeadMessages><MessageTextColor>1 0 0</MessageTextColor></HeadMessages>", red, 1},
        {"<HeadMessages><MessageTextColor>red</MessageTextColor></HeadMessages>", red, 0.9725491f},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.groups);
        // Load leaves alone what a document doesn't mention. Without this, the 0.5 for Tired in
        // one row would still be there in the next, which expects 0.15.
        Reset();
        Load(ParseDocument("<GameVariables>" + std::string(c.groups) + "</GameVariables>"));
        EXPECT_EQ(c.value(), c.expected);
    }
}

TEST(GameVariables, ALoserGetsAnotherPartOfTheBetEachTime) {
    const float first = Arena.LoseGoldMultiplier();
    const float second = Arena.LoseGoldMultiplier();
    // Each call gives a new part, so code that both shows and takes the amount has to call once
    // and keep the result.
    EXPECT_NE(first, second);
    for (const float part : {first, second}) {
        EXPECT_GE(part, 0.15f);
        EXPECT_LE(part, 0.45f);
    }
}

// Loading passes over unknown names and replaces unreadable numbers without stopping, so a slip in
// the document would go unnoticed in play. Here it fails with the name or the line.
TEST(GameVariables, TheShippedDocumentHasNoMisspeltNameOrNumber) {
    const auto groups = DocumentGroups();
    for (const auto& group_element : ShippedDocument("System/GameVariables").children) {
        if (!group_element.IsElement()) continue;
        const auto group = std::ranges::find(groups, group_element.name, &GroupElement::name);
        // This has to be an ASSERT: past the end, the iterator must not be used below.
        ASSERT_NE(group, groups.end()) << group_element.name;
        for (const auto& element : group_element.children) {
            if (!element.IsElement()) continue;
            const auto value = std::ranges::find(group->values, element.name, &ValueElement::name);
            ASSERT_NE(value, group->values.end()) << element.name;
            EXPECT_TRUE(value->Read(element)) << element.name << " in line " << element.line;
        }
    }
}
