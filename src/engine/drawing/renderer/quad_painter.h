#pragma once

#include <vector>

#include "engine/drawing/quads.h"
#include "engine/drawing/renderer/gl.h"
#include "engine/drawing/renderer/uploads.h"

namespace engine {

class Camera;

/// Draws particles, sprites and texts for one camera, from the furthest to the nearest.
class QuadPainter {
public:
    QuadPainter();
    /// All but the texts.
    void Draw(const Camera& camera, Uploads& uploads);
    /// Onto the finished picture. The depths are those of its film, which may be smaller.
    void DrawTexts(const Camera& camera, const DrawTarget& picture, const gl::TextureName& depths,
                   Uploads& uploads);

private:
    void draw(const Camera& camera, Uploads& uploads, bool texts);

    gl::Program program, text_program;
    GLint picture_size;
    gl::Buffer buffer;
    gl::VertexArray array;
    std::vector<QuadVertex> triangles;
};

}  // namespace engine
