#include <gtest/gtest.h>

#include "ai/ai_manager.h"
#include "ai/character_info.h"
#include "ai/controllers/ai_settings_managers.h"
#include "ai/enemy_lists_manager.h"
#include "ai/trees/ai_behavior_tree.h"
#include "core/documents.h"
#include "support/enemies.h"

namespace {

void load_tree(const XmlNode& root) {
    AIBehaviorTree().Load(root);
}

std::string in_list(const std::string& content) {
    return "<BehaviourLists><BehaviourList name='l'>" + content + "</BehaviourList></BehaviourLists>";
}

std::string character(const std::string& content) {
    return "<Characters><Character id='7' type='Beast' address='a'>" + content + "</Character></Characters>";
}

TEST(EnemyDocuments, ABrokenOneSaysWhatIsWrong) {
    struct Case {
        void (*load)(const XmlNode&);
        std::string text, cause;
    };
    const auto lists = BehaviourListsManager::Load;
    const auto characters = AIManager::LoadCharactersInfo;
    const Case cases[] = {
        {load_tree, "<Tree/>", "wrong xml tag name: Tree"},
        {load_tree, "<BehaviorTree><Parameter type='long' name='a'/></BehaviorTree>", "parameter type: long"},
        {load_tree,
         "<BehaviorTree><Parameter type='int' name='a'/><Parameter type='bool' name='a'/></BehaviorTree>",
         "dublicate parameter name: a"},
        {load_tree, "<BehaviorTree><Parameter type='movement_mode' name='a'>run</Parameter></BehaviorTree>",
         "unknown mode: run"},
        {load_tree, "<BehaviorTree><Node type='behavior_mod_state'/><Node type='wait'/></BehaviorTree>",
         "empty behavior mod"},
        {lists, in_list("<Behavior name='main'/>"), "empty address"},
        {lists, in_list("<BehaviorMod type='player_search' name='m' behavior='b'/>"),
         "should be more than 0"},
        {lists, in_list("<BehaviorMod type='rat_boss_fight' name='m' behavior='b' check_type='active'/>"),
         "unknown check_type"},
        {lists,
         in_list(
             "<BehaviorMod type='empty' name='m' behavior='b'><Condition type='AI_STATUS'/></BehaviorMod>"),
         "character id is 0"},
        {lists, in_list("</BehaviourList><BehaviourList name='l'>"), "dublicate behaviour list name = l"},
        {characters, "<Characters><Character id='7' type='beast' address='a'/></Characters>",
         "unknown character type"},
        {characters, character("<Info/>"), "ai 7 should have LevelSettings"},
        {characters, character("<Behaviors><BehaviorMod type='x'/></Behaviors>"), "unknown type x"},
        {characters, character("</Character><Character id='7' type='Human' address='b'>"), "info id: 7"},
        {EnemyListsManager::Load,
         "<EnemyLists><EnemyList name='l'><EnemyType name='t'><Enemy/></EnemyType></EnemyList></EnemyLists>",
         "invalid enemy id in enemy type list t"},
        {AILevelSettingsManager::Load, "<AILevelSettings><LevelSettings/></AILevelSettings>",
         "should have name"},
    };
    for (const auto& [load, text, cause] : cases)
        EXPECT_PRED_FORMAT2(testing::IsSubstring, cause, LoadError(load, ParseDocument(text)));
}

TEST(EnemyDocuments, ADefinitionGathersItsListsAndItsOwnValues) {
    BehaviourListsManager::Load(
        ParseDocument(in_list("<Behavior name='fight' address='f' signal='attack, stp , agro'/>")));
    AIManager::LoadCharactersInfo(ParseDocument(R"(<Characters>
        <Character id="7" type=" DemonBat " address="a" tags="Boss, ,odd,weak">
          <Info><LevelSettings>l</LevelSettings><SignalSettings>s</SignalSettings><MoveAreas>walkable, Spider</MoveAreas></Info>
          <DemonBatInfo><MaxPlayerGroundDistance>5</MaxPlayerGroundDistance></DemonBatInfo>
          <Behaviors><Behavior name="main" address="m"/><BehaviourList name="missing"/><BehaviourList name="l"/></Behaviors>
        </Character></Characters>)"));

    const auto& bat = dynamic_cast<const DemonBatInfo&>(*AIManager::GetCharacterInfo(7));
    EXPECT_EQ(bat.Tags(), 12);
    EXPECT_EQ(bat.MoveAreas(), 9);
    EXPECT_EQ(bat.SqrMaxPlayerGroundDistance(), 25);
    EXPECT_EQ(bat.FlyPhaseTime(), (RangeFloat{15, 35}));
    ASSERT_EQ(bat.Behaviors().size(), 2u);
    EXPECT_TRUE(std::ranges::equal(bat.Behaviors()[1]->Signals(),
                                   std::array{AISignalType::Attack, AISignalType::Agro}));
}

TEST(EnemyDocuments, SettingsKeepTheirDefaultsForWhatIsMissingButNotForWhatIsUnreadable) {
    AILevelSettingsManager::Load(
        ParseDocument("<AILevelSettings><LevelSettings name='old'/></AILevelSettings>"));
    AILevelSettingsManager::Load(ParseDocument(
        "<AILevelSettings><LevelSettings name='a'><Deep><BaseHP>250</BaseHP></Deep><BaseExp>x</BaseExp>"
        "</LevelSettings></AILevelSettings>"));

    const AILevelSettings& curve = *AILevelSettingsManager::GetLevelSettings("a");
    EXPECT_EQ(std::tuple(curve.base_hp, curve.base_damage, curve.base_exp), std::tuple(250u, 1u, 0u));
    EXPECT_EQ(AILevelSettingsManager::GetLevelSettings("old"), nullptr);
    EXPECT_EQ(AISignalsSettingsManager::GetSignalSettings("missing").fightSoundRadius, 10);
}

TEST(EnemyLists, DrawByWeightAndNeverLeadBelowLevelOne) {
    using namespace EnemyListsManager;
    Load(ParseDocument(R"(<EnemyLists><EnemyList name="l">
        <EnemyType name="two"><Enemy id="1" chance="3"/><Enemy id="2" level="-2"/></EnemyType>
        <EnemyType name="none"/></EnemyList></EnemyLists>)"));
    const EnemyList& list = *GetEnemyList("l");
    GameRandom::SetSeed(1, GameRandom::Main);
    int seconds = 0;
    for (int i = 0; i < 400; ++i) seconds += list.GetEnemy("two", GameRandom::Main) == Enemy{2, -2};
    EXPECT_NEAR(seconds, 100, 30);
    EXPECT_EQ(list.GetEnemy("none", GameRandom::Main), Enemy{});
    EXPECT_EQ(list.GetEnemy("missing", GameRandom::Main), Enemy{});

    EXPECT_EQ(SpawnLevel(3, -3), 1u);
    EXPECT_EQ(SpawnLevel(5, -3), 2u);
    EXPECT_EQ(SpawnLevel(0, 2), 2u);
}

}  // namespace
