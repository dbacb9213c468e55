#include "engine/physics/shown_motion.h"

#include "engine/physics/world.h"

namespace engine::ShownMotion {
namespace {

struct Shifted {
    BodyPart* part;
    Vec3 true_position;  // in its parent
};

float share = 1;
std::vector<Shifted> shifted;

/// The topmost body that carries an object; those below go along with it.
const BodyPart* carrier_of(const SceneObject* object) {
    const BodyPart* carrier = nullptr;
    while (const BodyPart* next = PhysicsWorld::Get().BodyAbove(object)) {
        carrier = next;
        object = next->body.Object().Parent();
    }
    return carrier;
}

Vec3 shift_of(const BodyPart& part) {
    constexpr float kLongestWay = 1;  // metres in one step; beyond that it has jumped
    const Vec3 way = part.after_step - part.before_step;
    const bool put_elsewhere = part.body.Object().Position() != part.after_step;
    if (put_elsewhere || glm::length(way) > kLongestWay) return Vec3(0);
    return way * (share - 1);
}

}  // namespace

Vec3 PositionOf(const SceneObject& object) {
    const BodyPart* carrier = share < 1 ? carrier_of(&object) : nullptr;
    return carrier ? object.Position() + shift_of(*carrier) : object.Position();
}

void SetShare(float passed) {
    share = passed;
}

void Begin() {
    if (share >= 1) return;
    for (BodyPart* part : PhysicsWorld::Get().bodies) {
        SceneObject& object = part->body.Object();
        const Vec3 shift = shift_of(*part);
        if (shift == Vec3(0) || carrier_of(&object) != part) continue;
        shifted.push_back({part, object.LocalPosition()});
        part->following_self = true;
        object.SetPosition(object.Position() + shift);
    }
}

void End() {
    for (const auto& [part, true_position] : shifted) {
        SceneObject& object = part->body.Object();
        object.SetLocalPosition(true_position);
        object.WorldMatrix();  // once it is read, the next move is announced
        part->following_self = false;
    }
    shifted.clear();
}

}  // namespace engine::ShownMotion
