#include <gtest/gtest.h>

#include <chrono>
#include <set>

#include "core/documents.h"
#include "services/belongings.h"
#include "services/purchases/iap_store.h"
#include "support/calendar.h"
#include "support/game_test.h"

using namespace std::chrono_literals;
using IAP::IAPProduct;

namespace {

struct OfferStore : GameTest {
    OfferStore() { Calendar::Set(2026, 7, 15); }

    static void Offer(const std::string& elements) {
        IAPStore::Reset();
        IAPStore::Load(ParseDocument("<IAPStore>" + elements + "</IAPStore>"));
    }
    static void SetLevel(std::uint64_t level) { PlayerProfile::GamePlayer().PlayerStats().SetLevel(level); }
    static bool LoadSaved(std::int64_t next_time, std::uint8_t used) {
        BinaryUnit unit(BinaryUnitType::IAPStore);
        unit.Stream().WriteInt64(PackDate(next_time));
        unit.Stream().WriteByte(used);
        unit.Stream().Seek(0);
        return IAPStore::LoadData(unit);
    }
    static std::chrono::seconds Left() {
        return std::chrono::seconds(IAPStore::TimeBeforeCatRefresh() / kTicksPerSecond);
    }
};

}  // namespace

TEST_F(OfferStore, TheShippedOffersHaveSomethingForEveryHero) {
    for (const IAPProduct product : {IAPProduct::DiamondsTier1, IAPProduct::DiamondsTier2,
                                     IAPProduct::DiamondsTier3, IAPProduct::GoldTier1, IAPProduct::GoldTier2})
        EXPECT_TRUE(IAPStore::GetCurrencyIAP(product));
    using enum IAPStore::ItemPackType;
    for (const auto pack : {Starter, EarlyBird, Potions, Zizurez}) {
        const auto items = IAPStore::GetItemPackItems(pack);
        EXPECT_FALSE(items.empty());
        EXPECT_EQ(std::ssize(items), IAPStore::NumItemPackQueries(pack));
        for (const auto& goods : items) EXPECT_EQ(goods.Item->Level(), 1u);
    }
    for (const std::uint64_t level : {1, 40}) {
        SetLevel(level);
        for (int draw = 0; draw < 20; ++draw) EXPECT_TRUE(IAPStore::OpenCatInBag().Item) << level;
    }
    EXPECT_EQ(IAPStore::CatInBagAttempts(), 0);
}

TEST_F(OfferStore, ValuesThatMakeNoSenseCountAsMissing) {
    Offer(
        "<Currency><Purchase currency=' DIAMOND ' count='-5' storeKey='DiamondsTier1'/>"
        "<Purchase count='7' storeKey='DiamondsTier1'/><Purchase storeKey='goldTier1'/></Currency>"
        "<CatInBag updatePeriod='0.5'><Query title='a' chance='0.2'/><Query title='b' chance='0.6'/>"
        "<Query title='c' chance='0.2'/></CatInBag>");
    const IAPStore::CurrencyIAP& first = *IAPStore::GetCurrencyIAP(IAPProduct::DiamondsTier1);
    EXPECT_EQ(first.currency, CurrencyType::Diamond);
    EXPECT_EQ(first.count, 1);
    EXPECT_FALSE(IAPStore::GetCurrencyIAP(IAPProduct::GoldTier1));
    std::string order;
    for (int i = 0; i < IAPStore::NumCatInBagQueries(); ++i)
        order += IAPStore::GetCatInBagTitleChance(i).first;
    EXPECT_EQ(order, "bac");
    IAPStore::ResetCatInBagTimer();
    EXPECT_EQ(Left(), 600s);
}

TEST_F(OfferStore, APackGivesTheItemsThatItShowedAndThenDrawsNewOnes) {
    Offer(
        "<PotionsPack><Query itemType='Potion' count='3'/><Query itemType='Key' "
        "tags='StorePotions'/></PotionsPack>");
    constexpr auto kPack = IAPStore::ItemPackType::Potions;
    const CountedItemData shown = IAPStore::GetItemPackItem(0, kPack);
    Belongings expected = Belongings::OfHero();
    expected.Add(shown);

    std::vector<CountedItemData> given;
    IAPStore::GetItemPack(kPack, PlayerProfile::GamePlayer().PlayerInventory(), given);
    ASSERT_EQ(given.size(), 1u);
    EXPECT_EQ(given[0].Item, shown.Item);
    EXPECT_EQ(given[0].Count, 3);
    EXPECT_EQ(Belongings::OfHero(), expected);
    EXPECT_NE(IAPStore::GetItemPackItem(0, kPack).Item, shown.Item);
}

TEST_F(OfferStore, APrizeFitsTheHerosLevel) {
    struct Case {
        const char* prizes;
        std::uint64_t hero;
        std::set<std::uint64_t> levels;  // 0: no prize
    };
    const Case cases[] = {
        {"<Query id='1110' chance='1'/>", 1, {1}},
        {"<Query id='1110' chance='1'/>", 4, {3, 4}},
        {"<Query itemType='Gem' chance='1'/>", 4, {1}},
        {"<Query id='1110' chance='1'/>", 90, {0}},
        {"<Query id='1110' chance='9'/><Query itemType='Diamond' chance='1'/>", 90, {1}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.prizes + std::to_string(c.hero));
        Offer(std::string("<CatInBag dayAttempts='50'>") + c.prizes + "</CatInBag>");
        SetLevel(c.hero);
        std::set<std::uint64_t> levels;
        for (int draw = 0; draw < 30; ++draw) {
            const CountedItemData prize = IAPStore::OpenCatInBag();
            levels.insert(prize.Item ? prize.Item->Level() : 0);
        }
        EXPECT_EQ(levels, c.levels);
        EXPECT_EQ(IAPStore::CatInBagAttempts(), 20);
    }
}

TEST_F(OfferStore, DrawsThatCameWhileTheGameWasOffLieOnTheGrid) {
    struct Case {
        int hour, minute;
        std::chrono::seconds saved_ahead, left;
        std::uint8_t used;
        int attempts;
    };
    const Case cases[] = {
        {4, 55, -24h, 5min, 2, 3}, {5, 1, -24h, 7h + 59min, 2, 3}, {23, 0, -24h, 6h, 2, 3},
        {12, 0, 3h, 3h, 2, 1},     {12, 0, 365 * 24h, 1h, 2, 3},   {12, 0, 3h, 3h, 200, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(&c - cases);
        Calendar::Set(2026, 7, 15, c.hour, c.minute);
        EXPECT_TRUE(LoadSaved(engine::Clock::UtcNow() + c.saved_ahead.count() * kTicksPerSecond, c.used));
        EXPECT_EQ(Left(), c.left);
        EXPECT_EQ(IAPStore::CatInBagAttempts(), c.attempts);
    }
}

TEST_F(OfferStore, DuringPlayTheyComeBackForAWholePeriod) {
    LoadSaved(engine::Clock::UtcNow() + 60 * kTicksPerSecond, 3);
    for (const auto& [passed, attempts] : {std::pair(59s, 0), std::pair(1s, 3)}) {
        Calendar::Pass(passed);
        IAPStore::Update();
        EXPECT_EQ(IAPStore::CatInBagAttempts(), attempts);
    }
    EXPECT_EQ(Left(), 8h);
}
