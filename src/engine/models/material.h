#pragma once

#include <map>
#include <string>

#include "engine/assets/assets.h"
#include "engine/base/math.h"

namespace engine {

/// How a surface looks. Colours and numbers go by name, so that a component can ask a shape for its own copy
/// of a material and change "_EmissionColor" without knowing what kind of surface it is.
///
///     <Material transparent="true">
///       <Color name="_EmissionColor" value="flame" strength="4"/>
///       <Number name="roughness" value="0.4"/>
///     </Material>
struct Material {
    /// "_Color" tints, "_EmissionColor" glows. "tintColor" and "selectionColor" do the same for a while, on
    /// top of them.
    std::map<std::string, Color, std::less<>> colors;
    std::map<std::string, float, std::less<>> numbers;  // "roughness", "metal", ...
    bool transparent = false;
    bool double_sided = false;
};

template <>
struct AssetKind<Material> {
    static constexpr std::string_view kExtensions[] = {".xml"};
    static std::shared_ptr<Material> Read(const AssetFile& file);
};

}  // namespace engine
