#include "core/animations/curved_color_animation.h"

#include <algorithm>
#include <cmath>

void CurvedColorAnimationBase::SetColors(Color first, Color second) {
    color1 = first;
    color2 = second;
}

void CurvedColorAnimationBase::Describe(engine::Fields& fields) {
    AnimationBase::Describe(fields);
    fields("color1", color1);
    fields("color2", color2);
    fields("changeCurve", changeCurve);
}

Color CurvedColorAnimationBase::blend(float value) const {
    const float share = std::clamp(value, 0.0f, 1.0f);
    return {std::lerp(color1.r, color2.r, share), std::lerp(color1.g, color2.g, share),
            std::lerp(color1.b, color2.b, share), std::lerp(color1.a, color2.a, share)};
}

void CurvedColorAnimationBase::copy_settings(const CurvedColorAnimationBase& from) {
    SetDuration(from.Duration());
    color1 = from.color1;
    color2 = from.color2;
    changeCurve = from.changeCurve;
}

std::unique_ptr<MaterialsColorCurvedAnimation> MaterialsColorCurvedAnimation::Clone() const {
    auto copy = std::make_unique<MaterialsColorCurvedAnimation>();
    copy->copy_settings(*this);
    copy->colorParameterName = colorParameterName;
    copy->color = color;
    return copy;
}

void MaterialsColorCurvedAnimation::Describe(engine::Fields& fields) {
    CurvedColorAnimationBase::Describe(fields);
    fields("colorParameterName", colorParameterName);
}
