#pragma once

#include <string>
#include <string_view>

#include "core/animations/curved_color_animation.h"
#include "core/math/easing_functions.h"
#include "engine/models/material.h"

/// Blends between two colours with an easing.
class EasingColorAnimationBase : public ColorAnimationBase {
public:
    void SetEasingType(EasingFunctions::Type type) { easing = type; }

    void Describe(engine::Fields& fields) override;

protected:
    float modify_value(float progress) override { return EasingFunctions::GetValue(easing, progress); }

private:
    EasingFunctions::Type easing = EasingFunctions::Type::Linear;
};

/// Changes one colour of a material.
class EasingMaterialColorAnimation : public EasingColorAnimationBase {
public:
    void SetParameter(std::string_view name) { colorParameterName = name; }
    /// The private copy of a shape or picture; nothing is written once that owner is destroyed.
    void SetMaterial(engine::Material& own_material, engine::Component& owner);

    void Describe(engine::Fields& fields) override;

protected:
    void set_value(float value) override;

private:
    std::string colorParameterName;
    engine::Material* material = nullptr;
    engine::Ref<engine::Component> material_owner;
};
