#include "items/inventory/human_inventory.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/scene/scene.h"
#include "levels/level.h"

namespace {

constexpr std::uint64_t kMost = std::numeric_limits<std::uint64_t>::max();

TEST(HumanInventory, WhatIsGainedInADungeonCountsOnlyWhenTheRunIsKept) {
    HumanInventory inventory({4, 20, true});
    inventory.AddGold(100);
    inventory.AddDiamonds(10);
    engine::Scene::Create("Level").Add<Level>();
    inventory.AddGold(50);
    inventory.AddDiamonds(5);
    inventory.AddPurchaseDiamonds(1);
    EXPECT_EQ(inventory.NewGold(), 50u);
    EXPECT_EQ(inventory.NewDiamonds(), 5u);

    inventory.DecreaseGold(20);      // new gold goes first
    inventory.DecreaseDiamonds(12);  // new diamonds last
    EXPECT_EQ(inventory.NewGold(), 30u);
    EXPECT_EQ(inventory.NewDiamonds(), 4u);

    inventory.ApplyNewItems();
    inventory.AddGold(1000);
    inventory.ClearNewCurrency();
    EXPECT_EQ(inventory.Gold(), 130u);
    EXPECT_EQ(inventory.Diamonds(), 4u);
    EXPECT_EQ(inventory.NewGold(), 0u);
}

TEST(HumanInventory, CurrenciesStopAtTheirLimitAndComeBackFromTheSaveGame) {
    HumanInventory inventory({4, 20, true});
    inventory.AddGold(kMost - 1);
    engine::Scene::Create("Level").Add<Level>();
    inventory.AddGold(5);
    inventory.AddDiamonds(3);
    EXPECT_EQ(inventory.Gold(), kMost);
    EXPECT_EQ(inventory.NewGold(), 1u);

    BinaryUnit unit(BinaryUnitType::PlayerCurrency);
    inventory.SaveGoldAndDiamonds(unit);
    unit.Stream().Seek(0);
    HumanInventory loaded({4, 20, true});
    std::uint64_t gold_heard = 0;
    loaded.EventGoldChanged().Connect([&](std::uint64_t gold) { gold_heard = gold; });
    EXPECT_TRUE(loaded.LoadGoldAndDiamonds(unit));
    EXPECT_EQ(gold_heard, kMost - 1);  // new gold is saved with the bags
    EXPECT_EQ(loaded.NewDiamonds(), 3u);
    EXPECT_FALSE(loaded.LoadGoldAndDiamonds(unit));  // nothing left to read
}

}  // namespace
