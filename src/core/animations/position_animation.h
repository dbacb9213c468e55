#pragma once

#include "core/animations/animation_base.h"
#include "core/engine_types.h"
#include "core/math/easing_functions.h"
#include "engine/scene/scene_object.h"

/// Moves an object along a line.
class PositionAnimation : public AnimationBase {
public:
    void SetTransform(engine::SceneObject* object) { transform = object; }
    void SetValues(Vec3 start, Vec3 end);
    void SetUseLocalPosition(bool local) { setLocalPosition = local; }
    void SetEasingType(EasingFunctions::Type type) { easing = type; }

    /// Where the object is in the world.
    Vec3 TransformPosition() const { return transform ? transform->Position() : Vec3(0); }

    void Describe(engine::Fields& fields) override;

protected:
    float modify_value(float progress) override { return EasingFunctions::GetValue(easing, progress); }
    void set_value(float value) override;

private:
    engine::Ref<engine::SceneObject> transform;
    Vec3 startValue{0}, endValue{0};
    bool setLocalPosition = false;  // the values count from the object's parent
    EasingFunctions::Type easing = EasingFunctions::Type::Linear;
};
