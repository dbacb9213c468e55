/*
 * Moves a square window around the middle of a mask by recomputing the mask's four paddings at
 * each update, while the window grows towards its full size.
 */
#include "core/animations/rect_mask_2d_circle_animation.h"

#include <algorithm>
#include <cmath>

#include "core/math/utils_math.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"

void RectMask2DCircleAnimation::Describe(engine::Fields& fields) {
    fields("logoMask", logoMask);
    fields("circleRadius", circleRadius);
    fields("maskRadius", maskRadius);
    fields("maskRadiusFadeInSpeed", maskRadiusFadeInSpeed);
    fields("moveSpeed", moveSpeed);
}

void RectMask2DCircleAnimation::Update() {
    if (!logoMask) return;
    const float time = engine::Clock::RealDelta();
    // The clamp keeps a long frame from overshooting the target. With the defaults, frames of 1/60
    // s go half the remaining way: 0, 30, 45.
    current_mask_radius = std::lerp(current_mask_radius, static_cast<float>(maskRadius),
                                    std::clamp(time * maskRadiusFadeInSpeed, 0.0f, 1.0f));
    angle += moveSpeed * time;
    if (angle > 360) angle -= 360;

    const Vec2 size = engine::Rectangle::For(logoMask->Object()).Size();
    const Vec2 direction = UtilsMath::RotateVector2D({0, 1}, glm::radians(-angle));
    const Vec2 center = size / 2.0f + direction * static_cast<float>(circleRadius);
    // In a 400 by 400 mask at angle 0 the centre is (200, 380), so top becomes -40: the window may
    // reach beyond the edge.
    const Vec2 low = center - current_mask_radius, high = size - center - current_mask_radius;
    logoMask->SetPadding({.left = low.x, .top = high.y, .right = high.x, .bottom = low.y});
}
