#include "engine/drawing/shape.h"

#include <algorithm>

#include "engine/templates/fields.h"

namespace engine {
namespace {

const Material kPlain;

}  // namespace

void Shape::Describe(Fields& fields) {
    Asset<Model> named;
    fields("model", named);
    if (named) SetModel(named);
    Asset<Material> material;  // of all parts
    fields("material", material);
    if (material)
        for (std::size_t part = 0; part < surfaces.size(); ++part) SetMaterial(material, part);
    Color tint;
    fields("color", tint);
    if (tint != Color()) OverrideColor("_Color", tint);
    fields("castsShadow", castsShadow);
}

void Shape::Enabled() {
    enlist();
}

void Shape::Disabled() {
    leave_list();
}

void Shape::SetModel(Asset<Model> new_model) {
    model = std::move(new_model);
    surfaces.clear();
    if (!model) return;
    for (const ModelPart& part : model->parts)
        surfaces.push_back({part.material.empty() ? nullptr : Assets::Use<Material>(part.material), nullptr});
}

const Material& Shape::GetMaterial(std::size_t part) const {
    if (part >= surfaces.size()) return kPlain;
    const Surface& surface = surfaces[part];
    return surface.own ? *surface.own : surface.shared ? *surface.shared : kPlain;
}

void Shape::SetMaterial(Asset<Material> material, std::size_t part) {
    if (part >= surfaces.size()) return;
    surfaces[part] = {std::move(material), nullptr};
}

Material& Shape::OwnMaterial(std::size_t part) {
    if (part >= surfaces.size()) surfaces.resize(part + 1);
    Surface& surface = surfaces[part];
    if (!surface.own) surface.own = std::make_unique<Material>(GetMaterial(part));
    return *surface.own;
}

void Shape::OverrideColor(std::string_view name, Color color) {
    const auto known =
        std::ranges::find(overrides, name, [](const auto& entry) { return std::string_view(entry.first); });
    if (known == overrides.end())
        overrides.emplace_back(name, color);
    else
        known->second = color;
}

void Shape::ClearOverrides() {
    overrides.clear();
}

Color Shape::ShownColor(std::string_view name, Color missing, std::size_t part) const {
    for (const auto& [overridden, color] : overrides)
        if (overridden == name) return color;
    const auto& colors = GetMaterial(part).colors;
    const auto found = colors.find(name);
    return found == colors.end() ? missing : found->second;
}

Bounds Shape::WorldBounds() const {
    if (!model) return {Object().Position(), Vec3(0)};
    return BoundsAround(Object().WorldMatrix(), model->bounds);
}

void SkinnedShape::Describe(Fields& fields) {
    Shape::Describe(fields);
    fields.Optional("rig", rig);
}

void SkinnedShape::Created() {
    if (joints.empty()) FindJoints();
}

void SkinnedShape::FindJoints() {
    joints.clear();
    if (!GetModel()) return;
    SceneObject* top = rig ? rig.Get() : Object().Parent();
    for (const auto& name : GetModel()->joints) joints.emplace_back(top ? top->FindNamed(name) : nullptr);
}

void SkinnedShape::SetJoints(std::span<SceneObject* const> nodes) {
    joints.assign(nodes.begin(), nodes.end());
}

Mat4 SkinnedShape::JointMatrix(std::size_t index) const {
    const SceneObject* joint = index < joints.size() ? joints[index].Get() : nullptr;
    if (!joint) return Object().WorldMatrix();
    const auto& rest = GetModel()->to_joint;
    return index < rest.size() ? joint->WorldMatrix() * rest[index] : joint->WorldMatrix();
}

Bounds SkinnedShape::WorldBounds() const {
    if (!GetModel() || GetModel()->joints.empty()) return Shape::WorldBounds();
    measure();
    Vec3 low(1e30f), high(-1e30f);
    for (std::size_t i = 0; i < reaches.size(); ++i) {
        if (reaches[i].radius < 0) continue;
        const Mat4 world = JointMatrix(i);
        const Vec3 center(world * Vec4(reaches[i].center, 1));
        const float radius =
            reaches[i].radius *
            std::max({glm::length(Vec3(world[0])), glm::length(Vec3(world[1])), glm::length(Vec3(world[2]))});
        low = glm::min(low, center - radius);
        high = glm::max(high, center + radius);
    }
    return low.x <= high.x ? Bounds::Between(low, high) : Shape::WorldBounds();
}

void SkinnedShape::measure() const {
    if (measured == GetModel().get()) return;
    measured = GetModel().get();
    struct Box {
        Vec3 low{1e30f}, high{-1e30f};
    };
    std::vector<Box> boxes(measured->joints.size());
    for (const auto& part : measured->parts)
        for (const auto& vertex : part.vertices)
            for (int i = 0; i < 4; ++i) {
                if (vertex.weights[i] == 0 || vertex.joints[i] >= boxes.size()) continue;
                Box& box = boxes[vertex.joints[i]];
                box.low = glm::min(box.low, vertex.position);
                box.high = glm::max(box.high, vertex.position);
            }
    reaches.clear();
    for (const auto& box : boxes)
        reaches.push_back({(box.low + box.high) * 0.5f,
                           box.low.x <= box.high.x ? glm::length(box.high - box.low) * 0.5f : -1.0f});
}

}  // namespace engine
