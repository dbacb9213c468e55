#include <gtest/gtest.h>

#include <functional>

#include "engine/scene/scene.h"
#include "game/saved_game.h"
#include "items/bags.h"
#include "levels/level_events.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "support/dummy.h"
#include "town/building_windows.h"
#include "town/feasts/magic_chest.h"

namespace {

using State = TaskQuestState;
using Deed = std::function<void()>;

struct QuestGame : SavedGame {
    explicit QuestGame(const std::string& document) {
        LoadBagItems();
        quests = document;
        Start();
    }
    static void Enter(SceneLoadType scene) {
        PlayerProfile::LoadPlayer();
        GameState::OnSceneLoad(scene);
    }
};

std::string Lasting(int id, const std::string& content) {
    const std::string number = std::to_string(id);
    return "<Quest name='q" + number + "' id='" + number + "' one_scene='false'>" + content + "</Quest>";
}

Deed Act(PlayerActionEvent action) {
    return [=] { PlayerProfile::GamePlayer().RunPlayerActionEvent(action); };
}
Deed Visit(BuildingType building, WindowAction action) {
    return [=] { BuildingWindows::EventBuildingAction.Run(building, action); };
}
Deed OpenTab(int tab) {
    return [=] { BuildingWindows::EventBuildingTabOpened.Run(BuildingType::Inn, tab); };
}
Deed Get(std::uint16_t id) {
    return [=] { PlayersInventory().AddInventoryItem(NewItem(id)); };
}
Deed Kill(std::uint16_t id) {
    return [=] {
        auto& enemy = engine::Scene::Create("Enemy").Add<Dummy>();
        enemy.SetCharacterId(id);
        PlayerProfile::GamePlayer().OnEnemyKill(enemy);
    };
}
Deed Enter(SceneLoadType scene) {
    return [=] { QuestGame::Enter(scene); };
}
Deed OpenMagicChests(int count) {
    return [=] {
        static_cast<GameEvent::EventInvoker<std::int32_t>&>(MagicChest::EventMagicChestOpened()).Run(count);
    };
}

}  // namespace

TEST(Tasks, EachKindWaitsForItsDeedAlsoAfterTheNextStart) {
    using enum PlayerActionEvent;
    using enum SceneLoadType;
    constexpr auto inn = BuildingType::Inn;
    constexpr SlotIdentifier first{SlotType::Weapons, 0}, second{SlotType::Weapons, 1};
    struct Case {
        const char* attributes;
        SceneLoadType scene;
        std::vector<Deed> deeds;  // only the last one ends it
    };
    const Case cases[] = {
        {"'look_around_town' building='Inn'",
         Town,
         {Visit(inn, WindowAction::Closed), Visit(inn, WindowAction::HelloReaded),
          Visit(inn, WindowAction::Closed)}},
        {"'enter_building' building='Inn'",
         Town,
         {Visit(BuildingType::Gate, WindowAction::Opened), Visit(inn, WindowAction::Opened)}},
        {"'open_building_tab' building='Inn'", Town, {OpenTab(2), Visit(inn, WindowAction::Opened)}},
        {"'open_building_tab' building='Inn' tab='2'",
         Town,
         {Visit(inn, WindowAction::Opened), OpenTab(1), OpenTab(2)}},
        {"'get_item' id='1'", Town, {Enter(Town), Get(7), Get(1)}},
        {"'dress' id='1'",
         Town,
         {Enter(Town), [=] { PlayersInventory().ToClothSlot(second); },
          [=] { PlayersInventory().ToClothSlot(first); }}},
        {"'remove_item' id='1'",
         Town,
         {[=] { PlayersInventory().TakeItem(second); }, [=] { PlayersInventory().TakeItem(first); }}},
        {"'sell_item'",
         Town,
         {[=] { PlayersInventory().TakeItem(second); }, [=] { PlayersInventory().SellItem(first); }}},
        {"'item_query_counted' id='7' count='2'", Town, {Get(7), Enter(Town), Get(1), Get(7)}},
        {"'bring_item_to_town' id='1'", Arena, {Enter(NewDungeon), Enter(Town)}},
        {"'kill_enemy' enemy_id='7717'", Arena, {Kill(5), Kill(7717)}},
        {"'kill_enemies' count='2'", Arena, {Kill(5), Kill(6)}},
        {"'go_to_trigger' event_name='exit'",
         SavedDungeon,
         {[] { LevelEvents::RunEnter("gate"); }, [] { LevelEvents::RunEnter("exit"); }}},
        {"'empty'", Town, {Enter(Town), [] { QuestManager::DoneQuest("q1"); }}},
        {"'open_magic_chest' count='255'", Town, {OpenMagicChests(250), OpenMagicChests(10)}},
        {"'watch_ads' count='3'",
         Town,
         {Act(WatchAds),
          [] { static_cast<GameEvent::EventInvoker<>&>(PlayerProfile::EventNoAdsBought()).Run(); }}},
        {"'activate_shrine' count='2'",
         NewDungeon,
         {Act(ActivateShrine), Act(ReadBook), Act(ActivateShrine)}},
        {"'drink_potion'", NewDungeon, {Act(DrinkPotion)}},
        {"'open_dungeon_chest'", NewDungeon, {Act(OpenDungeonChest)}},
        {"'open_cat_in_bag'", Town, {Act(OpenCatInBag)}},
        {"'read_book'", Town, {Act(ReadBook)}},
        {"'melt_item'", Town, {Act(MeltItem)}},
        {"'start_arena'", Arena, {Act(StartArena)}},
        {"'win_arena'", Arena, {Act(LoseArena), Act(WinArena)}},
        {"'start_training'", Town, {Act(StartTraining)}},
    };
    for (const Case& c : cases) {
        for (const bool restarts : {false, true}) {
            SCOPED_TRACE(c.attributes + std::string(restarts ? " after a start" : ""));
            QuestGame game(Lasting(1, "<Task type=" + std::string(c.attributes) + "/>"));
            Get(1)();
            Get(1)();
            PlayerProfile::SavePlayer(false);
            QuestManager::StartQuest("q1", true);
            if (restarts) game.Start();
            if (restarts) game.Enter(c.scene);
            for (const Deed& deed : c.deeds) {
                EXPECT_EQ(QuestManager::GetQuestState("q1"), State::Running);
                deed();
                PlayerProfile::SavePlayer(false);
            }
            EXPECT_EQ(QuestManager::GetQuestState("q1"), State::Done);
            engine::Scene::Reset();
        }
    }
}

TEST(Tasks, DoNotCountWhatHappensElsewhereOrCannotBeDone) {
    QuestGame game(
        Lasting(1,
                "<Task type='kill_enemies' location='Arena'/><Task type='get_item' id='1' in_dungeon='true'/>"
                "<Task type='open_door'/><Task type='dress' id='4'/><Task type='sell_item' id='4'/>"));
    QuestManager::StartQuest("q1", true);
    Kill(1)();
    Get(1)();
    Get(6)();
    PlayerProfile::GamePlayer().UseKey(KeyInfo::KeyType::Key1);
    const State expected[] = {State::Running, State::Running, State::Running, State::Fail, State::Done};
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(QuestManager::GetQuest("q1")->GetTask(i).TaskState(), expected[i]) << i;
}

TEST(Tasks, GiveTheExperienceThatTheyShow) {
    const QuestGame game(Lasting(1, "<Task type='empty'><Reward><Exp>7</Exp></Reward></Task>"));
    QuestManager::StartQuest("q1", false);
    QuestManager::DoneQuest("q1");
    EXPECT_EQ(PlayerProfile::GamePlayer().PlayerStats().CurrentExperience(), 7u);
}

TEST(Quests, OfOneSceneEndWithItAndOthersKeepTheirCount) {
    QuestGame game(
        "<Quest name='short' id='1'><Task type='empty'/></Quest>"
        "<Quest name='unsaved' id='2' dont_save='true' one_scene='false'><Task type='empty'/></Quest>" +
        Lasting(3, "<Task type='empty'/><Task type='read_book' count='3' title='Read {0}'/>"));
    for (const char* name : {"short", "unsaved", "q3"}) QuestManager::StartQuest(name, true);
    Act(PlayerActionEvent::ReadBook)();
    BinaryData file = game.File();
    const BinaryUnit& block = UnitOf(file, BinaryUnitType::ActiveQuests);
    ASSERT_EQ(block.NumChildren(), 2);
    EXPECT_EQ(block.GetChild(1).Stream().GetBytes(), (std::vector<std::uint8_t>{3, 0, 1, 0, 1, 0, 1}));

    game.Start();
    game.Enter(SceneLoadType::Town);
    EXPECT_EQ(QuestManager::GetQuestState("short"), State::Running);
    EXPECT_EQ(QuestManager::GetQuestState("unsaved"), State::None);
    game.Enter(SceneLoadType::Town);
    EXPECT_EQ(QuestManager::GetQuestState("short"), State::None);
    Act(PlayerActionEvent::ReadBook)();
    EXPECT_EQ(QuestManager::GetQuest("q3")->GetTask(1).Title(), "Read 3 [2/3]");
}

TEST(Quests, RewardsWaitInTheTownTheLastFirstAndAGoneQuestCostsOnlyItself) {
    const auto paying = [](int id, int item) {
        return Lasting(id, "<Task type='empty'/><Reward building='Inn'><Query id='" + std::to_string(item) +
                               "' count='2'/></Reward>");
    };
    QuestGame game(paying(1, 7) + paying(2, 7) + paying(3, 11) + paying(4, 7) + paying(5, 7) + paying(6, 7));
    for (const char* name : {"q1", "q2", "q3", "q4", "q5", "q6"}) QuestManager::StartQuest(name, false);
    QuestManager::DoneQuest("q6");
    QuestManager::ClearQuestState("q6");  // and what it owed
    for (const char* name : {"q1", "q2", "q3", "q3"}) QuestManager::DoneQuest(name);

    game.quests = paying(1, 7) + paying(3, 11) + paying(5, 7) + paying(6, 7);
    game.Start();
    EXPECT_EQ(QuestManager::GetQuestState("q5"), State::Running);
    std::string given;
    while (QuestManager::HasQuestRewards()) {
        std::vector<CountedItemData> items;
        QuestManager::PopQuestReward().GetReward(items);
        given += std::to_string(items.at(0).Item->Info().Id()) + " ";
    }
    EXPECT_EQ(given, "11 7 ");
    game.Start();
    EXPECT_FALSE(QuestManager::HasQuestRewards());
    EXPECT_EQ(Stacks(PlayersInventory(), SlotType::Potions), "11x2");
}

TEST(Quests, AreOfferedByTheirConditions) {
    QuestGame game(Lasting(1, "<Condition type='player_level' condition='more' level='1'/>") +
                   Lasting(2,
                           "<Condition type='player_level' condition='Less' level='2'/><Condition "
                           "type='no_ads' is_bought='false'/>"));
    EXPECT_FALSE(QuestManager::CanQuestStart("q1"));
    EXPECT_TRUE(QuestManager::CanQuestStart("q2"));
    PlayerProfile::GamePlayer().PlayerStats().AddExperience(90);
    EXPECT_TRUE(QuestManager::CanQuestStart("q1"));
    EXPECT_FALSE(QuestManager::CanQuestStart("q2"));
}

TEST(Quests, AWrongDocumentNamesQuestAndReason) {
    const std::pair<std::string, const char*> cases[] = {
        {"<Quest id='1'/>", "quest should have name attribute"},
        {"<Quest name='a'/>", "quest a should have id"},
        {Lasting(1, "") + Lasting(1, ""), "dublicate quest name = q1"},
        {Lasting(1, "<Task type='fly'/>"),
         "quest q1\nQuest::Load: can't load task\nTaskBase::CreateTask: unknown task type fly"},
        {Lasting(1, "<Task type='enter_building' building='Mill'/>"),
         "EnterBuildingTask::Load: unknown building type."},
    };
    const auto load = [](const std::string& quests) {
        QuestManager::Load(ParseDocument("<QuestsInfo>" + quests + "</QuestsInfo>"));
    };
    for (const auto& [text, message] : cases) {
        QuestManager::Reset();
        EXPECT_PRED_FORMAT2(testing::IsSubstring, message, LoadError(load, text));
    }
}

TEST(Quests, ThatAreShippedLoseNoRewardAndKeepTheDailyOnesOutOfTheTracker) {
    QuestManager::Load(ShippedDocument("QuestsInfo/Quests"));
    std::vector<Quest*> quests;
    for (const QuestType type : {QuestType::Common, QuestType::DailyRequired, QuestType::DailyRandom})
        QuestManager::GetQuests(type, QuestManager::QueryType::All, quests);
    for (const Quest* quest : quests) {
        EXPECT_FALSE(quest->DontSave() && quest->HasReward()) << quest->Name();
        EXPECT_TRUE(quest->QuestType() == QuestType::Common || !quest->NeedShow()) << quest->Name();
    }
}
