/*
 * Puts a fighter into Knockdown or IdleStun by way of enter, which sets the time before it
 * switches the state, and counts the seconds since the last knockdown.
 */
#include "characters/combat/character_stun.h"

#include "characters/character_base.h"
#include "characters/states/stun_states.h"
#include "engine/scene/clock.h"

bool CharacterStun::RecieveStun(const Damage& damage) {
    if (!enter(CharacterStateType::Knockdown, damage.StunTime)) return false;
    stun_timer = 0;
    return true;
}

bool CharacterStun::RecieveIdleStun(float time) {
    // Has to be read before enter replaces the current state; null when he wasn't in a stun state.
    const auto* const fall = dynamic_cast<const StunState*>(character.CurrentState());
    if (!enter(CharacterStateType::IdleStun, time)) return false;
    character.getState<IdleStunState>(CharacterStateType::IdleStun)->SetFall(fall);
    return true;
}

void CharacterStun::Update() {
    if (IsStunCooldown()) stun_timer += engine::Clock::Delta();
}

bool CharacterStun::enter(CharacterStateType type, float time) {
    auto* const state = character.getState<StunState>(type);
    if (!state || character.IsDead() || character.IsInState(type)) return false;
    state->SetTime(time);
    character.setState(*state, true);
    return true;
}
