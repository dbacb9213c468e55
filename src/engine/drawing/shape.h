#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/drawing/active_list.h"
#include "engine/models/material.h"
#include "engine/models/model.h"
#include "engine/scene/scene_object.h"

namespace engine {

/// Shows a model where its object stands.
class Shape : public Component, public ActiveList<Shape> {
public:
    bool castsShadow = true;

    const Asset<Model>& GetModel() const { return model; }
    /// Its parts get the materials that the model names.
    void SetModel(Asset<Model> new_model);

    std::size_t MaterialCount() const { return surfaces.size(); }
    const Material& GetMaterial(std::size_t part = 0) const;
    /// Shared with every other shape that has it.
    void SetMaterial(Asset<Material> material, std::size_t part = 0);
    /// A copy that belongs to this shape alone, made at the first call.
    Material& OwnMaterial(std::size_t part = 0);

    /// Shows another colour than the materials have and leaves them as they are.
    void OverrideColor(std::string_view name, Color color);
    void ClearOverrides();
    /// The colour of this name that the shape really has: the override, else the material's, else `missing`.
    Color ShownColor(std::string_view name, Color missing, std::size_t part = 0) const;

    virtual Bounds WorldBounds() const;

    /// Just before it is drawn.
    virtual void Prepare() {}

    void Describe(Fields& fields) override;
    void Enabled() override;
    void Disabled() override;

private:
    friend class SceneRenderer;
    struct Surface {
        Asset<Material> shared;
        std::unique_ptr<Material> own;
    };

    Asset<Model> model;
    std::vector<Surface> surfaces;  // one for each part of the model
    std::vector<std::pair<std::string, Color>> overrides;
};

/// A shape that bends with the joints of a rig. The joints can be another rig's: so clothes fit their wearer.
class SkinnedShape : public Shape {
public:
    /// The object below which the joints are found by their names; without it, the parent of this one.
    Ref<SceneObject> rig;

    /// One for each joint of the model, in its order. Where none is set, that part keeps its shape at rest.
    std::span<const Ref<SceneObject>> Joints() const { return joints; }
    /// More than the model has joints are ignored.
    void SetJoints(std::span<SceneObject* const> nodes);
    void FindJoints();

    /// From the model at rest to the world, as joint `index` moves it.
    Mat4 JointMatrix(std::size_t index) const;

    /// Follows the joints.
    Bounds WorldBounds() const override;

    void Describe(Fields& fields) override;
    void Created() override;

private:
    /// What a joint moves: a ball in the model at rest.
    struct Reach {
        Vec3 center;
        float radius;
    };
    void measure() const;

    std::vector<Ref<SceneObject>> joints;
    mutable const Model* measured = nullptr;
    mutable std::vector<Reach> reaches;
};

}  // namespace engine
