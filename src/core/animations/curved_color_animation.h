#pragma once

#include <memory>
#include <string>

#include "core/animations/animation_base.h"
#include "core/engine_types.h"
#include "engine/base/curve.h"

/// Blends between two colours along a drawn curve.
class CurvedColorAnimationBase : public AnimationBase {
public:
    void SetColors(Color first, Color second);

    void Describe(engine::Fields& fields) override;

protected:
    float modify_value(float progress) override { return changeCurve.At(progress); }
    Color blend(float value) const;
    void copy_settings(const CurvedColorAnimationBase& from);

private:
    Color color1, color2;
    engine::Curve changeCurve;
};

/// A colour for the materials of its owner, who puts it there.
class MaterialsColorCurvedAnimation : public CurvedColorAnimationBase {
public:
    /// The same colours and curve, at the start.
    std::unique_ptr<MaterialsColorCurvedAnimation> Clone() const;

    const std::string& ColorParameterName() const { return colorParameterName; }
    ::Color Color() const { return color; }

    void Describe(engine::Fields& fields) override;

protected:
    void set_value(float value) override { color = blend(value); }

private:
    std::string colorParameterName;
    ::Color color;
};
