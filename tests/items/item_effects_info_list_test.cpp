#include "items/equipment/item_effects_info_list.h"

#include <gtest/gtest.h>

#include <set>

#include "core/documents.h"
#include "core/player_folder.h"

namespace {

constexpr RangeInt kRare{2, 2};
constexpr RangeInt kEpic{4, std::numeric_limits<std::int32_t>::max()};

ItemEffectsInfoList List(const std::string& count) {
    ItemEffectsInfoList list;
    list.Load(
        ParseDocument("<Effects count='" + count +
                      "'><!-- none --><E type='Crit'/><E type='Dodge' magicType='magic'/>"
                      "<E type='Armor' isRequired='true'/><E type='Health'/><E type='Block'/></Effects>"));
    return list;
}

TEST(ItemEffects, OfANewItemFollowItsQuality) {
    struct Case {
        const char* count;
        RangeInt quality;
        bool is_fixed;
        std::set<std::int32_t> numbers;  // of effects, the required one included
    };
    const Case cases[] = {
        {"#i:1,3", kRare, false, {3}},          {"#i:1,3", kEpic, false, {1}},
        {"#i:1,3", kRare, true, {2, 3, 4}},     {"", kRare, false, {1}},
        {"#i:2,2147483647", kEpic, false, {5}}, {"#i:-1,0", {0, 0}, false, {1}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.count << " " << c.quality.Min);
        const ItemEffectsInfoList list = List(c.count);
        std::set<std::int32_t> numbers;
        for (int i = 0; i < 100; ++i) {
            EffectDataList effects;
            list.AddEffectsData(1, effects, c.quality, c.is_fixed);
            numbers.insert(effects.NumEffects());
            // In the order of the list, and never without the required one.
            std::size_t place = 0;
            bool has_armor = false;
            for (const auto& effect : effects) {
                while (place < 5 && list.Effects()[place].Effect().EffectType() != effect->EffectType())
                    ++place;
                ASSERT_LT(place, 5u);
                EXPECT_EQ(effect->MagicType(), list.Effects()[place++].MagicType());
                has_armor = has_armor || effect->EffectType() == EffectType::Armor;
            }
            EXPECT_TRUE(has_armor);
        }
        EXPECT_EQ(numbers, c.numbers);
    }
}

TEST(ItemEffects, TellWhatIsWrongWithTheList) {
    const PlayerFolder player;
    EXPECT_EQ(List("").GetRequiredEffectsCount(), 1);
    EXPECT_NE(player.Log().find("Effects count is zero!"), std::string::npos);
    List("#i:1,6");
    EXPECT_NE(player.Log().find("Effects count max range more than effects count!"), std::string::npos);
    const auto load = [](const XmlNode& root) { ItemEffectsInfoList().Load(root); };
    EXPECT_EQ(LoadError(load, ParseDocument("<Effects><E type='Luck'/></Effects>")),
              "ItemEffectsInfoList::Load: unable load effect\n"
              "ItemEffectsInfoList::EffectParametersInfo::Load: can't create effect with type Luck\n");
}

}  // namespace
