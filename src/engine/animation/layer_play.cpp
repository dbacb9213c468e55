/*
 * Moves one animator layer through a frame. Advance sets up a LayerRun, whose Run takes turns at
 * finishing a blend, looking for the next transition and playing up to it. MoveTo advances a
 * playhead together with the frame's clock `now` and has Announce give each event it passes a
 * moment in the frame. Conditions, speeds and triggers go through AnimatorValues, which the layers
 * share, so ForgetTaken belongs after the last layer of a frame.
 */
#include "engine/animation/layer_play.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {
namespace {

using Controller = AnimatorController;

/// Nobody plays faster; what is beyond is a division by nothing in a speed.
constexpr double kFastest = 100;

/// Takes one layer through one frame. Time is cut where a transition begins or ends, so that the same
/// happens at every frame rate.
struct LayerRun {
    const Controller::Layer& layer;
    LayerPlay& play;
    float size;
    AnimatorValues& values;
    std::vector<DueEvent>& due;
    // Has to stay below `values`: members are initialised in the order of their declaration, and
    // this one reads it.
    std::size_t first_taken = values.Taken().size();  // those before were taken by other layers
    double now = 0;

    const Controller::State& StateOf(const Playhead& head) const {
        return layer.states[static_cast<std::size_t>(head.state)];
    }

    // A speed factor nobody has set is 0 and halts the state. A figure of size 2 strides at half
    // speed. The lower bound keeps time from running backwards.
    double SpeedOf(const Playhead& head) const {
        const Controller::State& state = StateOf(head);
        double speed = state.speed_factor ? state.speed * values.Get(*state.speed_factor) : state.speed;
        if (state.strides) speed /= size;
        return std::isnan(speed) ? 0 : std::clamp(speed, 0.0, kFastest);
    }

    void Run(double seconds) {
        constexpr int kMostChanges = 8;  // states that lead to each other at once end here
        for (int changes = 0; changes < kMostChanges; ++changes) {
            if (play.blend > 0) {
                const double step = std::min(seconds - now, static_cast<double>(play.blend - play.blended));
                play.current.time += step * SpeedOf(play.current);  // being left, it announces nothing
                play.blended += static_cast<float>(step);
                // This also moves `now` on by the step, so the state being left is advanced by
                // hand above, or the step would count twice.
                MoveTo(play.next, play.next.time + step * SpeedOf(play.next), step);
                // A blend that is unfinished here has used up the whole frame. The tolerance is
                // for `blended`, a float that adds up small steps and may stop just short of
                // `blend`.
                if (play.blend - play.blended > 1e-6f) return;
                play.current = play.next;
                play.blend = 0;
            }
            double wait = 0;
            const Controller::Transition* transition = FindNext(seconds - now, wait);
            if (!transition) break;
            const double speed = SpeedOf(play.current);
            // The larger value makes up for rounding, which could stop the head a hair before the
            // earliest moment and miss an event right on it. A state already past that moment
            // stays where it is.
            MoveTo(play.current, std::max(play.current.time + wait * speed, Earliest(*transition)), wait);
            Begin(*transition);
        }
        const double left = seconds - now;
        if (play.blend <= 0) MoveTo(play.current, play.current.time + left * SpeedOf(play.current), left);
    }

    // In seconds of the state, not of the frame. A state without a clip ends at 0, so it can be
    // left at once.
    double Earliest(const Controller::Transition& transition) const {
        const Clip* clip = StateOf(play.current).clip;
        if (transition.at_end) return clip ? clip->Length() : 0;
        return transition.after;
    }

    /// The transition that may begin soonest within `most` seconds.
    const Controller::Transition* FindNext(double most, double& wait) const {
        const Controller::Transition* soonest = nullptr;
        const double speed = SpeedOf(play.current);
        for (const Controller::Transition& transition : StateOf(play.current).transitions) {
            const double missing = Earliest(transition) - play.current.time;
            // With the state at 0.9, an earliest moment of 1.0 and speed 2, 0.1 is missing and the
            // wait is 0.05 seconds. A halted state with something missing is passed over here, so
            // the division never meets a speed of 0.
            if (missing > 0 && missing > most * speed) continue;
            const double its_wait = missing > 0 ? missing / speed : 0;
            // On a tie the one listed first stays.
            if (soonest && its_wait >= wait) continue;
            if (!std::all_of(transition.conditions.begin(), transition.conditions.end(),
                             [&](const auto& condition) { return Holds(condition); }))
                continue;
            soonest = &transition;
            wait = its_wait;
        }
        return soonest;
    }

    bool Holds(const Controller::Condition& condition) const {
        const auto& taken = values.Taken();
        // What this layer took earlier in the frame no longer holds for it, though its value is
        // still set. Otherwise one trigger could carry it through several transitions at once.
        if (condition.is_trigger && std::find(taken.begin() + static_cast<std::ptrdiff_t>(first_taken),
                                              taken.end(), condition.key) != taken.end())
            return false;
        const float value = values.Get(condition.key);
        switch (condition.test) {
            case Controller::Condition::Test::Equal:
                return value == condition.value;
            case Controller::Condition::Test::NotEqual:
                return value != condition.value;
            case Controller::Condition::Test::Less:
                return value < condition.value;
            case Controller::Condition::Test::AtMost:
                return value <= condition.value;
            case Controller::Condition::Test::Greater:
                return value > condition.value;
            case Controller::Condition::Test::AtLeast:
                return value >= condition.value;
        }
        return false;
    }

    void Begin(const Controller::Transition& transition) {
        for (const Controller::Condition& condition : transition.conditions)
            if (condition.is_trigger) values.Take(condition.key);
        // `announced` starts at -1, so the next MoveTo still brings an event at 0 and those that
        // the start skips.
        const Playhead entered{transition.target,
                               layer.states[static_cast<std::size_t>(transition.target)].start};
        if (transition.blend > 0) {
            play.next = entered;
            play.blend = transition.blend;
            play.blended = 0;
        } else {
            play.current = entered;
        }
    }

    /// Takes `seconds` of the frame and announces the events that are passed.
    void MoveTo(Playhead& head, double time, double seconds) {
        const double from = head.time;
        head.time = time;
        // Announce needs the old `announced` and the old `now`, so both change after it. A looping
        // clip without events would keep it running for ever.
        if (const Clip* clip = StateOf(head).clip; clip && !clip->Events().empty())
            Announce(*clip, head, from, seconds);
        head.announced = time;
        now += seconds;
    }

    void Announce(const Clip& clip, const Playhead& head, double from, double seconds) {
        const bool loops = clip.Loops() && clip.Length() > 0;
        // With a length of 2 and events announced up to 5, this gives round 1, which begins at 2.
        // What has come already is skipped below.
        double round = loops ? std::max(0.0, std::floor(head.announced / clip.Length()) - 1) : 0;
        for (;; ++round) {
            for (const ClipEvent& event : clip.Events()) {
                const double at = round * clip.Length() + event.time;
                if (at <= head.announced) continue;
                // Ending at the first event beyond the head relies on events sorted by time.
                if (at > head.time) return;
                // When the head goes from 1.0 to 1.2 in 0.1 seconds, an event at 1.1 has share 0.5
                // and is due 0.05 seconds after `now`. One that lies before `from` is due at once.
                const double share = head.time > from ? std::max(0.0, (at - from) / (head.time - from)) : 0;
                due.push_back({now + seconds * share, &event});
            }
            if (!loops) return;
        }
    }
};

}  // namespace

void LayerPlay::Advance(const Controller::Layer& layer, double seconds, float size, AnimatorValues& values,
                        std::vector<DueEvent>& due) {
    LayerRun{layer, *this, size, values, due}.Run(seconds);
    // During a blend the state being entered counts already. Layers advanced after this one see
    // the new number in the same frame.
    if (layer.state_key) values.Set(*layer.state_key, static_cast<float>((blend > 0 ? next : current).state));
}

float AnimatorValues::Get(AnimatorKey key) const {
    const auto index = static_cast<std::size_t>(key.Index());
    return index < values.size() && !std::isnan(values[index]) ? values[index] : 0;
}

void AnimatorValues::Set(AnimatorKey key, float value) {
    const auto index = static_cast<std::size_t>(key.Index());
    // Keys skipped by the growth stay unset, so SetStart can still fill them.
    if (index >= values.size()) values.resize(index + 1, std::numeric_limits<float>::quiet_NaN());
    values[index] = value;
}

void AnimatorValues::SetStart(AnimatorKey key, float value) {
    const auto index = static_cast<std::size_t>(key.Index());
    if (index >= values.size() || std::isnan(values[index])) Set(key, value);
}

void AnimatorValues::ForgetTaken() {
    // A trigger that two layers took is merely cleared twice. One set again since it was taken is
    // cleared as well.
    for (const AnimatorKey trigger : taken) Set(trigger, 0);
    taken.clear();
}

}  // namespace engine
