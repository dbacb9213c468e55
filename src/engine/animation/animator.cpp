#include "engine/animation/animator.h"

#include <algorithm>
#include <vector>

#include "engine/animation/layer_play.h"
#include "engine/animation/pose_mix.h"
#include "engine/base/log.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/steps.h"
#include "engine/templates/fields.h"

namespace engine {
namespace {

using Controller = AnimatorController;

struct Joint {
    Ref<SceneObject> object;
    Vec3 position{0};  // at rest
    Quat rotation = kNoRotation;
    bool shifted = false;  // its position is the clips' as well
    bool written = false;  // the last frame left it away from rest

    void Pose(const Quat& turn, Vec3 offset) const {
        if (!object) return;
        if (shifted)
            object->SetLocalPose(position + offset, rotation * turn);
        else
            object->SetLocalRotation(rotation * turn);
    }
};

std::vector<Animator*> active_animators;  // in the order in which they became active
PoseMix mix;
const std::string kNoState;

}  // namespace

struct Animator::Playing {
    Asset<Controller> controller;
    AnimatorValues values;
    std::vector<LayerPlay> layers;
    std::vector<Joint> joints;  // of the controller, found when it first moves them
    bool bound = false;
    std::vector<DueEvent> due;

    const Controller::Layer& Layer(std::size_t layer) const { return controller->layers[layer]; }
    /// The number of the layer whose states this one shows.
    std::size_t StatesOf(std::size_t layer) const {
        return Layer(layer).follows >= 0 ? static_cast<std::size_t>(Layer(layer).follows) : layer;
    }
    /// The same for a number that somebody gives; nothing when there are no states.
    std::optional<std::size_t> FindStates(int layer) const {
        if (layer < 0 || layer >= static_cast<int>(layers.size())) return {};
        const std::size_t states = StatesOf(static_cast<std::size_t>(layer));
        return Layer(states).states.empty() ? std::nullopt : std::optional(states);
    }

    void Bind(const SceneObject& root);
    void Advance(double seconds, float size);
    void WriteJoints();
};

void Animator::Playing::Bind(const SceneObject& root) {
    bound = true;
    // The controller before this one may have left them in the middle of a movement.
    for (const Joint& joint : joints)
        if (joint.written) joint.Pose(kNoRotation, Vec3(0));
    joints.assign(controller->joints.size(), {});
    std::string missing;
    for (std::size_t i = 0; i < joints.size(); ++i) {
        SceneObject* object = root.FindNamed(controller->joints[i]);
        if (object)
            joints[i] = {object, object->LocalPosition(), object->LocalRotation(), controller->shifted[i]};
        else
            missing += (missing.empty() ? "" : ", ") + controller->joints[i];
    }
    if (!missing.empty())
        log::Warning(controller->address + ".xml: '" + root.Path() + "' has no joint " + missing);
}

void Animator::Playing::Advance(double seconds, float size) {
    for (std::size_t i = 0; i < layers.size(); ++i)
        if (!Layer(i).states.empty()) layers[i].Advance(Layer(i), seconds, size, values, due);
    values.ForgetTaken();
    std::stable_sort(due.begin(), due.end(),
                     [](const DueEvent& a, const DueEvent& b) { return a.when < b.when; });
}

void Animator::Playing::WriteJoints() {
    mix.Start(joints.size());
    for (std::size_t i = 0; i < layers.size(); ++i) {
        const std::size_t states = StatesOf(i);
        const float weight = std::min(layers[i].weight, 1.0f);
        if (weight > 0 && !Layer(states).states.empty())
            mix.Add(Layer(i), weight, Layer(states), layers[states], values);
    }
    // A joint that no clip touches belongs to others, once it is back at rest.
    for (std::size_t i = 0; i < joints.size(); ++i) {
        Joint& joint = joints[i];
        if (!mix.IsTouched(i) && !joint.written) continue;
        joint.written = mix.IsTouched(i);
        joint.Pose(mix.Pose(i).rotation, mix.Pose(i).offset);
    }
}

Animator::Animator() : playing(std::make_unique<Playing>()) {}
Animator::~Animator() = default;

void Animator::Set(AnimatorKey parameter, float value) {
    playing->values.Set(parameter, value);
}

float Animator::Get(AnimatorKey parameter) const {
    return playing->values.Get(parameter);
}

const std::string& Animator::State(int layer) const {
    const auto found = playing->FindStates(layer);
    if (!found) return kNoState;
    return playing->Layer(*found)
        .states[static_cast<std::size_t>(playing->layers[*found].current.state)]
        .name;
}

bool Animator::IsInTransition(int layer) const {
    const auto found = playing->FindStates(layer);
    return found && playing->layers[*found].blend > 0;
}

void Animator::Play(int layer, std::string_view state, float fraction) {
    const auto found = playing->FindStates(layer);
    if (!found) return;
    const auto& states = playing->Layer(*found).states;
    const auto entered = std::ranges::find(states, state, &Controller::State::name);
    if (entered == states.end()) {
        log::Warning(playing->controller->address + ".xml: layer " + std::to_string(layer) +
                     " has no state \"" + std::string(state) + "\"");
        return;
    }
    const double length = entered->clip ? entered->clip->Length() : 0;
    playing->layers[*found].current = {static_cast<int>(entered - states.begin()), fraction * length};
    playing->layers[*found].blend = 0;
}

void Animator::SetLayerWeight(int layer, float weight) {
    if (layer >= 0 && layer < static_cast<int>(playing->layers.size()))
        playing->layers[static_cast<std::size_t>(layer)].weight = weight;
}

void Animator::SetController(Asset<AnimatorController> to_play) {
    playing->controller = std::move(to_play);
    playing->layers.clear();
    playing->due.clear();
    playing->bound = false;
    if (!playing->controller) return;
    for (const Controller::Layer& layer : playing->controller->layers)
        playing->layers.emplace_back().weight = layer.weight;
    for (const Controller::Parameter& parameter : playing->controller->parameters)
        playing->values.SetStart(parameter.key, parameter.start);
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
        playing.Advance(animator.real_time ? Clock::RealDelta() : Clock::Delta(),
                        animator.Object().LocalScale().z);
        playing.WriteJoints();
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
