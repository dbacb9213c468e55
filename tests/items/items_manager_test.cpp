#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "core/assets/assets_manager.h"
#include "core/player_folder.h"
#include "items/catalog.h"
#include "items/equipment/item_parameters_manager.h"
#include "items/gem_info.h"
#include "items/key_info.h"
#include "items/query_list.h"

namespace {

using Ids = std::vector<std::uint16_t>;

ItemQuery Query(const std::string& attributes) {
    ItemQuery query;
    query.Load(ParseDocument("<Query " + attributes + "/>"));
    return query;
}

Ids IdsOf(const std::vector<const ItemInfo*>& infos) {
    Ids ids;
    for (const ItemInfo* info : infos) ids.push_back(info->Id());
    return ids;
}

/// Hats need no tables; their names here are those of weapons.
std::string Hat(int id, const std::string& sub_type, const std::string& levels,
                const std::string& more = "") {
    return "<Info id='" + std::to_string(id) + "' type='Clothes' address='A' subType='" + sub_type +
           "'><Level>#ul:" + levels + "</Level>" + more + "<ClothesInfo type='Hat'/></Info>";
}

TEST(ItemQueries, SelectByIdOrKindAndByTagsAndQuality) {
    LoadItems(
        "<Info id='1' type='Weapon' weaponType='Sword' subType='Sword' address='A'><Tags>Chest,Uniq</Tags>"
        "<Effects count='#i:0,2'><E type='Crit'/><E type='Armor'/></Effects><WeaponInfo/></Info>"
        "<Info id='2' type='Weapon' weaponType='Axe' subType='Axe' address='A'><Tags>Uniq</Tags><WeaponInfo/>"
        "</Info>"
        "<Info id='3' type='Shield' address='A'><Tags>Chest, Uniq ,Rust</Tags></Info>"
        "<Info id='4' type='Potion' subType='HealPotion'><Quality>Rare</Quality></Info>");
    struct Case {
        const char* query;
        Ids expected;
    };
    const Case cases[] = {
        {"", {1, 2, 3, 4}},
        {"id='4' itemType='Weapon' tags='Chest' qualityRange='#q:Common,Common'", {4}},
        {"id='5'", {}},
        {"itemType='Weapon'", {1, 2}},
        {"itemType=' Weapon, Shield'", {1, 2, 3}},
        {"itemType='Sword'", {1, 2, 3, 4}},
        {"itemType='Weapon' subType='Sword'", {1}},
        {"subType='Sword'", {1, 2, 3, 4}},
        {"tags='Chest,Uniq'", {1, 3}},
        {"tags='Chest,Uniq' mode='Any'", {1, 2, 3}},
        {"tags='Chest,Uniq' mode=' StrickCompare '", {1}},
        {"tags='Chest,Uniq' mode='any'", {1, 3}},
        {"qualityRange='#q:Rare,Rare'", {1, 4}},
        {"qualityRange='#q: 4 ,Good'", {1, 4}},
        {"qualityRange='#q:Good'", {1, 2, 3, 4}},
        {"qualityRange='q:Good,Rare'", {1, 2, 3, 4}},
        {"qualityRange='#q:Good,9'", {1, 2, 3, 4}},
        {"qualityRange='#q:Legendary,Epic'", {}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.query);
        EXPECT_EQ(IdsOf(ItemsManager::GetInfos(Query(c.query))), c.expected);
    }
    EXPECT_EQ(Query("id='7' itemType='Gem,Gold' subType='Sword' tags='Blsmth' qualityRange='#q:Epic,Rare'")
                  .ToString(),
              "id: 7 types: Gem,Gold subType: Sword qualityRange: [Rare,Epic] tags: 2");
}

TEST(ItemsManager, ChoosesTheNearestItemWhenNoneHasTheLevel) {
    PlayerFolder folder;
    LoadItems(Hat(1, "Hat", "1-5") + Hat(2, "Hat", "10-20") + Hat(3, "Boots", "10-12", "<Tags>Rust</Tags>"));
    struct Case {
        const char* query;
        RangeUlong levels;
        std::set<std::uint16_t> expected;
    };
    const Case cases[] = {
        {"itemType='Clothes'", {30, 40}, {2}},    {"itemType='Clothes'", {0, 0}, {1}},
        {"itemType='Clothes'", {6, 9}, {1}},      {"itemType='Clothes'", {3, 8}, {1}},
        {"itemType='Clothes'", {12, 13}, {2, 3}}, {"tags='Rust'", {1, 1}, {3}},
        {"itemType='Gem'", {1, 1}, {}},           {"id='2' qualityRange='#q:Epic,Epic'", {1, 1}, {2}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.query) + c.levels.ToString());
        std::set<std::uint16_t> found;
        for (int i = 0; i < 40; ++i)
            if (const ItemInfo* info = ItemsManager::GetRandomInfo(Query(c.query), c.levels))
                found.insert(info->Id());
        EXPECT_EQ(found, c.expected);
    }
    EXPECT_EQ(ItemsManager::GetRandomInfo(Query("id='2' qualityRange='#q:Epic,Epic'")), nullptr);
    EXPECT_NE(folder.Log().find("possible quality [Common,Common] but query quality is [Epic,Epic]"),
              std::string::npos);
}

TEST(ItemsManager, GivesEachSortOfItemsTheSameChance) {
    std::string items = Hat(1, "Axe", "1-9");
    for (int id = 2; id < 12; ++id) items += Hat(id, "Sword", "1-9");
    LoadItems(items);
    int axes = 0;
    for (int i = 0; i < 1000; ++i)
        axes += ItemsManager::GetRandomInfo(Query("itemType='Clothes'"), {1, 1})->Id() == 1;
    EXPECT_NEAR(axes, 500, 100);
}

TEST(ItemsManager, FindsByKindAndLevel) {
    LoadItems(Hat(1, "Hat", "5-9") + Hat(2, "Boots", "1-4") + Hat(3, "Boots", "3-4") +
              "<Info id='20' type='Key' subType='Magic' keyType='MagicKey'/>"
              "<Info id='21' type='Key' subType='Christmas' keyType='ChristmasKey'/>");
    struct Case {
        ItemType type;
        ItemSubType sub_type;
        std::uint64_t level;
        std::uint16_t first;
        std::set<std::uint16_t> random;  // 0 for none
    };
    using enum ItemSubType;
    const Case cases[] = {
        {ItemType::Clothes, None, 0, 1, {1, 2, 3}},
        {ItemType::Clothes, None, 3, 2, {2, 3}},
        {ItemType::Clothes, None, 10, 1, {0}},
        {ItemType::Clothes, Hat, 3, 1, {1}},  // no choice, so the level doesn't matter
        {ItemType::Key, Christmas, 0, 21, {21}},
        {ItemType::Key, None, 7, 20, {20, 21}},
        {ItemType::Gem, None, 0, 0, {0}},
    };
    const auto id_of = [](const ItemInfo* info) { return info ? info->Id() : std::uint16_t{0}; };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << static_cast<int>(c.type) << " at " << c.level);
        EXPECT_EQ(id_of(ItemsManager::GetFirstInfo(c.type, c.sub_type, c.level)), c.first);
        std::set<std::uint16_t> found;
        for (int i = 0; i < 40; ++i)
            found.insert(id_of(ItemsManager::GetRandomInfo(c.type, c.sub_type, c.level)));
        EXPECT_EQ(found, c.random);
    }
    EXPECT_EQ(ItemsManager::GetInfo<GemInfo>(20), nullptr);
    EXPECT_EQ(ItemsManager::GetInfoList<KeyInfo>(Magic).front()->Type(), KeyInfo::KeyType::MagicKey);
}

TEST(QueryLists, MakeItemsOfAnyLevelOfTheirKind) {
    PlayerFolder folder;
    LoadItems(Hat(1, "Hat", "3-7", "<Effects count='#i:0,2'><E type='Crit'/><E type='Armor'/></Effects>") +
              Hat(2, "Ring", "5-5", "<Quality>Rare</Quality>"));
    QueryList list;
    EXPECT_FALSE(list.GetRandomItem({1, 1}).has_value());
    list.Load(
        ParseDocument("<Reward><Query id='1' qualityRange='#q:Good,Epic' count='3'/>"
                      "<Other id='1'/><Query id='9'/><Query id='2' chance='0'/></Reward>"));
    std::set<std::uint64_t> levels;
    std::set<ItemQuality> qualities;
    for (int i = 0; i < 100; ++i) {
        std::vector<CountedItemData> items;
        list.GetAllItems({100, 100}, items);
        ASSERT_EQ(items.size(), 2u);
        EXPECT_EQ(items[0].Count, 3);
        EXPECT_EQ(items[1].Item->Level(), 5u);
        levels.insert(items[0].Item->Level());
        qualities.insert(items[0].Item->ItemQuality());
        const auto item = list.GetRandomItem({1, 1});
        EXPECT_TRUE(!item || item->Item->Info().Id() == 1);
    }
    EXPECT_EQ(levels, (std::set<std::uint64_t>{3, 4, 5, 6}));
    EXPECT_EQ(qualities, (std::set{ItemQuality::Good, ItemQuality::Rare}));
}

TEST(ItemInfo, DrawsTheNearestQualityWhenNoneWasAskedFor) {
    PlayerFolder folder;
    LoadItems(Hat(1, "Hat", "1-1", "<Effects count='#i:1,2'><E type='Crit'/><E type='Armor'/></Effects>"));
    const ItemInfo& hat = *ItemsManager::GetInfo(1);
    using enum ItemQuality;
    EXPECT_EQ(hat.GetRandomQuality({Rare, Epic}), Rare);
    EXPECT_FALSE(HasComplaints(folder));
    EXPECT_EQ(hat.GetRandomQuality({Legendary, Epic}), Rare);
    EXPECT_EQ(hat.GetRandomQuality({Common, Common}), Good);
    EXPECT_NE(folder.Log().find("can't have a quality of [Legendary,Epic], only of [Good,Rare]"),
              std::string::npos);
}

/// Everything that the game asks its own content for.
TEST(ShippedItems, LoadWithoutAWarningAndFillTheirPlaces) {
    PlayerFolder folder;
    engine::Assets::SetFolder("data");
    ItemsManager::Reset();
    ItemParametersManager::Load(ShippedDocument("ItemParameters/ItemParameters"));
    for (const XmlNode& document : ShippedDocuments("GameInfo")) ItemsManager::Load(document);
    FinishIcons();
    EXPECT_FALSE(HasComplaints(folder)) << folder.Log();

    const std::string english = [] {
        std::ostringstream text;
        text << std::ifstream("data/Localization/texts_eng.json").rdbuf();
        return text.str();
    }();
    for (const ItemInfo* info : ItemsManager::GetInfos({})) {
        SCOPED_TRACE(info->Id());
        EXPECT_NE(info->Icon(), nullptr);
        EXPECT_NE(english.find('"' + info->Title() + '"'), std::string::npos);
    }

    struct Case {
        const char* query;
        std::uint64_t level;
        std::size_t sorts;  // at least
    };
    const Case cases[] = {
        {"id='1100'", 1, 1},
        {"itemType='Gem'", 1, 1},
        {"itemType='Potion'", 0, 1},
        {"itemType='Book' tags='Chest' qualityRange='#q:Good,Good'", 0, 1},
        {"itemType='Potion' subType='HealPotion' qualityRange='#q:Good,Good'", 0, 1},
        {"itemType='Clothes' subType='Hat' tags='Christmas'", 1, 1},
        {"itemType='Weapon,Shield,Clothes' tags='Chest' qualityRange='#q:Common,Common'", 1, 6},
        {"itemType='Weapon,Shield,Clothes' tags='Chest' qualityRange='#q:Good,Legendary'", 30, 6},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.query);
        std::set<ItemSubType> sorts;
        for (const ItemInfo* info : ItemsManager::GetInfos(Query(c.query), c.level))
            sorts.insert(info->SubType());
        EXPECT_GE(sorts.size(), c.sorts);
    }
    for (const auto type :
         {KeyInfo::KeyType::Key1, KeyInfo::KeyType::MagicKey, KeyInfo::KeyType::ChristmasKey})
        EXPECT_NE(KeyInfo::GetKeyId(type), 0);
}

}  // namespace
