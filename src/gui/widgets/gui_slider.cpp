/*
 * Maps a value onto the span between the picture's two end fills, so 0.5 between ends of 0.2 and
 * 0.6 fills 0.4; the animation sends its steps through the same mapping.
 */
#include "gui/widgets/gui_slider.h"

void GUISlider::SetValue(float value) {
    if (slider) slider->SetFillAmount(zeroValue + (fullValue - zeroValue) * value);
}

void GUISlider::Describe(engine::Fields& fields) {
    fields("slider", slider);
    fields("zeroValue", zeroValue);
    fields("fullValue", fullValue);
}

void SliderAnimation::Describe(engine::Fields& fields) {
    EasingFloatAnimationBase::Describe(fields);
    fields("slider", slider);
}

void SliderAnimation::set_value(float value) {
    slider.SetValue(value);
    last_value = value;
}
