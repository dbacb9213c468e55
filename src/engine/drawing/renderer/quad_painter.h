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
    void Draw(const Camera& camera, Uploads& uploads);

private:
    gl::Program program;
    gl::Buffer buffer;
    gl::VertexArray array;
    std::vector<QuadVertex> triangles;
};

}  // namespace engine
