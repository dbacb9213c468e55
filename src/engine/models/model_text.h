#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/models/model.h"

/// Turns the texts below Models/ and Materials/ into what is drawn.
///
/// A model is a list of shapes. Each stands with its middle at its `position`; `rotation`, `scale`:
///   <Box size bevel taper>                   <Sphere size square sides>     square: 2 round, 4 nearly a box
///   <Cylinder size="width height" bevel>     <Cone size top>     top: width of the upper end
///   <Capsule size="width height">            <Lathe profile="radius height, ..." bevel>
///   <Prism outline="x y, ..." depth bevel>   <Courses size piece gap depth ...>   stones, planks, tiles
///   <Tube steps end square><Ring position size/>...</Tube>   a skin over rings
/// Cylinder, Cone and Capsule may run `from` one point `to` another instead.
///
/// Around them: <Group>, <Mirror> (its content a second time with left and right exchanged, joints "_r" and
/// "_l" too), <Repeat count step turn> (each copy moved and turned once more), <Include model> (another
/// text's shapes and joints).
///
/// Looks: `color`, `bottom` (the colour runs into this one toward the lower end), `vary` (lightness differs
/// from shape to shape), `rough` (corners move by up to so many metres), `loose` (the whole shape does),
/// `shading` Smooth or Flat, `material`, `joints`. What a group says holds for all in it that say nothing
/// else.
///
/// <Joint name position> nested in their parents make a model bend, positions measured from the model. A
/// shape hangs on the joint it names; with several names every corner follows the nearest ones.
namespace engine {

/// "Models/Barrel:12: no colour is called "oka""
struct ModelTextError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Gives the text at an address; throws when there is none. Models need it for the palette and for what
/// they include.
using ReadText = std::function<std::string(std::string_view address)>;

/// Both throw ModelTextError. They may run on any thread.
Model ReadModel(std::string_view address, const ReadText& read);
Material ReadMaterial(std::string_view address, const ReadText& read);

}  // namespace engine
