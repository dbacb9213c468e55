/*
 * Ties the effect and the area damage of a stomp to one point, set by an optional scene object.
 */
#pragma once

#include <string>

#include "ai/enemies/human_ai.h"
#include "rules/camera_shake_option.h"

/// The executioner: a human whose stomp shakes the ground around his foot.
class BossExecutionerAI : public HumanAI {
public:
    bool HasStomp() const override { return true; }
    void OnAreaHit() override;

    void Describe(engine::Fields& fields) override;

protected:
    Vec3 getDamagePosition(const Damage& damage) const override;

private:
    // Without a marker the stomp is centred on his own position.
    Vec3 stomp_point() const { return stompVFXPosition ? stompVFXPosition->Position() : Position(); }

    engine::Ref<engine::SceneObject> stompVFXPosition;
    std::string stompVFXKey;
    CameraShakeOption cameraShake{0.5f, 0.18f, 0.2f};
};
