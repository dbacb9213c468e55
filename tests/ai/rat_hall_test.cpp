#include "ai/battlefield.h"
#include "ai/enemies/rat_boss/rat_boss_ai.h"
#include "ai/enemies/rat_boss/rat_boss_room_controller.h"
#include "ai/enemies/rat_boss/rat_pipe_spawner.h"
#include "core/save/binary_unit.h"
#include "engine/ground/ground.h"
#include "gui/hud/gui_head_message.h"
#include "levels/level_events.h"
#include "levels/run/test_level.h"
#include "rules/game_layer.h"

namespace {

struct RatHall : Battlefield {
    RatHall() {
        dynamic_cast<TestLevel&>(*Level::Instance()).SetEnemyList("enemy_list_rats");
        AIManager::EventCharacterCreated().Connect(listening, [this](AIBase* ai) {
            if (ai->InfoId() == 101) rats.emplace_back(ai);
            if (ai->InfoId() == 110) boss = ai;
        });
        LevelEvents::EventLevelAction().Connect(listening, [this](std::string_view name) {
            if (name.starts_with("rat_boss_")) actions.emplace_back(name.substr(9));
        });
    }

    /// Its door is at x = -11.6; the left side is the northern one.
    void BuildHall() {
        hero.Teleport({-13, 0, 0}, engine::kRight);
        Place("Pieces/Boss/Rats");
        engine::Ground::Build(
            {GameLayer::Ground, GameLayer::Wall, GameLayer::WallCameraIgnore, GameLayer::Obstacle},
            {GameLayer::Ground});
        Run(0.2f);
    }
    void WalkTo(Vec3 position) {
        hero.Teleport(position, engine::kRight);
        Run(0.1f);
    }
    /// What each of the gas's ticks takes in so many seconds.
    std::vector<std::uint64_t> Ticks(float seconds) {
        std::vector<std::uint64_t> ticks;
        RunUntil(
            [&] {
                if (hero.HP() < hero.MaxHP()) ticks.push_back(hero.MaxHP() - hero.HP());
                hero.SetHPPercent(1);
                return false;
            },
            seconds);
        return ticks;
    }

    /// Each showing of a text has the next number.
    int ThoughtsSoFar() { return GUIHeadMessage::Show(hero, "", {}, 0) - ++times_asked; }

    int times_asked = 0;
    engine::Ref<AIBase> boss;
    std::vector<engine::Ref<AIBase>> rats;
    std::vector<std::string> actions;
    GameEvent::EventConnections listening;
};

TEST_F(RatHall, APipeSendsAWaveAfterWhoHasPassedIt) {
    hero.SetGodModeState(true);
    const std::string text = R"(<Object name="Pipe" layer="PlayerTrigger" position="0 0 10">
        <BoxCollider trigger="true" size="2 3 2"/>
        <RatPipeSpawner enemyKey="enemy_pipe" disabledAfterSpawn="false" ratSpawnRange="#i:3,4" spawnPoint="Mouth"
                        autoAgro="false"/>
        <Object name="Mouth" position="0 1.2 0"/></Object>)";
    auto& pipe = *Build(text).Find<RatPipeSpawner>();
    WalkTo({0, 0, 10});
    Run(1);
    EXPECT_TRUE(rats.empty());

    WalkTo({0, 0, -20});
    ASSERT_EQ(rats.size(), 1u) << "not all in one heap";
    EXPECT_TRUE(rats[0]->CurrentCharacter()->IsGodMode());
    Run(2);
    ASSERT_EQ(rats.size(), 3u);
    for (const auto& rat : rats) {
        EXPECT_NEAR(glm::distance(rat->DefaultPosition(), Vec3(0, 0, 10)), 2.9f, 0.2f);
        EXPECT_EQ(rat->CurrentBehavior(), "fight");
        rat->ForceDie();
    }

    BinaryUnit unit;
    pipe.Save(unit);
    EXPECT_EQ(unit.Stream().Length(), 22 + 3);
    auto& restored = *Build(text).Find<RatPipeSpawner>();
    EXPECT_TRUE(restored.Load(unit));
    EXPECT_FALSE(restored.Object().IsActive());
}

TEST_F(RatHall, TheGasCreepsFromItsWallAndHurtsMoreWithEverySecond) {
    BuildHall();
    hero.Object().SetPosition({-9, 0, 2});
    Run(0.3f);
    AIManager::DestroyAllAIs();
    const auto share = [&](float percent) {
        return static_cast<std::uint64_t>(hero.MaxHP() * percent / 100);
    };

    LevelEvents::RunLevelAction(LevelTriggerEvents::RatBossGasLeft);
    EXPECT_TRUE(Ticks(10).empty());
    EXPECT_EQ(Ticks(3.5f), (std::vector{share(2), share(4), share(6)}));
    WalkTo({-9, 0, -2});
    EXPECT_TRUE(Ticks(2).empty());
    WalkTo({-9, 0, 2});
    EXPECT_EQ(Ticks(1.5f), std::vector{share(2)});

    LevelEvents::RunLevelAction(LevelTriggerEvents::RatBossGasRight);
    EXPECT_TRUE(Ticks(36).empty());
    WalkTo({-9, 0, -2});
    EXPECT_TRUE(Ticks(3).empty()) << "its last three seconds are harmless";
}

TEST_F(RatHall, WhoStrikesHimWithoutHavingPassedTheDoorHasHisFight) {
    BuildHall();
    WalkTo({-2, 0, 0});
    ASSERT_TRUE(RunUntil([&] { return boss != nullptr; }, 2));
    hero.Teleport(boss->Position() - engine::kRight * 1.7f, engine::kRight);
    Run(1);
    ASSERT_FALSE(RatBossRoomController::IsFightActive());
    Hold(engine::Key::J, 0.1f);
    EXPECT_TRUE(RunUntil(RatBossRoomController::IsFightActive, 2));
    EXPECT_TRUE(RunUntil([&] { return hero.HP() < hero.MaxHP(); }, 15));
}

TEST_F(RatHall, TheFightRunsFromTheDoorThroughGasAndTwelveRatsAndEndsWithThePlayer) {
    hero.SetGodModeState(true);
    BuildHall();
    WalkTo({-9.8f, 0, 0});
    ASSERT_TRUE(RunUntil([&] { return boss && boss->Position().x < -6; }, 4)) << "he leaps to the door";
    Run(1);
    EXPECT_EQ(rats.size(), 2u);

    std::size_t most_at_once = 0;
    for (int seconds = 0; seconds < 99; seconds += 9) {
        Run(9);
        most_at_once = std::max<std::size_t>(most_at_once, NumLiving() - 1);
        for (const auto& rat : rats)
            if (!rat->IsDead() && rat->IsAggressive()) rat->ForceDie();
    }
    const bool left_first = actions.at(2) == "gas_left";
    const std::string first = left_first ? "left" : "right", second = left_first ? "right" : "left";
    EXPECT_EQ(actions, (std::vector<std::string>{"initial_spawn_rats_left", "initial_spawn_rats_right",
                                                 "gas_" + first, "spawn_rats_" + second, "gas_stop",
                                                 "gas_" + second, "spawn_rats_" + first, "gas_stop",
                                                 "gas_" + first, "spawn_rats_" + second}));
    EXPECT_EQ(most_at_once, 3u);
    EXPECT_EQ(rats.size(), 12u);

    hero.ForceDie();
    EXPECT_FALSE(RatBossRoomController::IsFightActive());
    EXPECT_TRUE(RunUntil([&] { return Distance(*boss, boss->DefaultPosition()) < 1; }, 15));
    EXPECT_EQ(Errors(), "");
}

TEST_F(RatHall, HisRatsLieDownWhenHeDiesAndThoseInTheAirWhenTheyLand) {
    hero.SetGodModeState(true);
    BuildHall();
    WalkTo({-9.8f, 0, 0});
    ASSERT_TRUE(RunUntil([&] { return boss && boss->Position().x < -6; }, 4));
    Run(2);
    ASSERT_EQ(rats.size(), 2u);
    Build(R"(<Object name="Pipe" position="0 1.2 0"><RatPipeSpawner enemyKey="enemy_pipe"/></Object>)")
        .Find<RatPipeSpawner>()
        ->SpawnRat();
    ASSERT_TRUE(RunUntil([&] { return rats.size() == 3; }, 1));
    const int thoughts = ThoughtsSoFar();
    boss->ForceDie();
    Run(5);
    for (const auto& rat : rats) {
        EXPECT_EQ(rat->CurrentBehavior(), "cower");
        EXPECT_TRUE(rat->CurrentCharacter()->IsHidden());
    }
    EXPECT_EQ(ThoughtsSoFar(), thoughts + 1);
    EXPECT_EQ(Errors(), "");
}

TEST_F(RatHall, WhenARunGoesOnInWhichHeLiesDeadNobodyThinksOfItAgain) {
    BuildHall();
    WalkTo({-2, 0, 0});
    ASSERT_TRUE(RunUntil([&] { return boss != nullptr; }, 2));
    const int thoughts = ThoughtsSoFar();
    boss->LieDead();
    Run(5);
    EXPECT_EQ(ThoughtsSoFar(), thoughts);
}

}  // namespace
