#pragma once

#include <map>
#include <memory>
#include <optional>
#include <tuple>
#include <vector>

#include "engine/drawing/camera.h"
#include "engine/drawing/renderer/film.h"
#include "engine/drawing/renderer/quad_painter.h"
#include "engine/drawing/renderer/screen.h"
#include "engine/drawing/renderer/shadow_maps.h"
#include "engine/drawing/renderer/uploads.h"
#include "engine/drawing/renderer/view.h"
#include "engine/drawing/shape.h"

namespace engine {

/// Draws what cameras see. Exists while there is a window.
class SceneRenderer {
public:
    SceneRenderer();

    void DrawCameras();
    void DrawInterface(std::span<const Batch> batches) { screen.DrawInterface(batches, uploads); }
    void Show() { screen.Show(); }
    Picture ReadPicture() const { return screen.Read(); }

private:
    /// One part of a shape on its way to the card.
    struct Item {
        const Mesh* mesh;
        bool double_sided;
        bool moves;        // or has joints
        float distance;    // sorts what is transparent
        glm::ivec3 lamps;  // that reach it, as the shader wants them
        Vec4 record[6];    // as the vertex shader reads it
    };
    struct Pass {
        std::vector<Item> items;
        int first = 0;  // its records in the buffer
    };
    struct DatedFilm {
        std::unique_ptr<Film> film;
        unsigned used_in = 0;
    };

    void draw(Camera& camera, bool finishes_picture);
    Film& film_for(const Camera& camera);
    void collect(const Camera& camera, const ViewBlock& view, const std::optional<Frustum>& light,
                 Enlarger* enlarger);
    enum class Shadow { None, Unseen, Seen };
    void add(const Shape& shape, Item item, Enlarger* enlarger, bool seen, Shadow shadow);
    void draw_shadows(ViewBlock view, const Mat4& from_light);
    void upload_view(const ViewBlock& view) const;
    void upload_shapes() const;
    enum class Backs { Hidden, Drawn };
    void draw_pass(const Pass& pass, const SurfacePrograms& surfaces, Backs backs) const;
    void draw_background(const Camera& camera, const ViewBlock& view) const;

    unsigned frame_count = 0;

    Uploads uploads;
    Screen screen;
    ShadowMaps shadows;
    QuadPainter quads;
    FilmShaders film_shaders;
    std::map<std::tuple<int, int, bool>, DatedFilm> films;  // by size, and whether it is enlarged

    SurfacePrograms by_sun, by_lamps;
    gl::Program sky;
    GLint sky_back, sky_background;
    gl::VertexArray nothing;
    gl::Buffer view_buffer, shape_buffer;
    gl::TextureName shape_texels;

    std::vector<Vec4> texels;  // records and joints of all shapes in view
    Pass opaque, transparent, casters;
    Pass standing;  // the casters that stand still, when there is no card
    struct {
        Mat4 from_light{1};
        std::vector<Item> items;
    } shadowed;  // of them, when they were last drawn
};

}  // namespace engine
