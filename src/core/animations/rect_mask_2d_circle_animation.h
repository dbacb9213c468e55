#pragma once

#include <cstdint>

#include "engine/interface/canvas.h"

/// Leads a small window of a mask around in a circle, so that a shine wanders over the logo below it.
class RectMask2DCircleAnimation : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Update() override;

private:
    engine::Ref<engine::RectMask> logoMask;
    std::int32_t circleRadius = 180;
    std::int32_t maskRadius = 60;  // half the window's side
    float maskRadiusFadeInSpeed = 30;
    float moveSpeed = 120;  // degrees per second

    float angle = 180;  // clockwise from the top
    float current_mask_radius = 0;
};
