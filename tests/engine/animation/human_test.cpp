#include "engine/animation/figure.h"

namespace engine {
namespace {

class HumanAnimator : public FigureTest {
protected:
    HumanAnimator() {
        Show("Characters/HumanRig", "Animators/Human");
        animator->SetLayerWeight(2, 1);
    }
};

TEST_F(HumanAnimator, AFootOnTheGroundDoesNotSlide) {
    struct Case {
        const char* what;
        float forward, right;
        Vec3 velocity;
        int mode;
    };
    const Case cases[] = {{"ahead", 1, 0, {0, 0, 0.8f}, 0},
                          {"back", -1, 0, {0, 0, -0.8f}, 0},
                          {"to the right", 1, 1, {0.8f, 0, 0}, 0},
                          {"to the left", 1, -1, {-0.8f, 0, 0}, 0},
                          {"running", 1, 0, {0, 0, 0.8f}, 1}};
    animator->Set("Move", true);
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        animator->Set("MoveForward", c.forward);
        animator->Set("MoveRight", c.right);
        animator->Set("MoveMode", static_cast<float>(c.mode));
        Run(1);
        for (const char* foot : {"foot_r", "foot_l"})
            EXPECT_LT(SlideOf(foot, {0, -0.09f, 0.11f}, 0.004f, c.velocity, 60), 0.025f) << foot;
    }
}

TEST_F(HumanAnimator, AttacksDeliverTheirEventsAndAlwaysEnd) {
    struct Case {
        const char* what;
        float clicks, power, blocked;
        const char* heard;
    };
    const Case cases[] = {
        {"one hit", 0, 0, 0, "start 1h_hit1 hit complete "},
        {"three hits", 2, 0, 0, "start 1h_hit1 hit start 1h_hit2 hit start lunge 1h_hit3 hit complete "},
        {"power", 0, 1, 0, "start 1h_power hit complete "},
        {"blocked", 2, 0, 1, "start 1h_hit1 hit complete "},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        for (const auto& [name, value] : {std::pair{"IsAttacking", 1.0f},
                                          {"ComboClicks", c.clicks},
                                          {"IsPowerAttack", c.power},
                                          {"IsFastAttack", 1 - c.power},
                                          {"HitBlocked", c.blocked}})
            animator->Set(name, value);
        Run(3);
        EXPECT_EQ(std::exchange(listener->heard, {}), c.heard);
        EXPECT_EQ(animator->State(2), "Idle");
        EXPECT_FALSE(animator->IsInTransition(2));
    }
}

TEST_F(HumanAnimator, AnAttackCanBeBrokenOffAtOnce) {
    animator->Set("IsAttacking", true);
    animator->Set("IsFastAttack", true);
    Run(0.3f);
    animator->Set("AttackBreaked", true);
    animator->Set("IsAttacking", false);
    Run(0.2f);
    EXPECT_EQ(animator->State(2), "Idle");
    EXPECT_EQ(listener->heard, "start ");
}

TEST_F(HumanAnimator, WhatHoldsAFighterLetsHimGoAgain) {
    struct Case {
        const char* parameter;
        int layer;
        const char* while_on;
        float longest;
    };
    const Case cases[] = {{"Knockdown", 9, "FallBack", 2},   {"Knockout", 9, "FallBack", 2},
                          {"StartHidden", 14, "Hidden", 2},  {"Collect", 14, "Collect", 0.5f},
                          {"CallMinions", 14, "Call", 0.5f}, {"Die", 14, "Death1", 0.5f}};
    animator->Set("HitType", 1);
    for (const Case& c : cases) {
        SCOPED_TRACE(c.parameter);
        animator->Set(c.parameter, true);
        Run(2);
        EXPECT_EQ(animator->State(c.layer), c.while_on);
        animator->Set(c.parameter, false);
        Run(c.longest);
        EXPECT_EQ(animator->State(c.layer), "Wait");
        EXPECT_FALSE(animator->IsInTransition(c.layer));
    }
}

TEST_F(HumanAnimator, ARestoredDeadFighterLiesAtOnce) {
    animator->Set("Die", true);
    animator->Set("AnimationVariant", 1);
    animator->Play(14, "Death2", 0.95f);
    Run(0.1f);
    EXPECT_EQ(listener->heard, "fall fall dead ");
    EXPECT_LT(figure->FindNamed("head")->Position().y, 0.3f);
}

}  // namespace
}  // namespace engine
