#include "engine/animation/figure.h"

namespace engine {
namespace {

class BeastAnimator : public FigureTest {
protected:
    BeastAnimator() { Show("Rat"); }
};

TEST_F(BeastAnimator, EachAttackDeliversItsStrikesAndEnds) {
    struct Case {
        const char* kind;
        std::vector<std::string> variants;
        bool flies = false;
    };
    const std::string rat = "start rat_bite hit ", king = "start lunge rat_bite hit ",
                      undead = "start undead_hit hit ", spider = "start spider_bite hit ",
                      demon = "start demon_hit hit ", cut = "start lunge demon_minion_attack hit ",
                      flame = "demon_minion_sector hit ";
    const std::vector<std::string> bat = {"start lunge bat_power hit ", "start bat_shot "};
    const Case cases[] = {
        {"Rat", {rat, rat + rat, rat + rat + "start lunge rat_stun hit ", "start lunge rat_power hit "}},
        {"RatBoss",
         {king, king + rat, king + rat + "start rat_king_slam hit fall ",
          "start lunge rat_king_pounce hit fall "}},
        {"SpiderBoss", {spider, spider + spider, spider + spider + spider}},
        {"Undead", {undead, undead + undead, "start undead_power hit "}},
        {"Spider",
         {spider, spider + spider, spider + spider + spider, "start lunge spider_power hit ",
          "start spider_stun hit lunge "}},
        {"HellDog", {"start dog_bite hit ", "start lunge dog_power hit "}},
        {"Demon", {demon, demon + demon, "start demon_power hit fall "}},
        {"DemonMinion",
         {cut, cut + cut, cut + cut + cut, cut + cut + cut + cut, "start demon_minion_power hit ",
          "start " + flame + flame + flame + flame}},
        {"DemonBat", bat},
        {"DemonBat", bat, true}};
    for (const Case& c : cases) {
        Show(c.kind);
        if (c.flies) animator->Set("FlyBeastMode", 0);
        for (std::size_t variant = 0; variant < c.variants.size(); ++variant) {
            SCOPED_TRACE(c.kind + std::to_string(variant));
            animator->Set("AnimationVariant", static_cast<float>(variant));
            animator->Set("IsAttacking", true);
            Run(3.9f);
            EXPECT_EQ(std::exchange(listener->heard, {}), c.variants[variant] + "complete ");
            EXPECT_EQ(animator->State(0), c.flies ? "Fly" : "Idle");
            EXPECT_FALSE(animator->IsInTransition(0));
        }
    }
}

TEST_F(BeastAnimator, EveryKindEndsOnTheFloorAndSaysSoWhenItIsRestoredDead) {
    for (const char* kind : {"Rat", "Undead", "Spider", "HellDog", "Demon", "DemonMinion", "DemonBat"})
        for (const char* death : {"Death1", "Death2", "DeathLying"}) {
            SCOPED_TRACE(kind + std::string(death));
            Show(kind);
            const float standing = figure->FindNamed("hips")->Position().y;
            animator->Set("Die", true);
            animator->Play(3, death, 0.95f);
            Run(0.2f);
            EXPECT_TRUE(listener->heard.ends_with("dead "));
            EXPECT_LT(figure->FindNamed("hips")->Position().y, std::min(standing * 0.7f, 0.3f));
        }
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
    const Case cases[] = {{"Stagger", 1, "Stagger", 0.5f, "Wait", ""},
                          {"Knockdown", 2, "Lie", 1.5f, "Wait", "fall "},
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
        const char* kind;
        const char* joint;
        Vec3 toes;
        float run_speed = 0.8f;
    };
    const Case cases[] = {
        {"Rat", "foot_r", {0, -0.035f, 0.12f}, 2.96f}, {"Rat", "hand_l", {0, -0.03f, 0.07f}, 2.96f},
        {"Undead", "foot_r", {0, -0.09f, 0.11f}},  // he drags the left one
        {"Spider", "shin1_r", {0.18f, -0.68f, 0.27f}}, {"SpiderBoss", "shin3_l", {-0.36f, -0.67f, -0.14f}},
        {"HellDog", "hand_r", {0, -0.06f, 0.07f}},     {"HellDog", "foot_l", {0, -0.2f, 0.09f}},
        {"Demon", "foot_r", {0.01f, -0.38f, 0.24f}},   {"DemonMinion", "foot_r", {0.005f, -0.14f, 0.13f}}};
    struct Way {
        float forward, right;
        bool runs = false;
    };
    for (const Case& c : cases)
        for (const Way& way : {Way{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 0, true}}) {
            SCOPED_TRACE(testing::Message() << c.kind << ' ' << c.joint << " to " << way.right << ' '
                                            << way.forward << (way.runs ? " running" : ""));
            Show(c.kind);
            animator->Set("Move", true);
            animator->Set("MoveMode", way.runs);
            animator->Set("MoveForward", way.forward);
            animator->Set("MoveRight", way.right);
            Run(1);
            const float size = figure->LocalScale().z, speed = way.runs ? c.run_speed : 0.8f;
            const Vec3 velocity = Vec3(way.right, 0, way.forward) * speed;
            EXPECT_LT(SlideOf(c.joint, c.toes, 0.005f * size, velocity, 150 * speed), 0.03f * size);
        }
}

}  // namespace
}  // namespace engine
