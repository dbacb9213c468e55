#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/math.h"
#include "engine/models/material.h"

/// Models are texts of simple shapes with soft edges:
///
///     <Model color="oak">
///       <Lathe profile="0.27 0, 0.35 0.44, 0.27 0.88"/>
///       <Repeat count="4" position="0 0.1 0" step="0 0.2 0" color="iron" material="Materials/Metal">
///         <Cylinder width="0.7" height="0.06"/>
///       </Repeat>
///     </Model>
///
/// Shapes, each with its middle at its `position`, with `rotation` and `scale`:
/// - Box: size, bevel, taper (scales the upper end); Sphere: size, square (2 is round, 4 nearly a box);
/// - Cylinder, Cone, Capsule: width and height, or `from` one point `to` another; top (the upper width);
/// - Lathe: profile of "radius height" points; Prism: outline of "x y" points, depth;
/// - Tube: a skin over its <Ring position size>s, with `steps` smooth steps between them; end Flat or Round;
/// - Courses: a rectangle of stones, planks or tiles that looks forward; see shapes.h.
///
/// Around them: Group; Mirror shows its content a second time, left and right exchanged, joints too; Repeat
/// moves (`step`) and turns (`turn`) each copy once more; Include takes over the shapes and joints of another
/// `model`. Looks: color; bottom (the colour runs into this one toward the lower end); vary (lightness
/// differs from shape to shape); rough (corners) and loose (whole shapes) are out of place by up to so many
/// metres; shading Smooth or Flat; material. What a group says holds for all in it that say nothing else;
/// `ground` of the model darkens whatever is near the floor.
///
/// <Joint name position>s, nested as in the rig but measured from the model, make it bend: a shape hangs on
/// the `joints` it names, and with several of them every corner follows the nearest ones.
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
};

template <>
struct AssetKind<Model> {
    static constexpr std::string_view kExtensions[] = {".xml"};
    static std::shared_ptr<Model> Read(const AssetFile& file);
    static void Needs(const Model& model, AssetNeeds& needs);
};

}  // namespace engine
