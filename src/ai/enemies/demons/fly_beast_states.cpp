#include "ai/enemies/demons/fly_beast_states.h"

#include "ai/enemies/demons/fly_beast_ai.h"

FlyBeastIdleState::FlyBeastIdleState(FlyBeastAI& owner) : IdleState(owner), beast(owner) {}

void FlyBeastIdleState::Start() {
    IdleState::Start();
    beast.ShowFlyMode(beast.FlyMode());
}

void FlyBeastIdleState::Update() {
    IdleState::Update();
    beast.FollowFlyMode();
}

FlyBeastMotionState::FlyBeastMotionState(FlyBeastAI& owner) : MotionState(owner), beast(owner) {}

void FlyBeastMotionState::Start() {
    MotionState::Start();
    beast.ShowFlyMode(beast.FlyMode());
}

void FlyBeastMotionState::Update() {
    MotionState::Update();
    beast.FollowFlyMode();
}

FlyBeastDieState::FlyBeastDieState(FlyBeastAI& owner) : DieState(owner), beast(owner) {}

void FlyBeastDieState::Start() {
    DieState::Start();
    beast.ShowFlyMode(beast.FlyMode());
}

void FlyBeastDieState::ForceStart() {
    DieState::ForceStart();
    beast.SetFlyBeastMode(FlyBeastMode::Ground, true);
}

void FlyBeastDieState::Update() {
    DieState::Update();
    if (!beast.IsNearFloor()) return;
    beast.SetFlyBeastMode(FlyBeastMode::Ground, false);
    beast.ShowFlyMode(FlyBeastMode::Ground);
}

FlyBeastKnockdownState::FlyBeastKnockdownState(FlyBeastAI& owner)
    : BeastKnockdownState(owner), beast(owner) {}

void FlyBeastKnockdownState::Start() {
    BeastKnockdownState::Start();
    beast.ShowFlyMode(FlyBeastMode::Ground);
}

void FlyBeastStartHiddenState::Start() {
    stateStatus = CharacterStateStatus::Running;
    hold_character();
    if (animator) animator->SetEnabled(false);
}

void FlyBeastStartHiddenState::End() {
    if (!IsRunning()) return;
    stateStatus = CharacterStateStatus::Done;
    release_character();
    if (animator) animator->SetEnabled(true);
}
