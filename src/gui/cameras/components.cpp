/*
 * Adds the camera component types to the caller's list, with the general and level ones before
 * those of the town.
 */
#include "gui/cameras/components.h"

#include "engine/templates/component_list.h"
#include "gui/cameras/camera_focus_point.h"
#include "gui/cameras/player_camera.h"
#include "gui/cameras/town_camera.h"

void AddCameraComponents(engine::ComponentList& list) {
    list.Add<GameCamera, PlayerCamera, CameraFocusPoint>();
    list.Add<TownCamera, TownCameraSettings, TownCameraManager>();
}
