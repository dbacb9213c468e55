#include "engine/drawing/renderer/view.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/drawing/camera.h"
#include "engine/drawing/lights.h"
#include "engine/drawing/window.h"

namespace engine {
namespace {

/// The processor pays for each lamp in every pixel, also where it doesn't reach.
constexpr std::size_t kMostSlowLamps = 10;

/// The lamps that matter most to the view come first, and the last ones fade before they drop out.
void choose_lamps(ViewBlock& view, const SeenArea& area, const Frustum& frustum) {
    struct Candidate {
        const PointLight* lamp;
        Vec3 place;
        float away;
    };
    static std::vector<Candidate> candidates;
    candidates.clear();
    for (const PointLight* lamp : PointLight::Active()) {
        const Vec3 place = lamp->Object().Position();
        if (lamp->intensity <= 0 || lamp->range <= 0 || !frustum.Sees({place, Vec3(lamp->range)})) continue;
        candidates.push_back(
            {lamp, place, std::max(glm::distance(place, area.center) - lamp->range / 2, 0.0f)});
    }
    std::ranges::stable_sort(candidates, {}, &Candidate::away);

    const std::size_t most = Window::IsSlow() ? kMostSlowLamps : ViewBlock::kMostLamps;
    const std::size_t count = std::min(candidates.size(), most);
    const bool crowded = candidates.size() > count;
    for (std::size_t i = 0; i < count; ++i) {
        const auto& [lamp, place, away] = candidates[i];
        const float stays = crowded ? std::clamp((candidates[count].away - away) / 2, 0.0f, 1.0f) : 1.0f;
        view.lamp_place[i] = Vec4(place, lamp->range);
        view.lamp_color[i] = Vec4(ToLight(lamp->color) * lamp->intensity * stays, lamp->castsShadows ? 1 : 0);
    }
    view.lamp_count.x = static_cast<int>(count);
}

}  // namespace

Frustum::Frustum(const Mat4& m) {
    const auto row = [&](int i) { return Vec4(m[0][i], m[1][i], m[2][i], m[3][i]); };
    for (int i = 0; i < 3; ++i) {
        planes[static_cast<std::size_t>(i) * 2] = row(3) + row(i);
        planes[static_cast<std::size_t>(i) * 2 + 1] = row(3) - row(i);
    }
}

bool Frustum::Sees(const Bounds& bounds) const {
    for (const Vec4& plane : planes) {
        const Vec3 normal(plane);
        if (glm::dot(normal, bounds.center) + glm::dot(glm::abs(normal), bounds.extents) + plane.w < 0)
            return false;
    }
    return true;
}

SeenArea FindSeenArea(const Camera& camera, float distance) {
    Vec3 low(1e30f), high(-1e30f);
    for (int corner = 0; corner < 4; ++corner) {
        const Ray ray =
            camera.ViewportToRay({static_cast<float>(corner & 1), static_cast<float>(corner >> 1)});
        float end = std::min(distance, camera.farDistance);
        // Nothing worth a shadow lies below the floor.
        if (ray.direction.y < 0 && ray.from.y > 0) end = std::min(end, ray.from.y / -ray.direction.y);
        for (const Vec3 point : {ray.from, ray.from + ray.direction * end}) {
            low = glm::min(low, point);
            high = glm::max(high, point);
        }
    }
    // Whole steps keep the edges of shadows still while the camera moves.
    return {(low + high) * 0.5f, std::ceil(glm::distance(low, high) / 2 / 4) * 4};
}

Vec3 ToLight(Color color) {
    return {std::pow(color.r, 2.2f), std::pow(color.g, 2.2f), std::pow(color.b, 2.2f)};
}

ViewBlock LookThrough(const Camera& camera, const Atmosphere& air, const SeenArea& area) {
    ViewBlock view;
    view.view_projection = camera.Projection() * camera.View();
    view.eye = Vec4(camera.Object().Position(), 1);
    if (camera.flatLight > 0) {
        view.sky_light = view.ground_light = Vec4(Vec3(camera.flatLight), 0);
        return view;
    }
    view.sky_light = Vec4(ToLight(air.ambient) * air.ambientIntensity, 0);
    view.ground_light = Vec4(ToLight(air.groundAmbient) * air.ambientIntensity, 0);
    // A map seen from far above must not drown in fog.
    const bool foggy = air.fog && !camera.straight;
    view.fog_color = Vec4(ToLight(air.fogColor), foggy ? air.fogDensity : 0);
    view.fog_start = Vec4(air.fogStart);
    if (!SunLight::Active().empty()) {
        const SunLight& sun = *SunLight::Active().back();
        view.sun_direction = Vec4(-sun.Object().Forward(), sun.shadowStrength);
        view.sun_color = Vec4(ToLight(sun.color) * sun.intensity, 0);
    }
    choose_lamps(view, area, Frustum(view.view_projection));
    return view;
}

}  // namespace engine
