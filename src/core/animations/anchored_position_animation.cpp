#include "core/animations/anchored_position_animation.h"

void AnchoredPositionAnimation::Describe(engine::Fields& fields) {
    AnimationBase::Describe(fields);
    fields("transform", transform);
    fields("startValue", startValue);
    fields("endValue", endValue);
    fields("easing", easing);
}

void AnchoredPositionAnimation::set_value(float value) {
    if (transform) transform->SetAnchoredPosition(Vec2(startValue + (endValue - startValue) * value));
}
