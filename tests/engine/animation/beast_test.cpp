#include "engine/animation/figure.h"

namespace engine {
namespace {

class BeastAnimator : public FigureTest {
protected:
    BeastAnimator() { Show("Characters/RatRig", "Animators/Rat"); }
};

TEST_F(BeastAnimator, EachAttackDeliversItsStrikesAndEnds) {
    const auto attack = [&](std::initializer_list<const char*> variants) {
        int variant = 0;
        for (const char* expected : variants) {
            SCOPED_TRACE(variant);
            animator->Set("AnimationVariant", static_cast<float>(variant++));
            animator->Set("IsAttacking", true);
            Run(2.5f);
            EXPECT_EQ(std::exchange(listener->heard, {}), expected);
            EXPECT_EQ(animator->State(0), "Idle");
            EXPECT_FALSE(animator->IsInTransition(0));
        }
    };
    attack({"start rat_bite hit complete ", "start rat_bite hit start rat_bite hit complete ",
            "start rat_bite hit start rat_bite hit start lunge rat_stun hit complete ",
            "start lunge rat_power hit complete "});
    Show("Characters/HumanRig", "Animators/Undead");
    attack({"start undead_hit hit complete ", "start undead_hit hit start undead_hit hit complete ",
            "start undead_power hit complete "});
}

TEST_F(BeastAnimator, WhatHoldsABeastLetsItGoAgain) {
    struct Case {
        const char* parameter;
        int layer;
        const char* while_on;
        float longest;
        const char* free;
        const char* heard;
    };
    const Case cases[] = {{"Knockdown", 2, "Lie", 1.5f, "Wait", "fall "},
                          {"Knockdown", 3, "Down", 1.5f, "Wait", "fall "},
                          {"StartHidden", 0, "Hidden", 1.5f, "Idle", ""},
                          {"InCage", 0, "InCage_A", 0.5f, "Idle", ""},
                          {"StunJump", 0, "Jump", 0.8f, "Idle", "takeoff fall "},
                          {"CallMinions", 3, "Call", 0.5f, "Wait", ""},
                          {"TakeFromGround", 3, "TakeFromGround", 0.5f, "Wait", ""},
                          {"Die", 3, "Death1", 0.5f, "Wait", "fall dead "}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.parameter);
        animator->Set(c.parameter, true);
        Run(2);
        EXPECT_EQ(animator->State(c.layer), c.while_on);
        animator->Set(c.parameter, false);
        Run(c.longest);
        EXPECT_EQ(animator->State(c.layer), c.free);
        EXPECT_FALSE(animator->IsInTransition(c.layer));
        EXPECT_EQ(std::exchange(listener->heard, {}), c.heard);
    }
}

TEST_F(BeastAnimator, AFlipIsShownOnceAlthoughItStaysAskedForUntilItIsOver) {
    Run(0.5f);
    animator->Set("Flip", true);
    bool flipped = false;
    for (int i = 0; i < 120; ++i) {
        Frame::Step(1 / 60.0f);
        flipped |= animator->State(0) == "Flip";
        if (flipped && animator->State(0) == "Idle" && !animator->IsInTransition(0)) break;
    }
    animator->Set("Flip", false);
    Run(0.5f);
    EXPECT_TRUE(flipped);
    EXPECT_EQ(animator->State(0), "Idle");
}

TEST_F(BeastAnimator, APawOnTheGroundDoesNotSlide) {
    struct Case {
        const char* what;
        float speed;
        int mode;
    };
    for (const Case& c : {Case{"walking", 0.8f, 0}, Case{"running", 2.96f, 1}}) {
        SCOPED_TRACE(c.what);
        animator->Set("Move", true);
        animator->Set("MoveMode", static_cast<float>(c.mode));
        Run(1);
        for (const char* foot : {"foot_r", "foot_l", "hand_r", "hand_l"}) {
            SCOPED_TRACE(foot);
            const Vec3 toes = foot[0] == 'f' ? Vec3(0, -0.035f, 0.12f) : Vec3(0, -0.03f, 0.07f);
            EXPECT_LT(SlideOf(foot, toes, 0.005f, {0, 0, c.speed}, 240), 0.03f);
        }
    }
}

}  // namespace
}  // namespace engine
