/*
 * Keeps the current camera for static access and lays a fading shake over the pose that place()
 * sets. Each LateUpdate takes the last offset off, lets place() work on the clean position and
 * then adds a new offset, so that shakes do not pile up in the position.
 */
#include "gui/cameras/game_camera.h"

#include <cmath>

#include "characters/game_player.h"
#include "core/math/scene_math.h"
#include "core/sound/sound_manager.h"
#include "engine/scene/clock.h"
#include "gui/input/game_controls.h"

engine::Camera* GameCamera::GetCurrentCamera() {
    return UtilsMath::current_camera;
}

Vec3 GameCamera::Forward() {
    return GameControls::DirectionNorth;
}

Vec3 GameCamera::Right() {
    return GameControls::DirectionEast;
}

void GameCamera::ShakeCurrent(const CameraShakeOption& option) {
    if (instance) instance->Shake(option);
}

void GameCamera::Shake(const CameraShakeOption& option) {
    if (!option.IsValid()) return;
    shake_option = option;
    shake_time = 0;
    is_shaking = true;
}

void GameCamera::Created() {
    instance = this;
    UtilsMath::current_camera = gameCamera = Object().Find<engine::Camera>();
}

void GameCamera::Disabled() {
    // Otherwise the object would keep the last offset while it is disabled.
    BeginCameraUpdate();
    is_shaking = false;
    shake_time = 0;
}

void GameCamera::LateUpdate() {
    BeginCameraUpdate();
    place();
    ApplyShake();
    // Without a player the camera itself is where sound is heard from.
    if (!GamePlayer::Player()) SoundManager::SetListener(Object().Position(), Object().Right());
}

void GameCamera::BeginCameraUpdate() {
    if (last_shake_offset == Vec3(0)) return;
    Object().SetPosition(Object().Position() - last_shake_offset);
    last_shake_offset = Vec3(0);
}

void GameCamera::ApplyShake() {
    // This comes before the test below, as it may end the shake and then gives zero.
    last_shake_offset = next_shake_offset();
    if (is_shaking) Object().SetPosition(Object().Position() + last_shake_offset);
}

Vec3 GameCamera::next_shake_offset() {
    if (!is_shaking) return Vec3(0);
    shake_time += engine::Clock::Delta();
    const float passed = shake_time / (shake_option.ShakeTime + shake_option.ReturnTime);
    is_shaking = passed < 1;
    if (!is_shaking) return Vec3(0);

    // Fades smoothly from the full distance to none: halfway, at 0.5, it is 1 - 0.25 * 2, half of
    // it.
    const float amplitude = shake_option.Distance * (1 - passed * passed * (3 - 2 * passed));
    // The three unequal factors keep the axes from swinging in step.
    const float phase = shake_time * 90;
    return amplitude * (Object().Right() * std::sin(1.13f * phase) +
                        Object().Up() * std::sin(1.71f * phase + 1.4f) * 0.65f +
                        Object().Forward() * std::sin(0.83f * phase + 2.1f) * 0.35f);
}
