#pragma once

#include <span>
#include <unordered_map>
#include <vector>

#include "engine/drawing/renderer/draw_target.h"

namespace engine {

class Shape;

/// Makes large pictures of small ones (temporal upsampling). Each of these looks between the pixels of the
/// ones before, so that their detail adds up. What moves takes its detail along.
class Enlarger {
public:
    Enlarger(glm::ivec2 small_size, glm::ivec2 large_size);

    /// What the next small picture has to be drawn with: the view, moved by a part of a pixel.
    Mat4 Shifted(const Mat4& view) const;
    const Mat4& ViewBefore() const { return last_view; }
    /// Keeps a shape's poses for the next picture and gives those that it had in the last one.
    std::vector<Vec4> Remember(const Shape* shape, std::span<const Vec4> poses);
    /// In pixels of the small picture, up to half of one to each side.
    Vec2 Shift() const;

    /// The ways lead back to where everything was in the last picture. `into` is as large as the large ones.
    void Enlarge(const class EnlargerShader& shader, const gl::TextureName& small,
                 const gl::TextureName& ways, const Mat4& view, const gl::TextureName& into);

private:
    struct Shown {
        std::vector<Vec4> poses;
        unsigned in = 0;  // which picture
    };

    glm::ivec2 small_size;
    DrawTarget pictures[2];  // the new one and the last one, in turn
    unsigned count = 0;      // of them, so far
    Mat4 last_view{1};
    std::unordered_map<const Shape*, Shown> shown;
};

class EnlargerShader {
public:
    EnlargerShader();

private:
    friend class Enlarger;
    gl::Program program;
    GLint shift;
};

}  // namespace engine
