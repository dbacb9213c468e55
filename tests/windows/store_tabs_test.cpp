#include <gtest/gtest.h>

#include "gui/widgets/gui_numbers.h"
#include "items/inventory/clothes_slots.h"
#include "save/game_lock.h"
#include "services/ads/game_ads.h"
#include "support/calendar.h"
#include "support/town_visit.h"
#include "town/stores/stores_manager.h"
#include "windows/town/town_gui.h"
#include "windows/windows_scene.h"

namespace {

using namespace std::chrono_literals;
using engine::Key;
using Screen::Find;
using Screen::PressWithKeys;
using Screen::TextOf;
using StoresManager::StoreType;

constexpr std::uint16_t kBoots = 403, kJerkin = 411;

struct Shopping : testing::Test {
    Shopping() { Bags().AddGold(1000); }
    ~Shopping() override { EXPECT_EQ(visit.TakeErrors(), std::vector<std::string>{}); }

    static StoresManager::Store& Trader() { return *StoresManager::GetStore(StoreType::Ordinary); }
    static std::vector<engine::SceneObject*> Shelf() {
        std::vector<engine::SceneObject*> shown;
        for (engine::SceneObject* slot : Find("StoreTab/SlotsContainer")->Children())
            if (slot->IsActive()) shown.push_back(slot);
        return shown;
    }
    static void Pick(std::size_t place) {
        Screen::ClickAt(engine::Rectangle::For(*Shelf().at(place)).ScreenRect().Middle());
        Screen::Settle();
    }
    static void DoubleClick(std::string_view names) {
        const Vec2 place = Screen::MiddleOf(names);
        Screen::ClickAt(place);
        Screen::ClickAt(place);
        Screen::Settle();
    }
    static void Keys(std::initializer_list<Key> keys) {
        for (const Key key : keys) {
            Screen::Tap(key);
            Screen::Settle();
        }
    }
    void OpenSmithsList(std::string_view button) {
        visit.Open(BuildingType::Blacksmith, "Trade");
        visit.Press(button);
    }

    TownVisit visit;
};

TEST(TimeLeft, IsWrittenAnewEachMinuteAndEachSecondOfTheLast) {
    struct Case {
        std::chrono::milliseconds shown, left;
        bool is_renewed;
    };
    const Case cases[] = {{10min, 9min, false},
                          {10min, 9min - 1s, true},
                          {40s, 39s, false},
                          {40s, 38900ms, true},
                          {0s, 10min, false}};
    constexpr std::int64_t kMillisecond = kTicksPerSecond / 1000;
    for (const Case& c : cases)
        EXPECT_EQ(
            GUINumbers::IsShownTimeOutOfDate(c.shown.count() * kMillisecond, c.left.count() * kMillisecond),
            c.is_renewed)
            << c.left.count();
}

TEST_F(Shopping, ADoubleClickBuysOnePieceAndTheLastOneLeavesTheShelf) {
    visit.Open(BuildingType::Store, "Trade");
    const std::size_t goods = Shelf().size();
    EXPECT_EQ(TextOf("Offer/Number") + " at " + TextOf("Offer/PriceText"), "8 at 20");
    for (int bought = 1; bought <= 8; ++bought) {
        Pick(0);
        DoubleClick("ConsumablesInfo/BottomButton");
        EXPECT_EQ(Bags().Gold(), 1000 - 20 * bought);
    }
    EXPECT_EQ(Shelf().size(), goods - 1);
}

TEST_F(Shopping, WhatIsTooDearOrHasGoneUnderThePanelIsNotBought) {
    OpenSmithsList("BuyButton");
    EXPECT_EQ(Shelf().size(), 12);
    Pick(11);
    Calendar::Pass(10min);
    visit.Step();
    visit.Press("ItemInfo/BottomButton");
    EXPECT_EQ(TextOf("MessageWindow/Text"), Localization::Translated("something_went_wrong"));
    EXPECT_EQ(Bags().Gold(), 1000);

    Keys({Key::Escape});
    Bags().DecreaseGold(999);
    Pick(0);
    visit.Press("ItemInfo/BottomButton");
    EXPECT_EQ(TextOf("MessageWindow/Text"), Localization::Translated("lack_of_resources"));
    EXPECT_EQ(Shelf().size(), 12);
}

TEST_F(Shopping, HeSellsWhatHeWearsAndCarriesButNotHisAmulet) {
    Bags().Clear();
    Bags().AddClothes(ItemsManager::GetFirstInfo(ItemType::Clothes, ItemSubType::Neck, 0)
                          ->CreateData(1, ItemQuality::Common));
    Bags().AddClothes(NewItem(kJerkin));
    Bags().AddInventoryItem(NewItem(kBoots));
    Bags().AddInventoryItem(NewItem(kBoots));
    const std::uint64_t gold = Bags().Gold();
    OpenSmithsList("BuyButton");
    visit.Press("BackButton");
    visit.Press("SellButton");
    ASSERT_EQ(Shelf().size(), 3);
    EXPECT_TRUE(Shelf()[0]->FindNamed("Dressed")->IsActive() &&
                !Shelf()[1]->FindNamed("Dressed")->IsActive());
    EXPECT_FALSE(Find("RefreshButton") || Find("RefreshText"));

    Pick(1);
    DoubleClick("ItemInfo/BottomButton");
    EXPECT_EQ(Shelf().size(), 2);
    visit.Relaunch();
    EXPECT_EQ(Bags().Gold(), gold + 15);
}

TEST_F(Shopping, TheSmithRefusesToBuyWhileThatIsLockedAndAsksAgain) {
    GameLock::SetLocked(GameLock::Feature::Sell, true);
    OpenSmithsList("SellButton");
    EXPECT_FALSE(Find("StoreTab") || Find("BackButton") || Find("SellButton"));
    visit.Press("SellLockedTab/OkButton");
    EXPECT_TRUE(Find("BackButton"));
    visit.Press("SellButton");
    visit.Leave();
    visit.Open(BuildingType::Blacksmith);
    EXPECT_TRUE(Find("MainTab") && !Find("SellLockedTab") && !Find("TradeTab") && !Find("BackButton"));
}

TEST_F(Shopping, NewGoodsCostAFilmThenADiamondAndThenHeHasToWait) {
    Bags().AddDiamonds(5);
    visit.Open(BuildingType::Store, "Trade");
    ASSERT_TRUE(visit.RunUntil(GameAds::IsRewardedAdReady, 10));
    DoubleClick("RefreshButton");
    visit.Run(6);
    EXPECT_EQ(Trader().RefreshesDone(), 1);

    visit.Press("RefreshButton");
    visit.Press("NoButton");
    GameGUIBase::ShowSystemMessage("refresh_arena_confirmation");
    Screen::Settle();
    visit.Press("YesButton");
    EXPECT_EQ(Bags().Diamonds(), 5) << "the yes to another question";
    visit.Press("RefreshButton");
    DoubleClick("YesButton");
    EXPECT_FALSE(Find("RefreshButton"));

    Calendar::Pass(9min + 30s);
    visit.Step();
    EXPECT_EQ(TextOf("RefreshText"), "New goods in 29s");
    visit.Relaunch();
    EXPECT_TRUE(Bags().Diamonds() == 4 && Trader().RefreshesDone() == 2);
}

TEST_F(Shopping, GoodsThatChangeByThemselvesEndTheQuestionForNewOnes) {
    Bags().AddDiamonds(5);
    Trader().Refresh();
    visit.Open(BuildingType::Store, "Trade");
    visit.Press("RefreshButton");
    ASSERT_TRUE(Find("YesButton"));
    Calendar::Pass(10min);
    visit.Step();
    Screen::Click("YesButton");
    Screen::Settle();
    EXPECT_FALSE(Find("YesButton"));
    EXPECT_EQ(Bags().Diamonds(), 5);
}

TEST_F(Shopping, AnEmptyStoreIsFilledForHimUnlessItIsALessons) {
    Bags().AddGold(100000);
    for (const StoreType type : {StoreType::Ordinary, StoreType::OrdinaryTutorial}) {
        StoresManager::Store& store = *StoresManager::GetStore(type);
        while (store.NumItems() > 0) ASSERT_TRUE(store.GetItem(0)->Buy());
        TownGUI::SetMainStoreType(type);
        visit.Open(BuildingType::Store, "Trade");
        EXPECT_EQ(Shelf().size(), type == StoreType::Ordinary ? 12 : 0);
        visit.Leave();
    }
}

TEST_F(Shopping, EnterBeginsAtTheGoodsAndGoesOnBuyingWhatWasClicked) {
    visit.Open(BuildingType::Store);
    visit.Leave();
    Keys({Key::Enter, Key::Enter, Key::Enter, Key::Enter, Key::Enter});
    EXPECT_EQ(Bags().Gold(), 1000 - 20);

    const std::uint64_t price = Trader().GetItem(1)->Item()->BuyPrice().value;
    Pick(1);
    Keys({Key::Enter, Key::Enter, Key::Enter, Key::Enter});
    EXPECT_EQ(Bags().Gold(), 1000 - 20 - 2 * price);
}

TEST_F(Shopping, TheKeysAloneBuySellAndRefresh) {
    Keys({Key::D, Key::D, Key::Enter, Key::Enter, Key::Enter});
    const auto thing = StoresManager::GetStore(StoreType::Blacksmith)->GetItem(1)->Item();
    Bags().AddGold(thing->BuyPrice().value);
    PressWithKeys(Shelf().at(1));
    Keys({Key::Enter});
    EXPECT_EQ(Bags().Gold(), 1000);

    PressWithKeys(Find("RefreshButton"));
    visit.Run(6);
    EXPECT_EQ(StoresManager::GetStore(StoreType::Blacksmith)->RefreshesDone(), 1);

    PressWithKeys(Find("BackButton"));
    PressWithKeys(Find("SellButton"));
    PressWithKeys(Shelf().back());
    Keys({Key::Enter});
    EXPECT_EQ(Bags().Gold(), 1000 + thing->SellPrice().value);
}

}  // namespace
