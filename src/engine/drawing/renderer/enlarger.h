#pragma once

#include <vector>

#include "engine/drawing/renderer/draw_target.h"

namespace engine {

/// Makes large pictures of small ones. Each of these looks between the pixels of the ones before, so that
/// their detail adds up. What moves takes its detail along.
class Enlarger {
public:
    Enlarger(glm::ivec2 small_size, glm::ivec2 large_size);

    /// What the next small picture has to be drawn with: the view, moved by a part of a pixel.
    Mat4 Shifted(const Mat4& view) const;
    /// Something has moved since the last picture. Gives the number that its pixels must carry; 0 for none.
    int Follow(Vec3 from, Vec3 to, const Mat4& view);

    /// The alpha of the small picture has those numbers, of 255. `into` is as large as the large ones.
    void Enlarge(const class EnlargerShader& shader, const gl::TextureName& small,
                 const gl::TextureName& depths, const Mat4& view, const gl::TextureName& into);

private:
    /// In pixels of the small picture, up to half of one to each side.
    Vec2 shift() const;

    glm::ivec2 small_size;
    DrawTarget pictures[2];  // the new one and the last one, in turn
    unsigned count = 0;      // of them, so far
    Mat4 last_view{1};
    std::vector<Vec2> ways;  // of what moves: back to where it was, as a share of the picture
};

class EnlargerShader {
public:
    EnlargerShader();

private:
    friend class Enlarger;
    gl::Program program;
    GLint back, shift, ways;
};

}  // namespace engine
