#pragma once

#include <vector>

#include "gui/cameras/game_camera.h"

class CameraFocusPoint;
class Player;

/// Follows the hero from behind and above. It comes closer when a wall would hide him, stops short of side
/// walls, looks a little ahead of him, and swings aside at side doors. It runs on real time, so it comes to
/// rest in a pause too.
class PlayerCamera : public GameCamera {
public:
    /// Of all points in which the hero stands, the nearest turns the camera.
    void AddFocusTarget(CameraFocusPoint& point);
    void RemoveFocusTarget(CameraFocusPoint& point);

    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    void place() override;

private:
    void choose_focus_point();
    Vec3 keep_off_wall(Vec3 hero, Vec3 side, float& limit, float time) const;
    bool is_hidden(Vec3 heels, Vec3 pivot) const;
    void update_distance(bool at_wall, float time);
    void update_lean(Vec3 velocity, bool at_wall, float time);

    // Metres from the hero.
    float distance = 3, wallDistance = 0.8f, height = 5.5f;
    Vec3 focusPointOffset{0};
    float sideWallDistance = 2.6f;  // from nearer it would look over them
    // Speeds are parts of the remaining way per second; without `lerpDistance` the first two are metres.
    float normalToWallLerpSpeed = 2.5f, wallToNormalLerpSpeed = 1;
    bool lerpDistance = true;
    float lookCorrectionLerpSpeed = 1.5f;
    float wallModelookCorrectionLerpSpeed = 1;  // units per second
    float lookCorrectionChangeSpeed = 2;
    float smoothnessToFocusPoint = 0.3f;
    float sideWallLerpSpeed = 2.5f;
    // For how many seconds of his way it looks ahead.
    float lookCorrectionAmplify = 0.3f, wallLookCorrectionAmplify = 0.1f;

    float current_distance = 0;
    float current_amplify = 0;
    float current_rotation_angle = 0;
    Vec3 look_correction{0};
    float left_limit = 0, right_limit = 0;  // how far from the origin it may go to that side
    std::vector<engine::Ref<CameraFocusPoint>> active_focus_points;
    engine::Ref<CameraFocusPoint> current_focus_point;
};
