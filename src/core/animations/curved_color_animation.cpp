#include "core/animations/curved_color_animation.h"

#include <algorithm>
#include <cmath>

void ColorAnimationBase::SetColors(Color first, Color second) {
    color1 = first;
    color2 = second;
}

void ColorAnimationBase::Describe(engine::Fields& fields) {
    AnimationBase::Describe(fields);
    fields("color1", color1);
    fields("color2", color2);
}

Color ColorAnimationBase::blend(float value) const {
    const float share = std::clamp(value, 0.0f, 1.0f);
    return {std::lerp(color1.r, color2.r, share), std::lerp(color1.g, color2.g, share),
            std::lerp(color1.b, color2.b, share), std::lerp(color1.a, color2.a, share)};
}

void CurvedColorAnimationBase::Describe(engine::Fields& fields) {
    ColorAnimationBase::Describe(fields);
    fields("changeCurve", changeCurve);
}

std::unique_ptr<MaterialsColorCurvedAnimation> MaterialsColorCurvedAnimation::Clone() const {
    auto copy = std::make_unique<MaterialsColorCurvedAnimation>();
    copy->SetDuration(Duration());
    copy->SetColors(color1, color2);
    copy->changeCurve = changeCurve;
    copy->colorParameterName = colorParameterName;
    copy->color = color;
    return copy;
}

void MaterialsColorCurvedAnimation::Describe(engine::Fields& fields) {
    ColorCurvedAnimation::Describe(fields);
    fields("colorParameterName", colorParameterName);
}
