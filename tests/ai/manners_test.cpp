#include "ai/battlefield.h"

namespace {

using engine::Key;

/// What the shipped trees make of the kinds.
struct Manners : Battlefield {
    Manners() { hero.SetGodModeState(true); }
    ~Manners() override {
        for (const Key key : {Key::W, Key::LeftShift, Key::J}) Release(key);
        EXPECT_EQ(Errors(), "");
    }
};

TEST_F(Manners, AnIdleOneStrollsAroundItsPost) {
    const AICharacter& rat = AddEnemy(100, {0, 0, 20});
    EXPECT_TRUE(RunUntil([&] { return Distance(rat, {0, 0, 20}) > 1; }, 40));
    EXPECT_FALSE(RunUntil([&] { return Distance(rat, {0, 0, 20}) > 3.3f; }, 40));
}

TEST_F(Manners, BonesRiseAtFourMetresAndDoNotLieDownAgain) {
    const AICharacter& bones = AddEnemy(202, {0, 0, 4.5f});
    Run(3);
    EXPECT_TRUE(bones.IsHidden());
    hero.Teleport({0, 0, 1}, engine::kForward);
    EXPECT_TRUE(RunUntil([&] { return bones.IsAttackInProgress(); }, 8));

    hero.Teleport({0, 0, -20}, engine::kForward);
    EXPECT_TRUE(RunUntil([&] { return bones.CurrentBehavior() == "idle"; }, 15));
    EXPECT_LT(Distance(bones, {0, 0, 4.5f}), 0.6f);
    EXPECT_FALSE(bones.IsHidden());
}

TEST_F(Manners, FarFromTheHeroTheCalledFootmanWaitsAndTheFirstUndeadComes) {
    const AICharacter& footman = AddEnemy(208, {0, 0, 18});
    const std::uint16_t undead = AddEnemy(210, {0, 0, -18}).CharacterId();
    AIManager::SetCharacterBehaviorMod(undead, "see_player", true);
    EXPECT_TRUE(RunUntil([&] { return AIManager::GetCharacter(undead)->IsAttackInProgress(); }, 15));
    EXPECT_TRUE(footman.IsHidden());
}

TEST_F(Manners, WhoHasGoneHomeHasForgottenTheHeroBehindTheWall) {
    AddWall({0, 0, 4}, {12, 3, 0.4f});
    AICharacter& spider = AddEnemy(402, {0, 0, 12});
    spider.Signal(&hero, AISignalType::Agro);
    Run(0.1f);
    EXPECT_TRUE(AIManager::IsAnyAiAttackingPlayer());
    hero.Teleport({0, 0, -20}, engine::kForward);
    ASSERT_TRUE(RunUntil([&] { return spider.CurrentBehavior() == "main"; }, 20));
    hero.Teleport(Vec3(0), engine::kForward);
    Run(0.1f);
    EXPECT_FALSE(AIManager::IsAnyAiAttackingPlayer());
}

TEST_F(Manners, ABanditGuardsAgainstBlowsAndTheNoiseBringsHisFriend) {
    AddWall({0, 0, -2}, {4, 3, 0.4f});
    const AICharacter& friend_of_his = AddEnemy(300, {0, 0, -5});
    AICharacter& bandit = AddEnemy(300, {0, 0, 2.5f});
    bandit.SetGodModeEnabled(true);
    Run(0.2f);
    EXPECT_EQ(friend_of_his.CurrentBehavior(), "main");

    int frames = 0, guarded = 0;
    RunUntil(
        [&] {
            ++frames % 20 == 0 ? Press(Key::J) : Release(Key::J);
            guarded += bandit.CurrentCharacter()->IsBlocking();
            return false;
        },
        15);
    EXPECT_GT(guarded, 60);
    EXPECT_LT(Distance(friend_of_his, hero.Position()), 3.5f);
}

TEST_F(Manners, RatAndHellDogLeapAfterWhoRuns) {
    for (const std::uint16_t kind : {100, 500}) {
        hero.Teleport({0, 0, -22}, engine::kForward);
        AICharacter& hunter = AddEnemy(kind, {0, 0, -26.4f});
        ASSERT_TRUE(
            RunUntil([&] { return !hunter.IsHidden() && Distance(hunter, hero.Position()) < 4.5f; }, 5));
        hero.SetHPPercent(1);
        Press(Key::W);
        Press(Key::LeftShift);
        EXPECT_TRUE(RunUntil([&] { return hero.HPPercent() < 1; }, 15)) << kind;
        Release(Key::W);
        hunter.ForceDie();
        Run(4);
    }
}

TEST_F(Manners, TheSpiderMotherDropsIntoHerShadowAndHitsWhoeverStaysThere) {
    int hits = 0;
    hero.GetEvent(CharacterCallback::HitRecieve).Connect([&] { ++hits; });
    AICharacter& mother = AddEnemy(410, {0, 0, 4});
    mother.Signal(&hero, AISignalType::Agro);
    const engine::SceneObject& shadow = *mother.CurrentCharacter()->Object().FindNamed("dust");
    for (const bool stays : {false, true}) {
        ASSERT_TRUE(RunUntil([&] { return mother.IsHidden(); }, 40));
        const Vec3 place = mother.Position() + Vec3(1.8f, 0, 0);
        hero.Teleport(place, engine::kForward);
        ASSERT_TRUE(RunUntil([&] { return shadow.Position().y > 0; }, 5));
        Run(1);
        const Vec3 drop = shadow.Position();
        EXPECT_LT(glm::distance(drop, place), 1);

        if (!stays) hero.Teleport(place + Vec3(0, 0, 2), engine::kForward);
        hits = 0;
        ASSERT_TRUE(RunUntil([&] { return !mother.IsHidden(); }, 5));
        EXPECT_EQ(hits > 0, stays);
        EXPECT_LT(Distance(mother, drop), 0.3f);
    }
}

}  // namespace
