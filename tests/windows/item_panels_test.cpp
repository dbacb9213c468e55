#include "items/gem_info.h"
#include "rules/game_flow.h"
#include "save/game_lock.h"
#include "save/save_blocks.h"
#include "save/save_file.h"
#include "town/stores/stores_manager.h"
#include "windows/items/item_choices.h"
#include "windows/windows_scene.h"

using namespace Screen;

namespace {

constexpr std::uint16_t kAmulet = 601, kGem = 701, kPotion = 108, kBook = 201, kRustySword = 1100;

TEST(ItemChoices, FollowFromPlaceKindAndLocks) {
    using enum ItemState;
    using Word = ItemWord;
    using Action = WindowAction;
    constexpr auto sword = ItemType::Weapon, shield = ItemType::Shield, shirt = ItemType::Clothes;
    constexpr ItemChoice none, collect{Word::ToInventory, Action::FromLevelToInventory},
        drop{Word::Delete, Action::DeleteItem}, put_away{Word::ToInventory, Action::YesClicked},
        wield{Word::Take, Action::YesClicked};
    const std::tuple<ItemSituation, ItemChoice, ItemChoice> cases[] = {
        {{Chest, sword}, none, collect},
        {{.state = Chest, .type = shirt, .is_marked = true}, {Word::Dress, Action::Dress}, collect},
        {{.state = World, .type = sword, .is_inventory_locked = true}, {Word::Take, Action::Dress}, none},
        {{Inventory, sword}, wield, drop},
        {{.state = Inventory, .type = sword, .is_in_town = true},
         wield,
         {Word::ToChest, Action::InventoryToTownChest}},
        {{.state = Inventory, .type = sword, .is_in_town = true, .is_town_chest_locked = true}, wield, none},
        {{Dressed, shirt}, {Word::Undress, Action::YesClicked}, drop},
        {{Dressed, shield}, put_away, {Word::ToBack, Action::ShieldToBack}},
        {{OnBack, shield}, put_away, {Word::Take, Action::ShieldFromBack}},
        {{TownChest, sword}, none, {Word::ToInventory, Action::FromTownChestToInventory}},
        {{Loot, sword}, none, {Word::Close, Action::Closed}},
    };
    for (int row = 0; const auto& [situation, top, bottom] : cases) {
        SCOPED_TRACE(row++);
        EXPECT_EQ(GetItemChoices(situation).top, top);
        EXPECT_EQ(GetItemChoices(situation).bottom, bottom);
    }
}

struct Panels : InTown {
    Panels() { Bags().Clear(); }

    static SlotIdentifier Look(std::uint16_t id, std::uint64_t level = 1) {
        const SlotIdentifier slot =
            *Bags().AddInventoryItem(ItemsManager::GetInfo(id)->CreateData(level, ItemQuality::Common));
        GameGUIBase::ShowItemInfo(Bags(), slot);
        Settle();
        return slot;
    }
};

TEST_F(Panels, WhatIsAboveHisLevelStaysInTheBag) {
    Look(kSword, 5);
    EXPECT_EQ(TextOf("ItemInfo/LevelText"), "Level: 5");
    Use("ItemInfo/TopButton");
    EXPECT_EQ(TextOf("MessageWindow/Text"), "Your level is too low for this.");
    EXPECT_TRUE(Windows().itemInfo->IsOpen());
    EXPECT_FALSE(Bags().RightHandItem());
}

TEST_F(Panels, ALessonInsistsOnlyOnItsMarkedItem) {
    GameLock::SetLocked(GameLock::Feature::Inventory, true);
    GameGUIBase::SetItemInfoBackgroundTriggerActive(false);
    for (const bool is_marked : {false, true}) {
        const auto item = NewItem(kSword);
        item->SetMarked(is_marked);
        GameGUIBase::ShowItemInfo(item);
        Settle();
        EXPECT_TRUE(Find("ItemInfo/TopButton"));
        ClickAt(kBesideTheWindow);
        EXPECT_EQ(Windows().itemInfo->IsOpen(), is_marked);
        Settle();
    }
}

TEST_F(Panels, WhatHeWearsIsSoldOnlyAtAYesToThatQuestion) {
    const auto sword = NewItem(kSword);
    Bags().AddClothes(sword);
    GameGUIBase::ShowItemSellWindow(sword, SlotOf(ClothesSlotsIndex::Weapon));
    Settle();
    Use("ItemInfo/BottomButton");
    Use("SystemMessage/NoButton");
    GameGUIBase::ShowSystemMessage("back_to_town_confirmation");
    Settle();
    Use("SystemMessage/YesButton");
    EXPECT_TRUE(Bags().RightHandItem());

    Use("ItemInfo/BottomButton");
    Use("SystemMessage/YesButton");
    EXPECT_FALSE(Bags().RightHandItem() || Find("ItemInfo"));
    EXPECT_EQ(Bags().Gold(), sword->SellPrice().value);
}

TEST_F(Panels, AnOfferShowsItsPriceAndTheSmithSaysWhatHeCannotDo) {
    StoresManager::StoreItemData& offer =
        *StoresManager::GetStore(StoresManager::StoreType::Blacksmith)->GetItem(0);
    GameGUIBase::ShowItemBuyWindow(offer);
    Settle();
    EXPECT_EQ(TextOf("StorePrice/PriceText"), std::to_string(offer.Item()->BuyPrice().value));
    EXPECT_FALSE(Find("ItemInfo/TopButton") || Find("InfoPrice"));

    const auto rusty = NewItem(kRustySword);
    GameGUIBase::ShowItemUpgradeWindow(rusty, *Bags().AddInventoryItem(rusty), CraftMode::Upgrade);
    Settle();
    Use("ItemInfo/TopButton");
    EXPECT_EQ(TextOf("MessageWindow/Text"), "This cannot be raised further.");
}

TEST_F(Panels, ThreeEqualGemsMakeABetterOneAndTheBestStayAsTheyAre) {
    Look(kGem);
    Look(kGem);
    Use("GemInfo/CombineButton");
    EXPECT_EQ(TextOf("MessageWindow/Text"), "You need three gems of this kind and level.");
    Windows().messageWindow->Hide();

    Look(kGem);
    const std::string file = SaveFile::Read();
    GameEvent::EventConnections quest;  // one that saves whenever it hears something
    Bags().EventInventoryChanged().Connect(quest, [&file] {
        PlayerProfile::SavePlayer(true);
        EXPECT_TRUE(SaveFile::Read() == file) << "half a deed";
    });
    Use("GemInfo/CombineButton");
    const auto is_combined = [] { return Bags().GetItem(kGem, 2) && !Bags().GetItem(kGem, 1); };
    EXPECT_TRUE(is_combined());
    quest.DisconnectAll();
    PlayerProfile::GamePlayer().ClearState();
    GameFlow::LoadPlayer();
    EXPECT_TRUE(is_combined()) << "it is saved";

    Look(kGem, GemData::GemsMaxLevel());
    EXPECT_TRUE(Find("GemInfo/InfoLayout") && !Find("GemInfo/CombineButton"));
}

TEST_F(Panels, AnAmuletFromTheBagIsPutOnAndTakesAGem) {
    Look(kAmulet);
    Use("ItemInfo/TopButton");
    Look(kGem);
    Use("GemInfo/BottomButton");
    EXPECT_TRUE(Bags().GetGem(ClothesSlotsIndex::Neck, 0));
}

TEST_F(Panels, InTheTownBooksAreReadButNoPotionIsDrunk) {
    Look(kPotion);
    EXPECT_FALSE(Find("ConsumablesInfo/BottomButton"));
    const SlotIdentifier slot = Look(kBook);
    Use("ConsumablesInfo/BottomButton");
    EXPECT_FALSE(Bags().GetItem(slot));
}

}  // namespace
