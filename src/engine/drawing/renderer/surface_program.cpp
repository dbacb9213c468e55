#include "engine/drawing/renderer/surface_program.h"

namespace engine {

SurfaceProgram::SurfaceProgram(const char* label, shaders::Motion motion, const std::string& fragment)
    : program(label, shaders::SurfaceVertex(motion), fragment),
      first(program.Place("first")),
      shape(program.Place("shape")),
      lamps(program.Place("lamps")) {
    if (!program) return;
    program.Use();
    program.BindBlock("View", 0);
    gl::Uniform1i(program.Place("sun_shadow"), kSunUnit);
    gl::Uniform1i(program.Place("lamp_shade"), kLampUnit);
    gl::Uniform1i(program.Place("floor_shade"), kFloorUnit);
    gl::Uniform1i(program.Place("shapes"), kShapeUnit);
}

}  // namespace engine
