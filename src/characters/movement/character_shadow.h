#pragma once

#include <vector>

#include "core/engine_types.h"
#include "core/texts/ranges.h"
#include "engine/scene/ref.h"

namespace engine {
class Fields;
class SceneObject;
class SpriteShape;
}  // namespace engine

/// The soft spots on the ground under a fighter. Each follows a point of his figure and fades as that rises.
///
///     <shadow><Shadow shadow="Shadow" connectToTransform="hips"/></shadow>
class CharacterShadow {
public:
    void Init();
    /// After the figure has moved.
    void Update();
    /// From one alpha to another, in seconds; only those with `useTimedFadeIn` take part.
    void StartFadeIn(float from, float to, float duration, float delay);

    void Describe(engine::Fields& fields);

private:
    class Shadow {
    public:
        void Init();
        void Update();
        void StartFade(float from, float to, float duration, float delay);
        void Describe(engine::Fields& fields);

    private:
        void lie_on(Vec3 ground, Vec3 normal);
        float fade_alpha() const;

        engine::Ref<engine::SceneObject> shadow;  // its picture lies flat, on it or below
        engine::Ref<engine::SceneObject> connectToTransform;
        bool useTimedFadeIn = false;
        bool needYRotate = false;                // it turns and stretches with the point
        Vec3 connectForward = engine::kForward;  // along this axis of it
        bool correctFromHeight = false;
        RangeFloat heightRange{0, 1};
        Vec2 alphaRange{1, 1}, scaleCorrectionRange{1, 1};  // at the lowest and at the highest

        engine::Ref<engine::SpriteShape> renderer;
        float own_alpha = 1;  // without the fade
        float fade_from = 1, fade_to = 1, fade_duration = 0, fade_delay = 0, fade_elapsed = 0;
    };

    std::vector<Shadow> shadows;
};
