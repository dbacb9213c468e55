#pragma once

#include "engine/interface/pointer.h"
#include "engine/scene/component.h"

/// Shows the hero's figure in the image on its object. The figure is drawn only while one of these is seen.
class UIPlayerPicture : public engine::Component {
public:
    void LateUpdate() override;
};

/// Turns the hero's figure: by a drag across its object, or slowly by itself.
class UIPlayerRotator : public engine::Component, public engine::IDragHandler {
public:
    /// In degrees a second. Both speak to the one that was shown last, and do nothing without one.
    static void EnableAutoRotation(float speed);
    static void DisableAutoRotation();

    void Describe(engine::Fields& fields) override;
    void Enabled() override;
    void Update() override;
    void Dragged(const engine::PointerEvent& event) override;

private:
    void turn(float speed);

    engine::Ref<engine::SceneObject> UIPlayerTransform;  // without one, the scene's figure
    engine::Ref<engine::SceneObject> hudRect;            // its scale scales the drag; may be absent
    float playerRotationSpeed = 20;

    bool is_auto_rotation_on = false;
    float auto_rotation_speed = 60;
};
