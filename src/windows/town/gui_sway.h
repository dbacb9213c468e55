#pragma once

#include <cmath>
#include <numbers>

#include "engine/interface/rectangle.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"

/// Moves a picture to and fro about the point that it holds on to, also while the game is paused.
class GUISway : public engine::Component {
public:
    void Describe(engine::Fields& fields) override {
        fields("reach", reach);
        fields("period", period);
    }
    void Update() override {
        phase = std::fmod(phase + engine::Clock::RealDelta() / period, 1.f);
        engine::Rectangle::For(Object()).SetAnchoredPosition(
            {reach * std::sin(2 * std::numbers::pi_v<float> * phase), 0});
    }

private:
    float reach = 0;   // units to either side
    float period = 1;  // seconds
    float phase = 0;
};
