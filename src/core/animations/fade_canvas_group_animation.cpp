#include "core/animations/fade_canvas_group_animation.h"

void EasingFloatAnimationBase::SetValues(float min, float max) {
    minValue = min;
    maxValue = max;
}

void EasingFloatAnimationBase::Describe(engine::Fields& fields) {
    AnimationBase::Describe(fields);
    fields("minValue", minValue);
    fields("maxValue", maxValue);
    fields("easing", easing);
}

float EasingFloatAnimationBase::modify_value(float progress) {
    return minValue + EasingFunctions::GetValue(easing, progress) * (maxValue - minValue);
}

void FadeCanvasGroupAnimation::Describe(engine::Fields& fields) {
    EasingFloatAnimationBase::Describe(fields);
    fields("canvasGroup", canvasGroup);
}

void FadeCanvasGroupAnimation::set_value(float value) {
    if (canvasGroup) canvasGroup->SetAlpha(value);
}
