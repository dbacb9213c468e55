#include "town/feasts/magic_chest.h"

#include <gtest/gtest.h>

#include <set>

#include "characters/game_player.h"
#include "core/assets/asset_load_exception.h"
#include "core/documents.h"
#include "items/items_manager.h"
#include "support/running_game.h"

namespace {

using enum MagicChest::Mode;
using Goods = std::vector<CountedItemData>;

struct MagicChests : testing::Test {
    ~MagicChests() override { EXPECT_EQ(game.TakeErrors(), std::vector<std::string>{}); }

    static void Fill(const std::string& attributes, const std::string& lines) {
        MagicChest::Reset();
        MagicChest::LoadMagicChest(
            ParseDocument("<MagicChest " + attributes + ">" + lines + "</MagicChest>"));
    }
    static Goods Open(int count, MagicChest::Mode mode = Magic) {
        Goods goods;
        MagicChest::OpenChest(mode, count, goods);
        return goods;
    }
    static std::vector<int> Ids(const Goods& goods) {
        std::vector<int> ids;
        for (const auto& [item, count] : goods) ids.push_back(item->Info().Id());
        return ids;
    }
    static void SetLevel(std::uint64_t level) { PlayerProfile::GamePlayer().PlayerStats().SetLevel(level); }

    RunningGame game;
};

}  // namespace

TEST_F(MagicChests, EverySoManyOpensOneBeginsWithTheEpicItem) {
    Fill("opens_to_epic='4'", "<Query id='302' chance='1'/><EpicQuery id='1120'/>");
    EXPECT_EQ(Ids(Open(2)), (std::vector{302, 302}));
    EXPECT_EQ(Ids(Open(3)), (std::vector{302, 1120, 302}));
    EXPECT_EQ(MagicChest::GetOpensBeforeEpic(Magic), 3);
    EXPECT_EQ(MagicChest::GetOpensBeforeEpic(Christmas), 20);

    Fill("opens_to_epic='1'", "<Query id='302' chance='1'/>");
    EXPECT_EQ(Ids(Open(1)), std::vector{302}) << "without an epic item it is an ordinary open";
}

TEST_F(MagicChests, AnOpenDrawsNoLineTwiceAndPassesOverWhatDoesNotFitTheHero) {
    SetLevel(2);
    Fill("generate_count='#i:3,5'",
         "<Query id='1120' chance='9'/><Query id='1110' chance='1'/><Query id='701' chance='9'/>"
         "<Query id='301' chance='1'/><Query id='302' chance='1'/><Query id='303' chance='1'/>");
    std::set<std::size_t> sizes;
    std::set<std::uint64_t> sword_levels, gem_levels;
    for (int i = 0; i < 80; ++i) {
        const Goods goods = Open(1);
        const std::vector<int> ids = Ids(goods);
        EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), ids.size());
        EXPECT_EQ(std::ranges::count(ids, 1120), 0);
        sizes.insert(ids.size());
        for (const auto& [item, count] : goods)
            if (item->Info().HasLevel())
                (item->IsDressItem() ? sword_levels : gem_levels).insert(item->Level());
    }
    EXPECT_EQ(sizes, (std::set<std::size_t>{3, 4}));
    EXPECT_EQ(sword_levels, (std::set<std::uint64_t>{1, 2, 3}));
    EXPECT_EQ(gem_levels, std::set<std::uint64_t>{1});
}

TEST_F(MagicChests, TheShippedOnesHaveSomethingForEveryLineAndLevel) {
    for (const XmlNode& document : ShippedDocuments("Chests"))
        for (const XmlNode& line : document.children) {
            if (!line.IsElement()) continue;
            ItemQuery query;
            query.Load(line);
            EXPECT_FALSE(ItemsManager::GetInfos(query).empty()) << document.name << ":" << line.line;
        }
    for (const MagicChest::Mode mode : {Magic, Christmas}) {
        float chances = 0;
        for (int i = 0; i < MagicChest::GetNumChestItems(mode); ++i)
            chances += MagicChest::GetChestItemTitleChance(mode, i).second;
        EXPECT_NEAR(chances, 1, 0.001);
        for (const std::uint64_t level : {1, 15, 30, 40}) {
            SetLevel(level);
            const std::size_t size = Open(10, mode).size();
            EXPECT_TRUE(20 <= size && size <= 30) << size;
        }
    }
}

TEST_F(MagicChests, SavedCountersAreCutToTheirRange) {
    const auto load = [](std::initializer_list<std::int32_t> counters) {
        MagicChest::ClearData();
        BinaryUnit unit(BinaryUnitType::MagicChest);
        for (const std::int32_t counter : counters) unit.Stream().WriteInt32(counter);
        unit.Stream().Seek(0);
        const bool is_whole = MagicChest::Load(unit);
        return std::tuple(is_whole, MagicChest::GetOpensBeforeEpic(Magic),
                          MagicChest::GetOpensBeforeEpic(Christmas));
    };
    EXPECT_EQ(load({}), std::tuple(false, 20, 20));
    EXPECT_EQ(load({5}), std::tuple(false, 15, 20));
    EXPECT_EQ(load({-7, 2'000'000'000}), std::tuple(true, 20, 1));
    EXPECT_EQ(load({5, 19}), std::tuple(true, 15, 1));

    BinaryUnit unit(BinaryUnitType::MagicChest);
    MagicChest::Save(unit);
    EXPECT_EQ(unit.Stream().GetBytes(), (std::vector<std::uint8_t>{5, 0, 0, 0, 19, 0, 0, 0}));
}

TEST_F(MagicChests, AWrongDocumentStopsTheLoad) {
    const std::pair<const char*, const char*> cases[] = {
        {"opens_to_epic='0'", ""},
        {"generation_spread='-1'", ""},
        {"", "<Query itemType='Sowrd' chance='1'/>"},
        {"", "<Query id='1' chance='-1'/>"},
    };
    for (const auto& [attributes, lines] : cases)
        EXPECT_THROW(Fill(attributes, lines), AssetLoadException) << attributes << lines;
}
