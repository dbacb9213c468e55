#pragma once

#include "characters/states/character_state.h"

/// What only some kinds of enemy do. Each of these holds him while it plays.

/// He calls until another state is asked for. The events of the clip bring the minions.
class CallMinionsState : public CharacterState {
public:
    CallMinionsState(CharacterBase& owner, int layer)
        : CharacterState(owner, CharacterStateType::CallMinions), actions_layer(layer) {}

    void Start() override;
    void End() override;
    void ForceEnd() override;
    void Update() override;

private:
    void end_state();

    int actions_layer;
};

/// He picks up his weapon.
class TakeFromGroundState : public CharacterState {
public:
    TakeFromGroundState(CharacterBase& owner, int layer)
        : CharacterState(owner, CharacterStateType::TakeFromGround), animation_layer(layer) {}

    void Start() override;
    void End() override;
    void ForceEnd() override;
    void Update() override;

private:
    void end_state();

    int animation_layer;
};

/// He leaps aside, facing his target. It ends by itself.
class FlipState : public CharacterState {
public:
    explicit FlipState(CharacterBase& owner) : CharacterState(owner, CharacterStateType::Flip) {}

    void Start() override;
    void End() override {}
    void ForceEnd() override { endState(); }
    void Update() override;

protected:
    virtual void endState();

private:
    float state_timer = 0;
};

/// He is locked up, out of anybody's reach.
class InCageState : public CharacterState {
public:
    explicit InCageState(CharacterBase& owner) : CharacterState(owner, CharacterStateType::InCage) {}

    void Start() override;
    void End() override;
    void Update() override;

private:
    void change_animation_variant();

    int variant = 0;
    float timer = 0, change_time = 0;
};
