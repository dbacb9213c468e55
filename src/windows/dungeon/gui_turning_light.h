#pragma once

#include <cmath>

#include "engine/scene/clock.h"
#include "engine/scene/scene_object.h"
#include "engine/templates/fields.h"

/// Turns the rays behind a great moment, also while the game is paused.
class GUITurningLight : public engine::Component {
public:
    void Describe(engine::Fields& fields) override { fields("speed", speed); }
    void Update() override {
        angle = std::fmod(angle + speed * engine::Clock::RealDelta(), 360.f);
        Object().SetLocalRotation(glm::angleAxis(glm::radians(angle), Vec3(0, 0, 1)));
    }

private:
    float speed = 6;  // degrees a second
    float angle = 0;
};
