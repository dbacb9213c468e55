#pragma once

#include <vector>

#include "engine/animation/layer_play.h"

namespace engine {

/// Lays the clips of an animator's layers over each other. One mix serves one animator after the other.
class PoseMix {
public:
    void Start(std::size_t joint_count);
    /// `states` is the layer whose states are shown, and `play` where it stands.
    void Add(const AnimatorController::Layer& layer, float weight, const AnimatorController::Layer& states,
             const LayerPlay& play, const AnimatorValues& values);

    /// Against the joint's rest.
    const JointPose& Pose(std::size_t joint) const { return poses[joint]; }
    bool IsTouched(std::size_t joint) const { return touched[joint] != 0; }

private:
    void add_state(const AnimatorController::State& state, double time, float share,
                   const AnimatorValues& values);
    void add_clip(const Clip& clip, double time, float share);

    std::vector<JointPose> poses;
    std::vector<char> touched;
    // Of the layer that is being added: sums, and how much of each joint it has.
    std::vector<JointPose> sums;
    std::vector<float> shares;
    std::vector<JointPose> sampled;
};

}  // namespace engine
