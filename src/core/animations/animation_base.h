#pragma once

#include <cstdint>

#include "engine/templates/fields.h"
#include "events/event.h"

/// Moves one value of the interface over a time. Whoever owns it calls `Update` each frame. It runs on real
/// time, since an open window pauses the game.
class AnimationBase : public engine::Embedded {
public:
    enum class AnimationAction : std::int32_t { Started, Ended };

    /// Forwards from the start; the first value shows in the next update.
    void Play();
    /// From a point between 0 and 1, which shows at once.
    void Play(float start_progress);
    /// For the answer to a press: a second press doesn't make it jump.
    void PlayUnlessPlaying() {
        if (!is_playing) Play();
    }
    /// Backwards from where it stands.
    void PlayReverse();
    /// Stays where it is.
    void Stop() { is_playing = false; }
    void SetLooped(bool looped) { is_looped = looped; }
    void SetDuration(float seconds) { duration = seconds; }

    virtual void Update();

    // These two show nothing, unlike the next two.
    virtual void ToStart();
    void ToEnd();
    void ToStartValue();
    void ToEndValue();

    /// `Ended` comes just before the last value shows.
    GameEvent::Event<AnimationAction>& EventAction() { return event_action; }
    float Duration() const { return duration; }
    bool IsPlaying() const { return is_playing; }
    bool IsReversed() const { return is_reversed; }
    bool IsEnded() const;

    void Describe(engine::Fields& fields) override;

protected:
    /// From the progress, 0 to 1, to the value.
    virtual float modify_value(float progress) = 0;
    virtual void set_value(float value) = 0;

    float current_value = 0;

private:
    void apply(float progress);

    float duration = 0.1f;  // seconds
    float timer = 0;
    bool is_reversed = false;
    bool is_looped = false;
    bool is_playing = false;
    GameEvent::EventInvoker<AnimationAction> event_action;
};
