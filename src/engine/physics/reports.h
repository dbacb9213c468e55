#pragma once

#include <utility>
#include <vector>

#include "engine/physics/parts.h"

namespace engine {

class PhysicsWorld;

/// Finds out after each step who has begun to touch whom and which volumes bodies have entered and left, and
/// tells the components. They may switch off, move or destroy anything meanwhile.
class PhysicsReports {
public:
    /// Notes a contact of the running step. The normal points from b to a.
    void Touch(ColliderPart& a, ColliderPart& b, Vec3 point, Vec3 normal, bool near);
    void Deliver(PhysicsWorld& world);

    void SwitchedOff(const ColliderPart& part);
    void SwitchedOff(const BodyPart& part);
    /// The object is about to be destroyed: the last moment to tell what it has left, and who has left it.
    void BeforeDestruction(const SceneObject& object);

private:
    struct TouchNote {
        ColliderPart* own;
        ColliderPart* other;
        Vec3 point, normal;
        bool near;
    };
    struct Visit {
        Ref<Collider> volume;
        Ref<Collider> visitor;  // the collider that was named on entering is named on leaving
        const BodyPart* body;
        bool told = false;
    };

    void tell_contacts();
    void tell_visits(PhysicsWorld& world);
    std::vector<Visit> find_visits(PhysicsWorld& world) const;
    void end_visits(auto ended);

    std::vector<TouchNote> touches;
    std::vector<std::pair<const BodyPart*, const ColliderPart*>> touching;
    std::vector<Visit> visits;
    std::vector<Visit> left;  // not yet told
};

}  // namespace engine
