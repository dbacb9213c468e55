#include <gtest/gtest.h>

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/base/log.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/templates/template.h"

namespace engine {
namespace {

class AttackListener : public Component, public AnimationListener {
public:
    void OnAnimationEvent(AnimationEvent& event) override {
        event("OnAttackStart", [&] { heard += "start "; });
        event("OnCheckAttackBlocked", [&](std::string_view hit) { heard += std::string(hit) + " "; });
        event("OnAttackHit", [&] { heard += "hit "; });
        event("OnAttackComplete", [&] {
            heard += "complete ";
            Object().Find<Animator>()->Set("IsAttacking", false);
        });
        event("OnDeathAnimationComplete", [&] { heard += "dead "; });
    }
    std::string heard;
};

class HumanAnimator : public testing::Test {
protected:
    HumanAnimator() {
        log::SetSink([](log::Level, std::string_view line) { ADD_FAILURE() << line; });
        figure = &Scene::Create("Figure");
        Instantiate(*Assets::LoadNow<Template>("Characters/HumanRig"), figure);
        listener = &figure->Add<AttackListener>();
        animator = &figure->Add<Animator>();
        animator->SetController(Assets::LoadNow<AnimatorController>("Animators/Human"));
        animator->SetLayerWeight(2, 1);
    }
    ~HumanAnimator() override {
        Scene::Reset();
        log::SetSink({});
    }

    void Run(float seconds) {
        for (int i = 0; i < static_cast<int>(std::lround(seconds * 60)); ++i) Frame::Step(1 / 60.0f);
    }

    SceneObject* figure;
    AttackListener* listener;
    Animator* animator;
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
        for (const char* foot : {"foot_r", "foot_l"}) {
            std::optional<Vec3> landed;
            float worst = 0;
            int frames_down = 0;
            for (int i = 0; i < 200; ++i) {
                Frame::Step(1 / 60.0f);
                figure->SetPosition(figure->Position() + c.velocity / 60.0f);
                const Vec3 ball = figure->FindNamed(foot)->ToWorld({0, -0.09f, 0.11f});
                if (ball.y > 0.004f) {
                    landed.reset();
                    continue;
                }
                ++frames_down;
                if (!landed) landed = ball;
                worst = std::max(worst, glm::length(Vec2(ball.x - landed->x, ball.z - landed->z)));
            }
            EXPECT_GT(frames_down, 30);
            EXPECT_LT(worst, 0.02f);
        }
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
        {"three hits", 2, 0, 0, "start 1h_hit1 hit start 1h_hit2 hit start 1h_hit3 hit complete "},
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
    EXPECT_EQ(listener->heard, "dead ");
    EXPECT_LT(figure->FindNamed("head")->Position().y, 0.3f);
}

}  // namespace
}  // namespace engine
