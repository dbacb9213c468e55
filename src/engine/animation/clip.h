#pragma once

#include <string>
#include <vector>

#include "engine/base/math.h"

namespace engine {

/// How a joint differs from its rest.
struct JointPose {
    Quat rotation = kNoRotation;
    Vec3 offset{0};
};

struct ClipEvent {
    float time;  // in seconds of its clip
    std::string name, text;
};

/// One movement: poses at their moments, smooth in between, and events on the way.
/// Each joint slows down where it turns back and passes through everywhere else.
class Clip {
public:
    /// At one moment; every joint of the clip has its pose here.
    struct Key {
        float time;
        std::vector<JointPose> poses;
    };
    /// `joints` are numbers in the controller's list. Keys come in order of time, at least one.
    /// A clip that loops runs from its last key back to its first.
    Clip(float length, bool loops, std::vector<int> joints, std::vector<Key> keys,
         std::vector<ClipEvent> events);

    float Length() const { return length; }
    bool Loops() const { return loops; }
    const std::vector<int>& Joints() const { return joints; }
    const std::vector<ClipEvent>& Events() const { return events; }  // in order of time

    /// Writes one pose for each of its joints.
    void Sample(double time, JointPose* poses) const;

private:
    struct Moment {
        float time;
        std::vector<JointPose> poses, slopes;  // slopes: change per second
    };
    float length;
    bool loops;
    std::vector<int> joints;
    std::vector<Moment> moments;
    std::vector<ClipEvent> events;
};

}  // namespace engine
