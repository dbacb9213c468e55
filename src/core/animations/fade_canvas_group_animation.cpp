/*
 * Passes each shaped value on as the alpha of a canvas group, and does nothing without one.
 */
#include "core/animations/fade_canvas_group_animation.h"

void FadeCanvasGroupAnimation::Describe(engine::Fields& fields) {
    EasingFloatAnimationBase::Describe(fields);
    fields("canvasGroup", canvasGroup);
}

void FadeCanvasGroupAnimation::set_value(float value) {
    if (canvasGroup) canvasGroup->SetAlpha(value);
}
