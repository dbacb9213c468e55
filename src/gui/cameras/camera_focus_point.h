#pragma once

#include "core/engine_types.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

class Door;
class Player;

/// A volume before a door in a side wall. While the hero stands in it the camera swings round, so that he
/// sees the door from the front. It retires once the door is open.
class CameraFocusPoint : public engine::Component {
public:
    Vec3 GetFocusPosition() const { return (focusPoint ? *focusPoint : Object()).Position(); }
    /// Positive when the door is on the hero's right.
    float CameraRotationAngle() const { return camera_rotation_angle; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void TriggerEntered(engine::Collider& other) override;
    void TriggerLeft(engine::Collider& other) override;

private:
    void trigger();
    bool is_side_door() const;
    bool is_door_open() const;

    engine::Ref<engine::SceneObject> focusPoint;  // without one, its own object
    float cameraRotationAngle = 0;
    engine::Ref<Door> door;  // without one, the door above it

    float camera_rotation_angle = 0;
    engine::Ref<Player> cached_player;
    engine::Ref<engine::Collider> entered_collider;
};
