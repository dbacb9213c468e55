#include "characters/states/character_layer_animator_controller.h"

#include "characters/states/anim_vars.h"
#include "core/math/utils_math.h"
#include "engine/scene/clock.h"

void CharacterLayerAnimatorController::Update() {
    if (!isBlending) return;
    isBlending = battle_layer_current_value != battle_layer_target_value;
    if (!isBlending) return;
    battle_layer_current_value =
        blended(battle_layer_current_value, battle_layer_target_value, engine::Clock::Delta());
    animator->SetLayerWeight(CharacterAnimationLayer::BattleBase, battle_layer_current_value);
}

void CharacterLayerAnimatorController::SetBattle(bool is_battle_mode) {
    if (is_battle_mode == lastBattleMode) return;
    lastBattleMode = is_battle_mode;
    isBlending = true;
    battle_layer_target_value = is_battle_mode ? 1 : 0;
}

void CharacterLayerAnimatorController::OnEnable() {
    lastBattleMode = false;
    SetAnimatorEnabled(true);
}

void CharacterLayerAnimatorController::RecieveHit(HitType hit_type) {
    animator->Set(AnimVars::HitRecieved, true);
    SetHitType(hit_type);
}

void CharacterLayerAnimatorController::SetHitType(HitType hit_type) {
    animator->Set(AnimVars::HitType, static_cast<float>(hit_type));
}

float CharacterLayerAnimatorController::blended(float weight, float target, float seconds) const {
    return blend_time > 0 ? UtilsMath::Move(weight, target, seconds / blend_time) : target;
}
