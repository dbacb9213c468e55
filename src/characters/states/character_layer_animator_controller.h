#pragma once

#include "characters/character_types.h"
#include "engine/animation/animator.h"

/// The layers of the fighters' animators that the game speaks of.
namespace CharacterAnimationLayer {
enum Layer : int {
    Base = 0,
    BattleBase = 1,
    Hands = 2,
    HandsWithShield = 3,
    Block = 6,
    BlockWithShield = 7,
    Stun = 9,
    Actions = 14,
};
}

/// What a fighter's animator shows above his state: the stance blending in and out, and his flinching.
class CharacterLayerAnimatorController {
public:
    CharacterLayerAnimatorController(engine::Animator& model_animator, float blend_seconds)
        : animator(model_animator), blend_time(blend_seconds) {}
    virtual ~CharacterLayerAnimatorController() = default;

    virtual void Update();
    virtual void SetBattle(bool is_battle_mode);
    /// When the fighter is switched on.
    void OnEnable();
    /// Switched off, he keeps his pose.
    void SetAnimatorEnabled(bool is_enabled) { animator->SetEnabled(is_enabled); }

    void RecieveHit(HitType hit_type);
    /// The side alone, for a fall.
    void SetHitType(HitType hit_type);

protected:
    /// A weight after so many seconds on its way to the target.
    float blended(float weight, float target, float seconds) const;

    engine::Ref<engine::Animator> animator;
    bool lastBattleMode = false;
    bool isBlending = true;

private:
    float blend_time;
    float battle_layer_target_value = 0, battle_layer_current_value = 0;
};
