#pragma once

#include "core/animations/animation_base.h"
#include "core/engine_types.h"
#include "core/math/easing_functions.h"
#include "engine/interface/rectangle.h"

/// Slides a node of the interface, counted from its anchors.
class AnchoredPositionAnimation : public AnimationBase {
public:
    void SetStartValue(Vec3 value) { startValue = value; }

    void Describe(engine::Fields& fields) override;

protected:
    float modify_value(float progress) override { return EasingFunctions::GetValue(easing, progress); }
    void set_value(float value) override;

private:
    engine::Ref<engine::Rectangle> transform;
    Vec3 startValue{0}, endValue{0};
    EasingFunctions::Type easing = EasingFunctions::Type::Linear;
};
