#include "engine/scene/scene_object.h"

#include <algorithm>

#include "engine/scene/steps.h"

namespace engine {
namespace {

Vec3 divide(Vec3 a, Vec3 b) {
    const auto part = [](float x, float y) { return y != 0 ? x / y : x; };
    return {part(a.x, b.x), part(a.y, b.y), part(a.z, b.z)};
}

/// What is put below something scaled to nothing stands in its place once that is back at full size.
Vec3 place_below(const SceneObject& parent, Vec3 point) {
    if (glm::determinant(glm::mat3(parent.WorldMatrix())) != 0) return parent.ToLocal(point);
    return divide(glm::inverse(parent.Rotation()) * (point - parent.Position()), parent.Scale());
}

}  // namespace

void Component::SetEnabled(bool on) {
    if (in_scene.enabled == on) return;
    in_scene.enabled = on;
    std::vector<Component*> changed{this};
    Stepper::Refresh(changed);
}

void Component::Destroy() {
    Stepper::Condemn(*this);
}

SceneObject::~SceneObject() {
    for (const SceneObject* child : children) delete child;
}

std::string SceneObject::Path() const {
    return parent ? parent->Path() + "/" + name : name;
}

void SceneObject::SetLayer(int number) {
    if (layer == number) return;
    layer = number;
    for (PoseWatcher* watcher : watchers) watcher->PoseChanged();
}

void SceneObject::SetActive(bool on) {
    if (switched_on == on) return;
    switched_on = on;
    refresh_activity();
}

void SceneObject::refresh_activity() {
    if (should_be_active() == active) return;
    std::vector<Component*> changed;
    spread_activity(changed);
    Stepper::Refresh(changed);
}

void SceneObject::spread_activity(std::vector<Component*>& changed) {
    if (should_be_active() == active) return;
    active = !active;
    for (const auto& component : components) changed.push_back(component.get());
    for (SceneObject* child : children) child->spread_activity(changed);
}

void SceneObject::Destroy() {
    Stepper::Condemn(*this);
}

std::vector<SceneObject*>& SceneObject::siblings() const {
    return parent ? parent->children : RootObjects();
}

void SceneObject::leave_siblings() {
    auto& all = siblings();
    all.erase(all.begin() + order);
    for (std::size_t i = static_cast<std::size_t>(order); i < all.size(); ++i)
        all[i]->order = static_cast<int>(i);
}

void SceneObject::SetParent(SceneObject* new_parent, Keep keep) {
    if (new_parent == parent || leaving) return;
    if (new_parent && new_parent->IsBelow(*this)) return;  // nothing can hang below itself
    const Vec3 position = Position();
    const Quat rotation = Rotation();
    const Vec3 scale = Scale();

    leave_siblings();
    parent = new_parent;
    order = static_cast<int>(siblings().size());
    siblings().push_back(this);

    if (keep == Keep::WorldPose) {
        local_scale = parent ? divide(scale, parent->Scale()) : scale;
        SetPose(position, rotation);
    } else {
        pose_changed();
    }
    Stepper::OrderChanged(*this);
    refresh_activity();
}

void SceneObject::AttachTo(SceneObject& new_parent) {
    SetParent(&new_parent, Keep::LocalPose);
    local_scale = Vec3(1);
    SetLocalPose(Vec3(0), kNoRotation);
}

void SceneObject::SetOrder(int index) {
    auto& all = siblings();
    index = std::clamp(index, 0, static_cast<int>(all.size()) - 1);
    if (index == order) return;
    const auto from = all.begin() + order, to = all.begin() + index;
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    for (int i = std::min(order, index), last = std::max(order, index); i <= last; ++i)
        all[static_cast<std::size_t>(i)]->order = i;
    Stepper::OrderChanged(*this);
}

bool SceneObject::IsBelow(const SceneObject& other) const {
    for (const SceneObject* at = this; at; at = at->parent)
        if (at == &other) return true;
    return false;
}

void SceneObject::pose_changed() {
    if (world_stale) return;
    world_stale = true;
    for (PoseWatcher* watcher : watchers) watcher->PoseChanged();
    for (SceneObject* child : children) child->pose_changed();
}

void SceneObject::update_world() const {
    if (!world_stale) return;
    world_stale = false;
    const Mat4 local = PoseMatrix(local_position, local_rotation, local_scale);
    if (!parent) {
        world = local;
        world_rotation = local_rotation;
        world_scale = local_scale;
        return;
    }
    parent->update_world();
    world = parent->world * local;
    world_rotation = parent->world_rotation * local_rotation;
    world_scale = parent->world_scale * local_scale;
}

void SceneObject::SetLocalPosition(Vec3 position) {
    local_position = position;
    pose_changed();
}

void SceneObject::SetLocalRotation(Quat rotation) {
    SetLocalPose(local_position, rotation);
}

void SceneObject::SetLocalScale(Vec3 scale) {
    local_scale = scale;
    pose_changed();
}

void SceneObject::SetLocalPose(Vec3 position, Quat rotation) {
    local_position = position;
    local_rotation = glm::normalize(rotation);  // what turns a little in each frame would grow or shrink
    pose_changed();
}

Vec3 SceneObject::Position() const {
    return Vec3(WorldMatrix()[3]);
}

Quat SceneObject::Rotation() const {
    update_world();
    return world_rotation;
}

Vec3 SceneObject::Scale() const {
    update_world();
    return world_scale;
}

const Mat4& SceneObject::WorldMatrix() const {
    update_world();
    return world;
}

void SceneObject::SetPosition(Vec3 position) {
    SetLocalPosition(parent ? place_below(*parent, position) : position);
}

void SceneObject::SetRotation(Quat rotation) {
    SetLocalRotation(parent ? glm::normalize(glm::inverse(parent->Rotation()) * rotation) : rotation);
}

void SceneObject::SetPose(Vec3 position, Quat rotation) {
    SetRotation(rotation);
    SetPosition(position);
}

Component& SceneObject::AddComponent(const ComponentClass& component_class) {
    components.push_back(component_class.create());
    Component& component = *components.back();
    component.in_scene.object = this;
    if (active) {
        std::vector<Component*> changed{&component};
        Stepper::Refresh(changed);
    }
    return component;
}

SceneObject* SceneObject::FindChild(std::string_view path) const {
    const SceneObject* at = this;
    while (!path.empty()) {
        const std::string_view step = path.substr(0, path.find('/'));
        path.remove_prefix(std::min(path.size(), step.size() + 1));
        const auto found = std::find_if(at->children.begin(), at->children.end(),
                                        [&](const SceneObject* child) { return child->name == step; });
        if (found == at->children.end()) return nullptr;
        at = *found;
    }
    return const_cast<SceneObject*>(at);
}

SceneObject* SceneObject::FindNamed(std::string_view object_name) const {
    for (SceneObject* child : children) {
        if (child->name == object_name) return child;
        if (SceneObject* found = child->FindNamed(object_name)) return found;
    }
    return nullptr;
}

}  // namespace engine
