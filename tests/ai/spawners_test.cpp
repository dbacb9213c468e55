/*
 * Builds spawners and triggers from scene text, lets game time run, and then asks who stands
 * where. The tests share one trigger box around 5 0 0, which WalkTo moves the hero into or out of,
 * and read the outcome through AIManager's ids and the count of the living. Spawners and triggers
 * act in the frames after they are built or entered, so a Run lies between cause and check, while
 * Spawn and ForceDie show their effect at once.
 */
#include "ai/battlefield.h"
#include "ai/spawners/ai_spawner.h"
#include "ai/spawners/level_ai_spawner.h"
#include "core/save/binary_unit.h"
#include "items/item_data.h"
#include "items/objects/item.h"
#include "levels/levels_statistics.h"

namespace {

/// The hero is in it as soon as he stands at 5 0 0.
const std::string kVolume = "<BoxCollider trigger='true' size='1 3 1' center='5 1 0'/>";
const std::string kTrigger =
    "<Object name='Trigger' layer='PlayerTrigger'>" + kVolume + "<PlayerTrigger/></Object>";

struct Spawners : Battlefield {
    Spawners() { hero.SetGodModeState(true); }

    // The trigger notices him only in the frames after the teleport, so they belong to the walk.
    void WalkTo(Vec3 position) {
        hero.Teleport(position, engine::kForward);
        Run(0.2f);
    }
    /// Where each enemy belongs, in the order of their ids.
    static std::vector<Vec3> Posts() {
        std::vector<Vec3> posts;
        // Ids without a character are skipped, and the dead still count if the manager knows them.
        // Rounding to half units allows exact comparison: -2.47 becomes -4.94, then -5, then -2.5.
        for (std::uint16_t id = 1; id < 30; ++id)
            if (const AIBase* ai = AIManager::GetCharacter(id))
                posts.push_back(glm::round(ai->DefaultPosition() * 2.f) / 2.f);
        return posts;
    }
};

TEST_F(Spawners, OneWithItsOwnKindsSpawnsAsItsModeSays) {
    Build("<Object name='S' position='0 0.7 25'><AISpawner infos='100' isDead='true'/></Object>");
    Build("<Object name='S' position='20 0 0'><AISpawner infos='100' spawnMode='InRadius'/></Object>");
    Build("<Object name='S'><AISpawner infos='100' spawnMode='OnTriggerEnter'/>" + kTrigger + "</Object>");
    auto& manual = *Build(
                        "<Object name='S' position='0 1.5 -25'><AISpawner infos='100' spawnMode='Manual' "
                        "characterLevelModifier='#i:2,3'/></Object>")
                        .Find<AISpawner>();
    // Only the corpse exists so far: it is in Posts but not among the living, and its spawner's
    // height of 0.7 has become 0 on the floor.
    Run(0.3f);
    EXPECT_EQ(Posts(), (std::vector<Vec3>{{0, 0, 25}}));
    EXPECT_EQ(NumLiving(), 0);

    WalkTo({5, 0, 0});
    EXPECT_EQ(NumLiving(), 2);
    // Each call brings one more enemy. The corpse holds id 1, the walk brought 2 and 3, so these
    // two are 4 and 5, and number 5 gets the second level of the modifier.
    manual.Spawn();
    manual.Spawn();
    EXPECT_EQ(NumLiving(), 4);
    EXPECT_EQ(Posts().back(), Vec3(0, 1.5f, -25)) << "too high to be set down";
    EXPECT_EQ(AIManager::GetCharacter(5)->CurrentCharacter()->CharacterLevel(), 3u);
    // The manual spawner can be asked again and stays; the other three are no longer found once
    // they have done their work.
    EXPECT_EQ(engine::Scene::FindAll<AISpawner>().size(), 1u);
    EXPECT_EQ(Errors(), "");
}

TEST_F(Spawners, OneOfTheLevelWaitsForThePlayerAndRemembersADeath) {
    const std::string text = "<Object name='S' position='0 0.3 14'><LevelAISpawner/></Object>";
    // Without an active hero the spawner has nobody to wait for, so it must not spawn yet.
    hero.Object().SetActive(false);
    auto& first = *Build(text).Find<LevelAISpawner>();
    // A quest nobody knows brings no enemy, which is why one living enemy is expected below and
    // not two.
    Build("<Object name='S'><QuestLevelAISpawner questName='unknown'/></Object>");
    Run(0.2f);
    EXPECT_FALSE(first.IsAISpawned()) << "the level is still being built";
    hero.Object().SetActive(true);
    Run(0.3f);
    ASSERT_EQ(NumLiving(), 1);

    BinaryUnit alive, dead, empty;
    // The same spawner is saved before and after the death, so the two records differ only by it.
    first.Save(alive);
    AIManager::GetCharacter(first.CharacterId())->ForceDie();
    first.Save(dead);
    EXPECT_EQ(dead.Stream().Length(), 1);

    EXPECT_TRUE(Build(text).Find<LevelAISpawner>()->Load(dead));
    Run(0.2f);
    EXPECT_EQ(NumLiving(), 0);
    auto& restored = *Build(text).Find<LevelAISpawner>();
    // A record without data is refused, and the refusal must not keep the same spawner from
    // loading a good one afterwards.
    EXPECT_FALSE(restored.Load(empty));
    EXPECT_TRUE(restored.Load(alive));
    Run(0.3f);
    EXPECT_EQ(NumLiving(), 1);
}

TEST_F(Spawners, ACorpseIsNobodysWork) {
    Build("<Object name='S' position='0 0.3 9'><LevelAISpawner isDead='true'/></Object>");
    Run(0.3f);
    EXPECT_EQ(Level::Instance()->DeadEnemyCount(), 1);
    EXPECT_EQ(LevelsStatistics::DamageDealed(), 0u);
}

TEST_F(Spawners, AnAmbushComesFromBehindOrFromAllSides) {
    Build("<Object name='S'><BehindPlayerAISpawner/>" + kTrigger + "</Object>");
    Run(0.5f);
    EXPECT_EQ(NumLiving(), 0);
    WalkTo({5, 0, 0});
    // He faces forward at z = 0, so behind him means a negative z, 2.5 away if no distance is
    // given.
    EXPECT_EQ(Posts(), (std::vector<Vec3>{{5, 0, -2.5f}}));

    // Posts must hold the next ambush only, and the hero must leave the box, which spans x from
    // 4.5 to 5.5, to enter it anew.
    AIManager::DestroyAllAIs();
    WalkTo({0, 0, 0});
    const std::string member = "<Object name='M'><BehindPlayerAISpawner playerDistance='6'/></Object>";
    Build("<Object name='G'><AroundPlayerAISpawnerGroup/>" + kTrigger + member + member + "</Object>");
    WalkTo({5, 0, 0});
    // The group shares out the circle among its members: two of them stand half a turn apart, each
    // at its own distance of 6.
    EXPECT_EQ(Posts(), (std::vector<Vec3>{{5, 0, -6}, {5, 0, 6}}));
}

TEST_F(Spawners, AnAmbushWithoutRoomGivesUpUntilThePlayerHasDied) {
    // The wall runs across z = -1, between the hero and the place 4 behind him.
    AddWall({0, 0, -1}, {60, 3, 0.4f});
    const auto& ambush =
        Build("<Object name='S'><BehindPlayerAISpawner playerDistance='4'/>" + kTrigger + "</Object>");
    WalkTo({5, 0, 0});
    // The ambush keeps trying: it is still active 26.2 seconds after he entered and has given up
    // by 28.2.
    Run(26);
    EXPECT_TRUE(ambush.IsActive());
    Run(2);
    EXPECT_FALSE(ambush.IsActive());
    EXPECT_EQ(NumLiving(), 0);

    WalkTo({0, 0, 0});
    hero.ForceDie();
    EXPECT_TRUE(ambush.IsActive());
}

TEST_F(Spawners, ATriggerGivesItsOrdersInTurnAndOnce) {
    // He stands 8 from the trigger's object, inside the radius of 9, but about 9.4 from the hero's
    // place in the box.
    AICharacter& prisoner = AddEnemy(201, {0, 0, 8});
    const auto& trigger = Build("<Object name='T' layer='PlayerTrigger'>" + kVolume + R"(<AITrigger><commands>
        <Command type="ChangeAggressive" useRadius="true" radius="9" isAggresive="true"/>
        <Command type="Signal" characterId="1" signalType="Agro"/>
      </commands></AITrigger></Object>)");
    Run(0.5f);
    EXPECT_EQ(prisoner.CurrentBehavior(), "main");
    WalkTo({5, 0, 0});
    EXPECT_EQ(prisoner.CurrentBehavior(), "fight");
    EXPECT_FALSE(trigger.IsActive());
}

TEST_F(Spawners, AnItemIsLaidDownOnlyForANewRun) {
    // The saved dungeon comes first and must lay down nothing; two items at the end would mean
    // that it did, or that a spawner worked twice.
    for (const SceneLoadType type : {SceneLoadType::SavedDungeon, SceneLoadType::NewDungeon}) {
        Build("<Object name='S' position='9 0.5 9'><LevelItemSpawner itemId='1111' itemLevel='3'/></Object>");
        GameState::OnSceneLoad(type);
        Run(0.2f);
    }
    const auto items = engine::Scene::FindAll<Item>();
    // The limit on x leaves out items lying elsewhere in the scene.
    EXPECT_EQ(std::ranges::count_if(items, [](const Item* item) { return item->Object().Position().x > 8; }),
              1);
    EXPECT_EQ(Errors(), "");
}

}  // namespace
