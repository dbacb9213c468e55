/*
 * Blends two colours by eased progress and writes the result into one named colour of a material.
 */
#include "core/animations/easing_color_animation.h"

void EasingColorAnimationBase::Describe(engine::Fields& fields) {
    ColorAnimationBase::Describe(fields);
    fields("easing", easing);
}

void EasingMaterialColorAnimation::SetMaterial(engine::Material& own_material, engine::Component& owner) {
    // A plain pointer can't tell when the material is gone, so set_value checks the Ref to its
    // owner instead.
    material = &own_material;
    material_owner = owner;
}

void EasingMaterialColorAnimation::Describe(engine::Fields& fields) {
    EasingColorAnimationBase::Describe(fields);
    fields("colorParameterName", colorParameterName);
}

void EasingMaterialColorAnimation::set_value(float value) {
    if (material_owner) material->colors[colorParameterName] = blend(value);
}
