#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/drawing/camera.h"
#include "engine/drawing/drawing.h"
#include "engine/drawing/film.h"
#include "engine/drawing/quads.h"
#include "engine/drawing/shape.h"
#include "engine/drawing/uploads.h"
#include "engine/drawing/view.h"

namespace engine {

/// Draws what cameras see. Exists while there is a window.
class SceneRenderer {
public:
    SceneRenderer();

    void DrawCameras();
    void DrawInterface(std::span<const Batch> batches);
    void Show();
    Picture ReadPicture();

    /// How many frames were drawn in this process.
    static unsigned FrameCount() { return frame_count; }

private:
    /// One part of a shape on its way to the card.
    struct Item {
        const Mesh* mesh;
        GLuint texture;
        bool double_sided;
        float distance;  // sorts what is transparent
        Vec4 record[6];  // as the vertex shader reads it
    };
    struct Pass {
        std::vector<Item> items;
        int first = 0;  // its records in the buffer
    };

    void draw(Camera& camera, bool finishes_picture);
    Film& film_for(glm::ivec2 size);
    void collect(const Camera& camera, const ViewBlock& view, const Mat4* shadow);
    void add(const Shape& shape, float distance, bool seen, bool casts);
    void upload(const ViewBlock& view);
    enum class Backs { Hidden, Drawn };
    void draw_pass(const Pass& pass, const gl::Program& program, GLint first, Backs backs) const;
    void draw_sky(const Camera& camera, const ViewBlock& view);
    void draw_sun_shadow();
    void draw_lamp_shade(const SeenArea& area);
    void draw_quads(const Camera& camera);

    static unsigned frame_count;

    Uploads uploads;
    Texture white{1, 1};
    std::map<std::pair<int, int>, std::unique_ptr<Film>> films;
    DrawTarget screen;  // the finished picture before the window shows it

    FilmShaders film_shaders;
    struct SurfaceProgram {
        gl::Program program;
        GLint first;
    };
    static SurfaceProgram make_surface(const char* label, const std::string& fragment);
    SurfaceProgram by_sun, by_lamps, depth_only, heights_only;
    gl::Program sky, floor_shade, quad_program, interface_program;
    GLint sky_back, sky_background, shade_area, quad_look, interface_size, interface_look, interface_glow;

    gl::Buffer view_buffer, record_buffer, quad_buffer, interface_buffer;
    gl::TextureName records;
    gl::VertexArray quad_array, interface_array, nothing;
    DrawTarget sun_shadow, heights, shade;
    gl::TextureName more_shade;

    std::vector<Vec4> texels;  // records and joints of all shapes in view
    Pass opaque, transparent, casters;
    std::vector<QuadVertex> quad_vertices;
};

}  // namespace engine
