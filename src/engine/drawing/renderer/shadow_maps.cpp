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
constexpr int kSmallHeightMapLevels = 3;  // smaller ones are never asked, and each takes its time
constexpr int kShadedLamps = 7;
constexpr int kFramesOfOneMap = 3;  // without a graphics card
constexpr float kCasterHeight = 2;  // in a room only what is lower casts shadows: no ceilings
constexpr float kSunDistance = 30;  // metres toward the sun in which something may stand in the way

}  // namespace

ShadowMaps::ShadowMaps()
    : depths{{"sun shadows", Motion::Still, shaders::kDepthFragment},
             {"moving sun shadows", Motion::Moving, shaders::kDepthFragment}},
      heights{{"heights", Motion::Still, shaders::kHeightFragment},
              {"moving heights", Motion::Moving, shaders::kHeightFragment}},
      sun_map(glm::ivec2(Window::IsSlow() ? 1024 : 2048), 0, GL_DEPTH_COMPONENT24),
      height_map(glm::ivec2(Window::IsSlow() ? kSmallHeightMapSize : kHeightMapSize), GL_R16F,
                 GL_DEPTH_COMPONENT24),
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
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    if (Window::IsSlow()) gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, kSmallHeightMapLevels);
}

std::optional<Mat4> ShadowMaps::Aim(ViewBlock& view, const SeenArea& area, ObjectId camera) {
    view.lamp_count.y = 1;
    if (Window::IsSlow() && still_fit(view, camera)) {
        ++drawn.age;
        view.shadow_map = drawn.view.shadow_map;
        view.sun_color.w = drawn.view.sun_color.w;
        return {};
    }
    is_sunny = !SunLight::Active().empty();
    const Mat4 from_light = is_sunny ? aim_sun(view, area) : aim_lamps(area);
    view.shadow_map = glm::translate(Mat4(1), Vec3(0.5f)) * glm::scale(Mat4(1), Vec3(0.5f)) * from_light;
    drawn = {camera, view, 1};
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
    // Steps of whole texels, so that edges do not crawl.
    const float radius = area.radius, texel = 2 * radius / static_cast<float>(sun_map.size.x);
    view.sun_color.w = texel;
    const Vec3 center = glm::floor(Vec3(turned * Vec4(area.center, 1)) / texel) * texel;
    return glm::orthoLH_NO(center.x - radius, center.x + radius, center.y - radius, center.y + radius,
                           center.z - radius - kSunDistance, center.z + radius) *
           turned;
}

Mat4 ShadowMaps::aim_lamps(const SeenArea& area) {
    const float radius = area.radius, texel = 2 * radius / static_cast<float>(height_map.size.x);
    const Vec3 center = glm::floor(area.center / texel) * texel;
    floor = {center.x - radius, center.z - radius, 2 * radius, 2 * radius};
    return glm::orthoLH_NO(center.x - radius, center.x + radius, center.z - radius, center.z + radius,
                           -kCasterHeight, 1.0f) *
           glm::lookAtLH(Vec3(0), -kUp, kForward);
}

const SurfacePrograms& ShadowMaps::Begin() const {
    (is_sunny ? sun_map : height_map).DrawInto();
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
