#pragma once

#include <vector>

#include "engine/drawing/lights.h"
#include "engine/drawing/renderer/gl.h"

namespace engine {

/// A picture with a depth, on the graphics card.
struct DrawTarget {
    glm::ivec2 size{0};
    gl::Framebuffer framebuffer;
    gl::TextureName color, depth;

    DrawTarget() = default;
    /// `depth_format` 0: without a depth.
    DrawTarget(glm::ivec2 pixels, GLenum color_format, GLenum depth_format = 0);
    /// A second picture that is drawn at the same time.
    void AddColor(const gl::TextureName& second, GLenum format);
    void DrawInto() const;
};

/// Post-processing, the steps that turn light into a finished picture: glow, dark corners, exposure, tint.
/// Cameras draw onto the film of their picture's size, then it is developed.
class Film {
public:
    /// A film that is smaller than its picture is enlarged when it is developed.
    Film(glm::ivec2 pixels, glm::ivec2 picture_pixels);

    /// Everything drawn from here on is light and reaches the film.
    void Expose() const;
    struct Lens {
        Vec2 view;  // size of what is seen one metre away; 0 for a straight camera
        float nearest, farthest;
    };
    void Develop(const class FilmShaders& shaders, const Atmosphere& air, Lens lens, bool effects,
                 GLuint into) const;

private:
    void make_smooth();
    void glow(const FilmShaders& shaders) const;

    glm::ivec2 size, picture_size;
    bool is_smooth;
    gl::Framebuffer smooth;  // several samples for each pixel
    gl::Renderbuffer smooth_color, smooth_depth;
    DrawTarget light, corners, developed;  // the last only to be enlarged
    std::vector<DrawTarget> glows;         // each half the size of the one before
};

class FilmShaders {
public:
    FilmShaders();

private:
    friend class Film;
    gl::Program corner, shrink, spread, develop;
    GLint corner_lens, shrink_first, tint, strength;
    gl::VertexArray nothing;  // the screen's triangle needs no vertices
};

}  // namespace engine
