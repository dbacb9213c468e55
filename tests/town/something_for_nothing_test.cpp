#include <gtest/gtest.h>

#include "characters/player.h"
#include "items/book_info.h"
#include "items/equipment/dress_item_data.h"
#include "items/items_manager.h"
#include "levels/loot/level_loot_generator.h"
#include "rules/balance/experience_manager.h"
#include "support/arena_fight.h"
#include "support/campaign/belongings.h"
#include "support/hero.h"
#include "support/play_through.h"
#include "support/town_visit.h"
#include "support/window_answers.h"
#include "town/arena/arena_manager.h"
#include "town/craft/craft_manager.h"
#include "town/stores/stores_manager.h"

// No way round the town may pay better than going down. A hero's level lasts about one run, so what it asks
// for stands for the experience of a run.

namespace {

constexpr std::uint64_t kTopLevel = 36;

/// At the trader's prices.
std::uint64_t worth_of_materials(const CraftManager::CraftRecipe& recipe, std::uint64_t level) {
    std::uint64_t gold = 0;
    for (const auto& ingredient : recipe.Ingredients()) {
        const auto [kind, count] = ingredient.GetMeltIngredient(level);
        gold += kind->Price().value * static_cast<std::uint64_t>(count);
    }
    return gold;
}

/// All that may ever lie on the smith's shelf, however often it is filled anew.
std::vector<std::shared_ptr<ItemData>> all_the_smiths_goods() {
    std::vector<std::shared_ptr<ItemData>> goods;
    for (const auto& entry : StoresManager::GetStore(StoresManager::StoreType::Blacksmith)->Entries())
        for (std::uint64_t level = 1; level <= kTopLevel; ++level)
            for (const ItemInfo* kind : ItemsManager::GetInfos(entry.ItemQuery, level))
                for (const ItemQuality quality : {ItemQuality::Common, ItemQuality::Good, ItemQuality::Rare})
                    goods.push_back(kind->CreateData(level, quality));
    return goods;
}

TEST(SomethingForNothing, NothingBoughtPaysBySellingMeltingOrRaising) {
    const RunningGame game;
    Hero::Stats().SetLevel(2 * kTopLevel);
    const auto goods = all_the_smiths_goods();
    ASSERT_FALSE(goods.empty());
    for (const auto& item : goods) {
        SCOPED_TRACE(Belongings::NameOf(*item));
        const CraftRecipeType materials = dynamic_cast<DressItemData&>(*item).DressInfo().CraftType();
        const auto& melting = *CraftManager::GetMeltRecipe(materials, item->ItemQuality(), 0);
        const auto& raising = *CraftManager::GetLevelUpRecipe(materials);
        std::uint64_t paid = item->BuyPrice().value;
        EXPECT_LT(item->SellPrice().value, paid);
        const std::uint64_t melted = worth_of_materials(melting, item->Level()),
                            fee = melting.GetMeltPrice(*item).Gold;
        EXPECT_LT(melted, paid + fee);
        EXPECT_LT(3 * fee, melted) << "who needs the material is glad of it";
        while (item->LevelCanBeIncreased()) {
            paid += raising.GetLevelUpPrice(*item).value;
            item->IncreaseLevel();
            EXPECT_LT(item->SellPrice().value, paid);
        }
    }
}

TEST(SomethingForNothing, TheGoldOfARunBuysLessExperienceThanTheRunGives) {
    const RunningGame game;
    for (const BookInfo* book : ItemsManager::GetInfoList<BookInfo>())
        for (std::uint64_t level = 2; level <= kTopLevel; ++level) {
            Hero::Stats().SetLevel(level);
            const std::uint64_t gold = LevelLootGenerator::GetGoldCount(level, level);
            EXPECT_LT(book->Experience() * gold / book->Price().value, ExperienceManager::GetExp(level))
                << book->Title() << " at level " << level;
        }
}

/// They are free, and take about two minutes.
TEST(SomethingForNothing, TheWarmUpsOfARefillTeachLessThanAThirdOfARun) {
    for (const std::uint64_t level : {8, 18, 30}) {
        TownVisit game;
        PrepareHero(level);
        std::uint64_t experience = 0;
        while (ArenaManager::GetCurrentAttempts(ArenaManager::FightDifficulty::Warmup) > 0) {
            ArenaManager::TryStartFight(ArenaManager::FightDifficulty::Warmup);
            game.EnterArena();
            ASSERT_TRUE(game.RunUntil([] { return !ScriptedPlayer::LivingEnemies().empty(); }, 10));
            ScriptedPlayer::LivingEnemies().front()->ForceDie();
            experience += ArenaManager::Reward().Exp;
            game.GoToTown();
        }
        EXPECT_GT(experience, 0u);
        EXPECT_LT(experience, ExperienceManager::GetExp(level) / 3) << level;
    }
}

TEST(SomethingForNothing, AMissionThatIsLeftAtOncePaysNothing) {
    TownVisit visit;
    PrepareHero(4);
    const Belongings::List before = Belongings::Listed();
    visit.Open(BuildingType::Watchtower, "Missions");
    visit.Press("Mission1");
    ASSERT_TRUE(visit.RunUntil([&] { return WindowAnswers::LeaveAdvice(visit); }, 10));
    ASSERT_TRUE(visit.RunUntil([&] { return !WindowAnswers::LeaveAdvice(visit); }, 10));
    visit.Run(2);
    for (const char* button : {"Hud/MenuButton", "ToTownButton", "YesButton"}) visit.Press(button);
    ASSERT_TRUE(visit.RunUntil(Level::IsTown, 10));
    visit.Run(1);
    EXPECT_EQ(Belongings::Difference(before, Belongings::Listed()), "");
}

}  // namespace
