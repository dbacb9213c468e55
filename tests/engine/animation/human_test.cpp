#include <random>

#include "engine/animation/figure.h"

namespace engine {
namespace {

class HumanAnimator : public FigureTest {
protected:
    static constexpr Vec3 kSole{0, -0.09f, 0.11f};

    HumanAnimator() { ShowHuman("Human"); }

    void ShowHuman(const std::string& kind) {
        Show(kind);
        animator->SetLayerWeight(2, 1);
    }

    void Set(std::initializer_list<const char*> parameters, bool on = true) {
        for (const char* parameter : parameters) animator->Set(parameter, on);
    }

    float HeightOf(const char* joint) const { return figure->FindNamed(joint)->Position().y; }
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
    struct Walker {
        const char* kind;
        float speed;
        bool guards;
    };
    for (const Walker& walker :
         {Walker{"Human", 1, false}, {"Human", 1.75f, true}, {"Executioner", 1.5f, true}})
        for (const Case& c : cases) {
            SCOPED_TRACE(testing::Message() << walker.kind << ' ' << c.what << " at " << walker.speed);
            ShowHuman(walker.kind);
            Set({"Move"});
            Set({"BattleState", "IsBlocking"}, walker.guards);
            animator->SetLayerWeight(7, walker.guards);
            animator->Set("Speed", walker.speed);
            animator->Set("MoveForward", c.forward);
            animator->Set("MoveRight", c.right);
            animator->Set("MoveMode", static_cast<float>(c.mode));
            Run(1);
            for (const char* foot : {"foot_r", "foot_l"})
                EXPECT_LT(SlideOf(foot, kSole, 0.004f, c.velocity * walker.speed, 60),
                          0.025f * figure->LocalScale().z)
                    << foot;
        }
}

TEST_F(HumanAnimator, WhoFightsOnTheSpotLiftsHisFeetToMoveThem) {
    struct Case {
        std::initializer_list<const char*> parameters;
        bool in_battle = true;
    };
    const Case cases[] = {{{"BattleState"}, false},
                          {{"IsAttacking", "IsFastAttack", "ComboClicks"}},
                          {{"IsAttacking", "IsFastAttack", "HitBlocked"}},
                          {{"IsAttacking", "IsPowerAttack"}},
                          {{"HitRecieved", "HitType"}},
                          {{"HitRecieved", "IsBlocking"}},
                          {{"Stagger"}}};
    for (const Case& c : cases)
        for (const char* foot : {"foot_r", "foot_l"}) {
            SCOPED_TRACE(testing::Message() << *std::rbegin(c.parameters) << ' ' << foot);
            ShowHuman("Human");
            Set({"BattleState"}, c.in_battle);
            Run(1);
            Set(c.parameters);
            EXPECT_LT(SlideOf(foot, kSole, 0.008f, Vec3(0), 120), 0.025f);
        }
}

TEST_F(HumanAnimator, EachBlowHasItsStepAndLandsInFrontOfHim) {
    Set({"BattleState", "IsAttacking", "IsFastAttack"});
    animator->Set("ComboClicks", 2);
    std::string steps;
    for (int i = 0; i < 180; ++i) {
        Frame::Step(1 / 60.0f);
        if (!std::exchange(listener->heard, {}).ends_with("hit ")) continue;
        steps += animator->State(0) + " ";
        const Vec3 tip = figure->FindNamed("slot_hand_r")->ToWorld({0, 0.55f, 0});
        EXPECT_LT(glm::distance(tip, Vec3(0, 1.2f, 1.25f)), 0.4f) << steps;
    }
    EXPECT_EQ(steps, "Step1 Step2 Lunge ");
}

TEST_F(HumanAnimator, NothingJumpsWhateverInterruptsWhat) {
    const char* const switches[] = {"Move",          "BattleState", "IsAttacking", "IsFastAttack",
                                    "IsPowerAttack", "ComboClicks", "HitBlocked",  "HitRecieved",
                                    "HitType",       "IsBlocking",  "Stagger",     "Knockdown",
                                    "Die",           "Stomp",       "Collect"};
    const char* const joints[] = {"head", "hand_r", "hand_l", "foot_r", "foot_l"};
    std::minstd_rand random(1);
    Run(0.1f);
    for (int change = 0; change < 600; ++change) {
        const char* const parameter = switches[random() % std::size(switches)];
        animator->Set(parameter, random() % 3 == 0);
        for (int frame = 0; frame < 40; ++frame) {
            Vec3 before[std::size(joints)];
            for (std::size_t i = 0; i < std::size(joints); ++i)
                before[i] = figure->FindNamed(joints[i])->Position();
            Frame::Step(0.002f);  // so short that the fastest blow moves less than a jump
            for (std::size_t i = 0; i < std::size(joints); ++i)
                ASSERT_LT(glm::distance(figure->FindNamed(joints[i])->Position(), before[i]), 0.08f)
                    << joints[i] << " after " << parameter << " in change " << change;
        }
    }
}

TEST_F(HumanAnimator, ABlockedBlowBucklesTheGuardAndAnotherOneShoves) {
    animator->Set("HitType", 1);
    for (const bool blocks : {true, false}) {
        Set({"IsBlocking", "IsShieldInHand"}, blocks);
        Set({"HitRecieved"});
        Run(0.1f);
        EXPECT_EQ(animator->State(10), blocks ? "Buckle" : "HurtAhead");
        EXPECT_EQ(animator->State(8), blocks ? "Wait" : "CatchAhead");
        Run(1);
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
    Set({"AttackBreaked"});
    Run(0.2f);
    EXPECT_EQ(animator->State(2), "Idle");

    Set({"AttackBreaked"}, false);
    Run(0.3f);
    Set({"IsAttacking"}, false);  // as a stun does
    Run(1);
    EXPECT_EQ(listener->heard, "start start ");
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
                          {"CallMinions", 14, "Call", 0.5f}, {"Stagger", 8, "Stagger", 0.5f},
                          {"Die", 14, "Death1", 2}};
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

TEST_F(HumanAnimator, WhoIsKilledOnTheGroundStaysDownAndGetsUpWhenRevived) {
    for (const float side : {0.0f, 1.0f}) {
        SCOPED_TRACE(side);
        animator->Set("HitType", side);
        Set({"Knockdown"});
        Run(1);
        Set({"Knockdown"}, false);
        Set({"Die"});
        for (int i = 0; i < 40; ++i) {
            Run(0.05f);
            ASSERT_LT(HeightOf("head"), 0.4f);
        }
        EXPECT_EQ(std::exchange(listener->heard, {}), "fall dead ");

        Set({"Die"}, false);
        Run(0.4f);
        EXPECT_LT(HeightOf("head"), 0.8f);
        Set({"Move"});  // cuts it short
        Run(0.35f);
        EXPECT_GT(HeightOf("head"), 1.3f);
        Set({"Move"}, false);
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
