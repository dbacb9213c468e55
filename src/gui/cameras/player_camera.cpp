/*
 * Poses the camera behind and above the hero each frame. place() starts from his shown position,
 * shifts the pivot away from side walls and tests whether a wall hides him. It then eases
 * distance, lean and swing towards their targets and builds eye and view from them. These eased
 * values last from frame to frame, so a change of target shows as a glide. Focus points enter and
 * leave a list, and the chosen one gives the angle of the swing.
 */
#include "gui/cameras/player_camera.h"

#include <algorithm>
#include <cmath>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/utils_math.h"
#include "engine/physics/physics.h"
#include "engine/physics/shown_motion.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "gui/cameras/camera_focus_point.h"
#include "rules/game_layer.h"

namespace {

// Metres.
constexpr float kSightLength = 20;
constexpr float kWallProbeHeight = 1.5f;

// The clamp keeps a long frame from overshooting. From 3 towards 0.8 with a share of 0.05 it gives
// 2.89.
template <class T>
T approach(T value, T target, float share) {
    return value + (target - value) * std::clamp(share, 0.0f, 1.0f);
}

}  // namespace

void PlayerCamera::AddFocusTarget(CameraFocusPoint& point) {
    // A point can be added again while it is listed, as when its door opens; this keeps it there
    // once.
    std::erase(active_focus_points, &point);
    active_focus_points.emplace_back(point);
    choose_focus_point();
}

void PlayerCamera::RemoveFocusTarget(CameraFocusPoint& point) {
    std::erase(active_focus_points, &point);
    // The choice is made when the list changes, not each frame, so the loss of another point
    // leaves it alone.
    if (current_focus_point == &point) choose_focus_point();
}

void PlayerCamera::Describe(engine::Fields& fields) {
    fields("distance", distance);
    fields("wallDistance", wallDistance);
    fields("height", height);
    fields("focusPointOffset", focusPointOffset);
    fields("sideWallDistance", sideWallDistance);
    fields("sideWallLerpSpeed", sideWallLerpSpeed);
    fields("normalToWallLerpSpeed", normalToWallLerpSpeed);
    fields("wallToNormalLerpSpeed", wallToNormalLerpSpeed);
    fields("lerpDistance", lerpDistance);
    fields("lookCorrectionLerpSpeed", lookCorrectionLerpSpeed);
    fields("wallModelookCorrectionLerpSpeed", wallModelookCorrectionLerpSpeed);
    fields("lookCorrectionChangeSpeed", lookCorrectionChangeSpeed);
    fields("smoothnessToFocusPoint", smoothnessToFocusPoint);
    fields("lookCorrectionAmplify", lookCorrectionAmplify);
    fields("wallLookCorrectionAmplify", wallLookCorrectionAmplify);
}

void PlayerCamera::Created() {
    GameCamera::Created();
    // Starts at the targets, so that the first frames do not glide in from zero.
    current_distance = distance;
    current_amplify = lookCorrectionAmplify;
}

void PlayerCamera::place() {
    const Player* const player = GamePlayer::Player();
    if (!player) return;
    const float time = engine::Clock::RealDelta();
    const Vec3 hero = engine::ShownMotion::PositionOf(player->Object()) + focusPointOffset;
    // Both sides are measured from the hero, not from the shifted pivot, so their order does not
    // matter. Between two near walls the shifts work against each other.
    const Vec3 pivot = hero + keep_off_wall(hero, -Right(), left_limit, time) +
                       keep_off_wall(hero, Right(), right_limit, time);
    const float focus_angle = current_focus_point ? current_focus_point->CameraRotationAngle() : 0;
    // Tests a point just behind him at his radius less 0.1. A swing rules wall mode out, since the
    // test looks from the eye as it would be without one.
    const bool at_wall = focus_angle == 0 && is_hidden(hero - Forward() * (player->Radius() - 0.1f), pivot);

    update_distance(at_wall, time);
    update_lean(player->IsMoving() ? player->MoveDirection() * player->Speed() : Vec3(0), at_wall, time);
    current_rotation_angle = approach(current_rotation_angle, focus_angle, smoothnessToFocusPoint * time);

    const Vec3 behind = engine::kUp * height - Forward() * current_distance;
    const Vec3 eye = pivot + UtilsMath::RotateVector(behind, engine::kUp, current_rotation_angle);
    // North stays at the top while it leans, so that the keys lead where they point.
    const Vec3 north = UtilsMath::RotateVector(Forward(), engine::kUp, current_rotation_angle);
    // The lean is a velocity and the amplifier a time: at 4 metres per second and 0.3 the camera
    // looks 1.2 m ahead of the pivot.
    const Vec3 look = pivot + current_amplify * look_correction - eye;
    Object().SetPose(eye, engine::LookRotation(look, north));
}

void PlayerCamera::choose_focus_point() {
    // Empty references must go first, as the search below reads the position of each point.
    std::erase(active_focus_points, nullptr);
    if (active_focus_points.empty()) current_focus_point = nullptr;
    const Player* const player = GamePlayer::Player();
    if (active_focus_points.empty() || !player) return;
    current_focus_point = std::ranges::min(active_focus_points, {}, [&](const CameraFocusPoint* point) {
        return glm::distance(point->GetFocusPosition(), player->Object().Position());
    });
}

/// The way by which the camera stays behind the hero on this side. The limit is found well before it counts,
/// so the camera just stops there; it glides only where a wall begins or ends.
Vec3 PlayerCamera::keep_off_wall(Vec3 hero, Vec3 side, float& limit, float time) const {
    // The ray reaches twice the distance to keep, so a wall is known before the camera must react
    // to it.
    const float reach = 2 * sideWallDistance;
    const auto wall =
        engine::Physics::Ray(hero + engine::kUp * kWallProbeHeight, side, reach, {GameLayer::Wall});
    const float place = glm::dot(hero, side);
    // With 2.6 to keep and a wall 1 m away the limit lies 1.6 m behind the hero's place, which
    // shifts the pivot back by 1.6. With no wall it lies 2.6 beyond him and shifts nothing.
    const float target = place + (wall ? wall->distance : reach) - sideWallDistance;
    // A leap longer than the ray, as when he is set down elsewhere, is taken over at once instead
    // of glided through.
    const bool has_jumped = std::abs(target - limit) > reach;
    limit = has_jumped ? target : approach(limit, target, sideWallLerpSpeed * time);
    return -side * std::clamp(place - limit, 0.0f, std::abs(sideWallDistance));
}

bool PlayerCamera::is_hidden(Vec3 heels, Vec3 pivot) const {
    // Uses the normal distance, not the current one. Otherwise coming closer could clear the view,
    // end wall mode and start it again.
    const Vec3 eye = pivot + engine::kUp * height - Forward() * distance;
    const auto hit =
        engine::Physics::Ray(eye, heels - eye, kSightLength, {GameLayer::Wall, GameLayer::PlayerWall});
    // A hit on a PlayerWall does not count as hiding him.
    return hit && hit->object->Layer() != GameLayer::PlayerWall;
}

void PlayerCamera::update_distance(bool at_wall, float time) {
    const float target = at_wall ? wallDistance : distance;
    const float rate = (at_wall ? normalToWallLerpSpeed : wallToNormalLerpSpeed) * time;
    current_distance = lerpDistance ? approach(current_distance, target, rate)
                                    : UtilsMath::Move(current_distance, target, rate);
}

void PlayerCamera::update_lean(Vec3 velocity, bool at_wall, float time) {
    // At a wall the lean changes at a steady pace, elsewhere by a share of what remains. A hero at
    // rest has zero velocity, which brings it back.
    look_correction = at_wall
                          ? UtilsMath::Move(look_correction, velocity, wallModelookCorrectionLerpSpeed * time)
                          : approach(look_correction, velocity, lookCorrectionLerpSpeed * time);
    current_amplify = approach(current_amplify, at_wall ? wallLookCorrectionAmplify : lookCorrectionAmplify,
                               lookCorrectionChangeSpeed * time);
}
