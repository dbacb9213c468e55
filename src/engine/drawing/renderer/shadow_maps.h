#pragma once

#include "engine/drawing/renderer/film.h"
#include "engine/drawing/renderer/surface_program.h"
#include "engine/drawing/renderer/view.h"

namespace engine {

/// Where light does not reach. The sun looks at the scene and remembers how far it sees. For lamps the room
/// is seen from above as a field of heights, over which the light of each lamp then travels to the floor.
class ShadowMaps {
public:
    ShadowMaps();

    /// Turns the map toward the area and gives what its casters are drawn through.
    Mat4 Aim(ViewBlock& view, const SeenArea& area);
    /// All that casts shadows is then drawn with the program that this returns.
    const SurfaceProgram& Begin() const;
    void Finish() const;
    void Show() const;

private:
    Mat4 aim_sun(ViewBlock& view, const SeenArea& area) const;
    Mat4 aim_lamps(const SeenArea& area);

    SurfaceProgram depths, heights;
    DrawTarget sun_map, height_map, shade;
    gl::TextureName more_shade;
    gl::Program floor_shade;
    GLint floor_area;
    gl::VertexArray nothing;
    bool is_sunny = false;
    Vec4 floor{0};  // corner and size of what the height map covers
};

}  // namespace engine
