/*
 * Runs four special states of enemies, each of which holds the character in Start and releases him
 * when it is done. Calling minions and taking from the ground go from Running to Ending when asked
 * to end, and Update waits for the animator to reach "Wait" before releasing him. The flip ignores
 * such a request and times itself, while the cage is left at once, without an Ending phase.
 */
#include "characters/states/action_states.h"

#include "ai/ai_manager.h"
#include "characters/character_base.h"
#include "characters/states/anim_vars.h"
#include "core/math/game_random.h"
#include "core/math/scene_math.h"
#include "engine/scene/clock.h"

using GameRandom::Main;

void CallMinionsState::Start() {
    stateStatus = CharacterStateStatus::Running;
    hold_character();
    set(AnimVars::CallMinions, true);
}

void CallMinionsState::End() {
    // Only a running state can begin to end; a second request leaves the wait for the clip as it
    // is.
    if (!IsRunning()) return;
    stateStatus = CharacterStateStatus::Ending;
    set(AnimVars::CallMinions, false);
}

void CallMinionsState::ForceEnd() {
    // End clears the animator's flag if that hasn't happened yet; end_state then releases him
    // without waiting for "Wait".
    End();
    end_state();
}

void CallMinionsState::Update() {
    if (stateStatus == CharacterStateStatus::Ending && has_reached(actions_layer, "Wait", 0)) end_state();
}

void CallMinionsState::end_state() {
    stateStatus = CharacterStateStatus::Done;
    release_character();
}

void TakeFromGroundState::Start() {
    stateStatus = CharacterStateStatus::Running;
    hold_character();
    set(AnimVars::TakeFromGround, true);
    // Out of the camera's sight the pickup takes effect at once, at the start of the state.
    if (!UtilsMath::IsWorldPointAtScreen(character.Position())) character.OnTakeFromGround();
}

void TakeFromGroundState::End() {
    if (!IsRunning()) return;
    stateStatus = CharacterStateStatus::Ending;
    set(AnimVars::TakeFromGround, false);
}

void TakeFromGroundState::ForceEnd() {
    End();
    end_state();
}

void TakeFromGroundState::Update() {
    if (stateStatus == CharacterStateStatus::Ending && has_reached(animation_layer, "Wait")) end_state();
}

void TakeFromGroundState::end_state() {
    stateStatus = CharacterStateStatus::Done;
    release_character();
}

void FlipState::Start() {
    stateStatus = CharacterStateStatus::Running;
    hold_character();
    state_timer = 0;
    set(AnimVars::Flip, true);
}

void FlipState::Update() {
    constexpr float kMinDuration = 0.5f;
    // The direction is renewed every frame, so he keeps facing a target that moves. Without a
    // target the last direction stays.
    if (const CharacterBase* target = character.AttackTarget())
        character.SetTargetDirection(target->Position() - character.Position());
    turn_to_target();

    state_timer += engine::Clock::Delta();
    // "Idle" isn't looked at before half a second has passed, so an animator that hasn't left it
    // yet can't end the flip early. With frames of 0.2 seconds, the third one reaches 0.6 and
    // moves on to Ending.
    if (IsRunning() && state_timer >= kMinDuration) stateStatus = CharacterStateStatus::Ending;
    if (stateStatus == CharacterStateStatus::Ending && has_reached(0, "Idle")) endState();
}

void FlipState::endState() {
    stateStatus = CharacterStateStatus::Done;
    release_character();
    set(AnimVars::Flip, false);
}

void InCageState::Start() {
    stateStatus = CharacterStateStatus::Running;
    hold_character();
    character.SetCollisionEnabled(false);
    if (!animator) return;

    set(AnimVars::InCage, true);
    // This has to be 0 or 1, since change_animation_variant swaps the two by subtracting from 1.
    variant = GameRandom::Rand(0, 2, Main);
    set(AnimVars::AnimationVariant, variant);
    set(AnimVars::AnimationSpeed, GameRandom::Rand(0.9f, 1.1f, Main));
    // The random starting point and speed keep several captives from moving in step.
    animator->Play(0, variant == 0 ? "InCage_A" : "InCage_B", GameRandom::GetValue(Main));
}

void InCageState::End() {
    if (!IsRunning()) return;
    stateStatus = CharacterStateStatus::Done;
    set(AnimVars::InCage, false);
    release_character();
    // A dead character leaves the cage with his collision still off.
    if (!character.IsDead()) character.SetCollisionEnabled(true);
    AIManager::SetCharacterSignalsEnabled(character.CharacterId(), true);
}

void InCageState::Update() {
    timer += engine::Clock::Delta();
    if (timer > change_time) change_animation_variant();
}

void InCageState::change_animation_variant() {
    variant = 1 - variant;
    set(AnimVars::AnimationVariant, variant);
    timer = 0;
    change_time = GameRandom::Rand(5.f, 10.f, Main);
}
