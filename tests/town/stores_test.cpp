#include <gtest/gtest.h>

#include <set>

#include "characters/game_player.h"
#include "core/documents.h"
#include "core/saved_units.h"
#include "items/items_manager.h"
#include "save/game_lock.h"
#include "save/save_blocks.h"
#include "support/calendar.h"
#include "support/running_game.h"
#include "town/stores/stores_manager.h"

namespace {

using namespace std::chrono_literals;
using StoresManager::Store;
using StoresManager::StoreType;

constexpr StoreType kTypes[] = {StoreType::Ordinary, StoreType::Blacksmith, StoreType::BlacksmithTutorial,
                                StoreType::OrdinaryTutorial};
const std::string kOtherStores =
    "<Store type='blacksmith'/><Store type='BlacksmithTutorial'/><Store type=' OrdinaryTutorial '/>";

struct Shelves : testing::Test {
    ~Shelves() override { EXPECT_EQ(game.TakeErrors(), std::vector<std::string>{}); }

    static Store& Trader() { return *StoresManager::GetStore(StoreType::Ordinary); }
    static Store& Smith() { return *StoresManager::GetStore(StoreType::Blacksmith); }
    static HumanInventory& Bags() { return PlayerProfile::GamePlayer().PlayerInventory(); }
    static void SetLevel(std::uint64_t level) { PlayerProfile::GamePlayer().PlayerStats().SetLevel(level); }

    /// The trader has what these queries say.
    static void Offer(int count, const std::string& queries) {
        StoresManager::Load(ParseDocument("<Stores><Store type='Ordinary' period_items_count='" +
                                          std::to_string(count) + "'>" + queries + "</Store>" + kOtherStores +
                                          "</Stores>"));
        StoresManager::ClearStoresData();
    }
    static std::vector<int> Ids(const Store& store) {
        std::vector<int> ids;
        for (int i = 0; i < store.NumItems(); ++i) ids.push_back(store.GetItem(i)->Info().Id());
        return ids;
    }
    static BinaryUnit Block() {
        BinaryUnit block(BinaryUnitType::StoresManager);
        StoresManager::SaveData(block);
        return block;
    }

    RunningGame game;
};

TEST(StoresDocument, StopsTheLoadWhenAStoreCannotWork) {
    const std::pair<std::string, std::string> cases[] = {
        {"<Shops/>", "wrong xml tag: Shops"},
        {"<Stores><Store type='Count'/></Stores>", "can't load store\nStore::Load: Unknown store type"},
        {"<Stores>" + kOtherStores + "</Stores>", "there is no store Ordinary"},
        {"<Stores><Store type='Ordinary' update_period='0.5'/>" + kOtherStores + "</Stores>",
         "update_period"},
    };
    for (const auto& [document, cause] : cases)
        EXPECT_PRED_FORMAT2(testing::IsSubstring, cause,
                            LoadError(StoresManager::Load, ParseDocument(document)));
}

TEST_F(Shelves, EachShippedQuerySelectsSomethingThatCanBeMadeAndNoKindIsSelectedTwice) {
    for (const StoreType type : kTypes) {
        std::set<const ItemInfo*> selected;
        for (const auto& entry : StoresManager::GetStore(type)->Entries()) {
            SCOPED_TRACE(entry.ItemQuery.ToString());
            const auto kinds = ItemsManager::GetInfos(entry.ItemQuery);
            EXPECT_FALSE(kinds.empty());
            for (const ItemInfo* kind : kinds) {
                EXPECT_TRUE(entry.ItemQuery.QualityRange.Intersects(kind->GetPossibleItemQuality()))
                    << kind->Id();
                EXPECT_TRUE(selected.insert(kind).second) << kind->Id();
            }
        }
    }
}

TEST_F(Shelves, TheSmithsGoodsLieWithinFourLevelsOfTheHero) {
    const std::pair<std::uint64_t, RangeUlong> cases[] = {
        {1, {1, 5}}, {5, {1, 9}}, {6, {2, 10}}, {60, {56, 64}}};
    for (const auto& [level, expected] : cases) {
        SetLevel(level);
        std::set<std::uint64_t> levels;
        for (int restock = 0; restock < 30; ++restock) {
            Smith().SetUpAnew();
            ASSERT_EQ(Smith().NumItems(), 12);
            for (int i = 0; i < 12; ++i) levels.insert(Smith().GetItem(i)->Item()->Level());
        }
        EXPECT_EQ((RangeUlong{*levels.begin(), *levels.rbegin()}), expected);
    }
}

TEST_F(Shelves, RequiredGoodsComeFirstAndTheShelfIsSortedByChance) {
    struct Case {
        int count;
        const char* queries;
        std::vector<int> ids;
    };
    const Case cases[] = {
        {0, "<Query id='108' is_required='true'/>", {}},
        {2,
         "<Query id='108'/><Query id='508' is_required='true'/><Query id='908' is_required='true'/><Query "
         "id='408' is_required='true'/>",
         {908, 508}},
        {5, "<Query id='508'/><Query id='108'/><Query id='508'/>", {108, 508, 508}},
        {5, "<Query id='403' level='#ul:6-9'/><Query id='108' level='#ul:6-9'/>", {108}},
    };
    for (const Case& c : cases) {
        Offer(c.count, c.queries);
        EXPECT_EQ(Ids(Trader()), c.ids) << c.queries;
    }
}

TEST_F(Shelves, EachSortHasTheSameChanceHoweverManyKindsItHas) {
    Offer(1, "<Query id='608'/><Query itemType='Potion' subType='HealPotion'/>");
    int lonely = 0;
    for (int restock = 0; restock < 400; ++restock) {
        Trader().SetUpAnew();
        lonely += Ids(Trader()).at(0) == 608;
    }
    EXPECT_NEAR(lonely, 200, 50);
}

TEST_F(Shelves, APurchaseTakesOnePieceAndOutlastsTheProgram) {
    Store& lesson = *StoresManager::GetStore(StoreType::OrdinaryTutorial);
    const auto potions = lesson.GetItem(0);
    Bags().AddGold(44);
    EXPECT_FALSE(potions->Buy());
    EXPECT_TRUE(potions->Count() == 5 && potions->Item()->IsMarked() && Bags().Gold() == 44);

    Bags().AddGold(100);
    EXPECT_TRUE(potions->Buy());
    game.Relaunch();
    Store& again = *StoresManager::GetStore(StoreType::OrdinaryTutorial);
    const auto rest = again.GetItem(0);
    EXPECT_EQ(Bags().Gold(), 99);
    EXPECT_TRUE(Bags().GetItem(908, 0) && rest->Count() == 4 && !rest->Item()->IsMarked());

    Bags().AddGold(100);
    for (int left = 4; left > 0; --left) EXPECT_TRUE(rest->Buy());
    EXPECT_EQ(again.NumItems(), 0);
    EXPECT_FALSE(rest->Buy());
    EXPECT_EQ(Bags().Gold(), 19);
}

TEST_F(Shelves, TwoRefreshesFitBetweenTimedRestocksAndEachRestartsTheTimer) {
    PlayerProfile::SaveGame();
    Calendar::Pass(5min);
    Trader().Refresh();
    EXPECT_TRUE(Trader().CanRefresh());
    GameLock::SetLocked(GameLock::Feature::StoreRefresh, true);
    EXPECT_FALSE(Trader().CanRefresh());
    GameLock::SetLocked(GameLock::Feature::StoreRefresh, false);
    Trader().Refresh();
    game.Relaunch();
    const auto old = Trader().GetItem(0);
    Calendar::Pass(9min);
    game.Step();
    EXPECT_TRUE(old->IsValid() && !Trader().CanRefresh());
    Calendar::Pass(3min);
    game.Step();
    EXPECT_TRUE(!old->IsValid() && Trader().CanRefresh());
    EXPECT_EQ(Trader().TimeBeforeRefresh(), 600 * kTicksPerSecond);
}

TEST_F(Shelves, TheBlockIsWrittenAgainAsItWasRead) {
    Smith().Refresh();
    BinaryUnit block = Block();
    EXPECT_EQ(block.GetChild(0).Stream().Length(), 29);
    StoresManager::ClearStoresData();
    ASSERT_TRUE(StoresManager::LoadData(block));
    EXPECT_EQ(BytesOf(Block()), BytesOf(block));

    block.RemoveChild(0);
    const auto old = Trader().GetItem(0);
    ASSERT_TRUE(StoresManager::LoadData(block));
    EXPECT_TRUE(!old->IsValid() && Trader().NumItems() == 12) << "a store that the save lacks";

    block.GetChild(0).GetChild(0).Clear();
    EXPECT_FALSE(StoresManager::LoadData(block));
}

TEST_F(Shelves, WhatIsNotKnownInASaveCostsOnlyItself) {
    BinaryUnit block = Block();
    block.CreateChildUnit(BinaryUnitType::Store).Stream().WriteString("Bakery");
    block.GetChild(0).CreateChildUnit(BinaryUnitType::Item).Stream().WriteInt16(std::uint16_t{9999});
    EXPECT_TRUE(StoresManager::LoadData(block));
    EXPECT_EQ(Trader().NumItems(), 12);
    EXPECT_EQ(game.TakeErrors().size(), 2);
}

TEST_F(Shelves, GoodsWhoseTimeHasPassedOrLiesFarAheadAreNewAtTheStartAndTheOthersStay) {
    for (const int year : {2026, 2031}) {
        Calendar::Set(year, 7, 15, 12, 20);
        StoresManager::ClearStoresData();
        Trader().Refresh();
        const auto lesson_store = BytesOf(Block().GetChild(2));

        Calendar::Set(2026, 7, 15, 14, 3);
        game.Relaunch();
        EXPECT_EQ(Trader().RefreshesDone(), 0);
        EXPECT_NEAR(static_cast<double>(Trader().TimeBeforeRefresh()) / kTicksPerSecond, 7 * 60, 5);
        EXPECT_EQ(BytesOf(Block().GetChild(2)) == lesson_store, year == 2026);
        const auto fresh = BytesOf(Block());
        game.Relaunch();
        EXPECT_EQ(BytesOf(Block()), fresh) << "they were saved";
    }
}

}  // namespace
