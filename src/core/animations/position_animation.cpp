/*
 * Places an object on the straight line between two points, in the world or relative to its
 * parent.
 */
#include "core/animations/position_animation.h"

void PositionAnimation::SetValues(Vec3 start, Vec3 end) {
    startValue = start;
    endValue = end;
}

void PositionAnimation::Describe(engine::Fields& fields) {
    AnimationBase::Describe(fields);
    fields("transform", transform);
    fields("startValue", startValue);
    fields("endValue", endValue);
    fields("setLocalPosition", setLocalPosition);
    fields("easing", easing);
}

void PositionAnimation::set_value(float value) {
    if (!transform) return;
    // From 2 to 6 on one axis, 0.25 gives 3. Nothing clamps here, so a value above 1 goes past the
    // end.
    const Vec3 position = startValue + (endValue - startValue) * value;
    if (setLocalPosition)
        transform->SetLocalPosition(position);
    else
        transform->SetPosition(position);
}
