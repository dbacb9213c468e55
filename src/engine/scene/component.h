#pragma once

#include <memory>
#include <string_view>

#include "engine/base/math.h"
#include "engine/scene/ref.h"
#include "events/event.h"

namespace engine {

class Collider;
class Fields;
class SceneObject;
struct ComponentClass;

/// Another solid collider begins to touch one's own body.
struct Contact {
    Collider& own;
    Collider& other;
    Vec3 point;
    Vec3 normal;  // away from the other collider
};

/// Gives one scene object a behaviour. Override the steps that are needed; the others cost nothing.
/// In any step a component may deactivate, reparent or destroy its own object.
class Component : public Tracked {
public:
    SceneObject& Object() const { return *in_scene.object; }
    const ComponentClass& Class() const { return *in_scene.component_class; }

    /// The component's own switch. It acts while this is on and its object is active in the scene.
    bool IsEnabled() const { return in_scene.enabled; }
    void SetEnabled(bool on);
    bool IsActive() const { return in_scene.active; }

    /// Removes only this component, at the end of the frame.
    void Destroy();

    /// Names the values that templates and scenes can set.
    virtual void Describe(Fields&) {}

    /// Once, when its object is first active in the scene; the whole template exists by then.
    virtual void Created() {}
    /// Each time it becomes active or inactive.
    virtual void Enabled() {}
    virtual void Disabled() {}
    /// Once, before its first frame step; waits while it is inactive.
    virtual void Started() {}
    virtual void PhysicsUpdate() {}
    virtual void Update() {}
    /// After every Update and the animators.
    virtual void LateUpdate() {}
    /// After the cameras have drawn.
    virtual void DrawOverlay() {}
    virtual void ContactBegan(const Contact&) {}
    /// A body enters or leaves this object's trigger volume, once per body, named by one of its colliders.
    /// The body above the volume hears it too, the one that enters does not. Components that have been
    /// switched off meanwhile still hear of the leaving.
    virtual void TriggerEntered(Collider&) {}
    virtual void TriggerLeft(Collider&) {}
    /// Once, also when it was never active.
    virtual void Destroyed() {}

protected:
    Component() = default;

    /// For whatever it listens to. They end right after `Destroyed`.
    GameEvent::EventConnections connections;

private:
    friend class SceneObject;
    friend struct Stepper;
    template <class T>
    friend const ComponentClass& ClassOf();

    /// Under one name, so that authors can call their own fields "object" or "active".
    struct {
        SceneObject* object = nullptr;
        const ComponentClass* component_class = nullptr;
        bool enabled = true;
        bool active = false;  // enabled and its object active; set by the scene
        bool created = false;
        bool started = false;
        bool queued = false;  // waits for Started
        bool condemned = false;
        bool leaving = false;      // gets its last steps; nothing switches it on from here
        unsigned char listed = 0;  // step lists that hold it, one bit each
    } in_scene;
};

/// The steps that somebody has to be called for, as bits.
enum StepBit : unsigned char {
    PhysicsUpdateBit = 1,
    UpdateBit = 2,
    LateUpdateBit = 4,
    DrawOverlayBit = 8,
    StartedBit = 16,
};

/// What the scene knows of a class of components.
struct ComponentClass {
    std::string_view name;
    int rank = 0;             // within one step lower ranks go first, then hierarchy order
    unsigned char steps = 0;  // overridden ones, of StepBit
    std::unique_ptr<Component> (*create)() = nullptr;
};

namespace detail {

/// The bare name of a type, without its namespaces.
template <class T>
constexpr std::string_view TypeName() {
    std::string_view name = __PRETTY_FUNCTION__;  // "... [with T = items::Chest; std::string_view = ...]"
    name.remove_prefix(name.find("T = ") + 4);
    name = name.substr(0, name.find_first_of(";]"));
    if (const auto colon = name.rfind(':'); colon != std::string_view::npos) name.remove_prefix(colon + 1);
    return name;
}

/// A step that a class does not override still has the type of Component's own.
template <class T>
constexpr unsigned char OverriddenSteps() {
    using Step = void (Component::*)();
    unsigned char steps = 0;
    if constexpr (!requires { requires std::is_same_v<decltype(&T::PhysicsUpdate), Step>; })
        steps |= PhysicsUpdateBit;
    if constexpr (!requires { requires std::is_same_v<decltype(&T::Update), Step>; }) steps |= UpdateBit;
    if constexpr (!requires { requires std::is_same_v<decltype(&T::LateUpdate), Step>; })
        steps |= LateUpdateBit;
    if constexpr (!requires { requires std::is_same_v<decltype(&T::DrawOverlay), Step>; })
        steps |= DrawOverlayBit;
    if constexpr (!requires { requires std::is_same_v<decltype(&T::Started), Step>; }) steps |= StartedBit;
    return steps;
}

template <class T>
constexpr int RankOf() {
    if constexpr (requires { T::kRank; })
        return T::kRank;
    else
        return 0;
}

}  // namespace detail

/// A class sets its rank with `static constexpr int kRank = -10;`.
template <class T>
const ComponentClass& ClassOf() {
    static_assert(std::is_base_of_v<Component, T>);
    static const ComponentClass known{detail::TypeName<T>(), detail::RankOf<T>(),
                                      detail::OverriddenSteps<T>(), [] {
                                          std::unique_ptr<Component> made = std::make_unique<T>();
                                          made->in_scene.component_class = &ClassOf<T>();
                                          return made;
                                      }};
    return known;
}

}  // namespace engine
