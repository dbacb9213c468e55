#pragma once

#include "engine/base/math.h"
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
    /// The same with a second picture that belongs to somebody else and is as large.
    void DrawInto(const gl::TextureName& second) const;
};

/// Both are equally large.
void CopyPicture(GLuint from, GLuint into, glm::ivec2 size, GLbitfield what = GL_COLOR_BUFFER_BIT);

}  // namespace engine
