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
    /// Onto the finished picture. The depths are those of the film that it was made from.
    void DrawTexts(const Camera& camera, const gl::TextureName& depths, Uploads& uploads);

private:
    void draw(const Camera& camera, Uploads& uploads, bool texts);

    gl::Program program, text_program;
    GLint text_sight;
    gl::Buffer buffer;
    gl::VertexArray array;
    std::vector<QuadVertex> triangles;
};

}  // namespace engine
