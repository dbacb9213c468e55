#include <vector>

#include "ai/battlefield.h"
#include "core/save/binary_unit.h"

namespace {

struct Registry : Battlefield {
    void Request(std::uint16_t info_id) {
        AIManager::CreateCharacterAsync(info_id, AIManager::GenerateId(), 1, nullptr, nullptr,
                                        [this](LoadResult result, AIBase*) { results.push_back(result); });
    }
    static std::size_t NumEnemyBodies() { return engine::Scene::FindAll<CharacterBase>().size() - 1; }

    std::vector<LoadResult> results;
};

TEST(CharacterIds, SkipTheReservedUntilTheSceneEnds) {
    AIManager::ReserveId(1);
    AIManager::ReserveId(2);
    EXPECT_EQ(AIManager::GenerateId(), 3);
    EXPECT_EQ(AIManager::GenerateId(), 4);
    AIManager::OnDestroy();
    EXPECT_EQ(AIManager::GenerateId(), 1);
}

TEST_F(Registry, ABrokenKindCostsOnlyThatEnemy) {
    DefineTree("Broken", "<Node");
    DefineTree("Wrong", "<Node type='behavior_mod_state'/>");
    const std::string stands = kStands;
    const auto other = [](const std::string& address, const std::string& attributes = "name='other'") {
        return "<Behavior address='" + address + "' " + attributes + "/>";
    };
    const std::pair<std::uint16_t, const char*> cases[] = {
        {4711, "find character info with id = 4711"},
        {DefineEnemy(stands, "Beast", "Characters/Nobody"), "load prefab Characters/Nobody"},
        {DefineEnemy(stands, "Beast", "Characters/RatModel"), "prefab should have behaviour component"},
        {DefineEnemy(other("AI/Missing") + stands), "load asset in AI/Missing"},
        {DefineEnemy(other("Broken") + stands), "convert text asset to xml from Broken"},
        {DefineEnemy(other("Wrong") + stands), "load tree from xml at Wrong"},
        {DefineEnemy(stands + stands), "behavior with name main already exist"},
        {DefineEnemy(other("AI/Idle", "name='a' signal='agro'") +
                     other("AI/Idle", "name='main' signal='agro'")),
         "signal already exist"},
    };
    for (const auto& [info_id, line] : cases) {
        SCOPED_TRACE(line);
        results.clear();
        Request(info_id);
        Run(0.2f);
        EXPECT_EQ(results, std::vector{LoadResult::Fail});
        EXPECT_TRUE(HasLogged(line)) << Errors();
        EXPECT_EQ(NumEnemyBodies(), 0u);
    }
    EXPECT_EQ(AddEnemy(DefineEnemy(""), {0, 0, 5}).CurrentBehavior(), "")
        << "without behaviours it just stands";
    Run(0.2f);
    EXPECT_EQ(Level::Instance()->DeadEnemyCount(), 0);
}

TEST_F(Registry, ThoseStillOnTheirWayWhenItIsClearedNeverArrive) {
    AddEnemy(DefineEnemy(kStands), {0, 0, 9});
    for (int i = 0; i < 5; ++i) {
        Request(100);  // its body is there at once, its trees are not
        Request(200);
    }
    AIManager::DestroyAllAIs();
    Run(0.5f);

    EXPECT_EQ(results, std::vector(10, LoadResult::Fail));
    EXPECT_EQ(NumEnemyBodies(), 0u);
    EXPECT_FALSE(AIManager::HaveAliveEnemy());
    EXPECT_EQ(Errors(), "");
}

TEST_F(Registry, OnlyTheLivingAndAggressiveCountAsEnemies) {
    using enum AIManager::FindEnemyMode;
    const auto kind = DefineEnemy(kStands);
    AddEnemy(kind, {1, 0, 0}).ForceDie();
    AddEnemy(kind, {-1, 0, 0}).SetAggressive(false);
    EXPECT_FALSE(AIManager::HaveAliveEnemy());
    AddEnemy(kind, {0, 0, 2}).SetStartHidden(true);
    AICharacter& behind = AddEnemy(kind, {0, 0, -8});
    AICharacter& ahead = AddEnemy(kind, {0, 0, 4});

    EXPECT_EQ(AIManager::GetNearestEnemy({0, 0, 0}, 4, AtScreen), ahead.CurrentCharacter());
    EXPECT_EQ(AIManager::GetNearestEnemy({0, 0, -6}, 3, AtScreen), nullptr);
    EXPECT_EQ(AIManager::GetNearestEnemy({0, 0, -6}, 3, Any), behind.CurrentCharacter());
    EXPECT_EQ(AIManager::GetNearestEnemy({0, 0, 0}, 9, AtScreenAgro), nullptr);
    EXPECT_FALSE(AIManager::IsEnemyAtRadius({0, 0, 8}, 4));
    EXPECT_TRUE(AIManager::IsEnemyAtRadius({0, 0, 8}, 4.1f));

    EXPECT_FALSE(AIManager::IsAnyAiAttackingPlayer());
    behind.SetBattleTarget(&hero);
    EXPECT_TRUE(AIManager::IsAnyAiAttackingPlayer());
    EXPECT_EQ(AIManager::GetAllEnemiesExp(), 5 * ahead.CurrentCharacter()->KillExperience());
}

TEST_F(Registry, RestoredCorpsesLieDressedWhereTheyFellAndAreNotCountedAgain) {
    hero.SetLevel(18);  // from then on rats wear helmets
    for (const std::uint16_t kind : {100, 220, 300}) AddEnemy(kind, {kind / 50.f, 0, 20}).ForceDie();
    AddEnemy(100, {0, 0, -20});
    Run(1);

    for (int restart = 0; restart < 2; ++restart) {
        BinaryUnit run;
        AIManager::SaveDeadAIs(run);
        ASSERT_EQ(run.NumChildren(), 3);
        EXPECT_EQ(run.GetChild(0).Stream().Length(), 28);
        AIManager::DestroyAllAIs();
        for (int i = 0; i < 3; ++i) EXPECT_TRUE(AIManager::LoadDeadAI(run.GetChild(i)));
        run.Clear();
        Run(1);

        EXPECT_EQ(Level::Instance()->DeadEnemyCount(), 3);
        const AIBase& bandit = *AIManager::GetCharacter(3);
        EXPECT_TRUE(bandit.IsDead());
        EXPECT_LT(Distance(bandit, {6, 0, 20}), 0.1f);
        EXPECT_TRUE(AIManager::GetCharacter(1)->CurrentCharacter()->Object().FindNamed("RatHelm"));
    }
    EXPECT_EQ(Errors(), "");

    BinaryUnit cut(BinaryUnitType::DeadEnemy);
    for (int i = 0; i < 27; ++i) cut.Stream().WriteByte(1);
    EXPECT_FALSE(AIManager::LoadDeadAI(cut));
}

}  // namespace
