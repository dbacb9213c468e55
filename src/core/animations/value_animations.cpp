/*
 * Shapes progress into a number by an easing or a curve, and applies such numbers to an object's
 * scale or to whether it is active.
 */
#include "core/animations/value_animations.h"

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
    // The range may run downwards: from 1 to 0, an eased 0.25 gives 0.75.
    return minValue + EasingFunctions::GetValue(easing, progress) * (maxValue - minValue);
}

void CurvedFloatAnimationBase::Describe(engine::Fields& fields) {
    AnimationBase::Describe(fields);
    fields("minValue", minValue);
    fields("maxValue", maxValue);
    fields("changeCurve", changeCurve);
}

float CurvedFloatAnimationBase::modify_value(float progress) {
    // Neither the curve nor the result is clamped here, so a curve that leaves 0 to 1 also leaves
    // the range.
    return minValue + changeCurve.At(progress) * (maxValue - minValue);
}

void ScaleAnimation::Describe(engine::Fields& fields) {
    EasingFloatAnimationBase::Describe(fields);
    fields("transform", transform);
}

void ScaleAnimation::set_value(float value) {
    if (transform) transform->SetLocalScale(engine::Vec3(value));
}

void SwitchAnimation::Describe(engine::Fields& fields) {
    AnimationBase::Describe(fields);
    fields.Optional("gameObject", gameObject);
    fields("disablePercent", disablePercent);
}

void SwitchAnimation::set_value(float value) {
    // The comparison is strict: at exactly 0.5 the default is still off. The result is kept even
    // without an object, for owners that only read Value.
    last_active = value > disablePercent;
    if (gameObject) gameObject->SetActive(last_active);
}
