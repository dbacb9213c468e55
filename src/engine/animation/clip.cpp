#include "engine/animation/clip.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

/// The slope through a key between the slopes of the stretches before and behind it. It never overshoots.
float slope_through(float before, float behind, float time_before, float time_behind) {
    if (before * behind <= 0) return 0;
    const float weight_before = 2 * time_behind + time_before, weight_behind = time_behind + 2 * time_before;
    return (weight_before + weight_behind) / (weight_before / before + weight_behind / behind);
}

template <class Vector>
Vector slope_through(const Vector& last, const Vector& here, const Vector& next, float before, float behind) {
    Vector slope{};
    for (int i = 0; i < Vector::length(); ++i)
        slope[i] = slope_through((here[i] - last[i]) / before, (next[i] - here[i]) / behind, before, behind);
    return slope;
}

/// Of the two quaternions that stand for a rotation the one nearer to another.
Quat near(const Quat& rotation, const Quat& other) {
    return glm::dot(rotation, other) < 0 ? -rotation : rotation;
}

}  // namespace

Clip::Clip(float clip_length, bool clip_loops, std::vector<int> clip_joints, std::vector<Key> keys,
           std::vector<ClipEvent> clip_events)
    : length(clip_length), loops(clip_loops), joints(std::move(clip_joints)), events(std::move(clip_events)) {
    for (Key& key : keys) {
        if (!moments.empty())
            for (std::size_t j = 0; j < joints.size(); ++j)
                key.poses[j].rotation = near(key.poses[j].rotation, moments.back().poses[j].rotation);
        moments.push_back({key.time, std::move(key.poses), {}});
    }
    const std::size_t count = moments.size();
    for (std::size_t i = 0; i < count; ++i) {
        Moment& here = moments[i];
        here.slopes.assign(joints.size(), {Quat(0, 0, 0, 0), Vec3(0)});
        const bool at_end = i == 0 || i + 1 == count;
        if (count < 2 || (at_end && !loops)) continue;
        const Moment& last = moments[(i + count - 1) % count];
        const Moment& next = moments[(i + 1) % count];
        const float before = i == 0 ? here.time + length - last.time : here.time - last.time;
        const float behind = i + 1 == count ? next.time + length - here.time : next.time - here.time;
        if (before <= 0 || behind <= 0) continue;
        for (std::size_t j = 0; j < joints.size(); ++j) {
            const Quat& rotation = here.poses[j].rotation;
            here.slopes[j].rotation = slope_through(near(last.poses[j].rotation, rotation), rotation,
                                                    near(next.poses[j].rotation, rotation), before, behind);
            here.slopes[j].offset = slope_through(last.poses[j].offset, here.poses[j].offset,
                                                  next.poses[j].offset, before, behind);
        }
    }
}

void Clip::Sample(double time, JointPose* poses) const {
    if (joints.empty()) return;
    float at = loops && length > 0 ? static_cast<float>(std::fmod(time, static_cast<double>(length)))
                                   : static_cast<float>(time);
    const auto behind =
        std::find_if(moments.begin(), moments.end(), [&](const Moment& moment) { return moment.time > at; });
    if (!loops && (behind == moments.begin() || behind == moments.end())) {
        const Moment& held = behind == moments.begin() ? moments.front() : moments.back();
        std::copy(held.poses.begin(), held.poses.end(), poses);
        return;
    }
    const Moment& from = behind == moments.begin() ? moments.back() : *(behind - 1);
    const Moment& to = behind == moments.end() ? moments.front() : *behind;
    float span = to.time - from.time;
    if (&from == &moments.back()) {
        span += length;
        if (at < from.time) at += length;
    }
    const float s = span > 0 ? (at - from.time) / span : 0;
    const float to_share = s * s * (3 - 2 * s), from_share = 1 - to_share;
    const float from_slope = s * (1 - s) * (1 - s) * span, to_slope = s * s * (s - 1) * span;
    for (std::size_t j = 0; j < joints.size(); ++j) {
        const float sign = glm::dot(to.poses[j].rotation, from.poses[j].rotation) < 0 ? -1.0f : 1.0f;
        poses[j].rotation =
            glm::normalize(from.poses[j].rotation * from_share + to.poses[j].rotation * (sign * to_share) +
                           from.slopes[j].rotation * from_slope + to.slopes[j].rotation * (sign * to_slope));
        poses[j].offset = from.poses[j].offset * from_share + to.poses[j].offset * to_share +
                          from.slopes[j].offset * from_slope + to.slopes[j].offset * to_slope;
    }
}

}  // namespace engine
