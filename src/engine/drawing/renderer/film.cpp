#include "engine/drawing/renderer/film.h"

#include "engine/drawing/renderer/shaders.h"
#include "engine/drawing/window.h"

namespace engine {
namespace {

constexpr int kSamples = 4;

}  // namespace

Film::Film(glm::ivec2 pixels, glm::ivec2 picture_pixels)
    : size(pixels),
      is_smooth(pixels == picture_pixels && !Window::IsSlow()),
      light(pixels, GL_RGBA16F, GL_DEPTH_COMPONENT24),
      corners(pixels / 2, GL_R8) {
    if (is_smooth) make_smooth();
    if (size != picture_pixels) {
        enlarger.emplace(size, picture_pixels);
        light.AddColor(motion, GL_RG16F);
        developed = DrawTarget(size, GL_RGBA8);
        developed.AddColor(ways, GL_RGBA8);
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
    if (shaded) shade_corners(shaders, lens);
    const bool glowing = effects && air.bloom > 0 && shaders.shrink && shaders.gather && shaders.spread;
    if (glowing) glow(shaders);

    (enlarger ? developed : into).DrawInto();
    const FilmShaders::Developer& develop = enlarger ? shaders.develop_small : shaders.develop;
    if (!develop.program) return;
    develop.program.Use();
    gl::Uniform4f(develop.tint, air.tint.r, air.tint.g, air.tint.b, air.exposure);
    gl::Uniform4f(develop.strength, glowing ? air.bloom : 0, effects ? air.vignette : 0, air.saturation,
                  shaded ? air.cornerShade : 0);
    if (enlarger) {
        const Mat4 back(glm::dmat4(enlarger->ViewBefore()) * glm::inverse(glm::dmat4(lens.sight)));
        const Vec2 shift = enlarger->Shift() / Vec2(size);
        gl::UniformMatrix4fv(develop.back, 1, GL_FALSE, &back[0][0]);
        gl::Uniform2f(develop.shift, shift.x, shift.y);
        gl::Bind(3, light.depth.Name());
        gl::Bind(4, motion.Name());
    }
    gl::Bind(0, light.color.Name());
    gl::Bind(1, glows.front().color.Name());
    gl::Bind(2, corners.color.Name());
    gl::DrawArrays(GL_TRIANGLES, 0, 3);
    if (enlarger) enlarger->Enlarge(shaders.enlarger, developed.color, ways, lens.sight, into.color);
}

void Film::shade_corners(const FilmShaders& shaders, const Lens& lens) const {
    corners.DrawInto();
    shaders.corner.Use();
    gl::Uniform4f(shaders.corner_lens, lens.view.x, lens.view.y, lens.nearest, lens.farthest);
    gl::Bind(0, light.depth.Name());
    gl::DrawArrays(GL_TRIANGLES, 0, 3);
}

void Film::glow(const FilmShaders& shaders) const {
    // Without a card, whoever reads a picture waits until it is painted. So each size is made from the light
    // itself, and all are added up at once.
    const bool is_direct = Window::IsSlow();
    (is_direct ? shaders.gather : shaders.shrink).Use();
    for (std::size_t i = 0; i < glows.size(); ++i) {
        if (!is_direct) gl::Uniform1f(shaders.shrink_first, i == 0 ? 1.0f : 0.0f);
        glows[i].DrawInto();
        gl::Bind(0, (i == 0 || is_direct ? light.color : glows[i - 1].color).Name());
        gl::DrawArrays(GL_TRIANGLES, 0, 3);
    }
    shaders.spread.Use();
    gl::Enable(GL_BLEND);
    gl::BlendFunc(GL_ONE, GL_ONE);
    for (std::size_t i = glows.size() - 1; i > 0; --i) {
        glows[is_direct ? 0 : i - 1].DrawInto();
        gl::Bind(0, glows[i].color.Name());
        gl::DrawArrays(GL_TRIANGLES, 0, 3);
    }
    gl::Disable(GL_BLEND);
}

FilmShaders::FilmShaders()
    : corner("corners", shaders::kScreenVertex, shaders::kCornerFragment),
      shrink("glow", shaders::kScreenVertex, shaders::kShrinkFragment),
      gather("glow of the light", shaders::kScreenVertex, shaders::kGatherFragment),
      spread("glow around", shaders::kScreenVertex, shaders::kSpreadFragment),
      develop(false),
      develop_small(true) {
    corner_lens = corner.Place("lens");
    shrink_first = shrink.Place("first");
}

FilmShaders::Developer::Developer(bool grows)
    : program(grows ? "small picture" : "finished picture", shaders::kScreenVertex,
              shaders::DevelopFragment(grows)),
      tint(program.Place("tint")),
      strength(program.Place("strength")),
      back(program.Place("back")),
      shift(program.Place("shift")) {
    if (!program) return;
    program.Use();
    int unit = 0;
    for (const char* texture : {"picture", "bloom", "corners", "depths", "ways"})
        gl::Uniform1i(program.Place(texture), unit++);
}

}  // namespace engine
