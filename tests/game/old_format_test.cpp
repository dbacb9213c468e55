/*
 * Makes a save of format version 9 out of one written today and checks that the game can go on
 * from it. The test plays a little, saves and remembers some values. The helpers then rewrite the
 * file: blocks that came later are left out and the others are turned back one by one. After a
 * relaunch the remembered values must be there again, and the parts that the old file knew nothing
 * of must work.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "characters/game_player.h"
#include "characters/skills/skill_data.h"
#include "core/files/data_file.h"
#include "core/files/file_system.h"
#include "core/saved_units.h"
#include "game/save/migration/migration_tools.h"
#include "save/game_lock.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "support/calendar.h"
#include "support/town_visit.h"
#include "town/masteries/mastery_data.h"
#include "town/masteries/mastery_manager.h"
#include "town/quests/daily_challenge_manager.h"
#include "town/salary_manager.h"
#include "town/stores/stores_manager.h"
#include "town/tutorials/tutorial_manager.h"

namespace {

using Type = BinaryUnitType;

/// Takes out what has come since version 9. The stats were as long as they are today.
void turn_back(BinaryUnit& block) {
    switch (block.Type()) {
        case Type::PlayerGlobalVariables:
        case Type::MagicChest:
            return Cut(block, 4);
        case Type::TownBuildingsLocked:
            return Cut(block, 9);
        case Type::PlayerCurrency:
            return Cut(block, 16);
        case Type::PlayerInventory:
            return Cut(block.GetChild(0), 0);
        case Type::LevelsStatistics:
            for (int i = 0; i < block.NumChildren(); ++i) Cut(block.GetChild(i), 42);
            return Cut(block, 61);
        // Removing child 6 moves the next one into its place, so the index stays the same: of 9
        // children, three removals leave 0 to 5.
        case Type::TutorialManager:
            while (block.NumChildren() > 6) block.RemoveChild(6);
            return;
        case Type::PlayerItemsBag:
            // In the old form the items lie directly in the bag. They are moved out of both lists
            // before the lists are removed, or they would go with them. Moving an item leaves its
            // emptied unit in the list, so the count and the indexes hold during the loop.
            for (const int list : {0, 1})
                for (int i = 0; i < block.GetChild(list).NumChildren(); ++i)
                    block.AddChildUnit(std::move(block.GetChild(list).GetChild(i)));
            return block.RemoveChilds(Type::InventoryList);
        case Type::MasteryManager:
            for (int i = 0; i < block.NumChildren(); ++i)
                for (int j = 0; j < block.GetChild(i).NumChildren(); ++j) {
                    BinaryUnit& skill = block.GetChild(i).GetChild(j);
                    // The number at offset 1 decides what goes to offset 9: 2 if it is positive,
                    // otherwise 0. The test raises one skill by a level so that the first case
                    // occurs.
                    const bool is_learned = MigrationManager::ReadAt<std::int32_t>(skill, 1) > 0;
                    MigrationManager::WriteAt(skill, 9, static_cast<std::uint8_t>(is_learned ? 2 : 0));
                }
            return;
        default:
            return;
    }
}

// Needs a save on disk. The ASSERT macros leave the function when they fail, so it has to return
// void.
void rewrite_save_in_version_9() {
    constexpr const char* path = "Data/Save.data";
    constexpr Type later_blocks[] = {Type::SalaryManager, Type::DailyChallenge, Type::HolidaysManager,
                                     Type::DisappearItems, Type::PotionSlots};
    BinaryData today, old;
    ASSERT_TRUE(today.Load(path));
    // CloneUnit gives back the copy inside old, and turn_back changes that copy; the unit of
    // today's save stays as it was.
    for (int i = 0; i < today.NumUnits(); ++i)
        if (std::ranges::count(later_blocks, today.GetUnit(i).Type()) == 0)
            turn_back(old.CloneUnit(today.GetUnit(i)));
    DataFile file;
    ASSERT_TRUE(file.Open(path, DataFileMode::Write));
    file.WriteInt32(9);  // and no build behind it
    // The count comes from old, not from today, because the later blocks are missing; it has to
    // match the units that follow.
    file.WriteInt32(old.NumUnits());
    for (int i = 0; i < old.NumUnits(); ++i) old.GetUnit(i).Save(file);
    ASSERT_TRUE(file.Save());
}

TEST(OldFormat, TheTownReadsWhatTheMigrationMakesOfIt) {
    // Looked up anew at each use, so that after a relaunch the checks see what was loaded and not
    // an object from before.
    const auto mastery = [] { return MasteryManager::GetMasteryData(MasteryType{}); };
    // Without the written return type the lambda would return a copy of the inventory.
    const auto bags = []() -> HumanInventory& { return PlayerProfile::GamePlayer().PlayerInventory(); };
    TownVisit visit;
    visit.RelaunchFrom("level_12");
    visit.SkipLessons();
    mastery()->SetLevel(3);
    mastery()->RootSkill()->IncreaseLevel(1);
    // Has to come after the mastery changes and before the rewrite, which starts from the file on
    // disk.
    PlayerProfile::SaveGame();
    const std::uint64_t gold = bags().Gold();
    const auto weight = bags().GetItemsWeight();
    // Drops the errors gathered so far, so that the check at the end speaks of the old save alone.
    visit.TakeErrors();

    rewrite_save_in_version_9();
    visit.Relaunch();
    EXPECT_FALSE(PlayerProfile::IsNewGame());
    EXPECT_EQ(PlayerProfile::GamePlayer().PlayerStats().Level(), 12u);
    EXPECT_EQ(bags().Gold(), gold);
    EXPECT_EQ(bags().GetItemsWeight(), weight);
    EXPECT_EQ(mastery()->Level(), 3);
    EXPECT_EQ(mastery()->RootSkill()->Level(), 1);
    // The old file had no block for the daily challenge, so these quests must have been made after
    // loading.
    EXPECT_GT(DailyChallengeManager::NumDailyQuests(), 0);
    EXPECT_GT(StoresManager::GetStore(StoresManager::StoreType::Blacksmith)->NumItems(), 0);
    EXPECT_FALSE(GameLock::IsLocked(GameLock::Feature::StatsReset));
    // The lesson that opens it is still to come.
    EXPECT_TRUE(GameLock::IsLocked(GameLock::Feature::PotionButton));
    EXPECT_EQ(TutorialManager::GetTutorialState(TutorialType::Potion), TutorialState::None);

    visit.GoToTown();
    // The salary has no block in the old file either. It must still fall due once the date has
    // moved on and the game starts again.
    Calendar::Set(2026, 7, 31);
    visit.Relaunch();
    EXPECT_TRUE(SalaryManager::NeedGetSalary());
    EXPECT_EQ(visit.TakeErrors(), std::vector<std::string>{});
    EXPECT_FALSE(std::filesystem::exists(FileSystem::RootPath() + "Data/Save.data.bad1"))
        << "only the old format is kept";
}

}  // namespace
