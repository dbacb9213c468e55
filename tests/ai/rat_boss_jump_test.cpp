#include "ai/enemies.h"
#include "ai/enemies/rat_boss/rat_boss_ai.h"
#include "engine/templates/template.h"

namespace {

struct RatBossJump : Enemies {
    RatBossJump() { hero.Stats().SetParameter(CharacterParameterType::Armor, std::uint64_t{0}); }

    bool TakesOff() {
        return RunUntil([&] { return boss.Position().y > 0.05f; }, 1.3f);
    }
    bool Lands() {
        return RunUntil([&] { return !boss.IsMegaJumpInProgress(); }, 3);
    }

    RatBossAI& boss = Puppet<RatBossAI>("RatBoss", 10);
};

TEST_F(RatBossJump, HeFliesOutOfReachAndComesDownBesideTheHero) {
    boss.StartMegaJump();
    ASSERT_TRUE(TakesOff());
    boss.StartMegaJump({9, 0, 9});
    boss.Idle();
    Run(0.65f);
    EXPECT_NEAR(boss.Position().y, 12, 0.2f);
    EXPECT_TRUE(boss.IsGodMode());
    Run(0.6f);
    EXPECT_TRUE(boss.IsMegaJumpInProgress());
    Run(0.15f);
    EXPECT_FALSE(boss.IsMegaJumpInProgress());
    EXPECT_LT(glm::distance(boss.Position(), Vec3(0, 0, 1.7f)), 0.1f);
    EXPECT_FALSE(boss.IsGodMode());
    EXPECT_TRUE(boss.IsCollisionActive());
    EXPECT_EQ(hits_taken, 1);
}

TEST_F(RatBossJump, HurtsMostInTheMiddle) {
    for (const auto& [distance, damage] : {std::pair{1.1f, 45u}, {2.2f, 40u}, {2.4f, 0u}}) {
        SCOPED_TRACE(distance);
        ASSERT_TRUE(RunUntil([&] { return !hero.IsStunned(); }, 5));
        boss.Teleport({0, 0, 10}, kSouth);
        hero.Teleport(Vec3(0), -kSouth);
        const std::uint64_t before = hero.HP();
        boss.StartMegaJump({0, 0, distance});
        ASSERT_TRUE(Lands());
        EXPECT_EQ(before - hero.HP(), damage);
    }
}

TEST_F(RatBossJump, IsCalledOffWithoutGroundWithoutSightOrByAnotherOrder) {
    const auto stays = [&] {
        EXPECT_FALSE(TakesOff());
        EXPECT_FALSE(boss.IsMegaJumpInProgress());
        EXPECT_TRUE(boss.IsCollisionActive() && boss.CanMove() && !boss.IsGodMode());
    };
    boss.StartMegaJump({100, 0, 0});
    stays();
    boss.StartMegaJump();
    boss.Idle();
    stays();
    AddWall({0, 0, 5}, {10, 4, 1});
    boss.StartMegaJump();
    stays();
}

TEST_F(RatBossJump, OneWhoWasNeverSwitchedOnGoesWithoutHarm) {
    engine::SceneObject& shelf = engine::Scene::Create("Shelf");
    shelf.SetActive(false);
    engine::Instantiate(*engine::Assets::LoadNow<engine::Template>("Characters/RatBoss"), &shelf);
    shelf.Destroy();
    Step();
}

}  // namespace
