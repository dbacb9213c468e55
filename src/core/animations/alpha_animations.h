#pragma once

#include <vector>

#include "core/animations/value_animations.h"
#include "engine/drawing/sprite_shape.h"

/// Fades pictures that stand in the world.
class SpriteRenderersAlphaAnimation : public EasingFloatAnimationBase {
public:
    void Describe(engine::Fields& fields) override;

protected:
    void set_value(float value) override;

private:
    std::vector<engine::Ref<engine::SpriteShape>> renderers;
};

/// Fades a text, in the interface or in the world.
class TextAlphaAnimation : public EasingFloatAnimationBase {
public:
    void Describe(engine::Fields& fields) override;

protected:
    void set_value(float value) override;

private:
    engine::Ref<engine::SceneObject> text;
};
