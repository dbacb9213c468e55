#include "gui/cameras/player_camera.h"

#include <algorithm>
#include <limits>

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

constexpr float kSightLength = 20;

template <class T>
T approach(T value, T target, float share) {
    return value + (target - value) * std::clamp(share, 0.0f, 1.0f);
}

}  // namespace

void PlayerCamera::AddFocusTarget(CameraFocusPoint& point) {
    std::erase(active_focus_points, &point);
    active_focus_points.emplace_back(point);
    choose_focus_point();
}

void PlayerCamera::RemoveFocusTarget(CameraFocusPoint& point) {
    std::erase(active_focus_points, &point);
    if (current_focus_point == &point) choose_focus_point();
}

void PlayerCamera::Describe(engine::Fields& fields) {
    fields("distance", distance);
    fields("wallDistance", wallDistance);
    fields("height", height);
    fields("focusPointOffset", focusPointOffset);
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
    current_distance = distance;
    current_amplify = lookCorrectionAmplify;
}

void PlayerCamera::place() {
    const Player* const player = GamePlayer::Player();
    if (!player) return;
    const float time = engine::Clock::RealDelta();
    const Vec3 pivot = engine::ShownMotion::PositionOf(player->Object()) + focusPointOffset;
    const float focus_angle = current_focus_point ? current_focus_point->CameraRotationAngle() : 0;
    const bool at_wall = focus_angle == 0 && is_hidden(*player, pivot);

    update_distance(at_wall, time);
    update_lean(player->IsMoving() ? player->MoveDirection() * player->Speed() : Vec3(0), at_wall, time);
    current_rotation_angle = approach(current_rotation_angle, focus_angle, smoothnessToFocusPoint * time);

    const Vec3 behind = engine::kUp * height - Forward() * current_distance;
    const Vec3 eye = pivot + UtilsMath::RotateVector(behind, engine::kUp, current_rotation_angle);
    // North stays at the top while it leans, so that the keys lead where they point.
    const Vec3 north = UtilsMath::RotateVector(Forward(), engine::kUp, current_rotation_angle);
    const Vec3 look = pivot + current_amplify * look_correction - eye;
    Object().SetPose(eye, engine::LookRotation(look, north));
}

void PlayerCamera::choose_focus_point() {
    std::erase(active_focus_points, nullptr);
    if (active_focus_points.empty()) current_focus_point = nullptr;
    const Player* const player = GamePlayer::Player();
    if (active_focus_points.empty() || !player) return;
    current_focus_point = std::ranges::min(active_focus_points, {}, [&](const CameraFocusPoint* point) {
        return glm::distance(point->GetFocusPosition(), player->Object().Position());
    });
}

bool PlayerCamera::is_hidden(const Player& player, Vec3 pivot) const {
    const Vec3 eye = pivot + engine::kUp * height - Forward() * distance;
    const Vec3 heels = pivot - Forward() * (player.Radius() - 0.1f);
    const auto hit =
        engine::Physics::Ray(eye, heels - eye, kSightLength, {GameLayer::Wall, GameLayer::PlayerWall});
    return hit && hit->object->Layer() != GameLayer::PlayerWall;
}

void PlayerCamera::update_distance(bool at_wall, float time) {
    const float target = at_wall ? wallDistance : distance;
    const float rate = (at_wall ? normalToWallLerpSpeed : wallToNormalLerpSpeed) * time;
    current_distance = lerpDistance ? approach(current_distance, target, rate)
                                    : UtilsMath::Move(current_distance, target, rate);
}

void PlayerCamera::update_lean(Vec3 velocity, bool at_wall, float time) {
    look_correction = at_wall
                          ? UtilsMath::Move(look_correction, velocity, wallModelookCorrectionLerpSpeed * time)
                          : approach(look_correction, velocity, lookCorrectionLerpSpeed * time);
    current_amplify = approach(current_amplify, at_wall ? wallLookCorrectionAmplify : lookCorrectionAmplify,
                               lookCorrectionChangeSpeed * time);
}
