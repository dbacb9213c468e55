#pragma once

#include "core/engine_types.h"
#include "engine/drawing/camera.h"
#include "rules/camera_shake_option.h"
#include "rules/game_season.h"

/// The camera through which the player sees the level or the town. It stands beside the engine's camera.
class GameCamera : public engine::Component {
public:
    static constexpr int kRank = -100;  // in place before whatever is drawn by where it looks

    /// Both are null without one.
    static GameCamera* Instance() { return instance; }
    static engine::Camera* GetCurrentCamera();
    /// Where "up" and "right" lead on the ground, however the camera has swung.
    static Vec3 Forward();
    static Vec3 Right();
    static void ShakeCurrent(const CameraShakeOption& option);

    /// A valid one takes the place of a running one.
    virtual void Shake(const CameraShakeOption& option);
    virtual void SetSeason(GameSeason) {}

    void Created() override;
    void Disabled() override;
    void LateUpdate() override;

protected:
    /// Each frame, while the shake is taken off.
    virtual void place() {}

    void BeginCameraUpdate();
    void ApplyShake();

    engine::Ref<engine::Camera> gameCamera;

private:
    Vec3 next_shake_offset();

    static inline engine::Ref<GameCamera> instance;

    CameraShakeOption shake_option;
    bool is_shaking = false;
    float shake_time = 0;
    Vec3 last_shake_offset{0};
};
