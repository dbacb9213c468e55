#include <stdexcept>
#include <utility>

#include "characters/character_base.h"
#include "characters/states/character_battle_state.h"
#include "characters/states/start_hidden_state.h"
#include "engine/base/enum_words.h"

namespace {

/// Asking for a state that his kind doesn't have is a mistake of whoever asks.
CharacterState& state_of(const CharacterBase& character, CharacterStateType type) {
    if (CharacterState* const state = character.getState(type)) return *state;
    throw std::logic_error(character.Object().Name() + " has no state " +
                           std::string(engine::EnumText(type)));
}

}  // namespace

void CharacterBase::setState(CharacterState& state, bool force) {
    if (&state == currentState) return;
    if (currentState && force) {
        currentState->ForceEnd();
    } else if (currentState) {
        currentState->End();
        if (currentState->StateStatus() != CharacterStateStatus::Done) {
            set_next_state(&state);
            return;
        }
    }
    change_state(state);
}

void CharacterBase::setState(CharacterStateType new_state, bool force) {
    setState(state_of(*this, new_state), force);
}

void CharacterBase::forceSetState(CharacterStateType new_state) {
    CharacterState& state = state_of(*this, new_state);
    if (currentState) currentState->ForceEnd();
    currentState = &state;
    state.ForceStart();
    set_next_state(nullptr);
}

bool CharacterBase::IsInState(CharacterStateType type) const {
    return currentState && currentState->StateType() == type;
}

bool CharacterBase::IsStunned() const {
    return IsInState(CharacterStateType::Knockdown) || IsInState(CharacterStateType::Knockout) ||
           IsInState(CharacterStateType::IdleStun);
}

void CharacterBase::Idle(bool force) {
    set_speed(0, MovementMode::Walk);
    stop_body();
    is_moving = false;
    setState(CharacterStateType::Idle, force);
}

void CharacterBase::Flip(Vec3 position) {
    flip_point = position;
    setState(CharacterStateType::Flip, false);
}

void CharacterBase::SetStartHidden(bool hidden, int variant, bool need_use_teleport_effect,
                                   float start_animation_delay) {
    is_hidden = hidden;
    if (!hidden) return Idle();

    SetCollisionEnabled(false);
    if (auto* state = getState<StartHiddenState>(CharacterStateType::StartHidden)) {
        state->SetAnimationVariant(variant);
        state->SetNeedUseTeleportEffect(need_use_teleport_effect, start_animation_delay);
    }
    setState(CharacterStateType::StartHidden, false);
}

void CharacterBase::onStunStateEnd() {
    if (!IsDead() && !nextState) Idle();
}

void CharacterBase::onHiddenStateEnd() {
    is_hidden = false;
    if (!IsDead()) SetCollisionEnabled(true);
}

void CharacterBase::add_state(std::unique_ptr<CharacterState> state) {
    auto& place = states[static_cast<std::size_t>(state->StateType())];
    if (place) throw std::logic_error(Object().Name() + " has this state already");
    place = std::move(state);
}

void CharacterBase::change_state(CharacterState& new_state) {
    currentState = &new_state;
    new_state.Start();
    set_next_state(nullptr);
}

void CharacterBase::set_next_state(CharacterState* state) {
    const CharacterState* const dropped = std::exchange(nextState, state);
    if (!dropped || dropped == state || dropped == currentState) return;
    // He is marked as hidden from the order on, and only the end of that state takes the mark back.
    if (dropped->StateType() == CharacterStateType::StartHidden) onHiddenStateEnd();
}

void CharacterBase::update_state() {
    if (!currentState) {
        if (nextState) change_state(*nextState);
        return;
    }
    if (nextState && currentState->StateStatus() == CharacterStateStatus::Done) change_state(*nextState);
    currentState->Update();
}

CharacterBattleState* CharacterBase::battle_state() const {
    return IsInState(CharacterStateType::Battle) ? static_cast<CharacterBattleState*>(currentState) : nullptr;
}
