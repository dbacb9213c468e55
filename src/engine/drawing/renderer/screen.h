#pragma once

#include <optional>
#include <vector>

#include "engine/drawing/drawing.h"
#include "engine/drawing/renderer/draw_target.h"
#include "engine/drawing/renderer/presenter.h"
#include "engine/drawing/renderer/uploads.h"

namespace engine {

/// The finished picture: cameras are developed into it, the interface lies above them, then the window
/// shows it.
class Screen {
public:
    Screen();

    /// Follows the size of the window.
    void Fit();
    void Blacken();
    /// To be drawn into: the last picture is on its way by then.
    const DrawTarget& Target();
    void DrawInterface(std::span<const Batch> batches, Uploads& uploads);
    void Show();
    Picture Read() const;

private:
    DrawTarget target;
    std::optional<Presenter> presenter;  // only when the processor draws
    gl::Program program;
    GLint size, look, glow;
    gl::Buffer buffer;
    gl::VertexArray array;
    std::vector<BatchVertex> vertices;
};

}  // namespace engine
