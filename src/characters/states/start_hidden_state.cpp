#include "characters/states/start_hidden_state.h"

#include "characters/character_base.h"
#include "characters/states/anim_vars.h"
#include "core/math/game_random.h"
#include "engine/scene/clock.h"

namespace {

constexpr float kMinStateTime = 0.5f;  // so that the animator has hidden him before it is told to show him

}  // namespace

void StartHiddenState::SetNeedUseTeleportEffect(bool use_teleport_effect, float animation_delay) {
    need_use_teleport_effect = use_teleport_effect;
    start_delay = animation_delay;
}

void StartHiddenState::Start() {
    stateStatus = CharacterStateStatus::Running;
    hold_character();
    state_timer = delay_timer = 0;
    set(AnimVars::StartHidden, true);
    set(AnimVars::AnimationVariant, animation_variant);
    if (start_delay > 0)
        set(AnimVars::AnimationSpeed, 0);
    else
        start_animation();
    show_teleport_effect();
}

void StartHiddenState::End() {
    if (!IsRunning()) return;
    stateStatus = CharacterStateStatus::Ending;
    if (state_timer > kMinStateTime) set(AnimVars::StartHidden, false);
}

void StartHiddenState::ForceEnd() {
    End();
    set(AnimVars::StartHidden, false);
    if (delay_timer < start_delay) start_animation();
    endState();
}

void StartHiddenState::Update() {
    const float delta = engine::Clock::Delta();
    if (delay_timer < start_delay) {
        delay_timer += delta;
        if (delay_timer >= start_delay) start_animation();
    }
    if (state_timer <= kMinStateTime) state_timer += delta;
    if (stateStatus != CharacterStateStatus::Ending) return;

    if (state_timer > kMinStateTime) set(AnimVars::StartHidden, false);
    if (need_rotate) turn_to_target();
    if (canEnd() && has_reached(animationLayer, endStateName, 0)) endState();
}

void StartHiddenState::show_teleport_effect() {
    if (need_use_teleport_effect && !character.TeleportEffect().empty())
        AssetsManager::InstantiateAsync(character.TeleportEffect(), character.Position());
}

void StartHiddenState::endState() {
    stateStatus = CharacterStateStatus::Done;
    release_character();
    character.onHiddenStateEnd();
}

bool StartHiddenState::canEnd() const {
    return state_timer > kMinStateTime;
}

/// Those who rise together don't move as one.
void StartHiddenState::start_animation() {
    set(AnimVars::AnimationSpeed, GameRandom::Rand(0.85f, 1.15f, GameRandom::Main));
}
