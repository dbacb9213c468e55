#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "engine/scene/scene.h"
#include "game/saved_game.h"
#include "items/bags.h"
#include "items/equipment/item_parameters_manager.h"
#include "items/inventory/inventory_manager.h"
#include "levels/run/test_level.h"
#include "save/save_blocks.h"

namespace {

using enum SlotType;

void LoadShippedItems() {
    ItemParametersManager::Load(ShippedDocument("ItemParameters/ItemParameters"));
    for (const XmlNode& document : ShippedDocuments("GameInfo")) ItemsManager::Load(document);
    InventoryManager::Load(ShippedDocument("InventoryLists/InventoryLists"));
}

/// Each item with all that makes it different from others.
std::string Describe(const HumanInventory& inventory) {
    std::ostringstream text;
    for (const SlotType type : {Cloth, Weapons, Items, Gems, Potions}) {
        for (std::int32_t i = 0; i < inventory.GetNumSlots(type); ++i) {
            const auto item = inventory.GetItem({type, i});
            if (!item) continue;
            text << engine::EnumText(type) << i << ": " << inventory.GetNumItems({type, i}) << " of "
                 << item->Info().Id() << " at " << item->Level() << " "
                 << engine::EnumText(item->ItemQuality()) << " for " << item->BuyPrice().value;
            if (const auto* dress = dynamic_cast<const DressItemData*>(item.get())) {
                for (const auto& effect : dress->Effects())
                    text << " " << engine::EnumText(effect->EffectType());
                for (std::int32_t gem = 0; gem < dress->NumGems(); ++gem)
                    text << " gem at " << dress->GetGem(gem)->Level();
            }
            text << "\n";
        }
    }
    return text.str();
}

TEST(Belongings, OutliveLootTradeAndTheNextStart) {
    LoadShippedItems();
    SavedGame game;
    EXPECT_EQ(Stacks(PlayersInventory(), Cloth), "_ _ 420 _ _ _ _ _ 421");

    // In the dungeon he opens a chest.
    engine::Scene::Create("Level").Add<TestLevel>();
    PlayerProfile::LoadPlayer();
    HumanInventory& hero = PlayersInventory();
    EXPECT_EQ(Stacks(hero, Cloth), "_ _ 420 _ _ _ _ _ 421");
    ChestInventory chest({2, 4, false});
    InventoryManager::AddToInventory(chest, "boss_loot", {5, 6});
    chest.SetAllItemsNew();
    while (!chest.IsEmpty()) {
        const CountedItemData loot = chest.TakeAllItems({Inventory, 0});
        hero.AddInventoryItems(loot.Item, loot.Count);
    }
    EXPECT_EQ(Stacks(hero, Items) + "; " + Stacks(hero, Potions), "20; 908x2");
    const auto sword = hero.GetItem({Weapons, 0});
    hero.ToClothSlot({Weapons, 0});
    hero.AddGold(3000);
    PlayerProfile::ApplyLevelProgress(true);
    engine::Scene::Reset();
    PlayerProfile::LoadPlayer();
    EXPECT_EQ(hero.RightHandItem()->Info().Id(), sword->Info().Id());

    // In the town he buys an amulet, sets the gem into it, sells his shirt and stores a potion.
    const auto amulet = ItemsManager::GetInfo(601)->CreateData(2, ItemQuality::Good);
    ASSERT_TRUE(hero.TryBuy(amulet->BuyPrice()));
    hero.BuyItem(amulet);
    ASSERT_TRUE(hero.ToClothSlot({Weapons, 0}));
    EXPECT_TRUE(
        hero.AddGem(ClothesSlotsIndex::Neck, std::dynamic_pointer_cast<GemData>(hero.TakeItem({Gems, 0}))));
    const std::uint64_t gold = hero.Gold();
    EXPECT_TRUE(hero.SellItem(SlotOf(ClothesSlotsIndex::Body)));
    EXPECT_FALSE(hero.SellItem(SlotOf(ClothesSlotsIndex::Body)));
    EXPECT_EQ(hero.Gold(), gold + 5);
    hero.MoveItems({Potions, 0}, PlayerProfile::GamePlayer().TownChest(), {Inventory, 3}, 1);
    EXPECT_TRUE(PlayerProfile::SaveInventoryAndChest(true));

    const std::string belongings = Describe(hero);
    game.Start();
    EXPECT_EQ(Describe(PlayersInventory()), belongings);
    EXPECT_EQ(PlayersInventory().Gold(), gold + 5);
    EXPECT_EQ(Stacks(PlayerProfile::GamePlayer().TownChest(), Inventory), "908");
    EXPECT_NE(belongings.find("gem at 1"), std::string::npos) << belongings;
}

TEST(Belongings, TheGemInASoldAmuletStaysHis) {
    LoadShippedItems();
    SavedGame game;
    HumanInventory& hero = PlayersInventory();
    hero.AddClothes(ItemsManager::GetInfo(601)->CreateData(2, ItemQuality::Good));
    const auto gem = std::dynamic_pointer_cast<GemData>(
        ItemsManager::GetInfoList(ItemType::Gem).front()->CreateData(1, ItemQuality::Common));
    ASSERT_TRUE(hero.AddGem(ClothesSlotsIndex::Neck, gem));
    const auto amulet = hero.ToInventory(SlotOf(ClothesSlotsIndex::Neck));
    ASSERT_TRUE(amulet);
    EXPECT_TRUE(hero.SellItem(*amulet));
    EXPECT_EQ(hero.GetItem({SlotType::Gems, 0}), gem);
}

TEST(Belongings, OfAPastRunAreNoLongerNewNorAreTheGemsInThem) {
    LoadShippedItems();
    HumanInventory& hero = PlayersInventory();
    hero.AddClothes(ItemsManager::GetInfo(601)->CreateData(2, ItemQuality::Good));
    const auto gem = std::dynamic_pointer_cast<GemData>(
        ItemsManager::GetInfoList(ItemType::Gem).front()->CreateData(1, ItemQuality::Common));
    gem->SetNew(true);
    ASSERT_TRUE(hero.AddGem(ClothesSlotsIndex::Neck, gem));
    hero.ToInventory(SlotOf(ClothesSlotsIndex::Neck));
    hero.ApplyNewItems();
    EXPECT_FALSE(gem->IsNew());
}

TEST(Belongings, OfABrokenBlockAreNotMixedWithNewOnes) {
    LoadShippedItems();
    SavedGame game;
    PlayersInventory().AddClothes(NewItem(1110));
    PlayerProfile::SaveGame();
    BinaryData file = game.File();
    BinaryUnit& inventory = UnitOf(file, BinaryUnitType::PlayerInventory);
    // What is worn can be read, the bags behind it can't.
    inventory.RemoveChild(1);
    inventory.CreateChildUnit(BinaryUnitType::Chest);
    file.Save("Data/Save.data");

    game.Start();
    EXPECT_EQ(Stacks(PlayersInventory(), Cloth), "_ _ 420 _ _ _ _ _ 421");
    EXPECT_EQ(Stacks(PlayersInventory(), Weapons), "");
}

TEST(Belongings, OfEveryListAreThere) {
    LoadShippedItems();
    const auto wear = [](const char* list, std::uint64_t level) {
        return Stacks(*InventoryManager::CreateHumanInventory(list, {4, 20, true}, {level, level}), Cloth);
    };
    EXPECT_EQ(wear("executioner", 9), "_ _ _ _ _ _ 1111 _ 433 434");
    EXPECT_EQ(wear("executioner", 36), "_ _ _ _ _ _ 1145 _ 433 434") << "the axe of his level";
    std::set<std::string> bandits;
    for (int i = 0; i < 100; ++i) bandits.insert(wear("bandit", 9));
    EXPECT_EQ(bandits,
              (std::set<std::string>{"_ _ 411 _ _ _ 1110 501 413 403", "_ _ 411 _ _ _ 1111 501 413 403",
                                     "_ _ 411 _ _ _ 1110 _ 413 403", "_ _ 411 _ _ _ 1111 _ 413 403"}));
    EXPECT_EQ(InventoryManager::GetItems("boss_loot", {5, 5}).size(), 4u);
    EXPECT_EQ(InventoryManager::GetItems("boss_loot_rats", {5, 5}).size(), 4u);
}

TEST(Belongings, OutliveAKindThatNoLongerStacksAndAFileThatMayOnlyBeRead) {
    LoadItems("<Info id='7' type='Resource'><Stack>10</Stack></Info>");
    SavedGame game;
    PlayersInventory().AddInventoryItems(NewItem(7), 9);
    PlayerProfile::SaveGame();
    std::filesystem::permissions(game.folder.path / "Data/Save.data", std::filesystem::perms::owner_read);
    PlayersInventory().Clear();

    LoadItems("<Info id='7' type='Resource'/>");
    game.Start();
    EXPECT_EQ(Stacks(PlayersInventory(), Items), "7x9");
    EXPECT_TRUE(PlayerProfile::SaveGame());
}

}  // namespace
