#include "ai/enemies.h"
#include "ai/enemies/demons/fly_beast_ai.h"
#include "ai/enemies/human_ai.h"
#include "ai/enemies/rat_ai.h"
#include "core/documents.h"
#include "core/save/binary_unit.h"
#include "engine/animation/animator.h"
#include "engine/drawing/shape.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "rules/balance/game_variables.h"

namespace {

struct Definition {
    std::uint16_t id;
    int least_items;  // that it leaves
};
struct EveryEnemy : Enemies, testing::WithParamInterface<Definition> {};

TEST_P(EveryEnemy, FindsTheHeroGetsUpAgainAndLeavesWhatItCarried) {
    CharacterBase& enemy = Spawn(GetParam().id, 6);
    Run(0.2f);
    AIManager::SetAggressive(enemy.CharacterId(), true);
    AIManager::SetCharacterBehavior(enemy.CharacterId(), GetParam().id == 201 ? "take_from_ground" : "fight");
    const auto strikes = [&] {
        hits_taken = 0;
        return RunUntil([&] { return hits_taken > 0; }, 30);
    };
    ASSERT_TRUE(strikes());

    ASSERT_TRUE(RunUntil([&] { return !enemy.IsBusy(); }, 5));
    KnockDown(enemy);
    ASSERT_TRUE(enemy.IsStunned());
    ASSERT_TRUE(RunUntil([&] { return !enemy.IsStunned(); }, 5));
    ASSERT_TRUE(strikes());

    const int lying = LooseItems();
    ASSERT_TRUE(RunUntil([&] { return !enemy.IsGodMode(); }, 5));
    enemy.Hit(&hero, Damage(DamageType::Physical, 10000, CharacterGroup::Player), {});
    EXPECT_EQ(Level::Instance()->DeadEnemyCount(), 1);
    EXPECT_EQ(LevelsStatistics::DamageDealed(), enemy.MaxHP());
    EXPECT_GE(LooseItems() - lying, GetParam().least_items);
    EXPECT_TRUE(RunUntil([&] { return !enemy.Animator()->IsEnabled(); }, 5));
}

constexpr Definition kDefinitions[] = {
    {100, 0}, {101, 0}, {102, 0}, {103, 0}, {104, 0}, {110, 0}, {200, 1}, {201, 0}, {202, 1}, {205, 1},
    {203, 1}, {204, 1}, {206, 1}, {207, 1}, {208, 1}, {209, 1}, {210, 1}, {211, 1}, {212, 1}, {213, 1},
    {220, 2}, {230, 1}, {231, 1}, {232, 1}, {300, 1}, {301, 1}, {302, 1}, {310, 1}, {311, 1}, {312, 1},
    {313, 1}, {314, 1}, {330, 2}, {331, 2}, {332, 2}, {400, 0}, {401, 0}, {402, 0}, {410, 0}, {411, 0},
    {500, 0}, {501, 0}, {502, 0}, {510, 0}, {520, 0}, {530, 0}, {800, 1}, {801, 1}};
INSTANTIATE_TEST_SUITE_P(, EveryEnemy, testing::ValuesIn(kDefinitions),
                         [](const auto& row) { return std::to_string(row.param.id); });

TEST_F(Enemies, WhomABossCallsIsBelowTheGroundUntilHeComesOut) {
    for (const std::uint16_t kind : {103, 208, 209, 302, 502}) {
        SCOPED_TRACE(kind);
        CharacterBase& helper = Spawn(kind, 6);
        const engine::SceneObject& hips = *helper.Object().FindNamed("hips");
        Run(0.4f);
        EXPECT_LT(hips.Position().y, 0);
        EXPECT_TRUE(RunUntil([&] { return !helper.IsHidden(); }, 3));
        EXPECT_GT(hips.Position().y, 0.2f);
    }
}

TEST_F(Enemies, EveryAttackReachesAHeroWhoStands) {
    enum Order { Power = -1, Range = -2, Stomp = -3 };
    struct Case {
        const char* kind;
        int order;       // or the hits of a combo
        float distance;  // 0 for its own distance of attack
        int hits;
    };
    const Case cases[] = {
        {"Rat", 3, 0, 3},
        {"Rat", Power, 3.6f, 1},
        {"RatBoss", 3, 0, 3},
        {"RatBoss", Power, 2.9f, 1},
        {"Undead", 2, 0, 2},
        {"Undead", Power, 0, 1},
        {"Prisoner", 2, 0, 2},
        {"UndeadCaptain", 2, 0, 2},
        {"DeadLord", 2, 0, 2},
        {"Spider", 3, 0, 3},
        {"Spider", 4, 2.9f, 1},
        {"Spider", 5, 0, 1},
        {"SpiderBoss", 3, 0, 3},
        {"SpiderBoss", 4, 0, 1},
        {"SpiderBoss", 5, 0, 1},
        {"SpiderQueen", 3, 0, 3},
        {"SpiderQueen", 4, 0, 1},
        {"SpiderQueen", 5, 0, 1},
        {"HellDog", 1, 0, 1},
        {"HellDog", Power, 3.7f, 1},
        {"Demon", 2, 0, 2},
        {"Demon", Power, 0, 1},
        {"DemonMinion", 4, 2, 4},
        {"DemonMinion", Power, 0, 1},
        {"DemonMinion", Range, 2, 1},
        {"DemonBat", Power, 3.7f, 1},
        {"DemonBat", Range, 5, 1},
        {"Executioner", 3, 0, 3},
        {"Executioner", Power, 0, 1},
        {"Executioner", Stomp, 3, 1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.kind) + " " + std::to_string(c.order));
        hero.Teleport(Vec3(0), -kSouth);
        CharacterBase& enemy = Puppet(c.kind, 9);
        if (enemy.GetInventory()) Dress(enemy, {kSword});
        if (auto* bat = dynamic_cast<FlyBeastAI*>(&enemy)) bat->SetFlyBeastMode(FlyBeastMode::Fly, true);
        enemy.OnInventoryCreated();
        Run(0.2f);
        enemy.Teleport({0, 0, c.distance > 0 ? c.distance : enemy.AttackDistance()}, kSouth);

        hits_taken = 0;
        bool is_over = false;
        enemy.GetEvent(CharacterCallback::MeleeAttackEnd).Connect([&] { is_over = true; });
        if (c.order == Range)
            enemy.RangeAttack(&hero);
        else if (c.order == Stomp)
            enemy.StompAttack(&hero);
        else
            enemy.MeleeAttack(&hero, c.order, c.order == Power);
        EXPECT_TRUE(RunUntil([&] { return is_over; }, 6));
        Run(0.5f);
        EXPECT_GE(hits_taken, c.hits);
        enemy.Object().Destroy();
        RunUntil([&] { return !hero.IsStunned(); }, 6);
    }
}

TEST_F(Enemies, ARatTurnsFirstAndDoesNotBiteAtWhoeverHasGone) {
    CharacterBase& rat = Puppet("Rat", 0.75f);
    rat.Teleport(rat.Position(), -kSouth);
    int ends = 0;
    rat.GetEvent(CharacterCallback::MeleeAttackEnd).Connect([&] { ++ends; });
    rat.MeleeAttack(&hero, 1, false);
    Run(0.2f);
    EXPECT_FALSE(rat.IsAttackInProgress());
    hero.Teleport({0, 0, -2}, kSouth);
    Run(0.5f);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(rat.IsAttackInProgress());
}

TEST_F(Enemies, AHellDogBitesAtAirWhenTheHeroStepsAside) {
    CharacterBase& dog = Puppet("HellDog", 0.95f);
    dog.MeleeAttack(&hero, 1, false);
    ASSERT_TRUE(RunUntil([&] { return dog.IsAttackInProgress(); }, 1));
    hero.Teleport({0.95f, 0, 0.95f}, kSouth);
    while (dog.IsAttackInProgress()) {
        dog.BattleMode(Vec3(0), MovementMode::Walk);
        Step();
    }
    EXPECT_EQ(hits_taken, 0);
    EXPECT_LT(dog.CurrentDirection().z, -0.99f);
}

TEST_F(Enemies, ASpiderMotherWhoDropsOnHerYoungIsNotLiftedByThem) {
    AddWall({0, 0, 5}, {6, 3, 0.4f});
    CharacterBase& mother = Puppet("SpiderBoss", 4);
    for (const float x : {-0.5f, 0.0f, 0.5f}) Puppet("Spider", 4.2f).SetPosition({x, 0, 4.25f});
    for (int i = 0; i < 60; ++i) {
        Step();
        ASSERT_LT(mother.Position().y, 0.1f);
    }
}

TEST_F(Enemies, ABanditsGuardHoldsOnlyByChance) {
    HumanAI& bandit = AddBandit({0, 0, 1.2f});
    bandit.BattleMode(Vec3(0), kSouth, MovementMode::Walk);
    bandit.StartBlock();
    ASSERT_TRUE(RunUntil([&] { return bandit.IsBlocking(); }, 1));
    for (const int chance : {1, 0}) {
        GameVariables::Load(ParseDocument("<GameVariables><AI><BlockChance>" + std::to_string(chance) +
                                          "</BlockChance></AI></GameVariables>"));
        Damage blow;
        blow.damage = 10;
        bandit.AddBeforeHitEffects(&hero, blow);
        EXPECT_EQ(blow.IsHitBlocked, chance == 1);
    }
}

TEST_F(Enemies, ABeastThatLeavesItsStanceStopsWalking) {
    CharacterBase& spider = Puppet("Spider", 5);
    for (int frame = 0; frame < 20; ++frame, Step()) spider.BattleMode(kSouth, MovementMode::Walk);
    ASSERT_EQ(spider.Animator()->State(0), "Walk");
    spider.OffBattleMode();
    Run(0.5f);
    EXPECT_EQ(spider.Animator()->State(0), "Idle");
}

TEST_F(Enemies, ASpiderThatHidWhileItTurnedComesOut) {
    CharacterBase& spider = Puppet("Spider", 5);
    for (int frame = 0; frame < 10; ++frame, Step()) spider.move(-kSouth, MovementMode::Walk);
    ASSERT_TRUE(spider.Animator()->Get("TurnLoopBattle"));
    spider.SetStartHidden(true, 0, false, 0);
    Run(1);
    spider.Idle();
    EXPECT_TRUE(RunUntil([&] { return !spider.IsHidden(); }, 3));
}

TEST_F(Enemies, ADemonComesDownGrowingAndGlowing) {
    CharacterBase& demon = Puppet("Demon", 5);
    const engine::Shape& skin = *demon.Object().FindBelow<engine::Shape>();
    const auto glow = [&] { return skin.ShownColor("_EmissionColor", {0, 0, 0, 1}).r; };
    const float own_glow = glow();
    demon.SetStartHidden(true, 0, false, 0);
    demon.Idle();
    Run(0.4f);
    EXPECT_LT(demon.Object().LocalScale().y, 0.01f);
    Run(0.3f);
    EXPECT_GT(skin.Object().Position().y, 0.5f);
    EXPECT_GT(glow(), 0.9f);

    ASSERT_TRUE(RunUntil([&] { return !demon.IsHidden(); }, 4));
    EXPECT_EQ(demon.Object().LocalScale(), Vec3(1));
    EXPECT_NEAR(skin.Object().Position().y, 0, 0.02f);
    EXPECT_EQ(glow(), own_glow);
}

TEST_F(Enemies, ADemonSavesItsArrivalUntilItCanBeSeen) {
    const CharacterBase& demon = Spawn(520, 8);
    Run(3);
    EXPECT_LT(demon.Object().LocalScale().y, 0.01f);
    hero.Teleport({0, 0, 4}, -kSouth);
    EXPECT_TRUE(RunUntil([&] { return demon.Object().LocalScale().y == 1; }, 2));
}

TEST_F(Enemies, TheEmbersOfTheDeadGoOutButNotThoseOfTheLiving) {
    const auto glow = [](const CharacterBase& dog) {
        const engine::Shape& skin = *dog.Object().FindBelow<engine::SkinnedShape>();
        float sum = 0;
        for (std::size_t part = 0; part < skin.MaterialCount(); ++part)
            sum += skin.ShownColor("_EmissionColor", {0, 0, 0, 1}, part).r;
        return sum;
    };
    CharacterBase &dead = Puppet("HellDog", 3), &living = Puppet("HellDog", 6);
    dead.ForceDie();
    Run(2);
    EXPECT_EQ(glow(dead), 0);
    EXPECT_GT(glow(living), 0);
}

TEST_F(Enemies, ABatLandsByWayOfItsClipAndFallsWhenItDies) {
    auto& bat = Puppet<FlyBeastAI>("DemonBat", 5);
    bat.SetFlyBeastMode(FlyBeastMode::Fly, true);
    Run(0.5f);
    bat.SetFlyBeastMode(FlyBeastMode::Ground, false);
    EXPECT_EQ(bat.FlyMode(), FlyBeastMode::Landing);
    EXPECT_TRUE(RunUntil([&] { return bat.FlyMode() == FlyBeastMode::Ground; }, 3));
    EXPECT_TRUE(bat.CanMove());

    bat.SetFlyBeastMode(FlyBeastMode::Fly, false);
    Run(1);
    EXPECT_FALSE(bat.IsNearFloor());
    bat.Hit(&hero, Damage(DamageType::Physical, 10000, CharacterGroup::Player), {});
    Run(0.5f);
    EXPECT_TRUE(bat.IsNearFloor());
}

TEST_F(Enemies, ARatFromAPipeLandsAndGoesForTheHero) {
    auto& rat = static_cast<RatAI&>(Spawn(101, 8));
    rat.SetPosition({0, 1.2f, 8});
    rat.SetGodModeState(true);
    rat.Launch(kSouth, 5, 4, 20, 0, true);
    Run(0.5f);
    EXPECT_FALSE(rat.IsCollisionActive());
    ASSERT_TRUE(RunUntil([&] { return rat.IsCollisionActive(); }, 0.15f));
    EXPECT_NEAR(rat.Position().z, 8 - 2.9f, 0.15f);
    EXPECT_FALSE(rat.IsGodMode());
    EXPECT_TRUE(RunUntil([&] { return hits_taken > 0; }, 10));
}

TEST_F(Enemies, WhatArrivesForADeadHandFallsAndForAGoneOneGoesBack) {
    Puppet("WinterUndead", 3).OnInventoryCreated();
    engine::Scene::FindAll<BeastAI>().front()->Object().Destroy();
    Run(0.2f);
    EXPECT_EQ(LooseItems(), 0);

    CharacterBase& executioner = Puppet("Executioner", 6);
    Dress(executioner, {1113});
    executioner.ForceDie();
    CharacterBase& undead = Puppet("WinterUndead", 3);
    undead.OnInventoryCreated();
    undead.ForceDie();
    Run(0.2f);
    EXPECT_EQ(LooseItems(), 3);
    for (const Item* item : engine::Scene::FindAll<Item>())
        EXPECT_NEAR(item->Object().LocalScale().x, 1, 0.01f) << item->Object().Name();
}

TEST_F(Enemies, ARestoredCorpseCountsForNothingAndHasLostItsHat) {
    CharacterBase& first = Puppet("WinterUndead", 3);
    first.OnInventoryCreated();
    Run(0.2f);
    ASSERT_TRUE(first.Object().FindNamed("WinterHat"));
    first.ForceDie();
    BinaryUnit saved(BinaryUnitType::Inventory);
    first.SaveInventory(saved);

    CharacterBase& restored = Puppet("WinterUndead", 6);
    restored.LoadInventory(saved);
    restored.MarkRestored();
    restored.ForceDie();
    Run(0.2f);
    EXPECT_FALSE(restored.Object().FindNamed("WinterHat")->IsActive());
    EXPECT_EQ(Level::Instance()->DeadEnemyCount(), 1);
    EXPECT_EQ(LevelsStatistics::DamageDealed(), first.MaxHP());
    EXPECT_EQ(LooseItems(), 2);
}

}  // namespace
