#include <gtest/gtest.h>

#include "characters/game_player.h"
#include "core/assets/asset_load_exception.h"
#include "core/documents.h"
#include "core/saved_units.h"
#include "items/items_manager.h"
#include "save/save_blocks.h"
#include "support/calendar.h"
#include "support/running_game.h"
#include "town/salary_manager.h"

namespace {

using Lines = std::vector<std::pair<int, int>>;  // id and count

/// A hero of level 10 who joins the guild on 15 July.
struct Guild : testing::Test {
    Guild() {
        PlayerProfile::GamePlayer().PlayerStats().SetLevel(10);
        PlayerProfile::SaveGame();
        SalaryManager::SetSalaryEnabled();
    }
    ~Guild() override { EXPECT_EQ(game.TakeErrors(), std::vector<std::string>{}); }

    void ComeBack(int day, int hour = 0) {
        Calendar::Set(2026, 7, day, hour);
        game.Relaunch();
    }
    static BinaryUnit Block() {
        BinaryUnit block(BinaryUnitType::SalaryManager);
        SalaryManager::SaveData(block);
        block.Stream().Seek(0);
        return block;
    }
    /// In place of the shipped ones.
    static void SetRows(const std::string& rows) {
        BinaryUnit block = Block();
        SalaryManager::Reset();
        SalaryManager::Load(ParseDocument("<GuildSalary>" + rows + "</GuildSalary>"));
        SalaryManager::LoadData(block);
    }
    static Lines Pay() {
        std::vector<CountedItemData> pay;
        SalaryManager::GetSalary(pay);
        Lines lines;
        for (const auto& [item, count] : pay)
            lines.emplace_back(item->ItemType() == ItemType::Gold ? 0 : item->Info().Id(), count);
        return lines;
    }
    static std::uint64_t Gold() { return PlayerProfile::GamePlayer().PlayerInventory().Gold(); }

    RunningGame game;
};

TEST_F(Guild, PaysOnceOnEachLaterDay) {
    EXPECT_FALSE(SalaryManager::NeedGetSalary());
    ComeBack(15, 23);
    EXPECT_EQ(Pay(), Lines{});
    ComeBack(16);
    EXPECT_TRUE(SalaryManager::NeedGetSalary());
    const Lines first = Pay();
    ASSERT_EQ(first.size(), 2);
    EXPECT_EQ(first[0].second, 750);
    EXPECT_EQ(Pay(), Lines{});
    ComeBack(16, 20);
    EXPECT_FALSE(SalaryManager::NeedGetSalary());
    EXPECT_EQ(Gold(), 750);
    EXPECT_TRUE(PlayerProfile::GamePlayer().PlayerInventory().GetItem(108, 0));
    ComeBack(17);
    EXPECT_EQ(Pay().at(0).second, 800);
}

TEST_F(Guild, WhoStaysUpOverMidnightLosesNoDay) {
    ComeBack(16);
    Calendar::Set(2026, 7, 18);
    EXPECT_EQ(Pay().at(0).second, 750);
    game.Relaunch();
    EXPECT_EQ(Pay().at(0).second, 2 * 800);
}

TEST_F(Guild, TenDaysAwayPaySevenAndMissedDaysOnlyWhatAccumulates) {
    ComeBack(25);
    SetRows(
        "<DaySalary><Query id='108' count='2'/><Query id='20' can_accumulate='false'/></DaySalary>"
        "<DaySalary is_default='true'><Query id='108'/><QueryList/>"
        "<QueryList can_accumulate='false'><Query id='20' chance='0'/><Query id='301' "
        "count='3'/></QueryList></DaySalary>");
    EXPECT_EQ(Pay(), (Lines{{0, 5550}, {108, 8}, {301, 3}}));
}

TEST_F(Guild, TheGoldGrowsWithEachRow) {
    ComeBack(22);
    std::string rows;
    for (int day = 0; day < 7; ++day) rows += "<DaySalary/>";
    SetRows(rows);
    EXPECT_EQ(Pay(), (Lines{{0, 6300}}));
}

TEST_F(Guild, ADateAheadBecomesTodayAndPaysNothing) {
    ComeBack(30);
    Pay();
    ComeBack(17);
    EXPECT_FALSE(SalaryManager::NeedGetSalary());
    ComeBack(18);
    EXPECT_EQ(Pay().at(0).second, 800);
}

TEST_F(Guild, TheBlockIsWrittenAgainAsItWasRead) {
    ComeBack(18);
    Pay();
    BinaryUnit block = Block();
    SalaryManager::Reset();
    ASSERT_TRUE(SalaryManager::LoadData(block));
    EXPECT_EQ(block.Stream().Length(), 13);
    EXPECT_EQ(BytesOf(Block()), BytesOf(block));
}

TEST_F(Guild, EachShippedLineSelectsSomethingThatStacks) {
    const auto check = [](const auto& self, const XmlNode& element) -> void {
        for (const XmlNode& child : element.children) self(self, child);
        if (element.name != "Query") return;
        ItemQuery query;
        query.Load(element);
        const auto kinds = ItemsManager::GetInfos(query);
        EXPECT_FALSE(kinds.empty()) << query.ToString();
        for (const ItemInfo* kind : kinds) EXPECT_GT(kind->StackSize(), 1) << kind->Id();
    };
    check(check, ShippedDocument("StoresInfo/GuildSalary"));
    EXPECT_THROW(SalaryManager::Load(ParseDocument("<Wages/>")), AssetLoadException);
}

}  // namespace
