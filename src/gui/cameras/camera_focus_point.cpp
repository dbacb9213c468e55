/*
 * Turns the player's entry into a trigger volume into a focus target of the player camera.
 * Entering stores the player and his collider, and trigger() then works out the signed angle and
 * hands the point to the camera. The door's opened event runs trigger() again while he stands
 * inside, and leaving clears both references and takes the point back.
 */
#include "gui/cameras/camera_focus_point.h"

#include "characters/player.h"
#include "core/math/utils_math.h"
#include "engine/physics/collider.h"
#include "engine/templates/fields.h"
#include "gui/cameras/player_camera.h"
#include "levels/objects/door.h"
#include "rules/game_layer.h"

namespace {

PlayerCamera* player_camera() {
    return dynamic_cast<PlayerCamera*>(GameCamera::Instance());
}

}  // namespace

void CameraFocusPoint::Describe(engine::Fields& fields) {
    fields.Optional("focusPoint", focusPoint);
    fields("cameraRotationAngle", cameraRotationAngle);
    fields.Optional("door", door);
}

void CameraFocusPoint::Created() {
    if (!door) door = Object().FindAbove<Door>();
    Door::EventDoorOpened().Connect(connections, [this](Door* opened) {
        if (opened == door && cached_player) trigger();
    });
}

void CameraFocusPoint::TriggerEntered(engine::Collider& other) {
    // While one collider of the player counts as inside, further ones are ignored, so that entry
    // and exit stay a pair.
    if (other.Object().Layer() != GameLayer::Player || entered_collider) return;
    if (is_door_open()) return Object().SetActive(false);
    cached_player = other.Object().FindAbove<Player>();
    if (!cached_player) return;
    entered_collider = other;
    trigger();
}

void CameraFocusPoint::TriggerLeft(engine::Collider& other) {
    if (&other != entered_collider) return;
    entered_collider = nullptr;
    cached_player = nullptr;
    if (PlayerCamera* const camera = player_camera()) camera->RemoveFocusTarget(*this);
    // The door may have opened while he stood inside, so the volume goes only now.
    if (is_door_open()) Object().SetActive(false);
}

void CameraFocusPoint::trigger() {
    PlayerCamera* const camera = player_camera();
    if (!camera || !is_side_door()) return;
    // The sign comes from the hero's place: a focus point 2 m to his right adds the angle as set,
    // one to his left its negative. Straight ahead or nearer than 0.1 m there is no side to
    // choose.
    const Vec2 way = UtilsMath::GetGroundedVector(GetFocusPosition() - cached_player->Object().Position());
    const float side = glm::dot(way, UtilsMath::GetGroundedVector(GameCamera::Right()));
    if (glm::length(way) < 0.1f || side == 0) return;
    camera_rotation_angle = side > 0 ? cameraRotationAngle : -cameraRotationAngle;
    camera->AddFocusTarget(*this);
}

/// Asked when needed, since a room is turned into its place after it was made.
bool CameraFocusPoint::is_side_door() const {
    // A leaf thinner along x than along z, say 0.1 by 0.5, stands in a side wall. No leaf, or one
    // without extents, counts as a side door too.
    const engine::Collider* const leaf = door ? door->DoorCollider() : nullptr;
    if (!leaf) return true;
    const Vec3 extents = leaf->WorldBounds().extents;
    return extents.x < extents.z || (extents.x == 0 && extents.z == 0);
}

bool CameraFocusPoint::is_door_open() const {
    return door && door->IsOpened();
}
