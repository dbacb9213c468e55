#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/animation/animation_events.h"
#include "engine/animation/controller.h"
#include "engine/scene/component.h"

namespace engine {

/// Moves the objects below its own as its controller says: which clip plays, how one movement blends into
/// the next, and what is announced on the way (see AnimationListener).
/// Switched off, it leaves everything in its pose and goes on from there later.
class Animator : public Component {
public:
    Animator();
    ~Animator() override;

    /// Truth values, numbers and triggers alike; a trigger stays set until a transition has taken it.
    /// Names that the controller does not know are ignored. Values hold while the animator is inactive.
    /// Whoever sets a value every frame keeps its key: `static const AnimatorKey kMove = "Move";`
    void Set(AnimatorKey parameter, float value);
    float Get(AnimatorKey parameter) const;

    /// Name of the state a layer is in; during a transition the one being left.
    const std::string& State(int layer) const;
    bool IsInTransition(int layer) const;
    /// Enters a state at once, at a fraction of its length. The events up to there still come.
    void Play(int layer, std::string_view state, float fraction = 0);

    void SetLayerWeight(int layer, float weight);

    /// Real time keeps it moving while the game is paused.
    void SetRealTime(bool on) { real_time = on; }

    void SetController(Asset<AnimatorController> to_play);

    void Describe(Fields& fields) override;
    void Enabled() override;
    void Disabled() override;

private:
    friend struct AnimatorStep;
    struct Playing;  // what the controller is doing just now
    std::unique_ptr<Playing> playing;
    bool real_time = false;
};

namespace Animators {

/// All active animators advance and write their joints, then their events are delivered. Part of the frame.
void Step();

}  // namespace Animators
}  // namespace engine
