/*
 * Checks how bags grow, stack, exchange, move and search their items. The human has a bag for each
 * group of kinds and may grow, while the chest has one bag of fixed size. When a slot is emptied
 * the ones behind it move up, so an index found before a removal may name another item after it.
 * Told shows which events each step raises and in what order.
 */
#include <gtest/gtest.h>

#include "core/player_folder.h"
#include "items/bags.h"
#include "items/inventory/chest_inventory.h"

namespace {

using enum SlotType;

/// As the player's: 20 slots, and it may grow.
struct Human : HumanInventory {
    Human() : HumanInventory({4, 20, true}) {}
};
struct Chest : ChestInventory {
    Chest() : ChestInventory({2, 4, false}) {}
};

TEST(Bags, GrowAndShrinkByLinesAndStayInOrder) {
    LoadBagItems();
    Human human;
    human.AddInventoryItem(NewItem(2));
    for (int i = 0; i < 15; ++i) human.AddInventoryItem(NewItem(1));
    // Sixteen items leave one line of four slots free. The seventeenth breaks into it, and the bag
    // grows by a line.
    EXPECT_EQ(human.GetNumSlots(Weapons), 20);

    Told told(human);
    human.AddInventoryItem(NewItem(3));
    EXPECT_EQ(told.Take(), "ItemAdded 3, SlotsNumChanged");
    EXPECT_EQ(human.GetNumSlots(Weapons), 24);

    Chest chest;
    chest.AddInventoryItem(NewItem(3));
    for (int i = 0; i < 3; ++i) human.AddInventoryItem(NewItem(1));
    told.Take();
    // Twenty of the 24 slots are taken, so a move into slot 20 makes the bag grow just as adding
    // does.
    chest.MoveItems({Inventory, 0}, human, {Weapons, 20}, 1);
    EXPECT_EQ(told.Take(), "ItemAdded 3, SlotsNumChanged");
    EXPECT_EQ(human.GetNumSlots(Weapons), 28);
    // Later items move up after each removal, so the same index takes four different items. With
    // 17 left, 24 slots are enough.
    for (int i = 0; i < 4; ++i) human.TakeItem({Weapons, 17});
    EXPECT_EQ(human.GetNumSlots(Weapons), 24);
    told.Take();

    human.TakeItem({Weapons, 0});
    EXPECT_EQ(told.Take(), "ItemRemoved 2, SlotsNumChanged");
    // The hat was last, at 16, and moved up when the shield left slot 0.
    EXPECT_EQ(human.GetItem({Weapons, 15})->Info().Id(), 3);
    human.TakeItem({Weapons, 0});
    EXPECT_EQ(told.Take(), "ItemRemoved 1, SlotsNumChanged, ItemReplaced");
    EXPECT_EQ(human.GetNumSlots(Weapons), 20);
    // An empty slot, a slot past the end and a missing bag all give null and raise no event.
    EXPECT_EQ(human.TakeItem({Weapons, 19}), nullptr);
    EXPECT_EQ(human.TakeItem({Weapons, 20}), nullptr);
    EXPECT_EQ(human.TakeItem({Inventory, 0}), nullptr);  // he has no such bag
    EXPECT_EQ(told.Take(), "");
}

TEST(Bags, GrowWhenAStackIsDivided) {
    LoadBagItems();
    Human human;
    human.AddInventoryItems(NewItem(7), 160);
    EXPECT_EQ(human.GetNumSlots(Items), 20);
    // 160 pieces make 16 full stacks in 20 slots. Splitting off four starts a seventeenth, which
    // breaks into the last free line.
    human.ReplaceItems({Items, 0}, {Items, 16}, 4);
    EXPECT_EQ(human.GetNumItems({Items, 16}), 4);
    EXPECT_EQ(human.GetNumSlots(Items), 24);
}

TEST(Bags, ItemsJoinTheStacksOfTheirKind) {
    LoadBagItems();
    Chest chest;
    chest.AddInventoryItems(NewItem(7), 12);
    chest.AddInventoryItem(NewItem(1));
    EXPECT_EQ(Stacks(chest, Inventory), "7x10 7x2 1");
    chest.TakeItems({Inventory, 0}, 4);
    // Open stacks are filled first, in slot order: 4 go to the stack of 6, 8 to the stack of 2,
    // and the last piece takes the fourth slot.
    chest.AddInventoryItems(NewItem(7), 13);
    EXPECT_EQ(Stacks(chest, Inventory), "7x10 7x10 1 7");
    EXPECT_FALSE(chest.AddInventoryItem(NewItem(1)));
    chest.AddInventoryItems(NewItem(7), 100);  // as many as there is room for
    EXPECT_EQ(Stacks(chest, Inventory), "7x10 7x10 1 7x10");

    const PlayerFolder folder;
    // An item of another kind leaves the slot as it was, with no more than a line in the log.
    chest.AddItems({Inventory, 2}, NewItem(7));
    EXPECT_EQ(Stacks(chest, Inventory), "7x10 7x10 1 7x10");
    EXPECT_NE(folder.Log().find("adding an unequal items is not allowed"), std::string::npos);
}

TEST(Bags, MovesReachTheChosenSlotOrExchangeTheStacks) {
    LoadBagItems();
    struct Case {
        std::int32_t from, to, count;
        const char* stacks;  // of 7x3 11 7x9 6
        const char* told;
    };
    // Equal kinds merge up to 10 and the rest stays behind, while different kinds change places.
    // Moving the 11 from 1 to 5 empties slot 1, so the stacks behind it move up and it ends at 4.
    // The same slot, a target past the six slots and an empty source change nothing and raise no
    // event.
    const Case cases[] = {
        {0, 2, 1, "7x2 11 7x10 6", "ItemReplaced 7"},
        {0, 2, 3, "7x2 11 7x10 6", "ItemReplaced 7"},  // there is room for one
        {2, 0, 9, "7x10 11 7x2 6", "ItemReplaced 7"},
        {1, 5, 1, "7x3 7x9 6 _ 11", "SlotsNumChanged, ItemReplaced 11"},
        {0, 3, 3, "6 11 7x9 7x3", "ItemReplaced 7, ItemReplaced 6"},
        {0, 0, 3, "7x3 11 7x9 6", ""},
        {0, 6, 1, "7x3 11 7x9 6", ""},
        {4, 5, 1, "7x3 11 7x9 6", ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << c.count << " from " << c.from << " to " << c.to);
        ChestInventory chest({2, 6, false});
        chest.AddItems({Inventory, 0}, NewItem(7), 3);
        chest.AddItems({Inventory, 1}, NewItem(11));
        chest.AddItems({Inventory, 2}, NewItem(7), 9);
        chest.AddItems({Inventory, 3}, NewItem(6));
        Told told(chest);
        chest.ReplaceItems({Inventory, c.from}, {Inventory, c.to}, c.count);
        EXPECT_EQ(Stacks(chest, Inventory), c.stacks);
        EXPECT_EQ(told.Take(), c.told);
    }
}

TEST(Bags, ThingsGoFromAChestToItsFinderAndBack) {
    LoadBagItems();
    Chest chest;
    Human human;
    chest.AddInventoryItems(NewItem(7), 4);
    chest.AddInventoryItem(NewItem(1));
    // Marks what is in the chest, so the 5 that the human gets below stay old.
    chest.SetAllItemsNew();
    human.AddItems({Items, 0}, NewItem(7), 5);
    Told chest_told(chest), human_told(human);

    chest.MoveItems({Inventory, 0}, human, {Items, 0}, 4);
    EXPECT_EQ(Stacks(human, Items), "7x9");
    EXPECT_EQ(human.GetNumNewItems({Items, 0}), 4);  // also after the next moves
    EXPECT_EQ(chest_told.Take(), "ItemRemoved 7, SlotsNumChanged");
    EXPECT_EQ(human_told.Take(), "ItemAdded 7");

    // The sword has moved up to slot 0, as the 7s are gone.
    chest.MoveItems({Inventory, 0}, human, {Items, 3}, 1);  // no place for a sword
    EXPECT_EQ(Stacks(chest, Inventory), "1");
    human.MoveItems({Items, 0}, chest, {Inventory, 0}, 9);  // nor for resources among the weapons
    chest.MoveItems({Inventory, 0}, human, {Weapons, 0}, 1);
    // Moving the whole stack takes its number of new pieces along, so the deletion below still
    // finds 4 of the 9.
    human.ReplaceItems({Items, 0}, {Items, 2}, 9);
    EXPECT_EQ(Stacks(human, Weapons), "1");
    EXPECT_EQ(human.GetItem(7, 0)->Info().Id(), 7);

    human.DeleteNewItemsFromItemsList();
    EXPECT_EQ(human.GetNumItems(Items, {}, 0), 5);
}

TEST(Bags, AreAskedByKindLevelAndQuery) {
    LoadBagItems();
    Human human;
    human.AddClothes(NewItem(1, 5));
    for (const std::uint64_t level : {5, 7, 5}) human.AddInventoryItem(NewItem(1, level));
    human.AddInventoryItems(NewItem(4, 3), 1);
    human.AddInventoryItems(NewItem(7), 12);

    ItemQuery swords;
    swords.AddType(ItemType::Weapon);
    EXPECT_TRUE(human.HasItem(swords, {7, 9}));
    EXPECT_FALSE(human.HasItem(swords, {8, 9}));
    // The worn sword has level 5 too, but it isn't in the Weapons bag and isn't counted.
    EXPECT_EQ(human.GetNumItems(Weapons, swords, 5), 2);
    EXPECT_EQ(human.GetNumItems(Items, {.Id = 7}, 0), 12);
    EXPECT_EQ(human.GetItems(Items, {.Id = 7}, 0).size(), 2u);
    EXPECT_EQ(human.GetItem(1, 6), nullptr);
    EXPECT_NE(human.GetItem(4, 6), nullptr);  // a ring is good at any level
    // Counting goes by the exact level even for a ring, unlike GetItem above, which gives the ring
    // of level 3 for 6.
    EXPECT_EQ(human.GetNumItems(Weapons, {.Id = 4}, 6), 0);

    EXPECT_EQ(human.TakeItems(Items, {.Id = 7}, 0, 11), 11);
    EXPECT_EQ(Stacks(human, Items), "7");
    EXPECT_EQ(human.TakeItem(1, 7)->Level(), 7u);
    EXPECT_EQ(human.TakeItem(1, 7), nullptr);
    // This reaches worn things too, so the sword in the hand goes with those in the bag.
    human.RemoveAllItems(swords);
    EXPECT_EQ(human.RightHandItem(), nullptr);
    EXPECT_EQ(Stacks(human, Weapons), "4");
}

TEST(Bags, QuestsNameTheChangeTheyWaitFor) {
    // Spaces around the name and its case don't matter. A name that isn't known as a status gives
    // ItemAdded, as an empty one does.
    EXPECT_EQ(Inventory::GetInventoryStatus(" Dressed "), InventoryStatus::Dressed);
    EXPECT_EQ(Inventory::GetInventoryStatus("buy"), InventoryStatus::Buy);
    EXPECT_EQ(Inventory::GetInventoryStatus("ShieldPositionChanged"), InventoryStatus::ItemAdded);
    EXPECT_EQ(Inventory::GetInventoryStatus(""), InventoryStatus::ItemAdded);
}

}  // namespace
