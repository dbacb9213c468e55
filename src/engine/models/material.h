#pragma once

#include <map>
#include <string>

#include "engine/base/math.h"

namespace engine {

/// How a surface looks. Colours and numbers go by name, so that a component can ask a shape for its own copy
/// of a material and change "_EmissionColor" without knowing what kind of surface it is.
struct Material {
    std::map<std::string, Color, std::less<>> colors;   // "_Color" tints, "_EmissionColor" glows
    std::map<std::string, float, std::less<>> numbers;  // "roughness", "metal", ...
    std::string texture;                                // an image's address, or empty
    bool transparent = false;
    bool double_sided = false;
};

}  // namespace engine
