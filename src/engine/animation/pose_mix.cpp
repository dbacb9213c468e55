/*
 * Mixes sampled clips into one pose per joint. Start clears the result for a figure, then each Add
 * lays a layer over what the earlier ones left. Within a layer, add_state splits a state's share
 * among its clips and add_clip gathers weighted sums, which Add turns into a mean and blends into
 * `poses`.
 */
#include "engine/animation/pose_mix.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// Slow at both ends: 0.25 gives about 0.16, 0.5 gives 0.5.
float eased(float share) {
    return share * share * (3 - 2 * share);
}

// A quaternion and its negative are the same rotation, so one is flipped when needed to take the
// shorter way.
Quat blend_rotations(const Quat& from, const Quat& to, float share) {
    const float sign = glm::dot(from, to) < 0 ? -1.0f : 1.0f;
    return glm::normalize(from * (1 - share) + to * (sign * share));
}

}  // namespace

void PoseMix::Start(std::size_t joint_count) {
    poses.assign(joint_count, {});
    touched.assign(joint_count, 0);
    sums.resize(joint_count);
}

void PoseMix::Add(const AnimatorController::Layer& layer, float weight,
                  const AnimatorController::Layer& states, const LayerPlay& play,
                  const AnimatorValues& values) {
    shares.assign(poses.size(), 0);
    const float arrived = play.blend > 0 ? eased(play.blended / play.blend) : 0;
    const auto state = [&](const Playhead& head) -> const AnimatorController::State& {
        return states.states[static_cast<std::size_t>(head.state)];
    };
    add_state(state(play.current), play.current.time, 1 - arrived, values);
    if (play.blend > 0) add_state(state(play.next), play.next.time, arrived, values);
    if (layer.held) {
        // With its share at 0, add_clip starts the joint anew, so the held pose replaces the
        // state's.
        for (const int joint : layer.held->Joints()) shares[static_cast<std::size_t>(joint)] = 0;
        add_clip(*layer.held, 0, 1);
    }

    for (std::size_t i = 0; i < poses.size(); ++i) {
        if (shares[i] <= 0 || !layer.Touches(i)) continue;
        // A joint that only the entered clip moves has share 0.25 when `arrived` is 0.25; the
        // layers below keep the rest.
        const float share = std::min(1.0f, shares[i]) * weight;
        const Quat rotation = glm::normalize(sums[i].rotation);
        poses[i].rotation = share >= 1 ? rotation : blend_rotations(poses[i].rotation, rotation, share);
        poses[i].offset = glm::mix(poses[i].offset, sums[i].offset / shares[i], share);
        touched[i] = 1;
    }
}

void PoseMix::add_state(const AnimatorController::State& state, double time, float share,
                        const AnimatorValues& values) {
    if (!state.clip) return;
    if (!state.directions) return add_clip(*state.clip, time, share);
    const AnimatorController::Directions& directions = *state.directions;
    // Forward 0.5 and right -0.2 with share 1 give 0.6 to the state's own clip, 0.2 to back and
    // 0.2 to left.
    const float forward = std::clamp(values.Get(directions.forward), -1.0f, 1.0f) * 0.5f + 0.5f;
    const float right = std::clamp(values.Get(directions.right), -1.0f, 1.0f);
    const float along = share * (1 - std::abs(right));
    add_clip(*state.clip, time, along * forward);
    add_clip(*directions.back, time, along * (1 - forward));
    add_clip(right < 0 ? *directions.to_left : *directions.to_right, time, share * std::abs(right));
}

void PoseMix::add_clip(const Clip& clip, double time, float share) {
    if (share <= 0) return;
    sampled.resize(std::max(sampled.size(), clip.Joints().size()));
    clip.Sample(time, sampled.data());
    for (std::size_t i = 0; i < clip.Joints().size(); ++i) {
        const auto joint = static_cast<std::size_t>(clip.Joints()[i]);
        JointPose& sum = sums[joint];
        // The first share clears what an earlier layer or figure left in the sum.
        if (shares[joint] == 0) sum = {Quat(0, 0, 0, 0), Vec3(0)};
        const float sign = glm::dot(sum.rotation, sampled[i].rotation) < 0 ? -1.0f : 1.0f;
        sum.rotation = sum.rotation + sampled[i].rotation * (sign * share);
        sum.offset += sampled[i].offset * share;
        shares[joint] += share;
    }
}

}  // namespace engine
