/*
 * Takes components from creation to destruction and calls their frame steps in a fixed order.
 * Refresh settles what is switched on or off; a component with steps that has not started yet then
 * waits for StartNew, which calls Started and enlists it. Run tidies the list of one step and
 * walks it. Condemn only marks; Sweep later takes the marked things out of the lists and frees
 * them. The lists are plain globals without a lock, so all of this belongs on one thread.
 */
#include "engine/scene/steps.h"

#include <algorithm>
#include <string>

#include "engine/base/log.h"
#include "engine/physics/physics.h"

namespace engine {

/// The components that override one of the frame's steps.
struct StepList {
    StepBit step;
    std::vector<Component*> members;  // sorted; changes only between runs
    // Enlisted since the last tidy; kept apart so that a step may enlist others while Run walks
    // `members`.
    std::vector<Component*> joining;
    bool order_stale = false;
};

namespace {

// Run accepts just these four steps. Started has no list, since it comes by way of `waiting`.
StepList lists[] = {
    {PhysicsUpdateBit, {}, {}}, {UpdateBit, {}, {}}, {LateUpdateBit, {}, {}}, {DrawOverlayBit, {}, {}}};
std::vector<Component*> waiting;  // for their Started
std::vector<Ref<SceneObject>> condemned_objects;
std::vector<Ref<Component>> condemned_components;
// Freed after the sweep, since steps higher up in the call may still be running on them.
std::vector<SceneObject*> dead_objects;
std::vector<std::unique_ptr<Component>> dead_components;

int depth_of(const SceneObject* object) {
    int depth = 0;
    while ((object = object->Parent())) ++depth;
    return depth;
}

// Parents come before their children, and siblings by their order. The deeper object is first
// lifted to the depth of the other; if they meet there, one is above the other and the shallower
// goes first. For Level/Room/Chest against Level/Door, Chest is lifted to Room, and then the
// orders of Room and Door decide. Two roots share the null parent, which ends the climb.
bool in_hierarchy_order(const SceneObject* a, const SceneObject* b) {
    const int depth_a = depth_of(a), depth_b = depth_of(b);
    for (int i = depth_a; i > depth_b; --i) a = a->Parent();
    for (int i = depth_b; i > depth_a; --i) b = b->Parent();
    if (a == b) return depth_a < depth_b;
    while (a->Parent() != b->Parent()) {
        a = a->Parent();
        b = b->Parent();
    }
    return a->Order() < b->Order();
}

bool goes_first(const Component* a, const Component* b) {
    if (a->Class().rank != b->Class().rank) return a->Class().rank < b->Class().rank;
    if (&a->Object() != &b->Object()) return in_hierarchy_order(&a->Object(), &b->Object());
    // Whichever of the two turns up first in the object wins. A component compared with itself
    // must give false, as std::sort requires.
    for (const auto& component : a->Object().Components())
        if (component.get() == a || component.get() == b) return component.get() == a && a != b;
    return false;
}

}  // namespace

std::vector<SceneObject*>& RootObjects() {
    static auto& roots = *new std::vector<SceneObject*>;  // what is left when the program ends stays
    return roots;
}

void Stepper::LogError(const Component& component, const char* step, const char* what) {
    log::Error(std::string(component.Class().name) + "::" + step + " of '" + component.Object().Path() +
               "': " + what);
}

// Works in two passes, so that Created has run on all that can act before the first Enabled. The
// sort is stable: within a rank, the order in which the caller collected them stays.
void Stepper::Refresh(std::vector<Component*>& changed) {
    std::stable_sort(changed.begin(), changed.end(), [](const Component* a, const Component* b) {
        return a->Class().rank < b->Class().rank;
    });
    // The component's own switch is left out on purpose: Created also comes to one that is
    // switched off.
    const auto can_act = [](const Component* component) {
        return component->in_scene.object->active && !component->in_scene.leaving;
    };
    for (Component* component : changed) {
        if (component->in_scene.created || !can_act(component)) continue;
        // Set before the call, so that a Refresh from inside Created doesn't call it a second
        // time.
        component->in_scene.created = true;
        Guarded(*component, "Created", [&] { component->Created(); });
    }
    // A step may have switched things again, so each component looks at the state as it is now.
    for (Component* component : changed) {
        const bool active = component->in_scene.created && component->in_scene.enabled && can_act(component);
        if (active == component->in_scene.active) continue;
        component->in_scene.active = active;
        if (!active) {
            Guarded(*component, "Disabled", [&] { component->Disabled(); });
            continue;
        }
        // One that has started before goes straight back to its lists. The others wait, and
        // `queued` keeps one that is switched off and on again from waiting twice.
        if (component->in_scene.started) {
            enlist(*component);
        } else if (component->Class().steps && !component->in_scene.queued) {
            component->in_scene.queued = true;
            waiting.push_back(component);
        }
        Guarded(*component, "Enabled", [&] { component->Enabled(); });
    }
}

// The `listed` bit says that the component is in `members` or `joining` of that step. It stays set
// while the component is switched off, until tidy drops it, so switching back on before that
// doesn't enter it twice.
void Stepper::enlist(Component& component) {
    for (StepList& list : lists) {
        if (!(component.Class().steps & list.step) || (component.in_scene.listed & list.step)) continue;
        component.in_scene.listed |= list.step;
        list.joining.push_back(&component);
    }
}

// Started may bring new components. They gather in the emptied `waiting` and get their turn in the
// next round, before this returns.
void Stepper::StartNew() {
    while (!waiting.empty()) {
        std::vector<Component*> batch;
        batch.swap(waiting);
        for (Component* component : batch) component->in_scene.queued = false;
        std::sort(batch.begin(), batch.end(), goes_first);
        for (Component* component : batch) {
            // An earlier Started in this batch may have switched it off. It is then dropped here,
            // and Refresh queues it again once it is enabled.
            if (!component->in_scene.active || component->in_scene.started) continue;
            component->in_scene.started = true;
            if (component->Class().steps & StartedBit)
                Guarded(*component, "Started", [&] { component->Started(); });
            // If Started switched it off, Refresh enlists it later, because `started` is already
            // set.
            if (component->in_scene.active) enlist(*component);
        }
    }
}

// Must not be called while the list is being walked. Inactive components go out first, so that the
// sorting never has to place objects that Sweep has already cut from their parents.
void Stepper::tidy(StepList& list) {
    const auto gone = [&](Component* component) {
        if (component->in_scene.active) return false;
        component->in_scene.listed &= static_cast<unsigned char>(~list.step);
        return true;
    };
    std::erase_if(list.members, gone);
    std::erase_if(list.joining, gone);
    // Many moves leave the order as it was, and the check is cheaper than a sort.
    if (list.order_stale && !std::is_sorted(list.members.begin(), list.members.end(), goes_first))
        std::sort(list.members.begin(), list.members.end(), goes_first);
    list.order_stale = false;
    if (list.joining.empty()) return;
    std::sort(list.joining.begin(), list.joining.end(), goes_first);
    // Both parts are sorted by now, so a merge is enough: with five members and two joining,
    // `middle` is 5 and the last two are merged into the first five.
    const auto middle = static_cast<std::ptrdiff_t>(list.members.size());
    list.members.insert(list.members.end(), list.joining.begin(), list.joining.end());
    std::inplace_merge(list.members.begin(), list.members.begin() + middle, list.members.end(), goes_first);
    list.joining.clear();
}

void Stepper::Run(StepBit step) {
    StepList& list =
        *std::find_if(std::begin(lists), std::end(lists), [&](const auto& l) { return l.step == step; });
    // Components enlisted during the walk stay in `joining` until the next run, so `members`
    // doesn't change under the loop.
    tidy(list);
    for (Component* component : list.members) {
        // A step earlier in this walk may have switched it off.
        if (!component->in_scene.active) continue;
        switch (step) {
            case PhysicsUpdateBit:
                Guarded(*component, "PhysicsUpdate", [&] { component->PhysicsUpdate(); });
                break;
            case UpdateBit:
                Guarded(*component, "Update", [&] { component->Update(); });
                break;
            case LateUpdateBit:
                Guarded(*component, "LateUpdate", [&] { component->LateUpdate(); });
                break;
            case DrawOverlayBit:
                Guarded(*component, "DrawOverlay", [&] { component->DrawOverlay(); });
                break;
            case StartedBit:
                break;
        }
    }
}

// Moving an object moves all below it in the hierarchy order. Only a flag is set, so many moves
// between two runs cost one sort at most.
void Stepper::OrderChanged(const SceneObject& moved) {
    for (const auto& component : moved.Components())
        for (StepList& list : lists)
            if (component->in_scene.listed & list.step) list.order_stale = true;
    for (const SceneObject* child : moved.Children()) OrderChanged(*child);
}

void Stepper::Condemn(SceneObject& object) {
    if (object.condemned || object.leaving) return;
    object.condemned = true;
    condemned_objects.emplace_back(object);
}

void Stepper::Condemn(Component& component) {
    if (component.in_scene.condemned || component.in_scene.leaving) return;
    component.in_scene.condemned = true;
    condemned_components.emplace_back(component);
}

// Run and StartNew walk raw pointers, so this must not be called from inside a step. It goes on
// until Destroyed steps condemn nothing more.
void Stepper::Sweep() {
    while (!condemned_objects.empty() || !condemned_components.empty()) {
        // Moved out first, because the steps called below may condemn more and would otherwise
        // grow the vector being walked.
        const auto components = std::move(condemned_components);
        condemned_components.clear();
        for (Component* component : components) {
            if (!component) continue;
            // With this set the component can no longer act, so Refresh calls Disabled if it was
            // active, ahead of Destroyed.
            component->in_scene.leaving = true;
            std::vector<Component*> changed{component};
            Refresh(changed);
            Physics::BeforeDestruction(component->Object());
            bury(*component);
            // Looked up only after the steps have run, since they may have added components to the
            // object and moved the storage.
            auto& owners = component->in_scene.object->components;
            const auto owner = std::find_if(owners.begin(), owners.end(),
                                            [&](const auto& c) { return c.get() == component; });
            dead_components.push_back(std::move(*owner));
            owners.erase(owner);
        }
        const auto objects = std::move(condemned_objects);
        condemned_objects.clear();
        for (SceneObject* object : objects) {
            if (!object) continue;  // went with something above it
            object->leaving = true;
            object->refresh_activity();
            Physics::BeforeDestruction(*object);
            // Still under its parent here, so the Destroyed steps see the object in its old place.
            bury(*object);
            object->leave_siblings();
            object->parent = nullptr;
            dead_objects.push_back(object);
        }
    }
    if (dead_objects.empty() && dead_components.empty()) return;
    // The step lists and `waiting` hold raw pointers and must lose the dead before these are freed
    // below.
    for (StepList& list : lists) tidy(list);
    std::erase_if(waiting, [](Component* component) {
        if (component->in_scene.active) return false;
        component->in_scene.queued = false;
        return true;
    });
    for (const SceneObject* object : dead_objects) delete object;
    dead_objects.clear();
    dead_components.clear();
}

// Destroyed runs while the connections still stand; they are cut only afterwards.
void Stepper::bury(Component& component) {
    component.in_scene.leaving = true;
    Guarded(component, "Destroyed", [&] { component.Destroyed(); });
    component.connections.DisconnectAll();
    component.LetGo();
}

void Stepper::bury(SceneObject& object) {
    object.leaving = true;
    // By index, since a Destroyed step may add a component, which would invalidate iterators; the
    // new one is then buried too.
    for (std::size_t i = 0; i < object.components.size(); ++i) bury(*object.components[i]);
    // The steps may take children away, bring new ones or change their order.
    const auto stays = [](const SceneObject* child) { return !child->leaving; };
    while (std::ranges::any_of(object.children, stays)) {
        // A copy, because the steps change the original. A child that has been moved to another
        // parent meanwhile is spared.
        const std::vector<SceneObject*> children = object.children;
        for (SceneObject* child : children)
            if (child->parent == &object && stays(child)) bury(*child);
    }
    object.LetGo();
}

void Stepper::ClearScene(bool survivors_too) {
    // Only the mark on a root counts; a marked object further down goes with its root.
    const auto goes = [&](const SceneObject* root) { return survivors_too || !root->survives; };
    // Some leave something behind when they are destroyed; it belongs to the old scene as well.
    while (std::any_of(RootObjects().begin(), RootObjects().end(), goes)) {
        for (SceneObject* root : RootObjects())
            if (goes(root)) Condemn(*root);
        Sweep();
    }
}

}  // namespace engine
