#pragma once

#include "characters/states/character_state.h"

/// What every fighter does: he stands, walks and dies. Each of these ends at once when asked.

class IdleState : public CharacterState {
public:
    explicit IdleState(CharacterBase& owner) : CharacterState(owner, CharacterStateType::Idle) {}

    void Start() override;
    void End() override;
    void Update() override;

private:
    void change_animation_variant();

    float timer = 0, change_time = 0;
};

class MotionState : public CharacterState {
public:
    explicit MotionState(CharacterBase& owner) : CharacterState(owner, CharacterStateType::Move) {}

    void Start() override;
    void End() override;
    void Update() override;

protected:
    /// Tells the animator how fast he goes, and whether backwards.
    void show_speed() const;
};

class DieState : public CharacterState {
public:
    explicit DieState(CharacterBase& owner) : CharacterState(owner, CharacterStateType::Die) {}

    void Start() override;
    void End() override;
    /// After `Start`: he has fallen already.
    void ForceStart() override;
    void Update() override { straighten_upper_body(); }

private:
    int variant = 0;
};
