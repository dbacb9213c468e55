#include "engine/drawing/renderer/shadow_maps.h"

#include <cmath>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/drawing/lights.h"
#include "engine/drawing/renderer/shaders.h"
#include "engine/drawing/window.h"

namespace engine {
namespace {

using shaders::Motion;

constexpr int kHeightMapSize = 512, kSmallHeightMapSize = 256;  // the small one without a graphics card
constexpr int kSmallHeightMapLevels = 1;  // further ones hardly blur more, and each takes its time
constexpr int kShadedLamps = 7;
constexpr int kFramesOfOneMap = 3;  // without a graphics card
constexpr float kCasterHeight = 2;  // in a room only what is lower casts shadows: no ceilings
constexpr float kSunDistance = 30;  // metres toward the sun in which something may stand in the way

/// Maps move by whole texels, so that edges do not crawl. Without a card they are a little larger and move in
/// wide steps, because at each one all that stands there is drawn anew.
SeenArea in_steps(SeenArea area, const DrawTarget& map) {
    constexpr float kWideSteps = 16;  // from one side of the map to the other
    if (!Window::IsSlow()) {
        const float texel = 2 * area.radius / static_cast<float>(map.size.x);
        return {glm::floor(area.center / texel) * texel, area.radius};
    }
    area.radius *= 1 + 1 / kWideSteps;
    const float step = 2 * area.radius / kWideSteps;
    return {glm::round(area.center / step) * step, area.radius};
}

}  // namespace

ShadowMaps::ShadowMaps()
    : depths{{"sun shadows", Motion::Still, shaders::kDepthFragment},
             {"moving sun shadows", Motion::Moving, shaders::kDepthFragment}},
      heights{{"heights", Motion::Still, shaders::kHeightFragment},
              {"moving heights", Motion::Moving, shaders::kHeightFragment}},
      sun_map(glm::ivec2(Window::IsSlow() ? 1024 : 2048), 0, GL_DEPTH_COMPONENT24),
      height_map(glm::ivec2(Window::IsSlow() ? kSmallHeightMapSize : kHeightMapSize), GL_R16F,
                 GL_DEPTH_COMPONENT24),
      standing_sun_map(Window::IsSlow() ? sun_map.size : glm::ivec2(0), 0, GL_DEPTH_COMPONENT24),
      standing_height_map(Window::IsSlow() ? height_map.size : glm::ivec2(0), GL_R16F, GL_DEPTH_COMPONENT24),
      shade(glm::ivec2(Window::IsSlow() ? 128 : 256), GL_RGBA8),  // its shadows are soft
      floor_shade("lamp shadows", shaders::kScreenVertex, shaders::FloorShadeFragment()),
      floor_area(floor_shade.Place("area")) {
    floor_shade.BindBlock("View", 0);
    shade.AddColor(more_shade, GL_RGBA8);
    gl::BindTexture(GL_TEXTURE_2D, sun_map.depth.Name());
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    gl::BindTexture(GL_TEXTURE_2D, height_map.color.Name());
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                      Window::IsSlow() ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR);
    if (Window::IsSlow()) gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, kSmallHeightMapLevels);
}

Mat4 ShadowMaps::Aim(ViewBlock& view, const SeenArea& area, ObjectId camera) {
    view.lamp_count.y = 1;
    if (Window::IsSlow() && still_fit(view, camera)) {
        ++drawn.age;
        view.shadow_map = drawn.view.shadow_map;
        view.sun_color.w = drawn.view.sun_color.w;
        return drawn.from_light;
    }
    is_sunny = !SunLight::Active().empty();
    const Mat4 from_light = is_sunny ? aim_sun(view, area) : aim_lamps(area);
    view.shadow_map = glm::translate(Mat4(1), Vec3(0.5f)) * glm::scale(Mat4(1), Vec3(0.5f)) * from_light;
    drawn = {camera, view, from_light, 1};
    return from_light;
}

bool ShadowMaps::still_fit(const ViewBlock& view, ObjectId camera) const {
    if (camera != drawn.camera || drawn.age >= kFramesOfOneMap) return false;
    // The shade belongs to the lamps by their order.
    for (int i = 0; i < kShadedLamps && !is_sunny; ++i)
        if (glm::distance(view.lamp_place[i], drawn.view.lamp_place[i]) > 0.5f) return false;
    return true;
}

Mat4 ShadowMaps::aim_sun(ViewBlock& view, const SeenArea& area) const {
    const Vec3 toward(view.sun_direction);
    const Mat4 turned = glm::lookAtLH(Vec3(0), -toward, std::abs(toward.y) > 0.99f ? kForward : kUp);
    const auto [center, radius] = in_steps({Vec3(turned * Vec4(area.center, 1)), area.radius}, sun_map);
    view.sun_color.w = 2 * radius / static_cast<float>(sun_map.size.x);
    return glm::orthoLH_NO(center.x - radius, center.x + radius, center.y - radius, center.y + radius,
                           center.z - radius - kSunDistance, center.z + radius) *
           turned;
}

Mat4 ShadowMaps::aim_lamps(const SeenArea& area) {
    const auto [center, radius] = in_steps(area, height_map);
    floor = {center.x - radius, center.z - radius, 2 * radius, 2 * radius};
    return glm::orthoLH_NO(center.x - radius, center.x + radius, center.z - radius, center.z + radius,
                           -kCasterHeight, 1.0f) *
           glm::lookAtLH(Vec3(0), -kUp, kForward);
}

const SurfacePrograms& ShadowMaps::BeginStanding() const {
    return begin(is_sunny ? standing_sun_map : standing_height_map);
}

const SurfacePrograms& ShadowMaps::Begin() const {
    const DrawTarget& map = is_sunny ? sun_map : height_map;
    if (!Window::IsSlow()) return begin(map);
    const DrawTarget& standing = is_sunny ? standing_sun_map : standing_height_map;
    CopyPicture(standing.framebuffer.Name(), map.framebuffer.Name(), map.size,
                GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    map.DrawInto();
    return is_sunny ? depths : heights;
}

const SurfacePrograms& ShadowMaps::begin(const DrawTarget& map) const {
    map.DrawInto();
    gl::ClearColor(0, 0, 0, 0);
    gl::Clear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    return is_sunny ? depths : heights;
}

void ShadowMaps::Finish() const {
    if (is_sunny) return;
    gl::Bind(0, height_map.color.Name());
    gl::GenerateMipmap(GL_TEXTURE_2D);
    shade.DrawInto();
    if (!floor_shade) {
        gl::ClearColor(1, 1, 1, 1);
        gl::Clear(GL_COLOR_BUFFER_BIT);
        return;
    }
    gl::Disable(GL_DEPTH_TEST);
    floor_shade.Use();
    gl::Uniform4f(floor_area, floor.x, floor.y, floor.z, floor.w);
    gl::BindVertexArray(nothing.Name());
    gl::DrawArrays(GL_TRIANGLES, 0, 3);
    gl::Enable(GL_DEPTH_TEST);
}

void ShadowMaps::Show() const {
    gl::Bind(SurfaceProgram::kSunUnit, sun_map.depth.Name());
    gl::Bind(SurfaceProgram::kLampUnit, shade.color.Name());
    gl::Bind(SurfaceProgram::kFloorUnit, more_shade.Name());
}

}  // namespace engine
