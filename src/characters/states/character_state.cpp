#include "characters/states/character_state.h"

#include <cmath>

#include "characters/character_base.h"
#include "characters/states/anim_vars.h"
#include "core/math/directions.h"
#include "rules/game_state.h"

CharacterState::CharacterState(CharacterBase& owner, CharacterStateType type)
    : character(owner), animator(owner.Animator()), stateType(type) {}

bool CharacterState::has_reached(int layer, std::string_view state, int layer_at_rest) const {
    return !animator || (animator->State(layer) == state && !animator->IsInTransition(layer_at_rest));
}

void CharacterState::hold_character() {
    character.SetBusy(true);
    character.SetCanMove(false);
}

void CharacterState::release_character() {
    character.SetBusy(false);
    character.SetCanMove(true);
}

void CharacterState::rotateWholeBody(Vec3 direction) {
    constexpr float kWithoutSteps = 5;  // degrees
    const float angle = UtilsMath::SignedAngle(character.CurrentDirection(), direction);
    const bool turns = std::abs(angle) > kWithoutSteps && !GameState::IsPaused();
    set(AnimVars::TurnLoopBattle, turns);
    if (turns && !isTurning) set(AnimVars::Rotation, std::copysign(character.battleBodyMinTurnAngle, angle));
    isTurning = character.RotateBody(direction) && turns;
}

void CharacterState::straighten_upper_body() {
    if (character.UpperBodyAngle() != 0) character.RotateUpperBody(character.CurrentDirection());
}

void CharacterState::turn_to_target() {
    const CharacterBase* const target = character.AttackTarget();
    character.RotateBody(target ? target->Position() - character.Position() : character.TargetDirection(),
                         character.battleRotationSpeed, 0, false);
}
