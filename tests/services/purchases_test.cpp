#include <gtest/gtest.h>

#include <filesystem>
#include <stdexcept>

#include "core/documents.h"
#include "core/files/file_system.h"
#include "game/save/player_profile.h"
#include "game/start/game_system.h"
#include "platform/answers.h"
#include "platform/local_files.h"
#include "platform/services.h"
#include "rules/game_state.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "save/save_file.h"
#include "services/belongings.h"
#include "services/purchases/iap.h"
#include "services/purchases/iap_store.h"
#include "services/purchases/purchase_handler.h"
#include "services/purchases/validation_queue.h"
#include "support/running_game.h"

using IAP::IAPProduct;
using IAP::Sale;
using IAP::StoreType;
using platform::Outcome;
using platform::Purchase;
using platform::Request;
namespace Answers = platform::Answers;

namespace {

const std::string kId = "com.marrowgleam.cwf.";

/// In the main menu, with a hero whose intro is over.
struct Purchases : testing::Test {
    Purchases() {
        PlayerProfile::SetGameIsNotNew();
        PlayerProfile::SaveGame();
        game.Run(0.5f);
    }

    void Relaunch() {
        game.Relaunch();
        game.Run(0.5f);
    }
    void Give(Request request, Outcome outcome = Outcome::Success, std::any value = {}) {
        EXPECT_TRUE(Answers::Give(request, outcome, std::move(value))) << static_cast<int>(request);
        game.Step();
    }
    /// The stores start anew, and wait for the test's answers. Only `store` gets any.
    void RestartStores(
        StoreType store, bool (*is_in_menu)() = [] { return true; }) {
        Answers::HoldBack();
        IAP::Reset();
        IAP::SetOnProductPurchaseCallback(PlayerProfile::OnProductPurchase);
        IAP::SetCurrentStoreType(store);
        if (store == StoreType::RuStore) platform::Outside().main_shop = nullptr;
        if (store == StoreType::Google) platform::Outside().second_shop = nullptr;
        IAP::Init(is_in_menu);
    }
    std::string Errors() {
        std::string all;
        for (const std::string& error : game.TakeErrors()) all += error + "\n";
        return all;
    }

    /// True when the player got it.
    static bool Grant(IAPProduct product) {
        static int orders = 0;
        return !PlayerProfile::OnProductPurchase(nullptr, IAP::PurchaseResult::Done, product, "",
                                                 std::to_string(++orders));
    }
    static std::uint64_t Gold() { return Belongings::OfHero()["gold"]; }
    static std::filesystem::path Obstacle() { return FileSystem::RootPath() + "Data/Save.data.new"; }
    static void BlockTheSave() { std::filesystem::create_directories(Obstacle() / "in the way"); }

    RunningGame game;
};

struct EachStore : Purchases, testing::WithParamInterface<StoreType> {
    EachStore() { IAP::SetCurrentStoreType(GetParam()); }

    static bool IsRuStore() { return GetParam() == StoreType::RuStore; }
    static bool HasOpenPurchase() {
        const char* const file = IsRuStore() ? "Outside/purchases_2.txt" : "Outside/purchases.txt";
        return !platform::LocalFiles::Read(FileSystem::RootPath() + file).empty();
    }
    /// Up to the moment when the store would hear of the outcome.
    void Pay(IAPProduct product) {
        IAP::SetCurrentStoreType(GetParam());
        Answers::HoldBack();
        IAP::InitiatePurchase(product);
        Give(Request::Buy);
    }
};
INSTANTIATE_TEST_SUITE_P(, EachStore, testing::Values(StoreType::Google, StoreType::RuStore));

}  // namespace

TEST_P(EachStore, GoodsAreSavedBeforeThePurchaseIsConfirmed) {
    const std::uint64_t gold = Gold();
    Pay(IAPProduct::GoldTier1);
    EXPECT_TRUE(HasOpenPurchase());
    Give(Request::ConfirmPurchase);
    Relaunch();
    EXPECT_EQ(Gold(), gold + 5000);
    EXPECT_FALSE(HasOpenPurchase());
    // The main test shop's receipts are none that a server may see.
    EXPECT_EQ(PurchaseValidationClient::LoadQueue().size(), IsRuStore() ? 1u : 0u);
    EXPECT_EQ(Errors(), "");
}

TEST_P(EachStore, WhatWasPaidWhenTheGameEndedArrivesAtTheNextStart) {
    const std::uint64_t gold = Gold();
    IAP::SetOnProductPurchaseCallback([](auto&&...) { return true; });
    Pay(IAPProduct::GoldTier2);
    for (int start = 0; start < 2; ++start) {
        Relaunch();
        EXPECT_EQ(Gold(), gold + 20000);
        EXPECT_FALSE(HasOpenPurchase());
    }
}

TEST_P(EachStore, NothingIsGivenAgainWhenOnlyItsConfirmationWasLost) {
    Belongings expected = Belongings::OfHero();
    for (const auto& goods : IAPStore::GetItemPackItems(IAPStore::ItemPackType::Starter)) expected.Add(goods);
    expected["gold"] += 5000;
    for (const IAPProduct product : {IAPProduct::StarterPack, IAPProduct::GoldTier1}) {
        const std::string file = SaveFile::Read();
        GameEvent::EventConnections quest;  // one that saves whenever it hears something
        HumanInventory& bags = PlayerProfile::GamePlayer().PlayerInventory();
        const auto save = [&file] {
            PlayerProfile::SavePlayer(true);
            EXPECT_TRUE(SaveFile::Read() == file) << "goods without their order";
        };
        bags.EventGoldChanged().Connect(quest, save);
        bags.EventInventoryChanged().Connect(quest, save);
        Pay(product);
        quest.DisconnectAll();
        Relaunch();
        EXPECT_FALSE(HasOpenPurchase());
    }
    EXPECT_EQ(Belongings::OfHero(), expected);
}

TEST_P(EachStore, WithoutASaveNothingIsGivenAndThePurchaseWaitsOrIsPaidBack) {
    const std::uint64_t gold = Gold();
    BlockTheSave();
    Pay(IAPProduct::GoldTier1);
    EXPECT_EQ(Gold(), gold);
    EXPECT_EQ(Answers::Asked(Request::ConfirmPurchase), "");
    EXPECT_EQ(Answers::Give(Request::CancelPurchase), IsRuStore());
    game.Step();

    std::filesystem::remove_all(Obstacle());
    Relaunch();
    EXPECT_EQ(Gold(), IsRuStore() ? gold : gold + 5000);
    EXPECT_FALSE(HasOpenPurchase());
}

TEST_P(EachStore, AFailureGivesNothingAndItsTextCannotRunInTheLog) {
    const Belongings before = Belongings::OfHero();
    Answers::HoldBack();
    IAP::InitiatePurchase(IAPProduct::GoldTier1);
    Give(Request::Buy, Outcome::Failure, platform::ShopError{.name = "NoMoney", .description = "<script>"});
    const std::string errors = Errors();
    EXPECT_NE(errors.find("can't purchase product 'GoldTier1', NoMoney &lt;script>"), std::string::npos)
        << errors;
    EXPECT_EQ(errors.find("<script"), std::string::npos);

    IAP::InitiatePurchase(IAPProduct::GoldTier1);
    Give(Request::Buy, Outcome::Success,
         Purchase{.id = "1", .product = kId + "gold_tier_1", .status = Purchase::Status::Pending});
    EXPECT_EQ(Belongings::OfHero(), before);
    EXPECT_THROW(IAP::InitiatePurchase(IAPProduct::Unknown), std::invalid_argument);
    IAP::SetOnProductPurchaseCallback({});
    EXPECT_THROW(IAP::InitiatePurchase(IAPProduct::GoldTier1), std::logic_error);
}

TEST_P(EachStore, ASaleIsAProductOfItsOwnAndTheProductsSaleGoesBeforeTheGlobalOne) {
    struct Case {
        IAPProduct product;
        Sale own, global;
        std::string id;
    };
    const Case cases[] = {
        {IAPProduct::GoldTier1, Sale::NoSale, Sale::NoSale, "gold_tier_1"},
        {IAPProduct::GoldTier1, Sale::Sale30, Sale::Sale50, "gold_tier_1_sale_30"},
        {IAPProduct::GoldTier1, Sale::NoSale, Sale::Sale50, "gold_tier_1_sale_50"},
        {IAPProduct::StarterPack, Sale::Sale30, Sale::NoSale,
         IsRuStore() ? "starter_pack.sale_30" : "starter_pack_sale_30"},
    };
    IAPProduct paid = IAPProduct::Unknown;
    IAP::SetOnProductPurchaseCallback([&](auto, auto, IAPProduct product, auto&, auto&) {
        paid = product;
        return false;
    });
    Answers::HoldBack();
    for (const Case& c : cases) {
        IAP::SetSale(c.product, c.own);
        IAP::SetGlobalSale(c.global);
        IAP::InitiatePurchase(c.product);
        EXPECT_EQ(Answers::Asked(Request::Buy), kId + c.id);
        paid = IAPProduct::Unknown;
        Give(Request::Buy);
        EXPECT_EQ(paid, c.product);
    }
}

TEST_P(EachStore, PricesAreTheShopsOnceItHasToldThem) {
    RestartStores(GetParam());
    IAP::SetSale(IAPProduct::GoldTier1, Sale::Sale50);
    EXPECT_FALSE(IAP::IsInit());
    EXPECT_EQ(IAP::GetProductPriceIso(IAPProduct::GoldTier1), "No price");
    EXPECT_EQ(IAP::GetProductIsoCurrencyCode(IAPProduct::GoldTier1), "Unknown");

    Give(Request::ConnectShop);
    Give(Request::FetchProducts, Outcome::Success,
         std::vector<platform::ShopProduct>{
             {.id = kId + "gold_tier_1", .price = 12900, .price_text = "129 crowns", .currency = "SEK"},
             {.id = kId + "gold_tier_1_sale_50", .price = 6405, .currency = "SEK"}});
    EXPECT_TRUE(IAP::IsInit());
    EXPECT_EQ(IAP::GetProductPrice(IAPProduct::GoldTier1), "64.05");
    EXPECT_EQ(IAP::GetProductPriceIso(IAPProduct::GoldTier1), "64.05 SEK");
    EXPECT_EQ(IAP::GetBaseProductPriceIso(IAPProduct::GoldTier1), "129 crowns");
    EXPECT_EQ(IAP::GetProductPriceIso(IAPProduct::GoldTier2), "No price");
}

TEST_P(EachStore, AShopThatCannotBeReachedSellsNothing) {
    RestartStores(GetParam());
    Give(Request::ConnectShop, Outcome::Failure);
    EXPECT_FALSE(IAP::IsInit());
    EXPECT_NE(Errors().find(IsRuStore() ? "IAP::Init: RuStore network error: Unreachable no answer"
                                        : "IAPStoreGoogle::connect_and_fetch: no answer"),
              std::string::npos);
    IAP::InitiatePurchase(IAPProduct::GoldTier1);
    EXPECT_EQ(Answers::Asked(Request::Buy), "");
}

TEST_F(Purchases, TheSecondStoreSettlesOnlyItsOwnPaidPurchasesAndOnlyInTheMenu) {
    const std::string product = kId + "gold_tier_1";
    const std::vector<Purchase> left_over = {
        {.id = "unpaid", .product = product, .status = Purchase::Status::Pending},
        {.id = "one step", .product = product, .two_step = false},
        {.id = "subscription", .product = product, .type = platform::ProductType::Subscription},
        {.id = "foreign", .product = "another game"},
        {.id = "paid", .product = product},
    };
    const std::uint64_t gold = Gold();
    static bool is_in_menu;
    for (const bool in_menu : {false, true}) {
        is_in_menu = in_menu;
        RestartStores(StoreType::RuStore, [] { return is_in_menu; });
        Give(Request::ConnectShop);
        Give(Request::CheckSignIn);
        Give(Request::FetchProducts);
        Give(Request::FetchPurchases, Outcome::Success, left_over);
        EXPECT_EQ(Gold(), in_menu ? gold + 5000 : gold);
        EXPECT_EQ(Answers::Asked(Request::ConfirmPurchase), in_menu ? "paid" : "");
        EXPECT_EQ(Answers::Asked(Request::CancelPurchase), "");
    }
    EXPECT_TRUE(IAP::IsAuthorized(StoreType::RuStore));
    EXPECT_FALSE(IAP::IsInstalled(StoreType::RuStore));
}

TEST_F(Purchases, WhatSellsOnceOutlastsANewGame) {
    int events = 0;
    GameEvent::EventConnections connections;
    for (auto* event : {&PlayerProfile::EventNoAdsBought(), &PlayerProfile::EventStarterPackBought(),
                        &PlayerProfile::EventEarlyBirdPackBought(), &PlayerProfile::EventZizurezPackBought()})
        event->Connect(connections, [&] { ++events; });
    const IAPProduct sold_once[] = {IAPProduct::AdDisable, IAPProduct::StarterPack, IAPProduct::EarlyBirdPack,
                                    IAPProduct::ZizurezPack};
    for (const IAPProduct product : sold_once) EXPECT_TRUE(Grant(product));
    EXPECT_EQ(events, 4);
    EXPECT_FALSE(Grant(IAPProduct::Unknown));

    PlayerProfile::ClearGameSave();
    Relaunch();
    for (const IAPProduct product : sold_once) EXPECT_TRUE(PlayerProfile::IsBought(product));
}

TEST_F(Purchases, NothingIsGivenWhereItWouldBeLost) {
    struct Case {
        const char* name;
        std::function<void()> prepare;
        IAPProduct product;
    };
    const auto offer = [](const char* text) {
        IAPStore::Reset();
        IAPStore::Load(ParseDocument(text));
    };
    const auto give_up_a_run = [this] {
        game.Enter(1);
        PlayerProfile::ClearLevelProgress(true);
        GameSystem::LoadMainMenu();
        game.Run(2);
        ASSERT_FALSE(GameState::IsDungeon() || PlayerProfile::HasSavedLevel());
    };
    const Case cases[] = {
        {"a lent hero", PlayerProfile::KeepFileUntouched, IAPProduct::GoldTier1},
        {"no such pack", [&] { offer("<IAPStore/>"); }, IAPProduct::GoldTier1},
        {"an empty pack", [&] { offer("<IAPStore><StarterPack><Query id='9'/></StarterPack></IAPStore>"); },
         IAPProduct::StarterPack},
        {"items during a run", [&] { game.Enter(1); }, IAPProduct::PotionsPack},
        {"items in the menu, after a run that he gave up", give_up_a_run, IAPProduct::PotionsPack},
        {"before the first game", PlayerProfile::ResetAccount, IAPProduct::GoldTier1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        c.prepare();
        const Belongings before = Belongings::OfHero();
        EXPECT_FALSE(Grant(c.product));
        EXPECT_EQ(Belongings::OfHero(), before);
        EXPECT_FALSE(PlayerProfile::IsBought(c.product));
        Relaunch();
    }
}
