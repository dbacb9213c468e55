/*
 * Plays a demon's arrival from one timer that starts with the flash. Update waits until the
 * demon's place is on the screen or the state is already ending, then counts the time, and
 * show_arrival derives scale, height and glow from it. The state may end once the timer is full.
 */
#include "ai/enemies/demons/demon_start_hidden_state.h"

#include <algorithm>

#include "characters/character_base.h"
#include "core/math/easing_functions.h"
#include "core/math/scene_math.h"
#include "engine/drawing/shape.h"
#include "engine/scene/clock.h"

namespace {

constexpr float kDelay = 0.5f, kDescentTime = 0.5f, kGlowTime = 1;  // seconds
constexpr float kStartHeight = 3;
constexpr float kStartScale = 0.001f;  // at 0 nothing below it has a direction

/// Not only his feet.
bool can_be_seen(const CharacterBase& demon) {
    return UtilsMath::IsWorldPointAtScreen(demon.Position()) &&
           UtilsMath::IsWorldPointAtScreen(demon.Position() + engine::kUp * (kStartHeight / 2));
}

}  // namespace

DemonStartHiddenState::DemonStartHiddenState(CharacterBase& owner, engine::Shape* skin)
    : StartHiddenState(owner, true), renderer(skin) {}

void DemonStartHiddenState::Start() {
    is_arriving = false;
    timer = 0;
    // At time 0 this shrinks the demon and lifts its skin before the base state starts.
    show_arrival();
    StartHiddenState::Start();
}

void DemonStartHiddenState::Update() {
    if (!is_arriving && (stateStatus == CharacterStateStatus::Ending || can_be_seen(character))) {
        is_arriving = true;
        // Named with its class, because the override here is empty to hold the flash back until
        // now.
        StartHiddenState::show_teleport_effect();
    }
    if (is_arriving && !canEnd()) {
        timer += engine::Clock::Delta();
        show_arrival();
    }
    StartHiddenState::Update();
}

bool DemonStartHiddenState::canEnd() const {
    // After 1.5 seconds. The descent is over after 1, so the glow fades last.
    return timer >= kDelay + kGlowTime;
}

void DemonStartHiddenState::endState() {
    // Whichever way it ends, the demon is left at full size, on the ground and without colour
    // overrides.
    timer = kDelay + kGlowTime;
    show_arrival();
    StartHiddenState::endState();
}

void DemonStartHiddenState::show_arrival() const {
    const auto progress = [this](EasingFunctions::Type easing, float duration) {
        // At 0.75 seconds the descent is half done and the glow a quarter, before easing. During
        // the delay both stay at 0.
        return EasingFunctions::GetValue(easing, std::clamp((timer - kDelay) / duration, 0.0f, 1.0f));
    };
    const float arrived = progress(EasingFunctions::Type::EaseOutSine, kDescentTime);
    character.Object().SetLocalScale(Vec3(std::max(arrived, kStartScale)));
    if (!renderer) return;

    renderer->Object().Parent()->SetLocalPosition({0, kStartHeight * (1 - arrived), 0});
    // Black in its place would put out the embers in its eyes.
    if (canEnd()) return renderer->ClearOverrides();
    renderer->OverrideColor("_EmissionColor",
                            {1 - progress(EasingFunctions::Type::EaseInCubic, kGlowTime), 0, 0, 1});
}
