#include "engine/drawing/renderer/screen.h"

#include <cstddef>

#include "engine/drawing/renderer/shaders.h"
#include "engine/drawing/window.h"

namespace engine {
namespace {

/// Whole pixels.
void cut_off(const Rect& clip) {
    const glm::ivec2 low = glm::round(Vec2(clip.x, clip.y));
    const glm::ivec2 high = glm::round(Vec2(clip.x + clip.width, clip.y + clip.height));
    const glm::ivec2 size = glm::max(high - low, 0);
    gl::Scissor(low.x, low.y, size.x, size.y);
}

}  // namespace

Screen::Screen() : program("interface", shaders::kInterfaceVertex, shaders::kInterfaceFragment) {
    size = program.Place("size");
    look = program.Place("look");
    glow = program.Place("glow");
    gl::BindVertexArray(array.Name());
    gl::BindBuffer(GL_ARRAY_BUFFER, buffer.Name());
    constexpr GLsizei stride = sizeof(BatchVertex);
    gl::VertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, stride, gl::Offset(offsetof(BatchVertex, position)));
    gl::VertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, stride, gl::Offset(offsetof(BatchVertex, uv)));
    gl::VertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride,
                            gl::Offset(offsetof(BatchVertex, color)));
    for (GLuint i = 0; i < 3; ++i) gl::EnableVertexAttribArray(i);
    if (Window::IsSlow()) presenter.emplace();
    if (presenter && !presenter->IsReady()) presenter.reset();
}

void Screen::Fit() {
    if (target.size == Window::Size()) return;
    if (presenter) presenter->AwaitCopy();
    target = DrawTarget(Window::Size(), GL_RGBA8);
}

const DrawTarget& Screen::Target() {
    if (presenter) presenter->AwaitCopy();
    return target;
}

void Screen::Blacken() {
    Target().DrawInto();
    gl::ClearColor(0, 0, 0, 1);
    gl::Clear(GL_COLOR_BUFFER_BIT);
}

void Screen::DrawInterface(std::span<const Batch> batches, Uploads& uploads) {
    vertices.clear();
    for (const Batch& batch : batches)
        vertices.insert(vertices.end(), batch.vertices.begin(), batch.vertices.end());
    if (vertices.empty() || !program) return;

    Target().DrawInto();
    gl::Disable(GL_DEPTH_TEST);
    gl::Disable(GL_CULL_FACE);
    gl::Enable(GL_BLEND);
    gl::BlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    program.Use();
    gl::Uniform2f(size, static_cast<float>(target.size.x), static_cast<float>(target.size.y));
    gl::BindVertexArray(array.Name());
    gl::Fill(GL_ARRAY_BUFFER, buffer, std::span<const BatchVertex>(vertices));
    GLint first = 0;
    for (const Batch& batch : batches) {
        const auto count = static_cast<GLsizei>(batch.vertices.size());
        if (batch.clip) {
            gl::Enable(GL_SCISSOR_TEST);
            cut_off(*batch.clip);
        }
        gl::Bind(0, uploads.Name(batch.texture));
        gl::Uniform1i(look, static_cast<GLint>(batch.look));
        gl::Uniform3f(glow, batch.glow.r, batch.glow.g, batch.glow.b);
        if (count > 0) gl::DrawArrays(GL_TRIANGLES, first, count);
        if (batch.clip) gl::Disable(GL_SCISSOR_TEST);
        first += count;
    }
}

void Screen::Show() {
    if (presenter) return presenter->Show(target);
    gl::BindFramebuffer(GL_READ_FRAMEBUFFER, target.framebuffer.Name());
    gl::BindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    gl::BlitFramebuffer(0, 0, target.size.x, target.size.y, 0, 0, target.size.x, target.size.y,
                        GL_COLOR_BUFFER_BIT, GL_NEAREST);
    Window::Swap();
}

Picture Screen::Read() const {
    Picture picture{target.size.x, target.size.y, {}};
    const std::size_t row = static_cast<std::size_t>(target.size.x) * 4;
    picture.pixels.resize(row * static_cast<std::size_t>(target.size.y));
    gl::BindFramebuffer(GL_FRAMEBUFFER, target.framebuffer.Name());
    gl::PixelStorei(GL_PACK_ALIGNMENT, 1);
    for (int y = 0; y < target.size.y; ++y)
        gl::ReadPixels(0, target.size.y - 1 - y, target.size.x, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                       &picture.pixels[row * static_cast<std::size_t>(y)]);
    return picture;
}

}  // namespace engine
