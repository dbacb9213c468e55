#include "characters/states/human_states.h"

#include "characters/character_base.h"
#include "characters/states/anim_vars.h"
#include "characters/states/character_layer_animator_controller.h"

void CollectingState::Start() {
    if (!animator) return;
    stateStatus = CharacterStateStatus::Running;
    character.SetBusy(true);
    set(AnimVars::Collect, true);
}

void CollectingState::End() {
    if (stateStatus == CharacterStateStatus::Done) return;
    stateStatus = CharacterStateStatus::Done;
    character.SetBusy(false);
    set(AnimVars::Collect, false);
}

void HumanStunState::Start() {
    StunState::Start();
    set(AnimVars::IsShieldInHand, character.IsShieldInHand());
}

bool HumanStunState::IsOnHisFeet() const {
    return has_reached(CharacterAnimationLayer::Stun, "Wait");
}

engine::AnimatorKey HumanKnockdownState::stateVarId() const {
    return AnimVars::Knockdown;
}

engine::AnimatorKey HumanKnockoutState::stateVarId() const {
    return AnimVars::Knockout;
}

HumanStartHiddenState::HumanStartHiddenState(CharacterBase& owner) : StartHiddenState(owner, false) {
    animationLayer = CharacterAnimationLayer::Actions;
    endStateName = "Wait";
}
