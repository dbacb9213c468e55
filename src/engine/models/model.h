#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/math.h"
#include "engine/models/material.h"

/// Models are texts of simple shapes with soft edges; data/Models/README.md says what can stand in them.
namespace engine {

struct ModelVertex {
    Vec3 position, normal;
    /// Bytes red, green, blue, alpha in memory order, as written in texts (sRGB); multiplies the material.
    std::uint32_t color = 0xffffffff;
    std::uint8_t joints[4] = {0, 0, 0, 0};
    std::uint8_t weights[4] = {255, 0, 0, 0};  // add up to 255; unused without joints
};

/// The part of a model that one material covers. Seen from outside, triangles run clockwise.
struct ModelPart {
    std::string material;  // its address
    std::vector<ModelVertex> vertices;
    std::vector<std::uint32_t> indices;
};

/// A shape made from a text of boxes, cylinders, lathes and the like; one mesh per material.
struct Model {
    std::vector<ModelPart> parts;
    Bounds bounds;  // in the bind pose
    /// For shapes that bend: the joints' names and what leads from the model to each joint at rest.
    std::vector<std::string> joints;
    std::vector<Mat4> to_joint;

    /// Finds the bounds, once the parts are complete.
    void Measure();
};

template <>
struct AssetKind<Model> {
    static constexpr std::string_view kExtensions[] = {".xml"};
    static std::shared_ptr<Model> Read(const AssetFile& file);
    static void Needs(const Model& model, AssetNeeds& needs);
};

}  // namespace engine
