/*
 * Gives the stomp its effect, camera shake and haptic pulse when its area hit lands during an
 * attack, and measures area damage from the same stomp point.
 */
#include "ai/enemies/boss_executioner_ai.h"

#include "core/math/scene_math.h"
#include "core/screen/game_haptic.h"
#include "engine/templates/fields.h"
#include "gui/cameras/game_camera.h"

void BossExecutionerAI::OnAreaHit() {
    if (!IsAttackInProgress()) return;  // a stun has broken the stomp, and its clip is fading
    // Without a key there is no effect, but the shake and the haptic pulse still come.
    if (!stompVFXKey.empty())
        AssetsManager::InstantiateAsync(stompVFXKey, UtilsMath::CorrectGroundPoint(stomp_point()));
    GameCamera::ShakeCurrent(cameraShake);
    GameHaptic::PlayFeedback(HapticFeedbackType::Heavy);
}

void BossExecutionerAI::Describe(engine::Fields& fields) {
    HumanAI::Describe(fields);
    fields("stompVFXPosition", stompVFXPosition);
    fields("stompVFXKey", stompVFXKey);
    fields("cameraShake", cameraShake);
}

Vec3 BossExecutionerAI::getDamagePosition(const Damage& damage) const {
    return damage.hitComboType == HitComboType::Area ? stomp_point() : Position();
}
