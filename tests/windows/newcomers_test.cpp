#include <gtest/gtest.h>

#include "characters/player.h"
#include "engine/templates/scenes.h"
#include "gui/map/game_map.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "save/save_blocks.h"
#include "support/newcomer.h"
#include "town/quests/quest_manager.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/dungeon/run_gains.h"
#include "windows/windows_scene.h"

namespace {

using Manner = Newcomer::Manner;
using Errors = std::vector<std::string>;

bool is_home() {
    return engine::Scenes::Current().name == "town" && !GameState::IsPaused();
}

bool has_learned(TutorialType lesson) {
    return TutorialManager::GetTutorialState(lesson) == TutorialState::Done;
}

struct FirstHour : testing::TestWithParam<Manner> {
    ~FirstHour() override { EXPECT_EQ(he.game.TakeErrors(), Errors{}); }

    Newcomer he{GetParam()};
    const PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
};

TEST_P(FirstHour, LeadsFromNewGameToTheEndOfTheSecondDungeon) {
    he.PlayUntil([this] { return he.TimesRead("help_cards") > 0 && !GameState::IsPaused(); });
    const engine::Ref<Level> first_try = Level::Instance();
    he.Fall(true);
    ASSERT_TRUE(first_try) << "he got up";
    he.Fall(false);
    he.PlayUntil(is_home);
    EXPECT_FALSE(has_learned(TutorialType::Level) || PlayerProfile::HasSavedLevel());

    he.PlayUntil([] { return has_learned(TutorialType::Level) && is_home(); });
    EXPECT_EQ(he.TimesRead("help_to_win"), 2) << "the lesson of a lost run begins anew";
    for (const auto key : {"help_walk", "help_collect", "help_power_attack", "help_open_door", "help_block",
                           "click_to_gate", "help_chests", "help_close_game", "help_drink_potion",
                           "tutorial.level.other_potion_button", "help_buff_effects"})
        EXPECT_GT(he.TimesRead(key), 0) << key;
    EXPECT_EQ(QuestManager::GetQuestState("do_level_tutorial"), TaskQuestState::Done);
    ASSERT_GT(stats.Level(), 1);

    he.PlayUntil([] { return Level::Instance() != nullptr; });
    EXPECT_EQ(stats.StatPoints(), 0);
    he.PlayUntil([] { return LevelsStatistics::TotalCompletes() == 3 && is_home(); });  // with the cellar
}

INSTANTIATE_TEST_SUITE_P(, FirstHour, testing::Values(Manner::Obedient, Manner::Contrary),
                         [](const auto& row) { return std::string(engine::EnumText(row.param)); });

TEST(TheMouseAlone, LeadsFromNewGameIntoTheFirstDungeonAndOutByTheMenu) {
    Newcomer he(Manner::MouseOnly);
    he.PlayUntil([&he] { return he.TimesRead("help_buff_effects") > 0 && !GameState::IsPaused(); });
    EXPECT_GT(LevelsStatistics::Killed(), 0);
    EXPECT_GT(Bags().NewGold() + RunGains::ListFinds(Bags()).size(), 0) << "from the chests";
    EXPECT_GE(LevelsStatistics::PotionsUsed(), 2);

    engine::Input::Feed::SecondaryChanged(true);
    EXPECT_TRUE(he.game.RunUntil([] { return Player::Current()->IsBlocking(); }, 2));
    engine::Input::Feed::SecondaryChanged(false);
    const auto click = [](std::string_view button) {
        Screen::Click(button);
        Screen::Settle();
    };
    click("Hud/MapButton");
    EXPECT_TRUE(engine::Scene::FindAll<GameMap>().at(0)->IsShown());
    for (const auto button : {"Hud/MenuButton", "ToTownButton", "YesButton"}) click(button);
    he.PlayUntil(is_home);
    EXPECT_EQ(LevelsStatistics::GetLevelStatistics()->LeavesFromMenu, 1);
    EXPECT_EQ(he.game.TakeErrors(), Errors{});
}

}  // namespace
