#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "engine/scene/ref.h"

namespace engine {

using ObjectId = std::uint64_t;

enum class Keep { WorldPose, LocalPose };
enum class Inactive { Skipped, Included };

/// Is told when an object or something above it has moved or changed its scale.
/// One call may stand for many moves: the next comes only after the world pose was read.
class PoseWatcher {
public:
    virtual void PoseChanged() = 0;

protected:
    ~PoseWatcher() = default;
};

/// One thing of the scene: a name, a place, children, and the components that make it do something.
class SceneObject final : public Tracked {
public:
    /// Never used again in this process.
    ObjectId Id() const { return id; }
    const std::string& Name() const { return name; }
    void SetName(std::string_view text) { name = text; }
    /// "Level/Room/Chest", for log lines.
    std::string Path() const;
    /// Belongs to this object alone; children do not inherit it.
    int Layer() const { return layer; }
    void SetLayer(int number);
    const std::string& Tag() const { return tag; }
    void SetTag(std::string_view text) { tag = text; }

    /// An object is active in the scene when it and all its ancestors are switched on.
    bool IsSwitchedOn() const { return switched_on; }
    bool IsActive() const { return active; }
    void SetActive(bool on);

    /// Marks it with everything below. It leaves at the end of the frame and stays usable until then.
    void Destroy();
    /// A root object marked so outlives scene changes.
    void Survive(bool on = true) { survives = on; }

    SceneObject* Parent() const { return parent; }
    std::span<SceneObject* const> Children() const { return children; }
    /// Null makes it a root object.
    void SetParent(SceneObject* new_parent, Keep keep = Keep::WorldPose);
    /// Hangs it exactly on another object: no offset, no rotation, unit scale.
    void AttachTo(SceneObject& new_parent);
    int Order() const { return order; }
    void SetOrder(int index);                      // among its siblings; beyond the end means last
    bool IsBelow(const SceneObject& other) const;  // or the same

    Vec3 LocalPosition() const { return local_position; }
    Quat LocalRotation() const { return local_rotation; }
    Vec3 LocalScale() const { return local_scale; }
    void SetLocalPosition(Vec3 position);
    void SetLocalRotation(Quat rotation);
    void SetLocalScale(Vec3 scale);
    void SetLocalPose(Vec3 position, Quat rotation);

    Vec3 Position() const;
    Quat Rotation() const;
    Vec3 Scale() const;
    void SetPosition(Vec3 position);
    void SetRotation(Quat rotation);
    void SetPose(Vec3 position, Quat rotation);
    const Mat4& WorldMatrix() const;
    Vec3 Forward() const { return Rotation() * kForward; }
    Vec3 Right() const { return Rotation() * kRight; }
    Vec3 Up() const { return Rotation() * kUp; }
    Vec3 ToWorld(Vec3 local_point) const { return Vec3(WorldMatrix() * Vec4(local_point, 1)); }
    Vec3 ToLocal(Vec3 world_point) const { return Vec3(glm::inverse(WorldMatrix()) * Vec4(world_point, 1)); }
    void Watch(PoseWatcher& watcher) { watchers.push_back(&watcher); }
    void Unwatch(PoseWatcher& watcher) { std::erase(watchers, &watcher); }

    /// `T` may be a component class, a base of some, or an interface.
    template <class T>
    T& Add() {
        return static_cast<T&>(AddComponent(ClassOf<T>()));
    }
    Component& AddComponent(const ComponentClass& component_class);
    std::span<const std::unique_ptr<Component>> Components() const { return components; }
    template <class T>
    T* Find() const;
    template <class T>
    std::vector<T*> FindAll() const;
    /// This object first, then its ancestors.
    template <class T>
    T* FindAbove(Inactive inactive = Inactive::Skipped) const;
    /// This object first, then everything below in hierarchy order.
    template <class T>
    T* FindBelow(Inactive inactive = Inactive::Skipped) const;
    template <class T>
    std::vector<T*> FindAllBelow(Inactive inactive = Inactive::Skipped) const;
    /// By a path of names below this object, "Window/Close"; switched-off objects too. Empty means itself.
    SceneObject* FindChild(std::string_view path) const;
    /// The first object of this name anywhere below; switched-off objects too.
    SceneObject* FindNamed(std::string_view object_name) const;

private:
    friend struct Stepper;
    friend class SceneBuilder;
    SceneObject() = default;
    ~SceneObject() override;

    std::vector<SceneObject*>& siblings() const;
    void leave_siblings();
    void pose_changed();
    void update_world() const;
    bool should_be_active() const { return switched_on && !leaving && (!parent || parent->active); }
    void refresh_activity();
    void spread_activity(std::vector<Component*>& changed);
    template <class T>
    void find_below(Inactive inactive, std::vector<T*>& found, std::size_t most) const;

    ObjectId id = 0;
    std::string name, tag;
    int layer = 0;
    bool switched_on = true;
    bool active = false;
    bool condemned = false;
    bool leaving = false;  // gets its last steps; nothing brings it back from here
    bool survives = false;

    int order = 0;  // among the siblings
    SceneObject* parent = nullptr;
    std::vector<SceneObject*> children;
    std::vector<std::unique_ptr<Component>> components;
    std::vector<PoseWatcher*> watchers;

    Vec3 local_position{0};
    Quat local_rotation = kNoRotation;
    Vec3 local_scale{1};
    mutable bool world_stale = true;  // then everything below is stale too
    mutable Mat4 world{1};
    mutable Quat world_rotation = kNoRotation;
    mutable Vec3 world_scale{1};
};

template <class T>
T* SceneObject::Find() const {
    for (const auto& component : components)
        if (auto* found = dynamic_cast<T*>(component.get())) return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::FindAll() const {
    std::vector<T*> found;
    for (const auto& component : components)
        if (auto* match = dynamic_cast<T*>(component.get())) found.push_back(match);
    return found;
}

template <class T>
T* SceneObject::FindAbove(Inactive inactive) const {
    for (const SceneObject* at = this; at; at = at->parent)
        if (inactive == Inactive::Included || at->active)
            if (T* found = at->Find<T>()) return found;
    return nullptr;
}

template <class T>
void SceneObject::find_below(Inactive inactive, std::vector<T*>& found, std::size_t most) const {
    if (inactive == Inactive::Skipped && !active) return;
    for (const auto& component : components) {
        if (auto* match = dynamic_cast<T*>(component.get())) found.push_back(match);
        if (found.size() >= most) return;
    }
    for (const SceneObject* child : children) {
        child->find_below(inactive, found, most);
        if (found.size() >= most) return;
    }
}

template <class T>
T* SceneObject::FindBelow(Inactive inactive) const {
    std::vector<T*> found;
    find_below(inactive, found, 1);
    return found.empty() ? nullptr : found.front();
}

template <class T>
std::vector<T*> SceneObject::FindAllBelow(Inactive inactive) const {
    std::vector<T*> found;
    find_below(inactive, found, static_cast<std::size_t>(-1));
    return found;
}

}  // namespace engine
