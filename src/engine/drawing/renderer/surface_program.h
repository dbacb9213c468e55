#pragma once

#include <string>

#include "engine/drawing/renderer/gl.h"
#include "engine/drawing/renderer/shaders.h"

namespace engine {

/// A program that draws shapes. A card reads their poses and colours from one buffer, so that many equal
/// shapes take one call.
struct SurfaceProgram {
    SurfaceProgram(const char* label, shaders::Motion motion, const std::string& fragment);

    gl::Program program;
    GLint first;  // uniform: the first shape of the call
    GLint shape;  // uniform: without a card, the only one
    GLint lamps;  // uniform: how many reach the shape, then which, four bits each

    // Where its textures are.
    static constexpr int kSunUnit = 2, kLampUnit = 3, kFloorUnit = 4, kShapeUnit = 5;
};

/// The same look for all shapes.
struct SurfacePrograms {
    SurfaceProgram still, moving;
};

}  // namespace engine
