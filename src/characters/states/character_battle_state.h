#pragma once

#include "characters/states/character_state.h"

/// A fighter in his stance, from which all attacks begin. Each kind has its own. Asked to end in the middle
/// of an attack, it lasts until that is complete.
class CharacterBattleState : public CharacterState {
public:
    /// `bone` turns his trunk; it may be null.
    CharacterBattleState(CharacterBase& owner, engine::SceneObject* bone)
        : CharacterState(owner, CharacterStateType::Battle), rotate_bone(bone) {}

    virtual void ComboHit(int num_hits);
    virtual void PowerAttack();
    virtual void RangeAttack() {}
    virtual void StompAttack() {}
    Vec3 AttackDirection() const { return attackDirection; }

    // The moments of a blow, as its clip announces them.
    void OnAttackStart();
    /// From here on nothing stops the blow.
    void CloseBreakWindow();
    /// From here on a press adds another blow.
    void OpenComboWindow() { isComboWindowOpened = true; }
    virtual void OnAttackComplete();
    /// The target's guard has taken the blow.
    virtual void SetHitBlocked() {}

    void Start() override;
    void End() override;
    void ForceEnd() override;

protected:
    virtual void endAttack();
    /// One frame of turning. Standing, he follows with the trunk as far as it goes, then takes a step.
    void rotateBody(Vec3 direction);
    /// His feet set out for `targetBodyDirection` without waiting for the trunk.
    void begin_turn();
    /// One frame of telling the animator how fast he goes, and where to while he looks ahead.
    void show_speed_and_way();

    engine::Ref<engine::SceneObject> rotate_bone;
    Vec3 targetBodyDirection = engine::kForward, attackDirection = engine::kForward;
    bool isComboBreaked = false, isComboWindowOpened = false, isBreakWindowOpened = false;

private:
    void begin_attack();
    float upper_body_angle() const;
    void turn_walking(Vec3 direction);
    void turn_standing(Vec3 direction);
    float turn_step() const;

    bool is_turning_left = false, is_last_turning = false;
    float current_move_forward = 0, current_move_right = 0;
};
