#include "engine/animation/controller.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <set>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/base/values.h"
#include "engine/base/xml.h"

namespace engine {
namespace {

using Parameter = AnimatorController::Parameter;
using Condition = AnimatorController::Condition;
using State = AnimatorController::State;
using Layer = AnimatorController::Layer;

constexpr std::string_view kLayerWord = "Layer ";  // begins a condition that asks for a layer's state

/// One element of a text, which logs what it can't use.
class Element {
public:
    Element(const std::string& in_address, const XmlNode& element) : address(in_address), node(&element) {}

    void Error(const std::string& text) const {
        log::Error(address + ".xml:" + std::to_string(node->line) + ": " + text);
    }

    std::string_view Name() const { return node->name; }
    const std::string& Address() const { return address; }

    std::string_view Text(std::string_view attribute) {
        known.insert(attribute);
        const std::string* value = node->Attribute(attribute);
        return value ? std::string_view(*value) : std::string_view();
    }
    std::string Required(std::string_view attribute) {
        const std::string_view text = Text(attribute);
        if (text.empty()) Error("<" + node->name + "> needs " + std::string(attribute) + "=\"...\"");
        return std::string(text);
    }
    float Number(std::string_view attribute, float otherwise) {
        const std::string_view text = Text(attribute);
        if (text.empty()) return otherwise;
        const auto number = ParseNumber<float>(text);
        if (!number) Error(std::string(attribute) + "=\"" + std::string(text) + "\" is no number");
        return number.value_or(otherwise);
    }
    bool Truth(std::string_view attribute) {
        const std::string_view text = Text(attribute);
        if (!text.empty() && text != "true" && text != "false")
            Error(std::string(attribute) + " is true or false, not \"" + std::string(text) + "\"");
        return text == "true";
    }

    /// Attributes that nobody asked for.
    std::vector<const XmlAttribute*> Others() const {
        std::vector<const XmlAttribute*> others;
        for (const XmlAttribute& attribute : node->attributes)
            if (!known.contains(attribute.name)) others.push_back(&attribute);
        return others;
    }
    void NoOthers() const {
        for (const XmlAttribute* attribute : Others())
            Error("<" + node->name + "> has no value \"" + attribute->name + "\"");
    }

    std::vector<Element> Children() const {
        std::vector<Element> children;
        for (const XmlNode& child : node->children)
            if (child.IsElement()) children.emplace_back(address, child);
        return children;
    }
    void Unknown() const { Error("<" + node->name + "> is unknown here"); }

private:
    std::string address;
    const XmlNode* node;
    std::set<std::string_view> known;
};

struct JointChange {
    Vec3 degrees{0}, offset{0};
};
/// By joint; the others are at rest.
using Pose = std::map<std::string, JointChange, std::less<>>;

Pose mirror_pose(const Pose& pose) {
    Pose mirrored;
    for (const auto& [joint, change] : pose) {
        std::string other = joint;
        if (joint.ends_with("_l")) other.back() = 'r';
        if (joint.ends_with("_r")) other.back() = 'l';
        mirrored[other] = {change.degrees * Vec3(1, -1, -1), change.offset * Vec3(-1, 1, 1)};
    }
    return mirrored;
}

/// Reads a controller together with the poses and clips it uses.
class ControllerReader {
public:
    ControllerReader(AnimatorController& to_fill, const ReadText& reader)
        : controller(to_fill), read(reader) {}

    void Read() {
        // This one and those it is like: the last has the parameters and layers, the others bring clips.
        std::vector<std::pair<std::string, XmlNode>> line;
        for (std::string address = controller.address; !address.empty();) {
            if (std::any_of(line.begin(), line.end(), [&](const auto& one) { return one.first == address; }))
                throw std::runtime_error(address + " is like itself");
            line.emplace_back(address, read_file(address, "Animator"));
            Element animator(address, line.back().second);
            address = animator.Text("like");
            animator.NoOthers();
        }
        std::vector<Element> hurries;
        for (auto one = line.rbegin(); one != line.rend(); ++one) {
            for (Element& element : Element(one->first, one->second).Children()) {
                if (element.Name() == "Clips")
                    read_clips(element);
                else if (element.Name() == "Hurry")
                    hurries.push_back(element);
                else if (one != line.rbegin())
                    element.Unknown();
                else if (element.Name() != "Layer")
                    read_parameter(element);
            }
        }
        // Layers need to know every clip and parameter, transitions the states of every layer.
        std::vector<std::pair<Element, std::size_t>> with_states;
        for (Element& element : Element(line.back().first, line.back().second).Children())
            if (element.Name() == "Layer" && read_layer(element))
                with_states.emplace_back(element, controller.layers.size() - 1);
        for (auto& [element, number] : with_states)
            read_layer_transitions(element, controller.layers[number]);
        for (Element& hurry : hurries) read_hurry(hurry);
    }

private:
    using Key = std::pair<float, Pose>;
    /// Only clips that a state shows are made, so that texts can hold the movements of many things.
    struct ClipText {
        float length;
        bool loops;
        std::vector<Key> keys;
        std::vector<ClipEvent> events;
        const Clip* made = nullptr;
    };

    XmlNode read_file(std::string_view address, std::string_view root_name) {
        XmlError error;
        auto root = ParseXml(read(address), error);
        if (!root) throw std::runtime_error(error.Message());
        if (root->name != root_name)
            throw std::runtime_error("the root must be <" + std::string(root_name) + ">");
        return std::move(*root);
    }

    void read_clips(Element& from) {
        const std::string address = from.Required("from");
        from.NoOthers();
        if (address.empty()) return;
        XmlNode root;
        try {
            root = read_file(address, "Clips");
        } catch (const std::exception& error) {
            return from.Error(address + ": " + error.what());
        }
        replaceable.clear();
        for (const auto& [name, clip] : clips) replaceable.insert(name);
        for (Element& element : Element(address, root).Children()) {
            if (element.Name() == "Pose") {
                const std::string name = element.Required("name");
                poses[name] = read_pose(element, "from");
            } else if (element.Name() == "Clip") {
                read_clip(element);
            } else {
                element.Unknown();
            }
        }
    }

    /// All attributes that are left name joints: `thigh_l="-20"` turns it, `hips.move="0 -0.1 0"` shifts it.
    Pose read_pose(Element& element, std::string_view base_attribute) {
        Pose pose;
        const std::string_view base = element.Text(base_attribute);
        if (const auto found = poses.find(base); found != poses.end())
            pose = found->second;
        else if (!base.empty())
            element.Error("there is no pose \"" + std::string(base) + "\" above this line");
        if (element.Truth("mirrored")) pose = mirror_pose(pose);
        for (const XmlAttribute* attribute : element.Others()) {
            std::string_view joint = attribute->name;
            const bool moves = joint.ends_with(".move");
            if (moves) joint.remove_suffix(5);
            Vec3 value(0);
            const bool sound =
                ParseValue(attribute->value, value) || (!moves && ParseRow(attribute->value, &value.x, 1));
            if (!sound) {
                element.Error(attribute->name + "=\"" + attribute->value + "\" should be " +
                              (moves ? "three numbers" : "one or three angles"));
                continue;
            }
            JointChange& change = pose[std::string(joint)];
            (moves ? change.offset : change.degrees) = value;
        }
        return pose;
    }

    void read_clip(Element& element) {
        const std::string name = element.Required("name");
        const bool loops = element.Truth("loops");
        const float given_length = element.Number("length", 0);
        element.NoOthers();
        std::vector<Key> keys;
        std::vector<ClipEvent> events;
        float length = given_length;
        for (Element& child : element.Children()) {
            const float at = child.Number("at", 0);
            if (child.Name() == "Key") {
                keys.emplace_back(at, read_pose(child, "pose"));
            } else if (child.Name() == "Event") {
                const std::string event = child.Required("name");
                events.push_back({at, event, std::string(child.Text("text"))});
                child.NoOthers();
            } else {
                child.Unknown();
                continue;
            }
            if (given_length > 0 && (at < 0 || at > given_length))
                child.Error("lies outside the clip's length");
            length = std::max(length, at);
        }
        const auto by_time = [](const auto& a, const auto& b) { return a.first < b.first; };
        std::stable_sort(keys.begin(), keys.end(), by_time);
        std::stable_sort(events.begin(), events.end(),
                         [](const ClipEvent& a, const ClipEvent& b) { return a.time < b.time; });
        if (clips.contains(name) && replaceable.erase(name) == 0)
            element.Error("there is another clip \"" + name + "\"");
        clips[name] = {length, loops, std::move(keys), std::move(events)};
    }

    const Clip& add_clip(const ClipText& text) {
        std::vector<std::string> names;
        for (const auto& [time, pose] : text.keys)
            for (const auto& [joint, change] : pose)
                if (std::find(names.begin(), names.end(), joint) == names.end()) names.push_back(joint);
        std::vector<int> joints;
        for (const std::string& name : names) joints.push_back(joint_number(name));
        std::vector<Clip::Key> clip_keys;
        for (const auto& [time, pose] : text.keys) {
            Clip::Key& key = clip_keys.emplace_back(time, std::vector<JointPose>(names.size()));
            for (std::size_t i = 0; i < names.size(); ++i) {
                const auto change = pose.find(names[i]);
                if (change == pose.end()) continue;
                key.poses[i] = {FromEuler(change->second.degrees), change->second.offset};
                if (change->second.offset != Vec3(0))
                    controller.shifted[static_cast<std::size_t>(joints[i])] = true;
            }
        }
        controller.clips.push_back(std::make_unique<const Clip>(text.length, text.loops, std::move(joints),
                                                                std::move(clip_keys), text.events));
        return *controller.clips.back();
    }

    int joint_number(std::string_view name) {
        auto& joints = controller.joints;
        const auto found = std::find(joints.begin(), joints.end(), name);
        if (found != joints.end()) return static_cast<int>(found - joints.begin());
        joints.emplace_back(name);
        controller.shifted.push_back(false);
        return static_cast<int>(joints.size()) - 1;
    }

    /// A pose may stand for a clip that holds it.
    const Clip* find_clip(Element& element, std::string_view attribute) {
        const std::string_view name = element.Text(attribute);
        if (name.empty()) return nullptr;
        auto found = clips.find(name);
        if (found == clips.end()) {
            const auto pose = poses.find(name);
            if (pose == poses.end()) {
                element.Error("there is no clip or pose \"" + std::string(name) + "\"");
                return nullptr;
            }
            found = clips.emplace(name, ClipText{0, false, {{0.0f, pose->second}}, {}}).first;
        }
        if (!found->second.made) found->second.made = &add_clip(found->second);
        return found->second.made;
    }

    void read_parameter(Element& element) {
        const std::string_view kind = element.Name();
        if (kind != "Truth" && kind != "Whole" && kind != "Number" && kind != "Trigger")
            return element.Unknown();
        Parameter parameter{AnimatorKey(element.Required("name")), 0, kind == "Trigger"};
        if (kind == "Truth") parameter.start = element.Truth("start");
        if (kind == "Whole" || kind == "Number") parameter.start = element.Number("start", 0);
        element.NoOthers();
        controller.parameters.push_back(parameter);
    }

    const Parameter* find_parameter(Element& element, std::string_view name) {
        const AnimatorKey key(name);
        for (const Parameter& parameter : controller.parameters)
            if (parameter.key == key) return &parameter;
        element.Error("there is no parameter \"" + std::string(name) + "\"");
        return nullptr;
    }

    /// False when it has no states of its own to read.
    bool read_layer(Element& element) {
        const int next = static_cast<int>(controller.layers.size());
        const auto number = ToInteger<int>(element.Number("number", static_cast<float>(next))).value_or(next);
        constexpr int kMostLayers = 64;
        if (number < next || number >= kMostLayers) {
            element.Error("layers come in order of their numbers, up to " + std::to_string(kMostLayers - 1));
            return false;
        }
        controller.layers.resize(static_cast<std::size_t>(number) + 1);
        Layer& layer = controller.layers.back();
        layer.weight = element.Number("weight", 1);
        layer.held = find_clip(element, "holds");
        if (const auto joints = SplitWords(element.Text("joints")); !joints.empty()) {
            layer.touches.assign(controller.joints.size(), false);
            for (const std::string_view joint : joints) {
                const auto index = static_cast<std::size_t>(joint_number(joint));
                layer.touches.resize(controller.joints.size(), false);
                layer.touches[index] = true;
            }
        }
        const std::string_view follows = element.Text("follows");
        element.NoOthers();
        if (!follows.empty()) {
            layer.follows = ParseNumber<int>(follows).value_or(-1);
            if (layer.follows < 0 || layer.follows >= number ||
                controller.layers[static_cast<std::size_t>(layer.follows)].states.empty()) {
                element.Error("there is no layer " + std::string(follows) + " with states to follow");
                layer.follows = -1;
            }
            for (const Element& child : element.Children()) child.Unknown();
            return false;
        }

        for (Element& child : element.Children()) {
            if (child.Name() != "State") continue;
            State& state = layer.states.emplace_back();
            state.name = child.Required("name");
            read_state(child, state);
        }
        return true;
    }

    void read_layer_transitions(Element& element, Layer& layer) {
        std::size_t index = 0;
        for (Element& child : element.Children()) {
            if (child.Name() == "State")
                read_transitions(child, layer, layer.states[index++]);
            else if (child.Name() != "To")
                child.Unknown();
        }
        read_common_transitions(element, layer);
    }

    void read_state(Element& element, State& state) {
        state.clip = find_clip(element, "clip");
        state.speed = element.Number("speed", 1);
        state.strides = element.Truth("strides");
        if (const std::string_view factor = element.Text("speedBy"); !factor.empty())
            if (const Parameter* parameter = find_parameter(element, factor))
                state.speed_factor = parameter->key;
        const Clip* back = find_clip(element, "backClip");
        const Clip* to_left = find_clip(element, "leftClip");
        const Clip* to_right = find_clip(element, "rightClip");
        const std::string_view forward = element.Text("forwardBy"), right = element.Text("rightBy");
        element.NoOthers();
        if (!back && !to_left && !to_right && forward.empty() && right.empty()) return;
        if (!state.clip || !back || !to_left || !to_right || forward.empty() || right.empty())
            return element.Error(
                "directions need clip, backClip, leftClip, rightClip, forwardBy and rightBy");
        const Parameter* by_forward = find_parameter(element, forward);
        const Parameter* by_right = find_parameter(element, right);
        if (by_forward && by_right)
            state.directions = {by_forward->key, by_right->key, back, to_left, to_right};
    }

    void read_hurry(Element& element) {
        const std::string_view name = element.Text("state");
        const float seconds = element.Number("by", 0);
        element.NoOthers();
        for (Layer& layer : controller.layers)
            if (const auto state = std::ranges::find(layer.states, name, &State::name);
                state != layer.states.end()) {
                state->start = seconds;
                return;
            }
        element.Error("there is no state " + std::string(name));
    }

    void read_transitions(Element& element, const Layer& layer, State& state) {
        for (Element& child : element.Children()) {
            if (child.Name() != "To")
                child.Unknown();
            else if (auto transition = read_transition(child, layer))
                state.transitions.push_back(std::move(*transition));
        }
    }

    /// A transition of the layer leads from every state but its own target, before the state's own ones.
    void read_common_transitions(Element& element, Layer& layer) {
        std::vector<std::vector<AnimatorController::Transition>> common(layer.states.size());
        for (Element& child : element.Children()) {
            if (child.Name() != "To") continue;
            const auto transition = read_transition(child, layer);
            if (!transition) continue;
            for (std::size_t i = 0; i < layer.states.size(); ++i)
                if (static_cast<int>(i) != transition->target) common[i].push_back(*transition);
        }
        for (std::size_t i = 0; i < layer.states.size(); ++i)
            layer.states[i].transitions.insert(layer.states[i].transitions.begin(), common[i].begin(),
                                               common[i].end());
    }

    std::optional<AnimatorController::Transition> read_transition(Element& element, const Layer& layer) {
        AnimatorController::Transition transition;
        const std::string target = element.Required("state");
        const auto found = std::find_if(layer.states.begin(), layer.states.end(),
                                        [&](const State& state) { return state.name == target; });
        transition.target = static_cast<int>(found - layer.states.begin());
        transition.blend = element.Number("blend", 0);
        transition.at_end = element.Text("after") == "end";
        if (!transition.at_end) transition.after = element.Number("after", 0);
        bool sound = true;
        for (const std::string_view text : SplitList(element.Text("if"))) {
            const auto condition = read_condition(element, text);
            sound = sound && condition;
            if (condition) transition.conditions.push_back(*condition);
        }
        element.NoOthers();
        if (found == layer.states.end()) {
            if (!target.empty()) element.Error("leads to \"" + target + "\", which is no state of its layer");
            return {};
        }
        if (!sound) return {};
        return transition;
    }

    /// "Move", "!Move", "ComboClicks >= 1" or "Layer 2 = Hit1"
    std::optional<Condition> read_condition(Element& element, std::string_view text) {
        using Test = Condition::Test;
        constexpr std::pair<std::string_view, Test> kTests[] = {{">=", Test::AtLeast},  {"<=", Test::AtMost},
                                                                {"!=", Test::NotEqual}, {">", Test::Greater},
                                                                {"<", Test::Less},      {"=", Test::Equal}};
        std::string_view name = text;
        Test test = Test::NotEqual;
        float value = 0;
        if (text.starts_with('!')) {
            name = Trimmed(text.substr(1));
            test = Test::Equal;
        } else {
            for (const auto& [sign, meaning] : kTests) {
                const auto at = text.find(sign);
                if (at == std::string_view::npos) continue;
                name = Trimmed(text.substr(0, at));
                test = meaning;
                const std::string_view compared = Trimmed(text.substr(at + sign.size()));
                if (name.starts_with(kLayerWord)) return read_state_condition(element, name, test, compared);
                const auto number = ParseNumber<float>(compared);
                if (!number) {
                    element.Error("\"" + std::string(text) + "\" compares with no number");
                    return {};
                }
                value = *number;
                break;
            }
        }
        const Parameter* parameter = find_parameter(element, name);
        if (!parameter) return {};
        return Condition{parameter->key, test, value, parameter->is_trigger};
    }

    std::optional<Condition> read_state_condition(Element& element, std::string_view layer_name,
                                                  Condition::Test test, std::string_view state) {
        const auto number = ParseNumber<std::size_t>(layer_name.substr(kLayerWord.size()));
        if (number && *number < controller.layers.size()) {
            Layer& layer = controller.layers[*number];
            const auto found = std::ranges::find(layer.states, state, &State::name);
            if (found != layer.states.end()) {
                layer.state_key = AnimatorKey(std::string(kLayerWord) + std::to_string(*number));
                return Condition{*layer.state_key, test, static_cast<float>(found - layer.states.begin())};
            }
        }
        element.Error(std::string(layer_name) + " has no state \"" + std::string(state) + "\"");
        return {};
    }

    AnimatorController& controller;
    const ReadText& read;
    std::map<std::string, Pose, std::less<>> poses;
    std::map<std::string, ClipText, std::less<>> clips;
    std::set<std::string> replaceable;  // clips of the texts before
};

}  // namespace

AnimatorKey::AnimatorKey(std::string_view name) {
    static std::mutex mutex;  // controllers load on worker threads
    static std::map<std::string, int, std::less<>> known;
    const std::lock_guard lock(mutex);
    const auto found = known.find(name);
    index = found != known.end() ? found->second
                                 : known.emplace(name, static_cast<int>(known.size())).first->second;
}

std::shared_ptr<AnimatorController> LoadController(std::string_view address, const ReadText& read) {
    auto controller = std::make_shared<AnimatorController>();
    controller->address = address;
    ControllerReader(*controller, read).Read();
    return controller;
}

std::shared_ptr<AnimatorController> AssetKind<AnimatorController>::Read(const AssetFile& file) {
    const std::string folder = file.path.substr(0, file.path.size() - file.address.size() - 4);  // ".xml"
    return LoadController(file.address, [&](std::string_view address) {
        return AssetFile{std::string(address), "", folder + std::string(address) + ".xml"}.Read();
    });
}

}  // namespace engine
