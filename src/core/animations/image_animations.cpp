/*
 * Applies shaped values to a picture as its alpha, its fill amount or a blend of two colours, and
 * does nothing while no picture is set.
 */
#include "core/animations/image_animations.h"

void ImageAlphaAnimation::Describe(engine::Fields& fields) {
    EasingFloatAnimationBase::Describe(fields);
    fields("image", image);
}

void ImageAlphaAnimation::set_value(float value) {
    if (!image) return;
    // The colour is read anew at each step, so a tint that others set meanwhile survives.
    Color color = image->GetColor();
    color.a = value;
    image->SetColor(color);
}

void ImageFillAnimation::Describe(engine::Fields& fields) {
    EasingFloatAnimationBase::Describe(fields);
    fields("image", image);
}

void ImageFillAnimation::set_value(float value) {
    if (image) image->SetFillAmount(value);
}

void ImageColorAnimation::Describe(engine::Fields& fields) {
    CurvedColorAnimationBase::Describe(fields);
    fields("image", image);
}

void ImageColorAnimation::set_value(float value) {
    if (image) image->SetColor(blend(value));
}
