/*
 * Runs characters through a simulated scene and checks where they end up: the hero by key presses,
 * bandits by orders such as MoveTo and push. Time passes only through Step, Run, RunUntil and
 * Hold, so an order has no visible movement until one of these is called. Outcomes of automatic
 * movement are collected in the fixture's results, in the order they are reported. Distances carry
 * tolerances, because they come from the simulation.
 */
#include <gtest/gtest.h>

#include <vector>

#include "ai/enemies/human_ai.h"
#include "characters/movement/world.h"
#include "characters/player.h"
#include "characters/stats/character_stats.h"
#include "core/math/directions.h"
#include "engine/animation/animator.h"
#include "support/game_test.h"

using namespace engine;

namespace {

struct Movement : GameTest {
    Movement() { AddFloor(); }

    // The callback keeps a pointer to the fixture, so it must not be called after the test has
    // ended.
    OnAutoMovementEnd Note() {
        return [this](AutoMovementResult result) { results.push_back(result); };
    }
    std::vector<AutoMovementResult> results;
};

}  // namespace

TEST_F(Movement, TenMetresTakeTheSameTimeAtAnyFrameRate) {
    Player& hero = AddHero();
    for (const float rate : {20.f, 60.f, 144.f}) {
        SCOPED_TRACE(rate);
        hero.Teleport(Vec3(0), kForward);
        Press(Key::W);
        float seconds = 0;
        // Ten metres at about 1.8 a second take some 5.6 seconds. The limit of 8 keeps a hero who
        // is stuck from looping for ever.
        for (; hero.Position().z < 10 && seconds < 8; seconds += 1 / rate) Step(1 / rate);
        Release(Key::W);
        EXPECT_NEAR(seconds, 5.6f, 0.15f);
    }
}

TEST_F(Movement, HeSlidesAlongAWallUnlessHeMeetsItHeadOn) {
    AddWall({0, 0, 1.5f}, {40, 3, 1});
    Player& hero = AddHero();
    Press(Key::W);
    Run(1);
    EXPECT_TRUE(hero.IsInState(CharacterStateType::Idle));
    EXPECT_NEAR(hero.Position().z, 0.67f, 0.04f);

    // W is still down, so he presses into the wall while going left. He is expected to cover the
    // full 1.8 metres a second sideways, not just a part of it.
    Hold(Key::A, 2);
    EXPECT_NEAR(hero.Position().x, -2 * 1.8f, 0.25f);
}

TEST_F(Movement, PushesAndLungesGlideOut) {
    HumanAI& bandit = AddBandit(Vec3(0));
    // Puts the bandit back at the start, shoves him, and returns how far forward he has come after
    // 1.5 seconds. A push of 0.6 alone carries him about 0.55 ahead, so ending behind −0.2 in the
    // last case shows that the second move replaced the first and was not added to it.
    const auto way_of = [&](auto shove) {
        bandit.Teleport(Vec3(0), kForward);
        shove();
        Run(1.5f);
        return bandit.Position().z;
    };
    EXPECT_NEAR(way_of([&] { bandit.push(kForward, 0.1f); }), 0.14f, 0.1f);
    EXPECT_NEAR(way_of([&] { bandit.push(kForward, 0.6f); }), 0.55f, 0.1f);
    EXPECT_NEAR(way_of([&] { bandit.OnStartMove("1h_hit3"); }), 0.45f, 0.1f);
    EXPECT_NEAR(way_of([&] { bandit.OnStartMove("1h_hit1"); }), 0, 0.001f);
    // The later one ends the earlier one.
    EXPECT_LT(way_of([&] { bandit.push(kForward, 0.6f), bandit.animationMove(-kForward, 0.3f, 0.1f); }),
              -0.2f);
}

TEST_F(Movement, WalkingBackwardsKeepsTheFaceAhead) {
    HumanAI& bandit = AddBandit(Vec3(0));
    bandit.Teleport(Vec3(0), kForward);
    // The comma makes the condition always false, so this runs for the full second and repeats the
    // order at each check.
    RunUntil([&] { return bandit.MoveBack(kForward, MovementMode::Walk), false; }, 1);
    EXPECT_NEAR(bandit.Position().z, -1.5f, 0.1f);
    EXPECT_GT(bandit.CurrentDirection().z, 0.99f);
    // The animator's speed stays positive on the way back; the direction is told by MoveForward
    // alone.
    EXPECT_GT(bandit.Animator()->Get("Speed"), 0);
    EXPECT_EQ(bandit.Animator()->Get("MoveForward"), -1);
}

TEST_F(Movement, APathLeadsAroundWallsAndEndsFacingTheGoal) {
    AddWall({0, 0, 3}, {4, 3, 1});
    HumanAI& bandit = AddBandit(Vec3(0));
    float length = 0;
    // The result is read on the next line without letting time pass, so the callback has to be
    // called before this returns. The straight way would be 7, and the detour makes it about 8.6.
    bandit.CalculatePathLength(Vec3(0), {0, 0, 7}, [&](bool, float found) { length = found; });
    EXPECT_NEAR(length, 8.6f, 0.5f);

    const Vec3 goal{0, 0, 7};
    bandit.MoveTo(InteractionSetup{goal, 1, 0}, Note(), MovementMode::Run);
    ASSERT_TRUE(RunUntil([&] { return !bandit.IsAutoMoving(); }, 6));
    EXPECT_EQ(results, std::vector{AutoMovementResult::Done});
    // The 1 in the setup is the distance at which he stops, so he ends beside the goal and not on
    // it.
    EXPECT_NEAR(glm::distance(bandit.Position(), goal), 1, 0.15f);
    EXPECT_LT(UtilsMath::Angle(bandit.CurrentDirection(), goal - bandit.Position()), 3);
}

TEST_F(Movement, HeFollowsWhatMovesAndGivesUpWhenStuck) {
    HumanAI &bandit = AddBandit(Vec3(0)), &other = AddBandit({0, 0, 4});
    bandit.MoveTo(other, 1, Note(), MovementMode::Run);
    Run(0.5f);
    // Moved while the bandit is already under way, so a path planned once to the old place would
    // miss him.
    other.Teleport({5, 0, 0}, kForward);
    ASSERT_TRUE(RunUntil([&] { return !bandit.IsAutoMoving(); }, 5));
    EXPECT_LT(glm::distance(bandit.Position(), other.Position()), 1);

    bandit.MoveTo(Vec3(0), Note(), MovementMode::Walk);
    // Stopping by hand is reported too, as Stop, before the next order is given.
    bandit.StopAutoMovement();

    bandit.SetCanMove(false);
    bandit.MoveTo(Vec3(0), Note(), MovementMode::Walk);
    // He keeps trying at 2.9 seconds and has given up by 3.2, so a change to his patience must be
    // matched here.
    Run(2.9f);
    EXPECT_TRUE(bandit.IsAutoMoving());
    Run(0.3f);
    using enum AutoMovementResult;
    EXPECT_EQ(results, (std::vector{Done, Stop, Fail}));
}

TEST_F(Movement, HeGetsPastWhatHisPathDoesNotKnow) {
    HumanAI& bandit = AddBandit(Vec3(0));
    // Stands right on the straight line to the goal, at half the distance.
    Place("Pieces/Props/Barrel", {0, 0, 3});  // the ground is built already
    bandit.MoveTo(Vec3(0, 0, 6), Note(), MovementMode::Run);
    ASSERT_TRUE(RunUntil([&] { return !bandit.IsAutoMoving(); }, 8));
    EXPECT_EQ(results, std::vector{AutoMovementResult::Done});
}

TEST_F(Movement, ASlowWalkerGoesStraightToo) {
    HumanAI& bandit = AddBandit(Vec3(0));
    bandit.Stats().IncParameter(CharacterParameterType::MoveSpeedModifier, -0.7f);
    bandit.MoveTo(Vec3(0, 0, 2), Note(), MovementMode::Walk);
    float aside = 0;
    ASSERT_TRUE(RunUntil(
        [&] { return aside = std::max(aside, std::abs(bandit.Position().x)), !bandit.IsAutoMoving(); }, 9));
    EXPECT_EQ(results, std::vector{AutoMovementResult::Done});
    EXPECT_LT(aside, 0.05f);
}

TEST_F(Movement, AGoalCloseToAWallIsReachedAsNearAsTheGroundLeads) {
    AddWall({0, 0, 3}, {4, 3, 1});
    HumanAI& bandit = AddBandit(Vec3(0));
    bandit.MoveTo(Vec3(0, 0, 2.25f), Note(), MovementMode::Walk);
    ASSERT_TRUE(RunUntil([&] { return !bandit.IsAutoMoving(); }, 4));
    EXPECT_EQ(results, std::vector{AutoMovementResult::Done});
}

TEST_F(Movement, WhoHearsOfTheArrivalMayGiveTheNextOrder) {
    HumanAI& bandit = AddBandit(Vec3(0));
    // The second order is given from inside the report of the first, so finishing the first must
    // not wipe it out. Only the second reports to results.
    bandit.MoveTo(
        Vec3(1, 0, 0), [&](auto) { bandit.MoveTo(Vec3(1, 0, 2), Note(), MovementMode::Walk); },
        MovementMode::Walk);
    ASSERT_TRUE(RunUntil([&] { return !results.empty(); }, 4));
    EXPECT_NEAR(bandit.Position().z, 2, 0.25f);
}

TEST_F(Movement, AGoalOffTheGroundFailsAtEachPlan) {
    HumanAI& bandit = AddBandit(Vec3(0));
    bandit.MoveTo(Vec3(100, 0, 0), Note(), MovementMode::Walk);
    Run(1.5f);
    // Fail comes once for each plan and does not end the order: two within 1.5 seconds, and he is
    // still moving automatically. A listener may thus be called more than once.
    EXPECT_EQ(results, std::vector(2, AutoMovementResult::Fail));
    EXPECT_TRUE(bandit.IsAutoMoving());
    // Area names are trimmed and case does not matter; a name without an area of its own gives 0.
    EXPECT_EQ(World::GetMoveArea(" spider "), World::MoveAreas::Spider);
    EXPECT_EQ(World::GetMoveArea("Ground"), 0);
}

TEST_F(Movement, HeWaitsForThreeWalkersAheadButNotForTwo) {
    for (const int walkers : {2, 3}) {
        // Places the two groups at x = 16 and x = 24, far enough apart not to meet.
        const Vec3 start{8.f * static_cast<float>(walkers), 0, 0};
        HumanAI& last = AddBandit(start);
        for (int i = 0; i < walkers; ++i) {
            HumanAI& walker = AddBandit(start + Vec3(0.62f * static_cast<float>(i - 1), 0, 1.3f));
            // Set to 0 so that the row, 1.3 metres ahead and 0.62 apart, stays in front of the
            // last one for the whole second, although its walkers are under orders to move.
            walker.Stats().SetParameter(CharacterParameterType::MoveSpeedModifier, 0.f);
            walker.MoveTo(walker.Position() + kForward * 9.f, {}, MovementMode::Walk);
        }
        last.Stats().SetParameter(CharacterParameterType::MoveSpeedModifier, 0.1f);
        last.MoveTo(start + kForward * 9.f, {}, MovementMode::Walk);
        Run(1);
        EXPECT_EQ(last.IsInState(CharacterStateType::Idle), walkers == 3);
    }
}

TEST_F(Movement, WhoFallsOffTheWorldDies) {
    // Starts beyond the edge of the floor, so he falls at once.
    HumanAI& bandit = AddBandit({100, 0, 0});
    EXPECT_TRUE(RunUntil([&] { return bandit.IsDead(); }, 10));
}
