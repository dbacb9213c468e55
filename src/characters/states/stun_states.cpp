#include "characters/states/stun_states.h"

#include "characters/character_base.h"
#include "characters/states/anim_vars.h"
#include "engine/scene/clock.h"

void StunState::EndState() {
    stateStatus = CharacterStateStatus::Done;
    release_character();
    character.onStunStateEnd();
}

void StunState::Start() {
    stateStatus = CharacterStateStatus::Running;
    hold_character();
    timer = 0;
    set(stateVarId(), true);
}

void StunState::ForceEnd() {
    End();
    EndState();
    set(stateVarId(), false);
}

void StunState::Update() {
    straighten_upper_body();
    timer += engine::Clock::Delta();
    if (IsRunning() && timer > time) {
        stateStatus = CharacterStateStatus::Ending;
        if (!character.IsDead()) set(stateVarId(), false);
    }
    if (stateStatus == CharacterStateStatus::Ending && IsOnHisFeet()) EndState();
}

void IdleStunState::Start() {
    StunState::Start();
    set(AnimVars::Stagger, true);
}

void IdleStunState::ForceEnd() {
    StunState::ForceEnd();
    set(AnimVars::Stagger, false);
}

void IdleStunState::Update() {
    StunState::Update();
    set(AnimVars::Stagger, IsRunning());
}

engine::AnimatorKey IdleStunState::stateVarId() const {
    return AnimVars::Idle;
}
