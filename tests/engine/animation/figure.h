#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <optional>

#include "engine/animation/animator.h"
#include "engine/base/log.h"
#include "engine/components.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/templates/component_list.h"
#include "engine/templates/template.h"

namespace engine {

/// Notes what a fighter's clips announce, and ends his attacks as the game does.
class FightListener : public Component, public AnimationListener {
public:
    void OnAnimationEvent(AnimationEvent& event) override {
        event("OnAttackStart", [&] { heard += "start "; });
        event("OnStartMove", [&](std::string_view) { heard += "lunge "; });
        event("OnCheckAttackBlocked", [&](std::string_view hit) { heard += std::string(hit) + " "; });
        event("OnAttackHit", [&] { heard += "hit "; });
        event("OnAttackComplete", [&] {
            heard += "complete ";
            Object().Find<Animator>()->Set("IsAttacking", false);
        });
        event("OnShoot", [&](std::string_view hit) { heard += std::string(hit) + " "; });
        event("OnFall", [&] { heard += "fall "; });
        event("OnMegaJumpTakeoff", [&] { heard += "takeoff "; });
        event("OnDeathAnimationComplete", [&] { heard += "dead "; });
    }
    std::string heard;
};

/// A figure of the game with its movements. Every line in the log is a failure.
class FigureTest : public testing::Test {
protected:
    FigureTest() {
        Components::Register(AddEngineComponents);
        log::SetSink([](log::Level, std::string_view line) { ADD_FAILURE() << line; });
    }
    ~FigureTest() override {
        Scene::Reset();
        Assets::Reset();
        Components::Reset();
        log::SetSink({});
    }

    void Show(const std::string& kind) {
        Scene::Reset();
        figure = &Instantiate(*Assets::LoadNow<Template>("Characters/" + kind + "Model"));
        listener = &figure->Add<FightListener>();
        animator = figure->Find<Animator>();
    }

    void Run(float seconds) {
        for (int i = 0; i < static_cast<int>(std::lround(seconds * 60)); ++i) Frame::Step(1 / 60.0f);
    }

    /// How far a foot slides at most while it is on the ground: `sole`, a point of it, below `lowest`.
    float SlideOf(const char* foot, Vec3 sole, float lowest, Vec3 velocity, float frames_a_second) {
        std::optional<Vec3> landed;
        float worst = 0;
        int frames_down = 0;
        for (int i = 0; i < 400; ++i) {
            Frame::Step(1 / frames_a_second);
            figure->SetPosition(figure->Position() + velocity / frames_a_second);
            const Vec3 at = figure->FindNamed(foot)->ToWorld(sole);
            if (at.y > lowest) {
                landed.reset();
                continue;
            }
            ++frames_down;
            if (!landed) landed = at;
            worst = std::max(worst, glm::length(Vec2(at.x - landed->x, at.z - landed->z)));
        }
        EXPECT_GT(frames_down, 50);
        return worst;
    }

    SceneObject* figure = nullptr;
    FightListener* listener = nullptr;
    Animator* animator = nullptr;
};

}  // namespace engine
