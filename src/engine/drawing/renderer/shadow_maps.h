#pragma once

#include <optional>

#include "engine/drawing/renderer/draw_target.h"
#include "engine/drawing/renderer/surface_program.h"
#include "engine/drawing/renderer/view.h"
#include "engine/scene/scene_object.h"

namespace engine {

/// Where light does not reach. The sun looks at the scene and remembers how far it sees. For lamps the room
/// is seen from above as a field of heights, over which the light of each lamp then travels to the floor.
class ShadowMaps {
public:
    ShadowMaps();

    /// Turns the map toward the area and gives what its casters are drawn through. Nothing while the last
    /// map has to serve once more.
    std::optional<Mat4> Aim(ViewBlock& view, const SeenArea& area, ObjectId camera);
    /// All that casts shadows is then drawn with the program that this returns.
    const SurfacePrograms& Begin() const;
    void Finish() const;
    void Show() const;

private:
    bool still_fit(const ViewBlock& view, ObjectId camera) const;
    Mat4 aim_sun(ViewBlock& view, const SeenArea& area) const;
    Mat4 aim_lamps(const SeenArea& area);

    SurfacePrograms depths, heights;
    DrawTarget sun_map, height_map, shade;
    gl::TextureName more_shade;
    gl::Program floor_shade;
    GLint floor_area;
    gl::VertexArray nothing;
    struct {
        ObjectId camera = 0;
        ViewBlock view;
        int age = 0;  // frames
    } drawn;
    bool is_sunny = false;
    Vec4 floor{0};  // corner and size of what the height map covers
};

}  // namespace engine
