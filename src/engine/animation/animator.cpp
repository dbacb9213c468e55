#include "engine/animation/animator.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

#include "engine/base/log.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/steps.h"
#include "engine/templates/fields.h"

namespace engine {
namespace {

using Controller = AnimatorController;

/// How far a layer has come in a state. Looping states count on.
struct Playhead {
    int state = 0;
    double time = 0;        // in seconds of the state
    double announced = -1;  // events up to here have come
};

struct LayerPlay {
    Playhead current;
    Playhead next;      // while blending
    float blend = 0;    // its length in seconds, 0 outside of transitions
    float blended = 0;  // seconds of it that have passed
    float weight = 0;
};

struct Joint {
    Ref<SceneObject> object;
    Vec3 position{0};  // at rest
    Quat rotation = kNoRotation;
    bool written = false;  // the last frame left it away from rest
};

struct DueEvent {
    double when;  // seconds since the frame began
    const ClipEvent* event;
};

/// Sums up what the clips of one layer want of each joint.
struct Mix {
    std::vector<JointPose> poses;
    std::vector<float> shares;
};

std::vector<Animator*> active_animators;  // in the order in which they became active

const std::string kNoState;

/// Nobody plays faster; what is beyond is a division by nothing in a speed.
constexpr double kFastest = 100;

}  // namespace

struct Animator::Playing {
    Asset<Controller> controller;
    std::vector<float> values;  // by the key's index; not-a-number until somebody sets one
    std::vector<LayerPlay> layers;
    std::vector<Joint> joints;
    bool bound = false;
    std::vector<AnimatorKey> taken_triggers;  // in this frame
    std::vector<DueEvent> due;

    float Value(AnimatorKey key) const {
        const auto index = static_cast<std::size_t>(key.Index());
        return index < values.size() && !std::isnan(values[index]) ? values[index] : 0;
    }
    void SetValue(AnimatorKey key, float value) {
        const auto index = static_cast<std::size_t>(key.Index());
        if (index >= values.size()) values.resize(index + 1, std::numeric_limits<float>::quiet_NaN());
        values[index] = value;
    }

    /// The layer whose states this one shows, or null for numbers without states.
    const Controller::Layer* StateLayer(int& layer) const {
        if (!controller || layer < 0 || layer >= static_cast<int>(layers.size())) return nullptr;
        if (const int follows = LayerAt(layer).follows; follows >= 0) layer = follows;
        return LayerAt(layer).states.empty() ? nullptr : &LayerAt(layer);
    }
    const Controller::Layer& LayerAt(int layer) const {
        return controller->layers[static_cast<std::size_t>(layer)];
    }
    LayerPlay& PlayAt(int layer) { return layers[static_cast<std::size_t>(layer)]; }

    void Bind(const SceneObject& root);
    void Advance(double seconds);
    void Write();

private:
    struct LayerRun;
    void mix_state(const Playhead& head, const Controller::Layer& layer, float share);
    void mix_clip(const Clip& clip, double time, float share);
    void mix_layer(int layer, const LayerPlay& play);
};

/// Takes one layer through one frame. Time is cut where a transition begins or ends, so that the same
/// happens at every frame rate.
struct Animator::Playing::LayerRun {
    Playing& playing;
    const Controller::Layer& layer;
    LayerPlay& play;
    std::size_t first_taken = playing.taken_triggers.size();  // those before were taken by other layers
    double now = 0;

    const Controller::State& StateOf(const Playhead& head) const {
        return layer.states[static_cast<std::size_t>(head.state)];
    }

    double SpeedOf(const Playhead& head) const {
        const Controller::State& state = StateOf(head);
        const double speed =
            state.speed_factor ? state.speed * playing.Value(*state.speed_factor) : state.speed;
        return std::isnan(speed) ? 0 : std::clamp(speed, 0.0, kFastest);
    }

    void Run(double seconds) {
        constexpr int kMostChanges = 8;  // states that lead to each other at once end here
        for (int changes = 0; changes < kMostChanges; ++changes) {
            if (play.blend > 0) {
                const double step = std::min(seconds - now, static_cast<double>(play.blend - play.blended));
                play.current.time += step * SpeedOf(play.current);  // being left, it announces nothing
                play.blended += static_cast<float>(step);
                MoveTo(play.next, play.next.time + step * SpeedOf(play.next), step);
                if (play.blend - play.blended > 1e-6f) return;
                play.current = play.next;
                play.blend = 0;
            }
            double wait = 0;
            const Controller::Transition* transition = FindNext(seconds - now, wait);
            if (!transition) break;
            const double speed = SpeedOf(play.current);
            MoveTo(play.current, std::max(play.current.time + wait * speed, Earliest(*transition)), wait);
            Begin(*transition);
        }
        const double left = seconds - now;
        if (play.blend <= 0) MoveTo(play.current, play.current.time + left * SpeedOf(play.current), left);
    }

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
            if (missing > 0 && missing > most * speed) continue;
            const double its_wait = missing > 0 ? missing / speed : 0;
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
        const auto& taken = playing.taken_triggers;
        if (condition.is_trigger && std::find(taken.begin() + static_cast<std::ptrdiff_t>(first_taken),
                                              taken.end(), condition.key) != taken.end())
            return false;
        const float value = playing.Value(condition.key);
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
            if (condition.is_trigger) playing.taken_triggers.push_back(condition.key);
        const Playhead entered{transition.target};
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
        if (const Clip* clip = StateOf(head).clip; clip && !clip->Events().empty())
            Announce(*clip, head, from, seconds);
        head.announced = time;
        now += seconds;
    }

    void Announce(const Clip& clip, const Playhead& head, double from, double seconds) {
        const bool loops = clip.Loops() && clip.Length() > 0;
        double round = loops ? std::max(0.0, std::floor(head.announced / clip.Length()) - 1) : 0;
        for (;; ++round) {
            for (const ClipEvent& event : clip.Events()) {
                const double at = round * clip.Length() + event.time;
                if (at <= head.announced) continue;
                if (at > head.time) return;
                const double share = head.time > from ? std::max(0.0, (at - from) / (head.time - from)) : 0;
                playing.due.push_back({now + seconds * share, &event});
            }
            if (!loops) return;
        }
    }
};

void Animator::Playing::Advance(double seconds) {
    for (std::size_t i = 0; i < layers.size(); ++i)
        if (!controller->layers[i].states.empty())
            LayerRun{*this, controller->layers[i], layers[i]}.Run(seconds);
    for (const AnimatorKey trigger : taken_triggers) SetValue(trigger, 0);
    taken_triggers.clear();
    std::stable_sort(due.begin(), due.end(),
                     [](const DueEvent& a, const DueEvent& b) { return a.when < b.when; });
}

namespace {

// What one animator after the other writes its joints with.
Mix mix;
std::vector<JointPose> result, sampled;
std::vector<char> touched;

float Eased(float share) {
    return share * share * (3 - 2 * share);
}

Quat Blend(const Quat& from, const Quat& to, float share) {
    const float sign = glm::dot(from, to) < 0 ? -1.0f : 1.0f;
    return glm::normalize(from * (1 - share) + to * (sign * share));
}

}  // namespace

void Animator::Playing::Bind(const SceneObject& root) {
    bound = true;
    joints.assign(controller->joints.size(), {});
    std::string missing;
    for (std::size_t i = 0; i < joints.size(); ++i) {
        SceneObject* object = root.FindNamed(controller->joints[i]);
        if (object)
            joints[i] = {object, object->LocalPosition(), object->LocalRotation()};
        else
            missing += (missing.empty() ? "" : ", ") + controller->joints[i];
    }
    if (!missing.empty())
        log::Warning(controller->address + ".xml: '" + root.Path() + "' has no joint " + missing);
}

void Animator::Playing::mix_clip(const Clip& clip, double time, float share) {
    if (share <= 0) return;
    sampled.resize(std::max(sampled.size(), clip.Joints().size()));
    clip.Sample(time, sampled.data());
    for (std::size_t i = 0; i < clip.Joints().size(); ++i) {
        const auto joint = static_cast<std::size_t>(clip.Joints()[i]);
        JointPose& sum = mix.poses[joint];
        if (mix.shares[joint] == 0) sum = {Quat(0, 0, 0, 0), Vec3(0)};
        const float sign = glm::dot(sum.rotation, sampled[i].rotation) < 0 ? -1.0f : 1.0f;
        sum.rotation = sum.rotation + sampled[i].rotation * (sign * share);
        sum.offset += sampled[i].offset * share;
        mix.shares[joint] += share;
    }
}

void Animator::Playing::mix_state(const Playhead& head, const Controller::Layer& layer, float share) {
    const Controller::State& state = layer.states[static_cast<std::size_t>(head.state)];
    if (!state.clip) return;
    if (!state.directions) return mix_clip(*state.clip, head.time, share);
    const Controller::Directions& directions = *state.directions;
    const float forward = std::clamp(Value(directions.forward), -1.0f, 1.0f) * 0.5f + 0.5f;
    const float right = std::clamp(Value(directions.right), -1.0f, 1.0f);
    const float along = share * (1 - std::abs(right));
    mix_clip(*state.clip, head.time, along * forward);
    mix_clip(*directions.back, head.time, along * (1 - forward));
    mix_clip(right < 0 ? *directions.to_left : *directions.to_right, head.time, share * std::abs(right));
}

void Animator::Playing::mix_layer(int number, const LayerPlay& play) {
    const Controller::Layer& layer = LayerAt(number);
    const Controller::Layer& states = layer.follows >= 0 ? LayerAt(layer.follows) : layer;
    std::fill(mix.shares.begin(), mix.shares.end(), 0.0f);
    const float arrived = play.blend > 0 ? Eased(play.blended / play.blend) : 0;
    mix_state(play.current, states, 1 - arrived);
    if (play.blend > 0) mix_state(play.next, states, arrived);
    if (layer.held) {
        for (const int joint : layer.held->Joints()) mix.shares[static_cast<std::size_t>(joint)] = 0;
        mix_clip(*layer.held, 0, 1);
    }
}

void Animator::Playing::Write() {
    const std::size_t count = joints.size();
    mix.poses.resize(std::max(mix.poses.size(), count));
    mix.shares.resize(std::max(mix.shares.size(), count));
    result.assign(count, {});
    touched.assign(count, 0);
    for (std::size_t i = 0; i < layers.size(); ++i) {
        const Controller::Layer& layer = controller->layers[i];
        const float weight = std::clamp(layers[i].weight, 0.0f, 1.0f);
        if (weight <= 0 || (layer.states.empty() && layer.follows < 0)) continue;
        mix_layer(static_cast<int>(i),
                  layers[layer.follows >= 0 ? static_cast<std::size_t>(layer.follows) : i]);
        for (std::size_t j = 0; j < count; ++j) {
            if (mix.shares[j] <= 0 ||
                (!layer.touches.empty() && !(j < layer.touches.size() && layer.touches[j])))
                continue;
            const float share = std::min(1.0f, mix.shares[j]) * weight;
            const Quat rotation = glm::normalize(mix.poses[j].rotation);
            result[j].rotation = share >= 1 ? rotation : Blend(result[j].rotation, rotation, share);
            result[j].offset = glm::mix(result[j].offset, mix.poses[j].offset / mix.shares[j], share);
            touched[j] = 1;
        }
    }
    // A joint that no clip touches belongs to others, once it is back at rest.
    for (std::size_t j = 0; j < count; ++j) {
        Joint& joint = joints[j];
        if (!touched[j] && !joint.written) continue;
        joint.written = touched[j];
        SceneObject* object = joint.object;
        if (!object) continue;
        const Quat rotation = joint.rotation * result[j].rotation;
        if (controller->shifted[j])
            object->SetLocalPose(joint.position + result[j].offset, rotation);
        else
            object->SetLocalRotation(rotation);
    }
}

Animator::Animator() : playing(std::make_unique<Playing>()) {}
Animator::~Animator() = default;

void Animator::Set(AnimatorKey parameter, float value) {
    playing->SetValue(parameter, value);
}

float Animator::Get(AnimatorKey parameter) const {
    return playing->Value(parameter);
}

const std::string& Animator::State(int layer) const {
    const Controller::Layer* states = playing->StateLayer(layer);
    return states ? states->states[static_cast<std::size_t>(playing->PlayAt(layer).current.state)].name
                  : kNoState;
}

bool Animator::IsInTransition(int layer) const {
    return playing->StateLayer(layer) && playing->PlayAt(layer).blend > 0;
}

void Animator::Play(int layer, std::string_view state, float fraction) {
    const Controller::Layer* states = playing->StateLayer(layer);
    if (!states) return;
    for (std::size_t i = 0; i < states->states.size(); ++i) {
        if (states->states[i].name != state) continue;
        const Clip* clip = states->states[i].clip;
        LayerPlay& play = playing->PlayAt(layer);
        play.current = {static_cast<int>(i), clip ? static_cast<double>(fraction) * clip->Length() : 0};
        play.blend = 0;
        return;
    }
    log::Warning(playing->controller->address + ".xml: layer " + std::to_string(layer) + " has no state \"" +
                 std::string(state) + "\"");
}

float Animator::LayerWeight(int layer) const {
    return layer >= 0 && layer < static_cast<int>(playing->layers.size()) ? playing->PlayAt(layer).weight : 0;
}

void Animator::SetLayerWeight(int layer, float weight) {
    if (layer >= 0 && layer < static_cast<int>(playing->layers.size()))
        playing->PlayAt(layer).weight = weight;
}

void Animator::SetController(Asset<AnimatorController> to_play) {
    playing->controller = std::move(to_play);
    playing->layers.clear();
    playing->due.clear();
    playing->bound = false;
    if (!playing->controller) return;
    for (const Controller::Layer& layer : playing->controller->layers)
        playing->layers.emplace_back().weight = layer.weight;
    for (const Controller::Parameter& parameter : playing->controller->parameters) {
        const auto index = static_cast<std::size_t>(parameter.key.Index());
        if (index >= playing->values.size() || std::isnan(playing->values[index]))
            playing->SetValue(parameter.key, parameter.start);
    }
}

void Animator::Describe(Fields& fields) {
    Asset<AnimatorController> controller;
    fields("controller", controller);
    fields("realTime", real_time);
    if (controller) SetController(std::move(controller));
}

void Animator::Enabled() {
    active_animators.push_back(this);
}

void Animator::Disabled() {
    std::erase(active_animators, this);
}

/// The two halves of the animators' place in the frame.
struct AnimatorStep {
    static void Move(Animator& animator) {
        Animator::Playing& playing = *animator.playing;
        if (!playing.controller) return;
        if (!playing.bound) playing.Bind(animator.Object());
        playing.Advance(animator.real_time ? Clock::RealDelta() : Clock::Delta());
        playing.Write();
    }

    static void Deliver(Animator& animator) {
        if (animator.playing->due.empty()) return;
        const auto controller = animator.playing->controller;  // an operation may give it another one
        const std::vector<DueEvent> due = std::move(animator.playing->due);
        animator.playing->due.clear();
        for (const DueEvent& next : due) {
            AnimationEvent event(next.event->name, next.event->text);
            for (std::size_t i = 0; i < animator.Object().Components().size(); ++i) {
                if (!animator.IsActive()) return;
                Component& component = *animator.Object().Components()[i];
                if (auto* listener = dynamic_cast<AnimationListener*>(&component))
                    Stepper::Guarded(component, next.event->name.c_str(),
                                     [&] { listener->OnAnimationEvent(event); });
            }
        }
    }
};

void Animators::Step() {
    const std::vector<Animator*> all = active_animators;  // events may switch some on or off
    for (Animator* animator : all) AnimatorStep::Move(*animator);
    for (Animator* animator : all) AnimatorStep::Deliver(*animator);
}

}  // namespace engine
