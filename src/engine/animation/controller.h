#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/clip.h"
#include "engine/assets/assets.h"

namespace engine {

/// The name of an animator's parameter, looked up once.
class AnimatorKey {
public:
    AnimatorKey(std::string_view name);
    AnimatorKey(const char* name) : AnimatorKey(std::string_view(name)) {}
    int Index() const { return index; }
    bool operator==(const AnimatorKey&) const = default;

private:
    int index;
};

/// The state machine that an Animator plays: layers of states, each showing a clip, and when one state leads
/// to another. Its text is described in data/Animators/README.md. It never changes once it is loaded.
struct AnimatorController {
    struct Parameter {
        AnimatorKey key;
        float start = 0;
        bool is_trigger = false;
    };
    struct Condition {
        enum class Test { Equal, NotEqual, Less, AtMost, Greater, AtLeast };
        AnimatorKey key;
        Test test;
        float value;
        bool is_trigger = false;
    };
    struct Transition {
        int target;
        std::vector<Condition> conditions;  // all must hold
        float after = 0;                    // earliest moment, in seconds of the state
        bool at_end = false;                // that moment is the end of the state's clip
        float blend = 0;                    // seconds
    };
    /// Three more clips beside a state's own, mixed by where the figure moves while it looks ahead.
    struct Directions {
        AnimatorKey forward, right;  // from -1 to 1
        const Clip *back, *to_left, *to_right;
    };
    struct State {
        std::string name;
        const Clip* clip = nullptr;  // none: the layer changes nothing
        std::optional<Directions> directions;
        float start = 0;  // seconds of its clip that a transition skips; their events still come
        float speed = 1;
        std::optional<AnimatorKey> speed_factor;
        bool strides = false;                 // it covers ground, so a larger figure plays it more slowly
        std::vector<Transition> transitions;  // the first that may begin does
    };
    struct Layer {
        std::vector<State> states;  // it starts in the first; none: a free number
        float weight = 1;
        std::vector<bool> touches;   // by joint; empty: all
        int follows = -1;            // shows the states of that layer instead of having its own
        const Clip* held = nullptr;  // these joints keep this pose whatever the state shows
        /// When conditions ask for this layer: the parameter that holds the number of its state.
        std::optional<AnimatorKey> state_key;

        bool Touches(std::size_t joint) const {
            return touches.empty() || (joint < touches.size() && touches[joint]);
        }
    };

    std::string address;
    std::vector<std::string> joints;  // all that its clips name
    std::vector<bool> shifted;        // joints whose place changes too, not only their rotation
    std::vector<Parameter> parameters;
    std::vector<Layer> layers;
    std::vector<std::unique_ptr<const Clip>> clips;
};

/// Gives the text at an address, or throws.
using ReadText = std::function<std::string(std::string_view address)>;

/// Each mistake is one line in the log with file and line, and the rest plays.
/// Throws when the controller's own text can't be read at all.
std::shared_ptr<AnimatorController> LoadController(std::string_view address, const ReadText& read);

template <>
struct AssetKind<AnimatorController> {
    static constexpr std::string_view kExtensions[] = {".xml"};
    static std::shared_ptr<AnimatorController> Read(const AssetFile& file);
};

}  // namespace engine
