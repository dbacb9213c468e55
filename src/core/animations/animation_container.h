#pragma once

#include <cstdint>
#include <vector>

#include "core/animations/animation_base.h"

/// Plays several animations as one sequence. They belong to the container's owner, who steps only the
/// container.
class AnimationContainer {
public:
    enum class PlayMode : std::int32_t { Forward, Reverse };
    /// With the entry before it, or once that has ended.
    enum class PlaySequence : std::int32_t { Parallel, InSeries };

    void AddAnimation(AnimationBase& animation, PlayMode mode, PlaySequence sequence, float delay = 0);
    void Clear();

    /// From the start; an empty one doesn't play.
    void Play();
    void Stop() { is_playing = false; }
    void Continue() { is_playing = true; }
    void ToStartValues();
    /// Also stops it, without `EventComplete`.
    void ToEndValues();

    void Update();

    bool IsPlaying() const { return is_playing; }
    GameEvent::Event<>& EventComplete() { return event_complete; }

private:
    struct AnimationStartDelay {
        AnimationBase* animation;
        PlayMode play_mode;
        PlaySequence play_sequence;
        float delay;  // seconds
        float timer = 0;
        bool is_started = false;

        bool IsEnded() const { return is_started && !animation->IsPlaying(); }
        void Update();
    };

    std::vector<AnimationStartDelay> animations;
    bool is_playing = false;
    GameEvent::EventInvoker<> event_complete;
};
