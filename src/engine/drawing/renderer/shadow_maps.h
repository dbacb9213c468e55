#pragma once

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

    /// Turns the map toward the area and gives what its casters are drawn through.
    Mat4 Aim(ViewBlock& view, const SeenArea& area, ObjectId camera);
    /// Not while the last map has to serve once more.
    bool AreDue() const { return drawn.age == 1; }
    /// All that casts shadows is then drawn with the program that this returns. Without a card, what stands
    /// still comes first and is kept, so that it need not be drawn each time.
    const SurfacePrograms& BeginStanding() const;
    const SurfacePrograms& Begin() const;
    void Finish() const;
    void Show() const;

private:
    bool still_fit(const ViewBlock& view, ObjectId camera) const;
    Mat4 aim_sun(ViewBlock& view, const SeenArea& area) const;
    Mat4 aim_lamps(const SeenArea& area);
    const SurfacePrograms& begin(const DrawTarget& map) const;

    SurfacePrograms depths, heights;
    DrawTarget sun_map, height_map, standing_sun_map, standing_height_map, shade;
    gl::TextureName more_shade;
    gl::Program floor_shade;
    GLint floor_area;
    gl::VertexArray nothing;
    struct {
        ObjectId camera = 0;
        ViewBlock view;
        Mat4 from_light{1};
        int age = 0;  // frames
    } drawn;
    bool is_sunny = false;
    Vec4 floor{0};  // corner and size of what the height map covers
};

}  // namespace engine
