#pragma once

#include "core/animations/animation_base.h"
#include "core/math/easing_functions.h"
#include "engine/base/curve.h"
#include "engine/scene/scene_object.h"

/// Runs between two values with an easing.
class EasingFloatAnimationBase : public AnimationBase {
public:
    void SetValues(float min, float max);
    void SetEasingType(EasingFunctions::Type type) { easing = type; }

    void Describe(engine::Fields& fields) override;

protected:
    float modify_value(float progress) override;

private:
    float minValue = 0, maxValue = 1;
    EasingFunctions::Type easing = EasingFunctions::Type::Linear;
};

/// Runs between two values along a drawn curve.
class CurvedFloatAnimationBase : public AnimationBase {
public:
    void Describe(engine::Fields& fields) override;

protected:
    float modify_value(float progress) override;

private:
    float minValue = 0, maxValue = 1;
    engine::Curve changeCurve;
};

/// A number that its owner reads.
class EasingValueAnimation : public EasingFloatAnimationBase {
public:
    float Value() const { return value; }

protected:
    void set_value(float shaped) override { value = shaped; }

private:
    float value = 0;
};

/// Lets an object grow or shrink.
class ScaleAnimation : public EasingFloatAnimationBase {
public:
    void SetTransform(engine::SceneObject* object) { transform = object; }

    void Describe(engine::Fields& fields) override;

protected:
    void set_value(float value) override;

private:
    engine::Ref<engine::SceneObject> transform;
};

/// Off for the first part of its time and on for the rest; looped, it blinks.
class SwitchAnimation : public AnimationBase {
public:
    bool Value() const { return last_active; }

    void Describe(engine::Fields& fields) override;

protected:
    float modify_value(float progress) override { return progress; }
    void set_value(float value) override;

private:
    engine::Ref<engine::SceneObject> gameObject;  // may be absent
    float disablePercent = 0.5f;
    bool last_active = false;
};

/// A pause in a sequence.
class WaitAnimation : public AnimationBase {
public:
    WaitAnimation() = default;
    explicit WaitAnimation(float seconds) { SetDuration(seconds); }

protected:
    float modify_value(float progress) override { return progress; }
    void set_value(float) override {}
};
