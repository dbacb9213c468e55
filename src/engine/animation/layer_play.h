#pragma once

#include <vector>

#include "engine/animation/controller.h"

namespace engine {

/// What the game has told an animator, by parameter.
class AnimatorValues {
public:
    /// 0 until somebody sets it.
    float Get(AnimatorKey key) const;
    void Set(AnimatorKey key, float value);
    void SetStart(AnimatorKey key, float value);  // unless somebody has set it already

    /// A trigger that was taken is still there for other layers until the end of the frame.
    void Take(AnimatorKey trigger) { taken.push_back(trigger); }
    const std::vector<AnimatorKey>& Taken() const { return taken; }
    void ForgetTaken();

private:
    std::vector<float> values;  // by the key's index; not-a-number until set
    std::vector<AnimatorKey> taken;
};

/// How far a layer has come in a state. Looping states count on.
struct Playhead {
    int state = 0;
    double time = 0;        // in seconds of the state
    double announced = -1;  // events up to here have come
};

struct DueEvent {
    double when;  // seconds since the frame began
    const ClipEvent* event;
};

/// Where one layer of an animator stands.
struct LayerPlay {
    Playhead current;
    Playhead next;      // while blending
    float blend = 0;    // its length in seconds, 0 outside of transitions
    float blended = 0;  // seconds of it that have passed
    float weight = 0;

    /// Takes the layer through one frame and adds the events that are passed. `size` is the figure's scale.
    void Advance(const AnimatorController::Layer& layer, double seconds, float size, AnimatorValues& values,
                 std::vector<DueEvent>& due);
};

}  // namespace engine
