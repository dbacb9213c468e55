#pragma once

#include "core/animations/animation_base.h"
#include "core/math/easing_functions.h"
#include "engine/interface/canvas.h"

/// Runs between two values along a curve.
class EasingFloatAnimationBase : public AnimationBase {
public:
    void SetValues(float min, float max);
    void SetEasingType(EasingFunctions::Type type) { easing = type; }

    void Describe(engine::Fields& fields) override;

protected:
    float modify_value(float progress) override;

private:
    float minValue = 0, maxValue = 1;
    EasingFunctions::Type easing = EasingFunctions::Type::Linear;
};

/// Fades a part of the interface in or out.
class FadeCanvasGroupAnimation : public EasingFloatAnimationBase {
public:
    void SetCanvasGroup(engine::CanvasGroup* group) { canvasGroup = group; }
    void Describe(engine::Fields& fields) override;

protected:
    void set_value(float value) override;

private:
    engine::Ref<engine::CanvasGroup> canvasGroup;
};
