#pragma once

#include "characters/states/start_hidden_state.h"
#include "characters/states/stun_states.h"

/// What humans do in their own way, outside of battle.

/// He stoops until another state is asked for.
class CollectingState : public CharacterState {
public:
    explicit CollectingState(CharacterBase& owner) : CharacterState(owner, CharacterStateType::Collect) {}

    void Start() override;
    void End() override;
    void Update() override {}
};

/// He lies on the ground, and is free when he has got up.
class HumanStunState : public StunState {
public:
    using StunState::StunState;

    void Start() override;
    bool IsOnHisFeet() const override;
};

class HumanKnockdownState : public HumanStunState {
public:
    explicit HumanKnockdownState(CharacterBase& owner)
        : HumanStunState(owner, CharacterStateType::Knockdown) {}

protected:
    engine::AnimatorKey stateVarId() const override;
};

class HumanKnockoutState : public HumanStunState {
public:
    explicit HumanKnockoutState(CharacterBase& owner) : HumanStunState(owner, CharacterStateType::Knockout) {}

protected:
    engine::AnimatorKey stateVarId() const override;
};

class HumanStartHiddenState : public StartHiddenState {
public:
    explicit HumanStartHiddenState(CharacterBase& owner);
};
