#include <gtest/gtest.h>

#include <filesystem>
#include <sstream>
#include <string>
#include <vector>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/files/file_system.h"
#include "core/files/outside_text.h"
#include "core/texts/json_reader.h"
#include "core/texts/localization.h"
#include "game/start/game_system.h"
#include "gui/front/game_gui_base.h"
#include "items/items_manager.h"
#include "levels/level.h"
#include "levels/map/levels_manager.h"
#include "platform/answers.h"
#include "platform/local_files.h"
#include "platform/services.h"
#include "services/purchases/iap.h"
#include "services/statistics/apps_flyer_manager.h"
#include "services/statistics/metrics.h"
#include "support/calendar.h"
#include "support/running_game.h"
#include "support/town_visit.h"
#include "support/window_answers.h"
#include "town/stores/stores_manager.h"
#include "town/tutorials/tutorial_type.h"

namespace {

using platform::Outcome;
using platform::Request;
using Lines = std::vector<std::string>;
namespace Answers = platform::Answers;

struct Statistics : testing::Test {
    Statistics() {
        game.SkipLessons();
        at_start = Take();
    }

    /// The lines since the last call, without their times.
    static Lines Take() {
        const std::string file = FileSystem::RootPath() + "Outside/statistics.txt";
        std::istringstream text(platform::LocalFiles::Read(file));
        std::filesystem::remove(file);
        Lines lines;
        for (std::string line; std::getline(text, line);)
            lines.push_back(line.substr(sizeof "2026-07-15 12:00:00"));
        return lines;
    }
    /// The parameters of the one event with this name.
    static JsonReader::Dictionary Event(const Lines& lines, const std::string& name) {
        JsonReader::Dictionary event;  // a second one would repeat its keys, which throws
        for (const std::string& line : lines)
            if (line.starts_with(name + " {")) JsonReader::Parse(line.substr(name.size()), event);
        return event;
    }
    static std::string Keys(const JsonReader::Dictionary& event) {
        std::string keys;
        for (const auto& [key, value] : event) keys += (keys.empty() ? "" : " ") + key;
        return keys;
    }
    /// Of each event of gold or diamonds: name, amount, source or target, and for gold the items.
    static Lines TakeMoney() {
        Lines money;
        for (const std::string& line : Take()) {
            std::string told = line.substr(0, line.find(' '));
            for (const auto& [key, value] : Event({line}, told)) {
                if (key == "GlobalGameTime") break;
                told += " " + value;
            }
            money.push_back(told);
        }
        return money;
    }

    /// Clicks through the windows until the level is left.
    void GoHome() {
        const auto is_home = [this] {
            WindowAnswers::Answer(game);
            return !Level::Instance();
        };
        ASSERT_TRUE(game.RunUntil(is_home, 60));
        game.Run(2);
    }
    static HumanInventory& Purse() { return PlayerProfile::GamePlayer().PlayerInventory(); }

    static constexpr std::uint16_t kLevel = 2, kSword = 1110;
    RunningGame game;
    Lines at_start;
};

}  // namespace

TEST_F(Statistics, RunsThatAreWonLostAndLeftAreToldWithAllTheirKeys) {
    const std::string of_level = "LevelName DifficultyLevel PlayerLevel ",
                      of_run = of_level + "LevelGold LevelDiamonds LevelCompleteTime LevelExp ";
    Level& won = game.Enter(kLevel);
    game.Run(3);
    Purse().AddGold(17);
    won.OnLevelEnd();
    GoHome();
    Lines told = Take();
    auto event = Event(told, "LevelStart");
    EXPECT_EQ(Keys(event),
              of_level + "PlayerGold PlayerDiamonds StartsCount LevelCompleteCount GlobalGameTime Day");
    EXPECT_EQ(event["LevelName"], LevelsManager::GetLevel(kLevel)->Info().Name());
    event = Event(told, "LevelComplete");
    EXPECT_EQ(Keys(event), of_run + "LevelResurrections GlobalGameTime Day");
    EXPECT_EQ(event["LevelCompleteTime"], "3");
    auto earned = Event(told, "GoldEarned");
    EXPECT_EQ(Keys(earned),
              "GoldEarnedAmount GoldEarnedSource ItemsCount GlobalGameTime Day PlayerLevel GoldTotal");
    EXPECT_EQ(earned["GoldEarnedSource"], "Dungeon");
    EXPECT_EQ(earned["GoldEarnedAmount"], event["LevelGold"]);

    game.Enter(kLevel);
    Player::Current()->Die();
    GoHome();
    told = Take();
    EXPECT_EQ(Event(told, "LevelStart")["LevelCompleteCount"], "1");
    event = Event(told, "LevelDeath");
    EXPECT_EQ(Keys(event), of_run + "LevelResurrections KilledByBoss");
    EXPECT_EQ(event["KilledByBoss"], "False");

    game.Enter(kLevel);
    GameGUIBase::ShowBackToTownConfirmation();
    GoHome();
    EXPECT_EQ(Keys(Event(Take(), "LevelLeave")), of_run + "GlobalGameTime Day");

    Metrics::SendEvent(Metrics::MetricEvent::PlayerLevelUp);
    told = Take();
    event = Event(told, "PlayerLevelUp");
    EXPECT_EQ(
        Keys(event),
        "PlayerLevel GlobalGameTime Day Gold Diamonds GlobalDeath GlobalStart GlobalLeave GlobalComplete "
        "LastLevel");
    EXPECT_EQ(event["GlobalDeath"] + event["GlobalStart"] + event["GlobalLeave"] + event["GlobalComplete"],
              "1311");
    EXPECT_EQ(told.at(1), "af_level_achieved af_level=" + event["PlayerLevel"] +
                              " af_global_time=" + event["GlobalGameTime"] + " af_day=0");
    EXPECT_EQ(game.TakeErrors(), Lines());
}

TEST_F(Statistics, ALevelsEventWithoutALevelStillGoesOut) {
    Metrics::SendEvent(Metrics::MetricEvent::LevelDeath);
    auto event = Event(Take(), "LevelDeath");
    EXPECT_EQ(event["LevelName"] + event["DifficultyLevel"] + event["KilledByBoss"], "unknownunknownunknown");
    EXPECT_EQ(game.TakeErrors().size(), 1u);
}

TEST_F(Statistics, DiamondsAreToldAtOnceAndTheGoldOfTradeWhenTheGameIsPutAway) {
    using enum StoresManager::StoreType;
    const auto sword = ItemsManager::GetInfo(kSword)->CreateData(1, ItemQuality::Common);
    Metrics::PushToSoldStack(sword.get());
    Metrics::PushToSoldStack(sword.get());
    Metrics::PushToBoughtStack({10}, Blacksmith);
    Metrics::PushToBoughtStack({5, CurrencyType::Diamond}, BlacksmithTutorial);
    Metrics::PushToBoughtStack({20}, Ordinary);
    Metrics::SendCurrencyEarnedEvent(Reward{.Diamonds = 15}, Metrics::CurrencyEarnSource::Quest);
    Metrics::SendCurrencyEarnedEvent(*sword, 3, Metrics::CurrencyEarnSource::Quest);
    EXPECT_EQ(TakeMoney(), (Lines{"DiamondsWasted 5 ForgeBuy", "DiamondsEarned 15 Quest"}));

    GameSystem::OnBackground(true);
    GameSystem::OnBackground(true);
    EXPECT_EQ(TakeMoney(),
              (Lines{"GoldEarned " + std::to_string(2 * sword->SellPrice().value) + " ItemSell 2",
                     "GoldWasted 30 StoreBuy 2"}));
}

TEST_F(Statistics, WithoutAKeyNothingIsTold) {
    Metrics::Reset();
    Metrics::Activate("");
    Metrics::SendEvent(Metrics::MetricEvent::PlayerLevelUp);
    Metrics::SendPurchaseEvent(IAP::IAPProduct::GoldTier1);
    Metrics::PushToBoughtStack({5}, StoresManager::StoreType::Ordinary);
    Metrics::SendCurrencyWastedEvent({5}, Metrics::CurrencyWasteTarget::Arena);
    Metrics::SendStackedEvents();
    EXPECT_EQ(Take(), Lines());
}

TEST_F(Statistics, ADeviceIdThatFailsIsAskedForAgainAfterHalfAMinute) {
    Metrics::Reset();
    Answers::HoldBack();
    Metrics::Activate("key");
    EXPECT_EQ(Metrics::GetDeviceId(), "");
    ASSERT_TRUE(Answers::Give(Request::FetchDeviceId, Outcome::Failure));
    game.Step();
    Calendar::Pass(std::chrono::seconds(29));
    Metrics::GetDeviceId();
    EXPECT_FALSE(Answers::Give(Request::FetchDeviceId));

    Calendar::Pass(std::chrono::seconds(1));
    Metrics::GetDeviceId();
    ASSERT_TRUE(Answers::Give(Request::FetchDeviceId, Outcome::Success, std::string("abc")));
    game.Step();
    EXPECT_EQ(Metrics::GetDeviceId(), "abc");
}

TEST_F(Statistics, AttributionSendsWhatItsMaskLetsThrough) {
    EXPECT_EQ(at_start, (Lines{"The game starts", "af_login af_global_time=0 af_day=0"}));
    const auto send_all = [] {
        AppsFlyerManager::SendTutorialEvent(TutorialType::PotionsTab);
        AppsFlyerManager::SendTutorialEvent(TutorialType::Count);
        AppsFlyerManager::SendAdEvent({.unit = "u", .placement = "p", .network = "n", .revenue = 0.5});
        AppsFlyerManager::SendAdEvent({.revenue = 0});
        AppsFlyerManager::SendPurchaseEvent({.id = "gold", .price = 405, .currency = "EUR"},
                                            IAP::StoreType::RuStore);
        return Take();
    };
    const std::string purchase =
        "af_purchase af_currency=EUR af_revenue=4.05 af_quantity=1 af_content_id=gold "
        "af_content_type=consumable af_store=ru_store";
    EXPECT_EQ(send_all(), Lines{purchase});

    for (const auto& [locale, region] :
         {std::pair("pt-BR", "BR"), {"de_AT.UTF-8", "AT"}, {"C", "UN"}, {"en", "UN"}, {"es_419", "UN"}}) {
        AppsFlyerManager::Reset();
        EXPECT_EQ(send_all(), Lines());
        Localization::device_locale = locale;
        AppsFlyerManager::Init("key");
        AppsFlyerManager::SetSendEventTypeMask(15);
        EXPECT_EQ(send_all(), (Lines{"af_tutorial_completion af_success=true af_tutorial_id=PotionsTab",
                                     "Ad revenue 0.5 USD from n country=" + std::string(region) +
                                         " ad_unit=u ad_type=Rewarded placement=p",
                                     purchase}));
    }
}

TEST_F(Statistics, TheLatestConversionDataAreKeptAsTheyCame) {
    AppsFlyerManager::Reset();
    Answers::HoldBack();
    AppsFlyerManager::Init("key");
    Answers::Give(Request::FetchConversionData, Outcome::Success, std::string("<ä>"));
    Answers::Give(Request::OpenLink, Outcome::Failure, std::string("<script>"));
    game.Step();
    EXPECT_EQ(platform::LocalFiles::Read(FileSystem::RootPath() + "AF/Conversion.data"), "<ä>");
    EXPECT_TRUE(game.TakeErrors().at(0).ends_with("onAppOpenAttributionFailure:&lt;script>"));
}

TEST(StatisticsOfTheTown, ASaleAndPurchasesReachTheFile) {
    TownVisit visit;
    HumanInventory& purse = Statistics::Purse();
    purse.AddGold(100'000);
    Statistics::Take();
    const auto sword = ItemsManager::GetInfo(Statistics::kSword)->CreateData(1, ItemQuality::Common);
    GameGUIBase::ShowItemSellWindow(sword, *purse.AddInventoryItem(sword));
    visit.Run(1);
    visit.Press("ItemInfo/BottomButton");
    const auto offer = StoresManager::GetStore(StoresManager::StoreType::BlacksmithTutorial)->GetItem(0);
    ASSERT_TRUE(offer->Buy());
    GameSystem::OnBackground(true);
    EXPECT_EQ(Statistics::TakeMoney(),
              (Lines{"GoldEarned " + std::to_string(sword->SellPrice().value) + " ItemSell 1",
                     "GoldWasted " + std::to_string(offer->Item()->BuyPrice().value) + " ForgeBuy 1"}));

    Answers::HoldBack();
    for (const char* const name : {"PurchaseFirst", "Purchase"}) {
        IAP::InitiatePurchase(IAP::IAPProduct::DiamondsTier1);
        ASSERT_TRUE(Answers::Give(Request::Buy));
        visit.Step();
        Answers::Give(Request::ConfirmPurchase);
        visit.Step();
        const Lines told = Statistics::Take();
        auto event = Statistics::Event(told, name);
        EXPECT_EQ(Statistics::Keys(event),
                  "StoreKey PlayerLevel Gold Diamonds DeathCount LevelsCompleted GlobalGameTime Day");
        EXPECT_EQ(event["StoreKey"], "DiamondsTier1");
        event = Statistics::Event(told, "DiamondsEarned");
        EXPECT_EQ(Statistics::Keys(event),
                  "DiamondsEarnedAmount DiamondsEarnedSource GlobalGameTime Day PlayerLevel DiamondsTotal");
        EXPECT_EQ(event["DiamondsTotal"], std::to_string(purse.Diamonds()));
    }
}

TEST(OutsideText, IsCutBetweenCharactersAndThenMadeHarmless) {
    const std::string start(198, 'x');
    EXPECT_EQ(GameLog::FromOutside(start + "&ä<b>"), start + "&amp;ä");
    EXPECT_EQ(GameLog::FromOutside(start + "ä<b>"), start + "ä&lt;");
    EXPECT_EQ(GameLog::FromOutside("\x1b[2J\r\n\x7f\xC2\x9Bä\xC2\xA0"), " [2J    ä\xC2\xA0")
        << "the terminal would obey";
    EXPECT_LE(GameLog::FromOutside(std::string(100'000, '\x80')).size(), 800u);
}
