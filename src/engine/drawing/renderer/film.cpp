#include "engine/drawing/renderer/film.h"

#include "engine/drawing/renderer/shaders.h"
#include "engine/drawing/window.h"

namespace engine {
namespace {

constexpr int kSamples = 4;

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

void copy(GLuint from, glm::ivec2 from_size, GLuint to, glm::ivec2 to_size, GLbitfield what) {
    gl::BindFramebuffer(GL_READ_FRAMEBUFFER, from);
    gl::BindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    gl::BlitFramebuffer(0, 0, from_size.x, from_size.y, 0, 0, to_size.x, to_size.y, what,
                        from_size == to_size ? GL_NEAREST : GL_LINEAR);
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
    gl::BindFramebuffer(GL_FRAMEBUFFER, framebuffer.Name());
    allocate(second, size, format);
    gl::FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT1, GL_TEXTURE_2D, second.Name(), 0);
    const GLenum both[] = {GL_COLOR_ATTACHMENT0, GL_COLOR_ATTACHMENT1};
    gl::DrawBuffers(2, both);
}

void DrawTarget::DrawInto() const {
    gl::BindFramebuffer(GL_FRAMEBUFFER, framebuffer.Name());
    gl::Viewport(0, 0, size.x, size.y);
}

Film::Film(glm::ivec2 pixels, glm::ivec2 picture_pixels)
    : size(pixels),
      picture_size(picture_pixels),
      is_smooth(!Window::IsSlow()),
      light(pixels, GL_RGBA16F, GL_DEPTH_COMPONENT24),
      corners(pixels / 2, GL_R8) {
    if (is_smooth) make_smooth();
    if (size != picture_size) developed = DrawTarget(size, GL_RGBA8);
    const auto [first, last] = Window::IsSlow() ? std::pair(2, 4) : std::pair(1, 5);
    for (int halved = first; halved <= last; ++halved) glows.emplace_back(size >> halved, GL_RGBA16F);
}

void Film::make_smooth() {
    gl::BindRenderbuffer(GL_RENDERBUFFER, smooth_color.Name());
    gl::RenderbufferStorageMultisample(GL_RENDERBUFFER, kSamples, GL_RGBA16F, size.x, size.y);
    gl::BindRenderbuffer(GL_RENDERBUFFER, smooth_depth.Name());
    gl::RenderbufferStorageMultisample(GL_RENDERBUFFER, kSamples, GL_DEPTH_COMPONENT24, size.x, size.y);
    gl::BindFramebuffer(GL_FRAMEBUFFER, smooth.Name());
    gl::FramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, smooth_color.Name());
    gl::FramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, smooth_depth.Name());
}

void Film::Expose() const {
    gl::BindFramebuffer(GL_FRAMEBUFFER, (is_smooth ? smooth : light.framebuffer).Name());
    gl::Viewport(0, 0, size.x, size.y);
}

void Film::Develop(const FilmShaders& shaders, const Atmosphere& air, Lens lens, bool effects,
                   GLuint into) const {
    if (is_smooth)
        copy(smooth.Name(), size, light.framebuffer.Name(), size, GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    gl::Disable(GL_DEPTH_TEST);
    gl::Disable(GL_CULL_FACE);
    gl::Disable(GL_BLEND);
    gl::BindVertexArray(shaders.nothing.Name());

    const bool shaded = effects && air.cornerShade > 0 && lens.view.x > 0 && shaders.corner;
    if (shaded) {
        corners.DrawInto();
        shaders.corner.Use();
        gl::Uniform4f(shaders.corner_lens, lens.view.x, lens.view.y, lens.nearest, lens.farthest);
        gl::Bind(0, light.depth.Name());
        gl::DrawArrays(GL_TRIANGLES, 0, 3);
    }
    const bool glowing = effects && air.bloom > 0 && shaders.shrink && shaders.spread;
    if (glowing) glow(shaders);

    const bool is_enlarged = size != picture_size;
    gl::BindFramebuffer(GL_FRAMEBUFFER, is_enlarged ? developed.framebuffer.Name() : into);
    gl::Viewport(0, 0, size.x, size.y);
    if (!shaders.develop) return;
    shaders.develop.Use();
    gl::Uniform4f(shaders.tint, air.tint.r, air.tint.g, air.tint.b, air.exposure);
    gl::Uniform4f(shaders.strength, glowing ? air.bloom : 0, effects ? air.vignette : 0, air.saturation,
                  shaded ? air.cornerShade : 0);
    gl::Bind(0, light.color.Name());
    gl::Bind(1, glows.front().color.Name());
    gl::Bind(2, corners.color.Name());
    gl::DrawArrays(GL_TRIANGLES, 0, 3);
    if (is_enlarged) copy(developed.framebuffer.Name(), size, into, picture_size, GL_COLOR_BUFFER_BIT);
}

void Film::glow(const FilmShaders& shaders) const {
    shaders.shrink.Use();
    for (std::size_t i = 0; i < glows.size(); ++i) {
        gl::Uniform1f(shaders.shrink_first, i == 0 ? 1.0f : 0.0f);
        glows[i].DrawInto();
        gl::Bind(0, (i == 0 ? light.color : glows[i - 1].color).Name());
        gl::DrawArrays(GL_TRIANGLES, 0, 3);
    }
    shaders.spread.Use();
    gl::Enable(GL_BLEND);
    gl::BlendFunc(GL_ONE, GL_ONE);
    for (std::size_t i = glows.size() - 1; i > 0; --i) {
        glows[i - 1].DrawInto();
        gl::Bind(0, (glows[i].color).Name());
        gl::DrawArrays(GL_TRIANGLES, 0, 3);
    }
    gl::Disable(GL_BLEND);
}

FilmShaders::FilmShaders()
    : corner("corners", shaders::kScreenVertex, shaders::kCornerFragment),
      shrink("glow", shaders::kScreenVertex, shaders::kShrinkFragment),
      spread("glow around", shaders::kScreenVertex, shaders::kSpreadFragment),
      develop("finished picture", shaders::kScreenVertex, shaders::kDevelopFragment) {
    corner_lens = corner.Place("lens");
    shrink_first = shrink.Place("first");
    tint = develop.Place("tint");
    strength = develop.Place("strength");
    develop.Use();
    gl::Uniform1i(develop.Place("bloom"), 1);
    gl::Uniform1i(develop.Place("corners"), 2);
}

}  // namespace engine
