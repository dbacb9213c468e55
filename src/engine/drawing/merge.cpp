#include "engine/drawing/merge.h"

#include <map>
#include <tuple>

#include "engine/drawing/drawing.h"
#include "engine/scene/scene.h"

namespace engine {
namespace {

constexpr float kCellSize = 12;  // metres; what is far from the view is left out cell by cell

void append(ModelPart& to, const ModelPart& part, const Mat4& pose) {
    const auto first = static_cast<std::uint32_t>(to.vertices.size());
    const glm::mat3 upright = glm::transpose(glm::inverse(glm::mat3(pose)));
    for (ModelVertex vertex : part.vertices) {
        vertex.position = Vec3(pose * Vec4(vertex.position, 1));
        vertex.normal = glm::normalize(upright * vertex.normal);
        to.vertices.push_back(vertex);
    }
    for (const std::uint32_t index : part.indices) to.indices.push_back(first + index);
}

}  // namespace

void MergedShapes::Take(Shape& shape) {
    Member& member = members.emplace_back();
    member.group = this;
    member.shape = shape;
    member.object = shape.Object();
    shape.leave_list();
    shape.merged = this;
    shape.Object().Watch(member);
    outdated = true;
}

void MergedShapes::Leave(Shape& shape) {
    shape.merged = nullptr;
    if (shape.IsActive()) shape.enlist();
    for (Member& member : members)
        if (member.shape == &shape) member.shape = nullptr;
    outdated = true;
}

void MergedShapes::Prepare() {
    if (!outdated) return;
    outdated = false;
    const Mat4 home = glm::inverse(Object().WorldMatrix());
    std::map<Asset<Material>, ModelPart> parts;
    for (Member& member : members) {
        if (!member.shape || !member.shape->IsActive()) continue;
        const Mat4 pose = home * member.object->WorldMatrix();
        for (std::size_t i = 0; i < member.shape->surfaces.size(); ++i)
            append(parts[member.shape->surfaces[i].shared], member.shape->GetModel()->parts[i], pose);
    }

    auto merged_model = std::make_shared<Model>();
    for (auto& [material, part] : parts) merged_model->parts.push_back(std::move(part));
    merged_model->Measure();
    SetModel(merged_model);
    std::size_t i = 0;
    for (const auto& [material, part] : parts) SetMaterial(material, i++);
}

void MergedShapes::Destroyed() {
    for (Member& member : members) {
        if (member.object) member.object->Unwatch(member);
        if (member.shape) Leave(*member.shape);
    }
}

void Drawing::MergeStatic(SceneObject& root) {
    std::map<std::tuple<int, bool, int, int>, MergedShapes*> groups;
    for (Shape* shape : root.FindAllBelow<Shape>()) {
        if (!shape->CanMerge()) continue;
        const Vec3 cell = glm::floor(shape->WorldBounds().center / kCellSize);
        auto& group = groups[{shape->Object().Layer(), shape->castsShadow, static_cast<int>(cell.x),
                              static_cast<int>(cell.z)}];
        if (!group) {
            SceneObject& object = Scene::Create("Merged", &root);
            object.SetLayer(shape->Object().Layer());
            group = &object.Add<MergedShapes>();
            group->castsShadow = shape->castsShadow;
        }
        group->Take(*shape);
    }
}

}  // namespace engine
