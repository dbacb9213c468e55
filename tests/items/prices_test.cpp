/*
 * Pins the price arithmetic with tables: a gold price grows with the item's level, then with its
 * effects, and the result gives the selling price. The first test hands what DressPrice returns to
 * SellPrice, so a row follows the whole chain, while diamond prices pass through DressPrice
 * unchanged. The second test reads prices from XML into a price that already holds a value.
 */
#include <gtest/gtest.h>

#include "characters/effects/effect_list.h"
#include "core/documents.h"
#include "items/item_prices.h"

namespace {

TEST(Prices, FollowLevelAndEffects) {
    struct Case {
        std::uint64_t price, level;
        int simple, magic;
        std::uint64_t level_price, dress_price, sell_price;
    };
    // For 100 at level 2 with two simple effects, the level price is 200, 30% more makes 260, and
    // a third of that, 86.7, lands on 85, the nearest multiple of five.
    const Case cases[] = {
        {100, 1, 0, 0, 100, 100, 35},      {100, 1, 1, 0, 100, 115, 40},
        {100, 2, 2, 0, 200, 260, 85},      {100, 2, 0, 1, 200, 240, 80},
        {100, 3, 0, 0, 250, 250, 85},      {100, 10, 0, 0, 600, 600, 200},
        {250, 5, 0, 0, 875, 875, 290},     {1000, 20, 0, 0, 11000, 11000, 3670},
        {120, 30, 2, 1, 1940, 2910, 970},  {130, 17, 3, 0, 1240, 1800, 600},
        {260, 30, 1, 1, 4180, 5600, 1870}, {37, 0, 0, 0, 35, 35, 10},
        {10, 1, 1, 0, 10, 10, 5},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.price << " at level " << c.level);
        EffectDataList effects;
        for (int i = 0; i < c.simple + c.magic; ++i) {
            using enum CharacterEffectInfo::EffectMagicType;
            effects.AddEffect(EffectList::CreateEffect("Crit", CharacterEffectInfo::EffectSource::Item)
                                  ->CreateData(1, i < c.simple ? Simple : Magic, CharacterGroup::Unknown));
        }
        const Price base{c.price, CurrencyType::Gold};
        const Price dress = ItemPrices::DressPrice(base, c.level, effects);
        EXPECT_EQ(ItemPrices::LevelPrice(base, c.level).value, c.level_price);
        EXPECT_EQ(dress.value, c.dress_price);
        EXPECT_EQ(ItemPrices::SellPrice(dress).value, c.sell_price);

        const Price diamonds{c.price, CurrencyType::Diamond};
        EXPECT_EQ(ItemPrices::DressPrice(diamonds, c.level, effects), diamonds);
    }
    EXPECT_EQ(ItemPrices::SellPrice({30, CurrencyType::Diamond}), (Price{15, CurrencyType::Diamond}));
    EXPECT_EQ(ItemPrices::SellPrice({7, CurrencyType::Diamond}).value, 5u);
    // A third of 4 is nearer to 0 than to 5, yet the sale still brings 5.
    EXPECT_EQ(ItemPrices::SellPrice({4, CurrencyType::Gold}).value, 5u);
}

TEST(Prices, AreReadFromTheirElement) {
    struct Case {
        const char* text;
        Price expected;
    };
    const Case cases[] = {
        {"<Info><A><Price value='37'/></A></Info>", {37, CurrencyType::Gold}},
        {"<Price value='x' currency=' Diamond '/>", {1, CurrencyType::Diamond}},
        {"<Price value='2' currency='diamonds'/>", {2, CurrencyType::Gold}},
        {"<Info/>", {1, CurrencyType::Diamond}},
    };
    for (const auto& c : cases) {
        // Starting from one diamond shows what Load touches: without a Price element both parts
        // stay, while a missing or unknown currency becomes gold.
        Price price{1, CurrencyType::Diamond};
        price.Load(ParseDocument(c.text));
        EXPECT_EQ(price, c.expected) << c.text;
    }
}

}  // namespace
