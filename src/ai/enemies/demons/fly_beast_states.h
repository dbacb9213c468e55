#pragma once

#include "ai/enemies/beast_states.h"
#include "characters/states/basic_states.h"

class FlyBeastAI;

/// The states of a flying beast also tell its animator whether it is in the air.

class FlyBeastIdleState : public IdleState {
public:
    explicit FlyBeastIdleState(FlyBeastAI& owner);

    void Start() override;
    void Update() override;

private:
    FlyBeastAI& beast;
};

class FlyBeastMotionState : public MotionState {
public:
    explicit FlyBeastMotionState(FlyBeastAI& owner);

    void Start() override;
    void Update() override;

private:
    FlyBeastAI& beast;
};

class FlyBeastDieState : public DieState {
public:
    explicit FlyBeastDieState(FlyBeastAI& owner);

    void Start() override;
    /// It lies on the floor already.
    void ForceStart() override;
    void Update() override;

private:
    FlyBeastAI& beast;
};

class FlyBeastKnockdownState : public BeastKnockdownState {
public:
    explicit FlyBeastKnockdownState(FlyBeastAI& owner);

    void Start() override;

private:
    FlyBeastAI& beast;
};

/// It hangs without a stir until any other state is asked for.
class FlyBeastStartHiddenState : public CharacterState {
public:
    explicit FlyBeastStartHiddenState(CharacterBase& owner)
        : CharacterState(owner, CharacterStateType::StartHidden) {}

    void Start() override;
    void End() override;
    void Update() override {}
};
