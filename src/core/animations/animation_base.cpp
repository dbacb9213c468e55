#include "core/animations/animation_base.h"

#include <algorithm>
#include <limits>

#include "engine/scene/clock.h"

void AnimationBase::Play() {
    is_reversed = false;
    is_playing = true;
    timer = 0;
    event_action.Run(AnimationAction::Started);
}

void AnimationBase::Play(float start_progress) {
    is_reversed = false;
    is_playing = true;
    timer = std::clamp(start_progress, 0.0f, 1.0f) * duration;
    apply(timer / duration);
    event_action.Run(AnimationAction::Started);
}

void AnimationBase::PlayReverse() {
    is_playing = true;
    is_reversed = true;
    event_action.Run(AnimationAction::Started);
}

void AnimationBase::Update() {
    if (!is_playing) return;
    const float step = engine::Clock::RealDelta();
    timer = std::clamp(is_reversed ? timer - step : timer + step, 0.0f, duration);
    const bool at_end = is_reversed ? timer < std::numeric_limits<float>::epsilon() : timer >= duration;
    if (at_end && is_looped) {
        timer = is_reversed ? duration : 0;
    } else if (at_end) {
        is_playing = false;
        event_action.Run(AnimationAction::Ended);
    }
    apply(timer / duration);
}

void AnimationBase::ToStart() {
    timer = 0;
    current_value = 0;
}

void AnimationBase::ToEnd() {
    timer = duration;
    current_value = 1;
}

void AnimationBase::ToStartValue() {
    ToStart();
    apply(current_value);
}

void AnimationBase::ToEndValue() {
    timer = duration;
    apply(1);
}

bool AnimationBase::IsEnded() const {
    return !is_playing && 1 - timer / duration < std::numeric_limits<float>::epsilon();
}

void AnimationBase::Describe(engine::Fields& fields) {
    fields("duration", duration);
    if (duration > 0) return;
    fields.Complain("duration", "must be above 0");
    duration = 0.1f;
}

void AnimationBase::apply(float progress) {
    current_value = modify_value(progress);
    set_value(current_value);
}
