#pragma once

#include "core/animations/value_animations.h"
#include "engine/interface/image.h"

/// A bar that shows how much there is of something.
class GUISlider {
public:
    /// From 0 to 1.
    void SetValue(float value);

    void Describe(engine::Fields& fields);

private:
    engine::Ref<engine::Image> slider;
    float zeroValue = 0, fullValue = 1;  // the picture's fill at both ends
};

/// Lets a bar run to its new value.
class SliderAnimation : public EasingFloatAnimationBase {
public:
    float GetValue() const { return last_value; }

    void Describe(engine::Fields& fields) override;

protected:
    void set_value(float value) override;

private:
    GUISlider slider;
    float last_value = 0;
};
