#pragma once

#include <memory>
#include <string>

#include "core/animations/animation_base.h"
#include "core/engine_types.h"
#include "engine/base/curve.h"

/// Blends between two colours.
class ColorAnimationBase : public AnimationBase {
public:
    void SetColors(Color first, Color second);

    void Describe(engine::Fields& fields) override;

protected:
    Color blend(float value) const;

    Color color1, color2;
};

/// Blends between two colours along a drawn curve.
class CurvedColorAnimationBase : public ColorAnimationBase {
public:
    void Describe(engine::Fields& fields) override;

protected:
    float modify_value(float progress) override { return changeCurve.At(progress); }

    engine::Curve changeCurve;
};

/// A colour that its owner reads.
class ColorCurvedAnimation : public CurvedColorAnimationBase {
public:
    ::Color Color() const { return color; }
    ::Color StartColor() const { return color1; }
    ::Color EndColor() const { return color2; }
    void SetStartColor(::Color value) { color1 = value; }
    void SetEndColor(::Color value) { color2 = value; }

protected:
    void set_value(float value) override { color = blend(value); }

    ::Color color;
};

/// A colour for the materials of its owner, who puts it there.
class MaterialsColorCurvedAnimation : public ColorCurvedAnimation {
public:
    /// The same colours and curve, at the start.
    std::unique_ptr<MaterialsColorCurvedAnimation> Clone() const;

    const std::string& ColorParameterName() const { return colorParameterName; }

    void Describe(engine::Fields& fields) override;

private:
    std::string colorParameterName;
};
