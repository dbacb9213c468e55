#pragma once

#include <vector>

#include "engine/base/math.h"
#include "engine/models/text_element.h"

namespace engine::Sketch {

using Contour = std::vector<Vec2>;

/// The edge of a shape, cut into short lines.
struct Outline {
    std::vector<Contour> contours;
    std::vector<bool> closed;  // each of them
};

/// The box around an outline.
struct Extent {
    Vec2 low{1e9f}, high{-1e9f};
    explicit Extent(const Outline& outline);
};

/// Of a Box, a Circle or a Path, in its own units. Throws XmlError.
Outline ReadOutline(const XmlNode& node, TextElement& element);

/// Smooth noise from -1 to 1, the same for the same place.
float NoiseAt(Vec2 place);

}  // namespace engine::Sketch
