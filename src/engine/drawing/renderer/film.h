#pragma once

#include <optional>
#include <vector>

#include "engine/drawing/lights.h"
#include "engine/drawing/renderer/draw_target.h"
#include "engine/drawing/renderer/enlarger.h"

namespace engine {

/// Post-processing, the steps that turn light into a finished picture: glow, dark corners, exposure, tint.
/// Cameras draw onto the film of their picture's size, then it is developed.
class Film {
public:
    /// A film that is smaller than its picture is enlarged when it is developed.
    Film(glm::ivec2 pixels, glm::ivec2 picture_pixels);

    /// Null unless it is smaller. All that the film sees must then be drawn as the enlarger asks.
    Enlarger* GetEnlarger() { return enlarger ? &*enlarger : nullptr; }

    /// How far away everything on it is.
    const gl::TextureName& Depths() const { return light.depth; }

    /// Everything drawn from here on is light and reaches the film.
    void Expose() const;
    struct Lens {
        Vec2 view;  // size of what is seen one metre away; 0 for a straight camera
        float nearest, farthest;
        Mat4 sight;  // from the world to the picture
    };
    void Develop(const class FilmShaders& shaders, const Atmosphere& air, Lens lens, bool effects,
                 const DrawTarget& into);

private:
    void make_smooth();
    void shade_corners(const FilmShaders& shaders, const Lens& lens) const;
    void glow(const FilmShaders& shaders) const;

    glm::ivec2 size;
    bool is_smooth;
    gl::Framebuffer smooth;  // several samples for each pixel
    gl::Renderbuffer smooth_color, smooth_depth;
    DrawTarget light, corners, developed;  // the last only to be enlarged
    gl::TextureName motion, ways;          // of the light, then of what is developed
    std::optional<Enlarger> enlarger;
    std::vector<DrawTarget> glows;  // each half the size of the one before
};

class FilmShaders {
public:
    FilmShaders();

private:
    friend class Film;
    struct Developer {
        explicit Developer(bool grows);
        gl::Program program;
        GLint tint, strength, back, shift;
    };
    gl::Program corner, shrink, gather, spread;
    GLint corner_lens, shrink_first;
    Developer develop, develop_small;
    EnlargerShader enlarger;
    gl::VertexArray nothing;  // the screen's triangle needs no vertices
};

}  // namespace engine
