/*
 * Turns what a step found into ContactBegan, TriggerEntered and TriggerLeft calls on components.
 * Touch collects contacts; Deliver compares them, and the overlaps of solids with triggers, with
 * what is remembered from the step before, and reports only the changes. Listeners may switch
 * things off while they are told, so the lists are brought up to date before a listener runs.
 * SwitchedOff and BeforeDestruction take care of entries whose colliders or bodies are going.
 */
#include "engine/physics/reports.h"

#include <algorithm>

#include "engine/physics/physics.h"
#include "engine/physics/shape_tests.h"
#include "engine/physics/world.h"
#include "engine/scene/steps.h"

namespace engine {
namespace {

// The count is taken once, so components added meanwhile hear nothing of this visit. A leave also
// reaches inactive components, which may have heard the enter while they were active.
void tell_object(SceneObject& object, Collider& visitor, bool entered) {
    // By index: a listener may add components.
    for (std::size_t i = 0, count = object.Components().size(); i < count; ++i) {
        Component& listener = *object.Components()[i];
        if (!entered)
            Stepper::Guarded(listener, "TriggerLeft", [&] { listener.TriggerLeft(visitor); });
        else if (listener.IsActive())
            Stepper::Guarded(listener, "TriggerEntered", [&] { listener.TriggerEntered(visitor); });
    }
}

void tell(Collider& volume, Collider& visitor, bool entered) {
    const Body* body = volume.Object().FindAbove<Body>(Inactive::Included);
    tell_object(volume.Object(), visitor, entered);
    // A volume on the body's own object has been told already.
    if (body && &body->Object() != &volume.Object()) tell_object(body->Object(), visitor, entered);
}

}  // namespace

// One note for each side with a body: two bodies give two, with opposite normals, and two standing
// colliders give none.
void PhysicsReports::Touch(ColliderPart& a, ColliderPart& b, Vec3 point, Vec3 normal, bool near) {
    if (a.body) touches.push_back({&a, &b, point, normal, near});
    if (b.body) touches.push_back({&b, &a, point, -normal, near});
}

void PhysicsReports::Deliver(PhysicsWorld& world) {
    tell_contacts();
    // Listeners of contacts may have moved or switched things; the search for visits needs the
    // state after that.
    world.Refresh();
    tell_visits(world);
}

// Contacts are counted per body and other collider, so a body with two colliders on one floor
// begins one contact. A new pair must be near to begin, but a known one lasts on any touch, so it
// isn't reported again when the gap wavers.
void PhysicsReports::tell_contacts() {
    struct Began {
        Collider& own;
        Collider& other;
        Vec3 point, normal;
    };
    std::vector<Began> began;
    std::vector<std::pair<const BodyPart*, const ColliderPart*>> now;
    // Bullet doesn't look at sleeping bodies; they still touch what they lie on.
    for (const auto& pair : touching)
        if (!pair.first->rigid.isActive()) now.push_back(pair);
    for (const TouchNote& touch : touches) {
        const std::pair<const BodyPart*, const ColliderPart*> pair{touch.own->body, touch.other};
        if (std::find(now.begin(), now.end(), pair) != now.end()) continue;
        const bool known = std::binary_search(touching.begin(), touching.end(), pair);
        if (!known && !touch.near) continue;
        now.push_back(pair);
        if (!known) began.push_back({touch.own->collider, touch.other->collider, touch.point, touch.normal});
    }
    touches.clear();
    // The binary search of the next step needs this order.
    std::sort(now.begin(), now.end());
    touching = std::move(now);

    for (const Began& contact : began) {
        const Body* body = contact.own.AttachedBody();
        if (!body || !contact.other.IsActive()) continue;  // an earlier report has switched it off
        SceneObject& object = body->Object();
        for (std::size_t i = 0, count = object.Components().size(); i < count; ++i) {
            Component& listener = *object.Components()[i];
            if (!listener.IsActive()) continue;
            Stepper::Guarded(listener, "ContactBegan", [&] {
                listener.ContactBegan({contact.own, contact.other, contact.point, contact.normal});
            });
        }
    }
}

std::vector<PhysicsReports::Visit> PhysicsReports::find_visits(PhysicsWorld& world) const {
    std::vector<Visit> found;
    struct Volumes final : btDbvt::ICollide {
        std::vector<Visit>& found;
        const BodyPart* body = nullptr;
        const ColliderPart* solid = nullptr;
        explicit Volumes(std::vector<Visit>& list) : found(list) {}
        void Process(const btDbvtNode* leaf) override {
            const auto& volume = *static_cast<const ColliderPart*>(leaf->data);
            if (volume.body == body || !Physics::Collides(solid->layer, volume.layer)) return;
            // One visit per body and volume, however many solids overlap; the first one found is
            // the visitor. Further solids are spared the exact test.
            for (const Visit& visit : found)
                if (visit.body == body && visit.volume == &volume.collider) return;
            // The cast needs each solid of a body to be convex.
            if (Overlap(static_cast<const btConvexShape&>(*solid->shape), solid->place, *volume.shape,
                        volume.place))
                found.push_back({volume.collider, solid->collider, body});
        }
    } volumes(found);
    for (const BodyPart* body : world.bodies) {
        volumes.body = body;
        for (const ColliderPart* solid : body->solids) {
            volumes.solid = solid;
            btVector3 low, high;
            solid->shape->getAabb(solid->place, low, high);
            world.triggers.collideTV(world.triggers.m_root, btDbvtVolume::FromMM(low, high), volumes);
        }
    }
    return found;
}

void PhysicsReports::tell_visits(PhysicsWorld& world) {
    std::vector<Visit> now = find_visits(world);
    // The visitor is left out: a body that stays inside with another collider has neither left nor
    // entered.
    const auto same_as = [](const Visit& a) {
        return [&a](const Visit& b) { return a.body == b.body && a.volume == b.volume; };
    };
    end_visits([&](const Visit& visit) { return std::none_of(now.begin(), now.end(), same_as(visit)); });
    for (Visit& visit : now)
        if (std::none_of(visits.begin(), visits.end(), same_as(visit))) visits.push_back(std::move(visit));

    // What ends while these are told is told after the next step.
    const std::vector<Visit> leaving = std::move(left);
    left.clear();
    for (const Visit& visit : leaving)
        if (visit.volume && visit.visitor) tell(*visit.volume, *visit.visitor, false);
    // A listener may end visits that nobody has heard of yet, so the search begins anew after each.
    for (std::size_t i = 0; i < visits.size(); ++i) {
        if (visits[i].told) continue;
        // Marked before telling, and copied below, because a listener may change the list.
        visits[i].told = true;
        const Visit visit = visits[i];
        tell(*visit.volume, *visit.visitor, true);
        i = static_cast<std::size_t>(-1);
    }
}

// A visit that nobody was told of vanishes silently, so no leave comes without its enter.
void PhysicsReports::end_visits(auto ended) {
    std::erase_if(visits, [&](Visit& visit) {
        if (!ended(visit)) return false;
        if (visit.told) left.push_back(std::move(visit));
        return true;
    });
}

// The notes point to parts, so they go at once; erasing keeps touching sorted. The body's own
// visits end only with its last solid, and as its list may still contain this part, that one is
// skipped. Otherwise the next search decides.
void PhysicsReports::SwitchedOff(const ColliderPart& part) {
    std::erase_if(touches, [&](const TouchNote& t) { return t.own == &part || t.other == &part; });
    std::erase_if(touching, [&](const auto& pair) { return pair.second == &part; });
    end_visits([&](const Visit& visit) { return visit.volume == &part.collider; });
    if (!part.solid || !part.body) return;
    const auto& rest = part.body->colliders;
    if (std::none_of(rest.begin(), rest.end(), [&](const auto* c) { return c != &part && c->solid; }))
        end_visits([&](const Visit& visit) { return visit.body == part.body; });
}

void PhysicsReports::SwitchedOff(const BodyPart& part) {
    std::erase_if(touching, [&](const auto& pair) { return pair.first == &part; });
    end_visits([&](const Visit& visit) { return visit.body == &part; });
}

// Expects the colliders to be switched off already. Leaves that would wait for the next step are
// told now, while both sides can still be named.
void PhysicsReports::BeforeDestruction(const SceneObject& object) {
    const auto dying = [&](const Collider* collider) {
        return collider && !collider->IsActive() && collider->Object().IsBelow(object);
    };
    for (std::size_t i = 0; i < left.size();) {
        if (!dying(left[i].volume) && !dying(left[i].visitor)) {
            ++i;
            continue;
        }
        const Visit visit = std::move(left[i]);
        left.erase(left.begin() + static_cast<std::ptrdiff_t>(i));
        if (visit.volume && visit.visitor) tell(*visit.volume, *visit.visitor, false);
        i = 0;
    }
    for (Visit& visit : visits) {  // the body is still inside with another collider
        if (!dying(visit.visitor)) continue;
        // Gives the later leave somebody to name: when collider A dies and solid B of the same
        // body remains, B becomes the visitor.
        for (const ColliderPart* other : visit.body->colliders)
            if (other->solid) visit.visitor = other->collider;
    }
}

}  // namespace engine
