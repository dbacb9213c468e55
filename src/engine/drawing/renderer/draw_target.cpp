#include "engine/drawing/renderer/draw_target.h"

namespace engine {
namespace {

void allocate(const gl::TextureName& texture, glm::ivec2 size, GLenum format) {
    gl::BindTexture(GL_TEXTURE_2D, texture.Name());
    const bool depth = format == GL_DEPTH_COMPONENT24 || format == GL_DEPTH_COMPONENT16;
    gl::TexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format), size.x, size.y, 0,
                   depth ? GL_DEPTH_COMPONENT : GL_RGBA, GL_FLOAT, nullptr);
    const GLint filter = depth ? GL_NEAREST : GL_LINEAR;
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

}  // namespace

DrawTarget::DrawTarget(glm::ivec2 pixels, GLenum color_format, GLenum depth_format)
    : size(glm::max(pixels, 1)) {
    gl::BindFramebuffer(GL_FRAMEBUFFER, framebuffer.Name());
    if (color_format) {
        allocate(color, size, color_format);
        gl::FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, color.Name(), 0);
    } else {
        gl::DrawBuffer(GL_NONE);
        gl::ReadBuffer(GL_NONE);
    }
    if (depth_format) {
        allocate(depth, size, depth_format);
        gl::FramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth.Name(), 0);
    }
}

void DrawTarget::AddColor(const gl::TextureName& second, GLenum format) {
    allocate(second, size, format);
    DrawInto(second);
}

void DrawTarget::DrawInto() const {
    gl::BindFramebuffer(GL_FRAMEBUFFER, framebuffer.Name());
    gl::Viewport(0, 0, size.x, size.y);
}

void DrawTarget::DrawInto(const gl::TextureName& second) const {
    DrawInto();
    gl::FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT1, GL_TEXTURE_2D, second.Name(), 0);
    const GLenum both[] = {GL_COLOR_ATTACHMENT0, GL_COLOR_ATTACHMENT1};
    gl::DrawBuffers(2, both);
}

void CopyPicture(GLuint from, GLuint into, glm::ivec2 size, GLbitfield what) {
    gl::BindFramebuffer(GL_READ_FRAMEBUFFER, from);
    gl::BindFramebuffer(GL_DRAW_FRAMEBUFFER, into);
    gl::BlitFramebuffer(0, 0, size.x, size.y, 0, 0, size.x, size.y, what, GL_NEAREST);
}

}  // namespace engine
