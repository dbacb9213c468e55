/*
 * Drives the shop's Offers tab by the names of its buttons and checks that what the hero owns
 * afterwards is what the windows showed him. The fixture works through a TownVisit and ends by
 * demanding an empty error list, so a test that provokes errors on purpose has to take them out
 * first. Buyer keeps a ledger of expected belongings, which its helpers add to and which is
 * compared with the hero's own, also after a relaunch. Other tests hold back the platform's
 * answers and hand them out themselves, to choose the moment when a purchase, a film or a price
 * arrives.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <set>

#include "core/documents.h"
#include "engine/interface/control.h"
#include "engine/interface/image.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/text.h"
#include "gui/front/game_gui_base.h"
#include "items/items_manager.h"
#include "platform/answers.h"
#include "platform/shop.h"
#include "save/player_account.h"
#include "services/ads/game_ads.h"
#include "services/belongings.h"
#include "services/purchases/iap.h"
#include "services/purchases/iap_store.h"
#include "support/calendar.h"
#include "support/screen.h"
#include "support/town_visit.h"

using engine::Key;
using IAP::StoreType;
using IAPStore::ItemPackType;
using Screen::Find;
using Screen::TextOf;

namespace {

struct OffersTab : testing::Test {
    // The body of a destructor runs before the members are destroyed, so the visit can still be
    // asked here.
    ~OffersTab() override { EXPECT_EQ(visit.TakeErrors(), std::vector<std::string>{}); }

    void Open() { visit.Open(BuildingType::Store, "Offers"); }
    void Press(const std::string& names) { visit.Press(names); }
    void Tap(Key key) {
        Screen::Tap(key);
        Screen::Settle();
    }
    // A failed ASSERT leaves only this helper, not the test that called it: without a film the
    // wait is skipped and the test goes on.
    void WatchFilm() {
        ASSERT_TRUE(Find("TestAdvertisement"));
        visit.Run(4);
    }

    /// Each slot that is shown there has the picture of its item, and their number from two on.
    static void ExpectShown(const std::string& list, const std::vector<CountedItemData>& items) {
        // Counts active slots only, so the items have to match those in order. One slot too many
        // makes at() throw; one too few shows in the last comparison.
        std::size_t shown = 0;
        for (engine::SceneObject* slot : Find(list)->Children()) {
            if (!slot->IsActive()) continue;
            const auto& [item, count] = items.at(shown++);
            bool has_icon = false;
            // A slot may hold several images, and one of them with the right sprite is enough.
            for (const engine::Image* image : slot->FindAllBelow<engine::Image>())
                has_icon |= image->GetSprite() == item->Info().Icon();
            EXPECT_TRUE(has_icon) << item->Info().Title();
            const std::string number(slot->FindBelow<engine::Text>()->Content());
            // The "x" is part of the comparison, as 13 would otherwise pass for 3. A single piece
            // must have no text at all.
            EXPECT_TRUE(count > 1 ? number.ends_with("x" + std::to_string(count)) : number.empty()) << number;
        }
        EXPECT_EQ(shown, items.size());
    }

    TownVisit visit;
};

struct Buyer : OffersTab, testing::WithParamInterface<StoreType> {
    // The list from IAPStore is the measure for both windows, the one before the purchase and the
    // one after it. The goods enter the ledger only here, so whatever the hero gets beyond them
    // shows up as a difference later.
    void BuyPack(const std::string& banner, ItemPackType pack) {
        SCOPED_TRACE(banner);
        Press(banner + "/InfoButton");
        const auto items = IAPStore::GetItemPackItems(pack);
        ExpectShown("ItemPackInfoWindow/Slots", items);
        Press("ItemPackInfoWindow/Buttons/Button");
        Press("TestPurchase/Buy");
        visit.Run(1);
        ExpectShown("ItemsDroppedWindow/Slots", items);
        Press("ItemsDroppedWindow/TakeButton");
        for (const CountedItemData& goods : items) expected.Add(goods);
    }

    void BuyCurrency(const std::string& slot, const std::string& currency) {
        // Read before the purchase, so that the reward message is held to what the slot promised.
        const std::string amount = TextOf(slot + "/CountText");
        Press(slot);
        Press("TestPurchase/Buy");
        EXPECT_EQ(TextOf("RewardMessage/Count"), amount);
        Press("RewardMessage/TakeButton");
        // The first character is not part of the number and is cut off; for Gold1 5000 remains.
        // Parsing stops at the first character that is no digit, so a separator would spoil it:
        // 5,000 would count as 5.
        expected[currency] += std::stoull(amount.substr(1));
    }

    /// He has gained the one thing that the message shows.
    void TakePrize() {
        // The prize is found by subtraction: whatever agrees with the ledger is struck out, and
        // exactly one entry must be left. That entry holds the new total and not the gain, which
        // is why the gain is read from the message below. With 3 diamonds in the ledger and 5
        // owned, "diamonds" stays with 5.
        Belongings gained = Belongings::OfHero();
        std::erase_if(gained, [this](const auto& thing) {
            // Asking contains first keeps the lookup from adding an entry for a thing the ledger
            // doesn't know yet.
            return expected.contains(thing.first) && expected[thing.first] == thing.second;
        });
        ASSERT_EQ(gained.size(), 1u);
        const auto& [name, count] = *gained.begin();
        // Belongings are keyed by name: diamonds by that word, items by their number written out.
        // Any other word as a key would make stoi throw.
        const ItemInfo* const kind = name == "diamonds"
                                         ? ItemsManager::GetFirstInfo(ItemType::Diamond, ItemSubType::None, 0)
                                         : ItemsManager::GetInfo(static_cast<std::uint16_t>(std::stoi(name)));
        EXPECT_EQ(Find("RewardMessage/Prize/Icon")->Find<engine::Image>()->GetSprite(), kind->Icon());
        // A missing or empty count means one piece. Unlike the currency slots, the text is parsed
        // whole here.
        const std::string number = Find("RewardMessage/Count") ? TextOf("RewardMessage/Count") : "";
        expected[name] += number.empty() ? 1 : std::stoull(number);
        Press("RewardMessage/TakeButton");
    }

    // The base class, and with it the visit, is built first, so a hero exists when this is read.
    Belongings expected = Belongings::OfHero();
};
INSTANTIATE_TEST_SUITE_P(, Buyer, testing::Values(StoreType::Google, StoreType::RuStore));

}  // namespace

// The steps build on one another. The ledger grows with each pack, currency and prize, and the
// comparison after the relaunch shows that all of it was saved too.
TEST_P(Buyer, BuysAllThatIsOnOfferAndKeepsExactlyWhatHeWasShown) {
    IAP::SetCurrentStoreType(GetParam());
    Open();
    EXPECT_EQ(TextOf("StarterPack/PriceText"), "Free");
    Press("StarterPack/BuyButton");
    Press("TestPurchase/Cancel");
    // Cancelling must leave the ledger as it was before anything was bought.
    EXPECT_EQ(Belongings::OfHero(), expected);
    EXPECT_FALSE(visit.TakeErrors().empty());  // the log tells of it

    BuyPack("StarterPack", ItemPackType::Starter);
    BuyPack("EarlyPack", ItemPackType::EarlyBird);
    BuyPack("PotionsPack", ItemPackType::Potions);
    for (const char* slot : {"Diamonds1", "Diamonds2", "Diamonds3"}) BuyCurrency(slot, "diamonds");
    for (const char* slot : {"Gold1", "Gold2"}) BuyCurrency(slot, "gold");
    Press("NoAds/InfoButton");
    Press("AdsOffInfoWindow/Buttons/Button");
    Press("TestPurchase/Buy");
    EXPECT_EQ(TextOf("MessageWindow/Text"), "Nobody makes you rest any more.");
    Press("MessageWindow/OkButton");
    EXPECT_EQ(TextOf("NoAds/PriceText"), "Owned");

    // Three draws, each paid with a film. The second goes through the info window and the others
    // through the button on the tab, so both ways are covered.
    for (const int left : {3, 2, 1}) {
        EXPECT_EQ(TextOf("DrawsLeft"), std::to_string(left) + " of 3 left");
        if (left == 2) Press("LuckyDraw/InfoButton");
        Press(left == 2 ? "CatInBagInfoWindow/Button" : "LuckyDraw/BuyButton");
        WatchFilm();
        TakePrize();
    }
    Press("LuckyDraw/BuyButton");
    EXPECT_EQ(TextOf("MessageWindow/Text"), "No draws left.");
    // The refusal has to come before a film is shown, not after he has watched one.
    EXPECT_FALSE(Find("TestAdvertisement"));

    visit.Relaunch();
    visit.GoToTown();
    Open();
    EXPECT_EQ(Belongings::OfHero(), expected);
    EXPECT_EQ(TextOf("DrawsLeft"), "0 of 3 left");
    EXPECT_EQ(TextOf("PotionsPack/PriceText"), "Free");
    // These can be had once: pressing their button again must not even ask. The potions, by
    // contrast, still show a price after they were bought.
    for (const std::string banner : {"StarterPack", "EarlyPack", "NoAds"}) {
        EXPECT_EQ(TextOf(banner + "/PriceText"), "Owned");
        Press(banner + "/BuyButton");
        EXPECT_FALSE(Find("TestPurchase"));
    }
    // The contents of an owned pack can still be looked at, but the window has no button to buy
    // it.
    Press("StarterPack/InfoButton");
    EXPECT_FALSE(Find("ItemPackInfoWindow/Buttons/Button"));
    Press("BottomCloseButton");
    EXPECT_FALSE(Find("ItemPackInfoWindow"));
}

TEST_F(OffersTab, TheQuestionAndTheFilmKeepAllKeysFromWhatLiesBelow) {
    const std::uint64_t gold = Belongings::OfHero()["gold"];
    Open();
    Press("Gold1");
    // After both keys the question must be gone and the tab still open. A key that went through to
    // the tab could have closed that as well.
    Tap(Key::Backspace);
    Tap(Key::Escape);
    EXPECT_FALSE(Find("TestPurchase"));
    ASSERT_TRUE(Find("OffersTab"));
    // Throws away what the refused purchase has logged, or the fixture's destructor would fail the
    // test.
    visit.TakeErrors();

    Press("Gold1");
    Tap(Key::Enter);
    EXPECT_EQ(Belongings::OfHero()["gold"], gold + 5000);
    ASSERT_TRUE(Find("RewardMessage"));
    Tap(Key::Enter);

    Press("LuckyDraw/BuyButton");
    // None of the three keys may end the film or reach the tab below; WatchFilm then asserts that
    // it is still running.
    for (const Key key : {Key::Escape, Key::Backspace, Key::Enter}) Tap(key);
    WatchFilm();
    EXPECT_TRUE(Find("OffersTab"));
    EXPECT_TRUE(Find("RewardMessage"));

    // Now the interstitial lies on top of the reward message, and Escape may close only the upper
    // one.
    GameAds::ShowInterstitial();
    visit.Run(0.5f);
    ASSERT_TRUE(Find("TestInterstitial"));
    Tap(Key::Escape);
    EXPECT_FALSE(Find("TestInterstitial"));
    EXPECT_TRUE(Find("RewardMessage"));
}

TEST_F(OffersTab, TheKeysReachEveryButton) {
    Open();
    // Starts with all buttons of the tab and strikes out each one that the pointer lands on after
    // a Tab. Whatever is left at the end can't be reached by keys.
    std::set<const engine::SceneObject*> missed;
    for (const engine::Button* button : Find("OffersTab")->FindAllBelow<engine::Button>())
        missed.insert(&button->Object());
    // Keeps the test from passing on an empty tab. The number has to follow when the tab gains or
    // loses a button.
    EXPECT_EQ(missed.size(), 15u);
    // Twenty steps for fifteen buttons leave five to spare for other stops on the way.
    for (int i = 0; i < 20; ++i) {
        Screen::Tap(Key::Tab);
        std::erase_if(missed, [](const engine::SceneObject* button) {
            return engine::Rectangle::Of(*button)->ScreenRect().Contains(engine::Input::PointerPosition());
        });
    }
    EXPECT_TRUE(missed.empty());
}

TEST_F(OffersTab, AnswersThatComeAfterTheTownHasGoneGiveTheGoodsOnce) {
    namespace Answers = platform::Answers;
    const std::uint64_t gold = Belongings::OfHero()["gold"];
    // A tiny shop makes the outcome certain: one purchase worth 100 gold, and a bag whose only
    // entry gives 7 gold.
    IAPStore::Reset();
    IAPStore::Load(
        ParseDocument("<IAPStore><Currency><Purchase count='100' storeKey='GoldTier1'/></Currency>"
                      "<CatInBag><Query itemType='Gold' count='7' chance='1'/></CatInBag></IAPStore>"));
    Open();
    // From here on requests wait until the test answers them, so the town can be left while both
    // are open.
    Answers::HoldBack();
    // The goods come from the loaded document and not from the name of the slot: the gold purchase
    // is sold in Diamonds1.
    Press("CurrencySlots/Diamonds1");
    Press("LuckyDraw/InfoButton");
    Press("CatInBagInfoWindow/Button");
    visit.GoToTown();
    // The purchase is answered first, then the film is shown, then watched to its end. By now the
    // windows that asked belong to a town that has gone.
    for (const auto request :
         {platform::Request::Buy, platform::Request::ShowAd, platform::Request::WatchAd}) {
        EXPECT_TRUE(Answers::Give(request));
        visit.Run(0.5f);
    }
    // 100 from the purchase and 7 from the draw. A purchase paid twice would give 207, a draw paid
    // twice 114.
    EXPECT_EQ(Belongings::OfHero()["gold"], gold + 107);
    EXPECT_EQ(IAPStore::CatInBagAttempts(), 9);
}

TEST_F(OffersTab, APurchaseThatIsRefusedSaysSo) {
    Open();
    // The order matters: the tab is already open and still offers the pack, so the lack is noticed
    // only when the goods are due.
    IAPStore::Reset();  // no pack has items any more
    Press("PotionsPack/BuyButton");
    Press("TestPurchase/Buy");
    visit.Run(1);
    EXPECT_TRUE(TextOf("MessageWindow/Text").starts_with("This can't be handed over now."));
}

TEST_F(OffersTab, ADrawWithoutAPrizeSaysSo) {
    IAPStore::Reset();
    Open();
    Press("LuckyDraw/BuyButton");
    WatchFilm();
    EXPECT_EQ(TextOf("MessageWindow/Text"), "Something went wrong.");
}

TEST_F(OffersTab, ASaleIsMarkedOnAllThatNowCostsLess) {
    IAP::SetGlobalSale(IAP::Sale::Sale30);
    IAP::SetSale(IAP::IAPProduct::StarterPack, IAP::Sale::Sale50);
    PlayerProfile::SetNoAdsBought(true);
    Open();
    // Both sales are set, yet with everything free or owned no mark may appear.
    EXPECT_FALSE(Find("OffersTab/SalesObject")) << "what is free can't get cheaper";
    Press("BackButton");

    // Has to come before Init, so that the shops' connections wait for the answers given below.
    platform::Answers::HoldBack();
    IAP::Reset();
    IAP::SetCurrentStoreType(StoreType::Google);
    IAP::Init([] { return false; });
    IAP::SetGlobalSale(IAP::Sale::Sale30);
    IAP::SetSale(IAP::IAPProduct::StarterPack, IAP::Sale::Sale50);
    std::vector<platform::ShopProduct> products;
    // Each of the four names gets three products, for the full price and for either sale:
    // potions_pack costs 8 crowns, potions_pack_sale_30 costs 6.
    for (const std::string name : {"starter_pack", "potions_pack", "gold_tier_2", "ad_disable"})
        for (const auto& [end, price] :
             {std::pair{"", "8 crowns"}, {"_sale_30", "6 crowns"}, {"_sale_50", "4 crowns"}})
            products.push_back({.id = "com.marrowgleam.cwf." + name + end, .price_text = price});
    // Both stores connect and fetch on their own, hence two rounds. The step after each answer
    // lets the game take it in before the next one is given.
    for (int store = 0; store < 2; ++store) {
        platform::Answers::Give(platform::Request::ConnectShop);
        visit.Step();
        platform::Answers::Give(platform::Request::FetchProducts, platform::Outcome::Success, products);
        visit.Step();
    }
    Press("MainTab/OffersButton");
    // A product's own sale goes before the global one. The old price comes from the plain product
    // and the new one from the product with the ending of that sale.
    EXPECT_EQ(TextOf("StarterPack/SaleText"), "-50%");
    EXPECT_EQ(TextOf("PotionsPack/SaleText"), "-30%");
    EXPECT_EQ(TextOf("Gold2/SaleText"), "-30%");
    EXPECT_EQ(TextOf("StarterPack/OldPriceText"), "8 crowns");
    EXPECT_EQ(TextOf("StarterPack/PriceText"), "4 crowns");
    EXPECT_FALSE(Find("NoAds/SalesObject"));
}

TEST_F(OffersTab, TheTimeRunsDownAndTheDrawsComeBackWhileHeLooks) {
    // Uses up one draw beforehand, which leaves 2 of 3 and starts the wait for new ones.
    IAPStore::OpenCatInBag();
    Open();
    const std::string at_first = TextOf("NewDraws");
    Calendar::Pass(std::chrono::minutes(2));
    // One step is enough: the tab has to follow the clock while it stays open.
    visit.Step();
    EXPECT_NE(TextOf("NewDraws"), at_first);
    EXPECT_EQ(TextOf("DrawsLeft"), "2 of 3 left");
    Calendar::Pass(std::chrono::hours(8));
    visit.Step();
    EXPECT_EQ(TextOf("DrawsLeft"), "3 of 3 left");
}

TEST_F(OffersTab, WhoHasBothStoresIsAskedUntilHeChooses) {
    platform::Answers::HoldBack();
    IAP::Reset();
    IAP::Init([] { return false; });
    for (int store = 0; store < 2; ++store)
        platform::Answers::Give(platform::Request::ConnectShop, platform::Outcome::Success, true);

    Open();
    // Closing the question lets him in but settles nothing, so it comes up again on the next
    // visit. Once he has picked a store, the last press of the loop leads straight to the tab.
    for (const char* answer : {"CloseButton", "RuStoreButton"}) {
        EXPECT_FALSE(Find("OffersTab"));
        Press(std::string("ChooseStoreWindow/") + answer);
        EXPECT_TRUE(Find("OffersTab"));
        Press("BackButton");
        Press("MainTab/OffersButton");
    }
    EXPECT_TRUE(Find("OffersTab"));
    EXPECT_EQ(IAP::CurrentStoreType(), StoreType::RuStore);
    visit.Relaunch();
    EXPECT_EQ(IAP::CurrentStoreType(), StoreType::RuStore);
}

TEST_F(OffersTab, ReceivedItemsComeOneAfterAnotherAndScrollFromElevenOn) {
    // The two counts lie on either side of the limit: eleven items scroll, ten don't.
    for (const std::size_t count : {11, 10}) {
        const std::vector items(
            count, CountedItemData{ItemsManager::GetInfo(1110)->CreateData(1, ItemQuality::Rare), 1});
        GameGUIBase::ShowDroppedWindow(items);
        // At this moment the first item has nearly grown to full size while the tenth is still at
        // zero, which shows that they come one by one.
        visit.Run(0.8f);
        const auto slots = Find("ItemsDroppedWindow/Slots")->Children();
        EXPECT_GT(slots[0]->Children()[0]->Scale().x, 0.9f);
        EXPECT_EQ(slots[9]->Children()[0]->Scale().x, 0);
        visit.Run(2);
        ExpectShown("ItemsDroppedWindow/Slots", items);
        EXPECT_EQ(Find("ItemsDroppedWindow/ScrollRect")->Find<engine::ScrollView>()->IsEnabled(), count > 10);

        // Leaves the item's details open on purpose, to see that taking the loot closes them
        // together with the window.
        Press("ItemsDroppedWindow/Loot");
        EXPECT_TRUE(Find("ItemInfo"));
        Press("ItemsDroppedWindow/TakeButton");
        EXPECT_FALSE(Find("ItemInfo"));
        EXPECT_FALSE(Find("ItemsDroppedWindow"));
    }
}
