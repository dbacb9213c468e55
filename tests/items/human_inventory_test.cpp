/*
 * Exercises a character's inventory: wearing things, exchanging them with the bags, currency,
 * rewards, saving, and what is kept of a dungeon run. Tests that use items call LoadBagItems
 * first, as NewItem asks for them by id. Told collects the inventory's events and Take hands over
 * those since the last call, so a bare Take just throws earlier ones away. Stacks prints a bag as
 * ids with counts, with _ for an empty slot.
 */
#include "items/inventory/human_inventory.h"

#include <gtest/gtest.h>

#include <functional>
#include <limits>

#include "core/player_folder.h"
#include "core/saved_units.h"
#include "engine/scene/scene.h"
#include "items/bags.h"
#include "levels/run/test_level.h"

namespace {

using enum SlotType;

constexpr std::uint64_t kMost = std::numeric_limits<std::uint64_t>::max();
constexpr std::int32_t kMany = std::numeric_limits<std::int32_t>::max();

TEST(HumanInventory, WhatIsWornTellsEveryChange) {
    LoadBagItems();
    HumanInventory human({4, 20, true});
    Told told(human);
    const auto bag_slot = [](std::int32_t index) { return SlotIdentifier{Weapons, index}; };

    human.AddClothes(NewItem(2));
    EXPECT_EQ(told.Take(), "ItemAdded 2, ShieldPositionChanged 2, Dressed 2");
    human.SetShieldPosition(ShieldPosition::OnBack);
    EXPECT_EQ(told.Take(), "ShieldPositionChanged 2");
    EXPECT_EQ(human.LeftHandItem(), nullptr);
    EXPECT_EQ(human.TakeLeftHandItem(), nullptr);
    EXPECT_NE(human.BackItem(), nullptr);

    human.AddInventoryItem(NewItem(2));
    human.AddInventoryItem(NewItem(3));
    told.Take();
    // The worn shield and the one in the bag change places, so both slots report ItemReplaced. The
    // new shield comes into the hand although the old one hung on the back.
    EXPECT_EQ(human.ToClothSlot(bag_slot(0)), SlotOf(ClothesSlotsIndex::Shield));
    EXPECT_EQ(told.Take(), "Undressed 2, ShieldPositionChanged 2, Dressed 2, ItemReplaced 2, ItemReplaced 2");
    EXPECT_TRUE(human.IsShieldInHand());
    EXPECT_EQ(human.ToClothSlot(bag_slot(1)), SlotOf(ClothesSlotsIndex::Hat));
    EXPECT_EQ(told.Take(), "SlotsNumChanged, Dressed 3, ItemReplaced 3");
    EXPECT_EQ(human.ToInventory(SlotOf(ClothesSlotsIndex::Hat)), bag_slot(1));
    EXPECT_EQ(told.Take(), "ItemRemoved 3, Undressed 3, ItemAdded 3");

    human.AddClothes(NewItem(7));  // nobody wears that
    // AddClothes doesn't put what can't be worn into a bag instead: this slot is empty, and no
    // event was raised.
    EXPECT_EQ(human.ToClothSlot({Items, 0}), std::nullopt);
    EXPECT_EQ(told.Take(), "");
    human.AddClothes(human.TakeItem(bag_slot(1)));
    told.Take();
    human.Clear();
    // Worn things are reported in slot order, hat before shield. The other shield, in the bag
    // since the exchange, raises no event.
    EXPECT_EQ(told.Take(), "Undressed 3, Undressed 2");
}

TEST(HumanInventory, WornThingsProtectAndWeighNothing) {
    LoadBagItems();
    HumanInventory human({4, 20, true});
    EXPECT_EQ(human.BlockingWeapon(), nullptr);
    human.AddInventoryItem(NewItem(1));
    EXPECT_EQ(human.GetItemsWeight(), 2);
    human.ToClothSlot({Weapons, 0});
    // The same sword weighed 2 in the bag, so wearing it takes it out of the sum.
    EXPECT_EQ(human.GetItemsWeight(), 0);
    EXPECT_EQ(human.BlockingWeapon(), human.RightHandItem());

    human.AddClothes(NewItem(2));
    human.AddClothes(NewItem(3));
    // A shield in the hand blocks before the weapon does. Once it hangs on the back, blocking
    // falls to the right hand again.
    EXPECT_EQ(human.BlockingWeapon(), human.LeftHandItem());
    human.SetShieldPosition(ShieldPosition::OnBack);
    EXPECT_EQ(human.BlockingWeapon(), human.RightHandItem());
    EXPECT_EQ(human.ClothesArmor(), 7u);
    EXPECT_EQ(human.HelmetArmor(), 4u);
    EXPECT_EQ(human.GetArmorType(), ArmorType::None);  // nothing on his body
}

TEST(HumanInventory, AThirdRingTakesThePlaceOfTheFirst) {
    LoadBagItems();
    HumanInventory human({4, 20, true});
    std::vector<std::shared_ptr<ItemData>> rings;
    for (int i = 0; i < 3; ++i) {
        rings.push_back(NewItem(4));
        human.AddClothes(rings.back());
    }
    // The result is in slot order, so it starts with the third ring, which sits where the first
    // was. The first isn't lost but lands in the Weapons bag.
    EXPECT_EQ(human.FindClothesOfType(ClothesSlotType::Ring, {}), (std::vector{rings[2], rings[1]}));
    EXPECT_EQ(human.FindClothesOfType(ClothesSlotType::Ring, ClothesSlotsIndex::RingLeft),
              (std::vector{rings[1]}));
    EXPECT_EQ(human.GetItem({Weapons, 0}), rings[0]);
}

TEST(HumanInventory, GoldIsMoneyOnlyWhenItComesInStacks) {
    LoadBagItems();
    HumanInventory human({4, 20, true});
    Told told(human);
    // The call decides what gold becomes: AddInventoryItems turns it into currency and fills no
    // slot, while AddInventoryItem keeps the same item as a thing in the bag. Both raise
    // ItemAdded.
    human.AddInventoryItems(NewItem(9), 25);
    EXPECT_EQ(human.Gold(), 25u);
    EXPECT_TRUE(human.IsEmpty());
    human.AddInventoryItem(NewItem(9));
    EXPECT_EQ(Stacks(human, Items), "9");
    EXPECT_EQ(told.Take(), "ItemAdded 9, ItemAdded 9");

    // A refused purchase takes nothing: all 25 are still there for the last call, which spends
    // them to exactly zero.
    EXPECT_FALSE(human.TryBuy({26, CurrencyType::Gold}));
    EXPECT_FALSE(human.TryBuy({1, CurrencyType::Diamond}));
    EXPECT_TRUE(human.TryBuy({25, CurrencyType::Gold}));
    EXPECT_EQ(human.Gold(), 0u);
    // Id 99 is unknown and is passed over, and the item after it still arrives. The 9 already in
    // the bag doesn't join the gold of the reward.
    human.AddReward({.Gold = 5, .Diamonds = 2, .Items = {3, 99, 6}});
    EXPECT_EQ(human.Gold(), 5u);
    EXPECT_EQ(human.Diamonds(), 2u);
    EXPECT_EQ(Stacks(human, Weapons), "3");
    EXPECT_EQ(Stacks(human, Items), "9 6");
}

TEST(HumanInventory, AnAbandonedRunCostsWhatWasFoundInIt) {
    LoadBagItems();
    HumanInventory human({4, 20, true});
    human.AddInventoryItems(NewItem(7), 5);
    // The mark is set before the item is added, so that found pieces can be counted apart from
    // owned ones even inside one stack.
    const auto find = [&](std::uint16_t id, std::int32_t count) {
        const auto item = NewItem(id);
        item->SetNew(true);
        human.AddInventoryItems(item, count);
    };
    find(6, 2);
    find(7, 8);
    find(1, 1);
    find(11, 2);
    // Five of the eight new 7s fill the old stack from 5 to 10 and three start another. Deletion
    // brings back the 5 that were owned, but weapons and potions keep what was found.
    EXPECT_EQ(Stacks(human, Items), "7x10 6x2 7x3");
    human.DeleteNewItemsFromItemsList();
    EXPECT_EQ(Stacks(human, Items), "7x5");
    EXPECT_EQ(Stacks(human, Weapons) + "; " + Stacks(human, Potions), "1; 11x2");

    find(6, 1);
    find(7, 1);
    // The 6 goes with the level items, then ApplyNewItems makes the found 7 an owned one. The
    // deletion after that finds nothing new, so 5 + 1 = 6 remain.
    human.ClearLevelItems();
    human.ApplyNewItems();
    human.DeleteNewItemsFromItemsList();  // of the next run
    EXPECT_EQ(Stacks(human, Items), "7x6");
}

/// What a saved inventory is made of.
struct SavedHuman {
    SavedHuman() : inventory(BinaryUnitType::PlayerInventory), bag(BinaryUnitType::PlayerItemsBag) {
        HumanInventory human({4, 20, true});
        for (const std::uint16_t id : {2, 3, 4}) human.AddClothes(NewItem(id, 3));
        // In the hand is what a damaged save falls back to, so only a shield on the back shows
        // that its position was read.
        human.SetShieldPosition(ShieldPosition::OnBack);
        for (const std::uint16_t id : {1, 8}) human.AddInventoryItem(NewItem(id));
        for (const std::uint16_t id : {6, 7, 11}) human.AddInventoryItems(NewItem(id), 3);
        human.SaveInventory(inventory);
        human.SaveItemsBag(bag);
    }
    /// Loaded into an empty one, all in a line.
    std::string Load() {
        HumanInventory human({4, 20, true});
        // The inventory is read before the bag, and if either fails the contents aren't looked at.
        if (!human.LoadInventory(inventory) || !human.LoadItemsBag(bag)) return "not loaded";
        std::string text = human.BackItem() ? "on back: " : "in hand: ";
        for (const SlotType type : {Cloth, Weapons, Gems, Items, Potions}) text += Stacks(human, type) + "; ";
        return text;
    }

    BinaryUnit inventory, bag;
};

TEST(HumanInventory, ADamagedSaveCostsNoMoreThanWhatIsDamaged) {
    LoadBagItems();
    const PlayerFolder folder;
    const auto cut = [](BinaryUnit& unit, int size) { Cut(unit, unit.Stream().Length() - size); };
    // An item's stream ends with two numbers of four bytes each: how many pieces there are, and
    // how many of them are new.
    const auto set_counts = [](BinaryUnit& item, std::int32_t count, std::int32_t new_count) {
        item.Stream().Seek(item.Stream().Length() - 8);
        item.Stream().WriteInt32(count);
        item.Stream().WriteInt32(new_count);
    };
    struct Case {
        const char* what;
        std::function<void(SavedHuman&)> damage;
        const char* expected;
    };
    // The inventory's children are worn things, weapons and gems; the bag's are items and potions.
    // An unknown or cut item is dropped alone. Of the wrong counts, the worn hat is held to one
    // piece, -5 drops the item, and 25 stays although a stack holds 10. Where the numbers of the
    // whole are cut, the items still load and the shield falls back into the hand. A missing child
    // is the one case here that fails the load.
    const Case cases[] = {
        {"nothing", [](SavedHuman&) {}, "on back: 3 _ _ _ 4 _ _ 2; 1; 8; 6x3 7x3; 11x3; "},
        {"an unknown item",
         [](SavedHuman& saved) {
             DataStream& item = saved.inventory.GetChild(1).GetChild(0).Stream();
             item.Seek(0);
             item.WriteInt16(std::uint16_t{99});
         },
         "on back: 3 _ _ _ 4 _ _ 2; ; 8; 6x3 7x3; 11x3; "},
        {"a cut item", [&](SavedHuman& saved) { cut(saved.inventory.GetChild(0).GetChild(1), 1); },
         "on back: 3 _ _ _ _ _ _ 2; 1; 8; 6x3 7x3; 11x3; "},
        {"an item of nothing", [&](SavedHuman& saved) { cut(saved.bag.GetChild(1).GetChild(0), 35); },
         "on back: 3 _ _ _ 4 _ _ 2; 1; 8; 6x3 7x3; ; "},
        {"wrong counts",
         [&](SavedHuman& saved) {
             set_counts(saved.inventory.GetChild(0).GetChild(0), kMany, kMany);
             set_counts(saved.bag.GetChild(0).GetChild(0), -5, 0);
             set_counts(saved.bag.GetChild(0).GetChild(1), 25, -kMany);
         },
         "on back: 3 _ _ _ 4 _ _ 2; 1; 8; 7x25; 11x3; "},
        {"cut numbers of the whole",
         [&](SavedHuman& saved) {
             cut(saved.inventory, 1);
             cut(saved.inventory.GetChild(0), 1);
         },
         "in hand: 3 _ _ _ 4 _ _ 2; 1; 8; 6x3 7x3; 11x3; "},
        {"a bag too few", [](SavedHuman& saved) { saved.inventory.RemoveChild(2); }, "not loaded"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        // Damage changes the units in place, so each case needs a fresh save.
        SavedHuman saved;
        c.damage(saved);
        EXPECT_EQ(saved.Load(), c.expected);
    }
    const std::string log = folder.Log();
    EXPECT_NE(log.find("Item with id = 99 not found, item probably was deleted"), std::string::npos);
    EXPECT_NE(log.find("Item with id = 4 can't be read"), std::string::npos);
}

TEST(HumanInventory, WhatIsGainedInADungeonCountsOnlyWhenTheRunIsKept) {
    HumanInventory inventory({4, 20, true});
    // No level is running yet, so these are kept at once. After the scene gets its TestLevel, the
    // same calls count as new gains.
    inventory.AddGold(100);
    inventory.AddDiamonds(10);
    engine::Scene::Create("Level").Add<TestLevel>();
    inventory.AddGold(50);
    inventory.AddDiamonds(5);
    // Bought diamonds are kept even during a run, which makes 10 + 1 kept and 5 new.
    inventory.AddPurchaseDiamonds(1);
    EXPECT_EQ(inventory.NewGold(), 50u);
    EXPECT_EQ(inventory.NewDiamonds(), 5u);

    // All 20 come from the new 50, and the kept 100 stay whole. The 12 diamonds use up the kept 11
    // and then one of the new 5.
    inventory.DecreaseGold(20);      // new gold goes first
    inventory.DecreaseDiamonds(12);  // new diamonds last
    EXPECT_EQ(inventory.NewGold(), 30u);
    EXPECT_EQ(inventory.NewDiamonds(), 4u);

    // The kept 100 and the new 30 become 130, so the clearing below loses just the 1000 gained
    // afterwards.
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
    engine::Scene::Create("Level").Add<TestLevel>();
    inventory.AddGold(5);
    inventory.AddDiamonds(3);
    // Gold() is kept and new gold together, and the limit holds for their sum: of the 5 only 1
    // fits.
    EXPECT_EQ(inventory.Gold(), kMost);
    EXPECT_EQ(inventory.NewGold(), 1u);

    BinaryUnit unit(BinaryUnitType::PlayerCurrency);
    inventory.SaveGoldAndDiamonds(unit);
    // Saving leaves the stream at its end, so it must be rewound before it can be read.
    unit.Stream().Seek(0);
    HumanInventory loaded({4, 20, true});
    std::uint64_t gold_heard = 0;
    // Connected before the load, because the load itself raises the event.
    loaded.EventGoldChanged().Connect([&](std::uint64_t gold) { gold_heard = gold; });
    EXPECT_TRUE(loaded.LoadGoldAndDiamonds(unit));
    EXPECT_EQ(gold_heard, kMost - 1);  // new gold is saved with the bags
    EXPECT_EQ(loaded.NewDiamonds(), 3u);
    EXPECT_FALSE(loaded.LoadGoldAndDiamonds(unit));  // nothing left to read
}

}  // namespace
