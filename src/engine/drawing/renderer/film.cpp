#include "engine/drawing/renderer/film.h"

#include "engine/drawing/renderer/shaders.h"
#include "engine/drawing/window.h"

namespace engine {
namespace {

constexpr int kSamples = 4;

}  // namespace

Film::Film(glm::ivec2 pixels, glm::ivec2 picture_pixels)
    : size(pixels),
      is_smooth(!Window::IsSlow()),
      light(pixels, GL_RGBA16F, GL_DEPTH_COMPONENT24),
      corners(pixels / 2, GL_R8) {
    if (is_smooth) make_smooth();
    if (size != picture_pixels) {
        enlarger.emplace(size, picture_pixels);
        developed = DrawTarget(size, GL_RGBA8);
    }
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
                   const DrawTarget& into) {
    if (is_smooth)
        CopyPicture(smooth.Name(), light.framebuffer.Name(), size, GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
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

    (enlarger ? developed : into).DrawInto();
    if (!shaders.develop) return;
    shaders.develop.Use();
    gl::Uniform4f(shaders.tint, air.tint.r, air.tint.g, air.tint.b, air.exposure);
    gl::Uniform4f(shaders.strength, glowing ? air.bloom : 0, effects ? air.vignette : 0, air.saturation,
                  shaded ? air.cornerShade : 0);
    gl::Uniform1f(shaders.grows, enlarger ? 1.0f : 0.0f);
    gl::Bind(0, light.color.Name());
    gl::Bind(1, glows.front().color.Name());
    gl::Bind(2, corners.color.Name());
    gl::DrawArrays(GL_TRIANGLES, 0, 3);
    if (enlarger) enlarger->Enlarge(shaders.enlarger, developed.color, light.depth, lens.sight, into.color);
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
    grows = develop.Place("grows");
    develop.Use();
    gl::Uniform1i(develop.Place("bloom"), 1);
    gl::Uniform1i(develop.Place("corners"), 2);
}

}  // namespace engine
