#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/math.h"
#include "engine/models/material.h"

namespace engine {

struct ModelVertex {
    Vec3 position, normal;
    std::uint32_t color =
        0xffffffff;  // bytes red, green, blue, alpha in memory order; multiplies the material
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
};

}  // namespace engine
