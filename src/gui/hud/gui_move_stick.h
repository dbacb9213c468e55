#pragma once

#include <cstdint>

#include "core/animations/value_animations.h"
#include "core/engine_types.h"

/// The picture of the stick under the finger. Its canvas has one unit for each pixel.
class GUIMoveStick : public engine::Component {
public:
    /// At a pixel; at zero it takes its own place.
    void Show(Vec2 position);
    void Hide();
    /// The knob's place from the middle: in pixels, or in parts of the outer radius.
    void SetPosition(Vec2 position);
    void SetNormalizedPosition(Vec2 position) { SetPosition(position * maxCircleRadius); }

    /// In the outer ring the hero runs.
    bool StickInMaxCircle() const;
    float MaxCircleRadius() const { return maxCircleRadius; }

    void Describe(engine::Fields& fields) override;
    void Update() override { showAnimation.Update(); }

private:
    float minCircleRadius = 90, maxCircleRadius = 120;
    engine::Ref<engine::SceneObject> stickObject;           // all of it
    engine::Ref<engine::SceneObject> stickParentTransform;  // its rings
    engine::Ref<engine::SceneObject> stick;                 // its knob
    ScaleAnimation showAnimation;
};

/// Shows a new player how to walk and how to run.
class GUITutorialMoveStick : public engine::Component {
public:
    enum class Mode : std::int32_t { Walk, Run };

    /// Null without a HUD.
    static GUITutorialMoveStick* Instance() { return instance; }

    void Show(Mode mode);
    void Hide();

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    static inline engine::Ref<GUITutorialMoveStick> instance;

    engine::Ref<engine::SceneObject> stickObject;  // has the animator
};
