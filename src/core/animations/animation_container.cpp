#include "core/animations/animation_container.h"

#include <algorithm>

#include "engine/scene/clock.h"

void AnimationContainer::AddAnimation(AnimationBase& animation, PlayMode mode, PlaySequence sequence,
                                      float delay) {
    animations.push_back({&animation, mode, sequence, delay});
}

void AnimationContainer::Clear() {
    is_playing = false;
    animations.clear();
}

void AnimationContainer::Play() {
    if (animations.empty()) return;
    is_playing = true;
    ToStartValues();
}

void AnimationContainer::ToStartValues() {
    for (AnimationStartDelay& entry : animations) {
        entry.timer = 0;
        entry.is_started = false;
        if (entry.play_mode == PlayMode::Reverse)
            entry.animation->ToEndValue();
        else
            entry.animation->ToStartValue();
    }
}

void AnimationContainer::ToEndValues() {
    for (AnimationStartDelay& entry : animations) {
        entry.timer = 1;
        entry.animation->Stop();
        if (entry.play_mode == PlayMode::Reverse)
            entry.animation->ToStartValue();
        else
            entry.animation->ToEndValue();
    }
    is_playing = false;
}

void AnimationContainer::Update() {
    // By number: those who listen to an animation may change the list or stop the sequence.
    for (std::size_t i = 0; is_playing && i < animations.size(); ++i) {
        const bool in_series = i > 0 && animations[i].play_sequence == PlaySequence::InSeries;
        if (in_series && !animations[i - 1].IsEnded()) return;
        animations[i].Update();
    }
    if (!is_playing || !std::ranges::all_of(animations, &AnimationStartDelay::IsEnded)) return;
    is_playing = false;
    event_complete.Run();
}

void AnimationContainer::AnimationStartDelay::Update() {
    if (is_started) return animation->Update();
    timer += engine::Clock::RealDelta();
    if (timer <= delay) return;
    is_started = true;
    if (play_mode == PlayMode::Reverse)
        animation->PlayReverse();
    else
        animation->Play();
}
