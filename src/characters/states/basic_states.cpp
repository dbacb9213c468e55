/*
 * Drives the animator through standing, walking and dying. Start sets the flag of the state and
 * End clears it and goes straight to Done, with no Ending phase. In between, Update turns the body
 * and refreshes whatever changes from frame to frame. Random variants keep idling and deaths from
 * looking alike.
 */
#include "characters/states/basic_states.h"

#include <cmath>
#include <string>

#include "characters/character_base.h"
#include "characters/states/anim_vars.h"
#include "core/math/game_random.h"
#include "engine/scene/clock.h"

using GameRandom::Main;

void IdleState::Start() {
    stateStatus = CharacterStateStatus::Running;
    set(AnimVars::Idle, true);
    change_animation_variant();
}

void IdleState::End() {
    stateStatus = CharacterStateStatus::Done;
    set(AnimVars::Idle, false);
    set(AnimVars::TurnLoopBattle, false);
}

void IdleState::Update() {
    rotateWholeBody(character.TargetDirection());
    straighten_upper_body();
    timer += engine::Clock::Delta();
    // A new variant comes after a random wait of 2 to 10 seconds; the call in Start has already
    // set the first wait.
    if (timer > change_time) change_animation_variant();
}

void IdleState::change_animation_variant() {
    set(AnimVars::AnimationVariant, GameRandom::Rand(0, character.IdleVariantsCount(), Main));
    timer = 0;
    change_time = GameRandom::Rand(2.f, 10.f, Main);
}

void MotionState::Start() {
    stateStatus = CharacterStateStatus::Running;
    set(AnimVars::Move, true);
    set(AnimVars::MoveRight, 0);
    show_speed();
}

void MotionState::End() {
    stateStatus = CharacterStateStatus::Done;
    set(AnimVars::Move, false);
    set(AnimVars::TurnLoopBattle, false);
    set(AnimVars::Speed, std::abs(character.Speed()));
}

void MotionState::Update() {
    // Without automatic rotation the body is left alone here, and only the speed and the mode are
    // passed on.
    if (character.IsAutoRotate()) {
        const Vec3 direction = character.MoveDirection();
        if (character.MoveWithRotationAnimation())
            rotateWholeBody(direction);
        else
            character.RotateBody(direction);
        character.RotateUpperBody(direction);
    }
    // A speed of -2 is shown as Speed 2 with MoveForward -1.
    show_speed();
    set(AnimVars::MoveMode, character.MoveMode() == MovementMode::Run);
}

void MotionState::show_speed() const {
    // No clip plays backwards; there is one for walking so.
    set(AnimVars::Speed, std::abs(character.Speed()));
    set(AnimVars::MoveSpeedMultiplier, std::abs(character.AnimationMoveSpeedMultiplier()));
    set(AnimVars::MoveForward, character.Speed() < 0 ? -1 : 1);
}

void DieState::Start() {
    stateStatus = CharacterStateStatus::Running;
    // Kept in a member because ForceStart builds the name of the clip from it.
    variant = GameRandom::Rand(0, character.DieVariantsCount(), Main);
    set(AnimVars::AnimationVariant, variant);
    set(AnimVars::Die, true);
    character.SetDieColliderEnabled(true);
}

void DieState::End() {
    stateStatus = CharacterStateStatus::Done;
    // The animator may have been switched off while he lay dead; it has to run again to leave the
    // death clip.
    if (animator) animator->SetEnabled(true);
    set(AnimVars::Die, false);
}

void DieState::ForceStart() {
    // A death that is already running keeps its variant, so the clip below matches the one the
    // animator was told of.
    if (!IsRunning()) Start();
    // Variants count from 0 and clips from 1, so variant 0 plays "Death1". Starting at 0.95 shows
    // him almost at the end of the fall.
    if (animator) animator->Play(character.DieAnimationLayer(), "Death" + std::to_string(variant + 1), 0.95f);
}
