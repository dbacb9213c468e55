/*
 * Checks who fights whom, where attackers stand, whom a blow reaches and whom a bandit sees.
 * Fighters joined by SetBattle share one CharacterBattle, the attackers of one target share the
 * slots around it, and each fighter's HitDetection answers the questions of reach and sight. The
 * scenes are laid out by angle and distance so that the expected order and the edges of each range
 * can be worked out by hand. Deaths and removals need a frame before battles and slots take
 * notice.
 */
#include <gtest/gtest.h>

#include <array>
#include <vector>

#include "ai/enemies/human_ai.h"
#include "characters/combat/hit_detection.h"
#include "characters/player.h"
#include "core/math/directions.h"
#include "rules/game_layer.h"
#include "support/game_test.h"

using namespace engine;

namespace {

struct Battles : GameTest {
    Battles() { AddFloor(); }

    /// Seen from the origin, in degrees from north.
    static HumanAI& AddAt(float angle, float distance) {
        return AddBandit(UtilsMath::Turned(kForward, angle) * distance);
    }
};

}  // namespace

TEST_F(Battles, TheLargerOneSwallowsTheSmallerAndEndsWithTheLastButOne) {
    std::vector<HumanAI*> men;
    // They stand one apart at x = 0 to 4, so the distances below are differences of their indices.
    for (float x = 0; x < 5; ++x) men.push_back(&AddBandit({x, 0, 0}));
    men[0]->SetBattle(*men[1]);
    men[2]->SetBattle(*men[3]);
    men[4]->SetBattle(*men[3]);
    // Given to the smaller battle before the merger. The larger one receives nothing itself, yet
    // ends at -1, so the amount moves over with the men and the free count may fall below zero.
    men[0]->CurrentBattle()->AddFun(6);
    const CharacterBattle* const larger = men[2]->CurrentBattle();
    // One man of each battle is enough to merge them: two fighters join three, and the object of
    // the three survives.
    men[0]->SetBattle(*men[2]);
    ASSERT_EQ(men[1]->CurrentBattle(), larger);
    EXPECT_EQ(larger->NumFighters(), 5);
    EXPECT_EQ(larger->FreeFunsPositions(), -1);

    men[1]->ForceDie();
    // The dead man at distance 1 is passed over, and the next stands at exactly 2, which still
    // counts as within 2.
    EXPECT_EQ(larger->GetNearestEnemy(*men[0], 2), men[2]);
    EXPECT_EQ(larger->GetNearestEnemy(*men[0], 1.9f), nullptr);
    // Leaving by removal and leaving by death must both be counted: five less the three lost are
    // two.
    men[2]->Object().Destroy();
    men[3]->ForceDie();
    Run(0.1f);
    EXPECT_EQ(larger->NumFighters(), 2);
    // One fighter alone makes no battle, and a dead man can't be used to begin another.
    men[4]->ForceDie();
    Run(0.1f);
    men[0]->SetBattle(*men[4]);
    EXPECT_FALSE(men[0]->CurrentBattle());
}

TEST_F(Battles, AttackersSpreadOverNineSlots) {
    HumanAI& target = AddBandit(Vec3(0));
    // The battle and the target must be set first, because the slot is sought around the target.
    const auto join = [&](HumanAI& attacker) {
        attacker.SetBattle(target);
        attacker.SetAttackTarget(&target);
        attacker.UpdateBattlePosition();
    };
    // All come from nearly north; the lower neighbour goes first.
    HumanAI* attacker = nullptr;
    // The slots lie 40 degrees apart, 1.5 from the target. Coming from -10 degrees, each attacker
    // gets the nearest free one: 0 is 10 away, -40 is 30, 40 is 50, and so on up to 160, which is
    // 170 away.
    for (const float slot : {0, -40, 40, -80, 80, -120, 120, -160, 160}) {
        join(*(attacker = &AddAt(350, 4)));
        EXPECT_LT(glm::distance(attacker->BattlePosition(), UtilsMath::Turned(kForward, slot) * 1.5f), 0.01f)
            << slot;
    }
    HumanAI& late = AddAt(0, 6);
    join(late);
    EXPECT_FALSE(late.HasBattlePosition());
    // The last attacker frees his slot, and after one frame the tenth man can have it.
    attacker->Object().Destroy();
    Step();
    late.UpdateBattlePosition();
    EXPECT_TRUE(late.HasBattlePosition());
}

TEST_F(Battles, ABlowReachesWhomHeTouchesAroundACorner) {
    HumanAI& searcher = AddBandit(Vec3(0));
    // Two radii apart their bodies just touch. The thin post halfway would cut the line between
    // their centres, but touching bodies need no free line.
    HumanAI& touched = AddAt(0, 2 * searcher.Radius());
    AddWall(touched.Position() / 2.0f, {0.02f, 3, 0.02f});
    HitDetection& detection = searcher.Detection();
    detection.CheckHits(Vec3(0), kForward, 1.8f, 3, 45, -45, {GameLayer::Enemy}, false,
                        HitDetection::HitDetectionMode::CheckObstacles);
    ASSERT_EQ(detection.NumHits(), 1);
    EXPECT_EQ(detection.GetHitTarget(0), &touched);
}

TEST_F(Battles, ABlowReachesItsSectorWithTheTargetFirst) {
    HumanAI& searcher = AddBandit(Vec3(0));
    // The centre of grazed is 7 degrees outside the sector but only about 0.24 from its edge, so
    // his body reaches in. The three added next are too far aside, behind, and beyond the reach of
    // 3.
    HumanAI &far = AddAt(0, 2.9f), &near = AddAt(20, 1), &grazed = AddAt(-52, 2), &walled = AddAt(40, 2.5f);
    AddAt(-70, 2);
    AddAt(180, 1);
    AddAt(10, 3.5f);
    AddWall(walled.Position() * 0.75f, {0.3f, 3, 0.3f});
    AddWall({0, 0, 2}, {0.5f, 1.1f, 0.2f});  // too low to stop it
    searcher.SetAttackTarget(&far);

    using enum HitDetection::HitDetectionMode;
    const auto search = [&](bool only_target, HitDetection::HitDetectionMode mode) {
        HitDetection& detection = searcher.Detection();
        detection.CheckHits(Vec3(0), kForward, 1.8f, 3, 45, -45, {GameLayer::Enemy}, only_target, mode);
        std::vector<CharacterBase*> found;
        for (int i = 0; i < detection.NumHits(); ++i) found.push_back(detection.GetHitTarget(i));
        return found;
    };
    using Found = std::vector<CharacterBase*>;
    // The order matters in this comparison: the attack target leads although he is the farthest.
    EXPECT_EQ(search(false, SkipObstacles), (Found{&far, &near, &grazed, &walled}));
    EXPECT_EQ(search(false, CheckObstacles), (Found{&far, &near, &grazed}));
    EXPECT_EQ(search(true, CheckObstacles), (Found{&far}));
}

TEST_F(Battles, HeSeesAheadButNotThroughWalls) {
    Player& hero = AddHero();
    HumanAI& watcher = AddBandit({0, 0, 6});
    std::array<CharacterBase*, HitDetection::max_results> seen{};
    ASSERT_EQ(watcher.FindTargets(9, seen), 1);
    EXPECT_EQ(seen[0], &hero);
    EXPECT_EQ(watcher.FindTargets(5, seen), 0);
    // The centres are 6 apart; the distance is taken between the bodies, which makes it 0.6 less.
    EXPECT_NEAR(watcher.DistanceToTarget(hero), 5.4f, 0.01f);

    HumanAI& between = AddBandit({0, 0, 4.5f});
    // With true, other characters don't hide the target; with false, the man between them does.
    EXPECT_TRUE(watcher.IsTargetVisible(&hero, true));
    EXPECT_FALSE(watcher.IsTargetVisible(&hero, false));
    // The ray starts behind the watcher and passes through his own place, yet finds the man
    // beyond: a fighter doesn't hit himself.
    EXPECT_EQ(watcher.Detection().raycast_character({0, 1, 7}, -kForward, 9).value().object,
              &between.Object());
    between.SetPosition({9, 0, 9});

    SceneObject& wall = AddWall({0, 0, 3}, {3, 3, 0.2f});
    EXPECT_FALSE(watcher.IsTargetVisible(&hero, true));
    EXPECT_EQ(watcher.FindTargets(9, seen), 0);
    // An obstacle on this layer can be seen through, even when characters would count as cover.
    wall.SetLayer(GameLayer::VisibleObstacle);
    EXPECT_TRUE(watcher.IsTargetVisible(&hero, false));

    // With the wall gone only his direction is left to hide the hero, who is now behind him.
    wall.SetActive(false);
    watcher.SetCurrentDirection(kForward);
    EXPECT_EQ(watcher.FindTargets(9, seen), 0);
}
