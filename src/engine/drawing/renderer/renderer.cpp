#include "engine/drawing/renderer/renderer.h"

#include <algorithm>

#include "engine/drawing/lights.h"
#include "engine/drawing/renderer/shaders.h"
#include "engine/drawing/window.h"

namespace engine {
namespace {

constexpr float kShadowDistance = 40;     // metres before the camera
constexpr unsigned kFilmLife = 3;         // frames; a window that is dragged larger needs another one in each
constexpr float kSmallPicture = 0.45f;    // share of the width that is drawn when there is no card
constexpr int kTrianglesAtOnce = 25'000;  // then the other cores begin to draw, when there is no card

void write_pose(const Mat4& pose, Vec4* rows) {
    for (int i = 0; i < 3; ++i) rows[i] = {pose[0][i], pose[1][i], pose[2][i], pose[3][i]};
}

float number_or(const Material& material, std::string_view name, float missing) {
    const auto found = material.numbers.find(name);
    return found == material.numbers.end() ? missing : found->second;
}

/// Which lamps a shape's pixels must ask: how many, then their numbers, four bits each.
glm::ivec3 lamps_reaching(const Bounds& bounds, const ViewBlock& view) {
    glm::uvec3 chosen(0);
    for (int i = 0; i < view.lamp_count.x; ++i) {
        const Vec4& lamp = view.lamp_place[i];
        const Vec3 outside = glm::max(glm::abs(Vec3(lamp) - bounds.center) - bounds.extents, 0.0f);
        // For a card it is the calls that are dear, so all shapes ask the same.
        if (Window::IsSlow() && glm::dot(outside, outside) > lamp.w * lamp.w) continue;
        chosen[1 + chosen.x / 8] |= static_cast<unsigned>(i) << (chosen.x % 8 * 4);
        ++chosen.x;
    }
    return chosen;
}

SurfacePrograms surfaces(const char* label, shaders::Shadows shadows) {
    const auto program = [&](shaders::Motion motion) {
        return SurfaceProgram(label, motion, shaders::SurfaceFragment(shadows, motion));
    };
    return {program(shaders::Motion::Still), program(shaders::Motion::Moving)};
}

/// With the place where its shadow falls, down to the ground. Lamps are all around.
Bounds with_shadow(const Bounds& bounds, Vec3 to_sun) {
    if (to_sun == Vec3(0)) return {bounds.center, Vec3(1e6f)};
    const Vec3 low = bounds.center - bounds.extents, high = bounds.center + bounds.extents;
    const Vec3 fall = -to_sun * std::max(high.y, 0.0f) / std::max(to_sun.y, 0.05f);
    return Bounds::Between(glm::min(low, low + fall), glm::max(high, high + fall));
}

}  // namespace

SceneRenderer::SceneRenderer()
    : by_sun(surfaces("surfaces by day", shaders::Shadows::Sun)),
      by_lamps(surfaces("surfaces by lamplight", shaders::Shadows::Lamps)),
      sky("sky", shaders::kScreenVertex, shaders::SkyFragment()),
      sky_back(sky.Place("back")),
      sky_background(sky.Place("background")) {
    sky.BindBlock("View", 0);
}

void SceneRenderer::DrawCameras() {
    ++frame_count;
    uploads.Tidy();
    std::erase_if(films, [&](const auto& entry) { return frame_count - entry.second.used_in > kFilmLife; });
    screen.Fit();

    std::vector<Camera*> due;
    for (Camera* camera : Camera::Active())
        if (!camera->onRequest || camera->requested) due.push_back(camera);
    // Textures first: what is on the screen may show them.
    std::ranges::stable_sort(due, {}, [](const Camera* camera) {
        return std::tuple(!camera->Target(), camera->Target().get(), camera->order);
    });
    if (due.empty() || due.back()->Target()) screen.Blacken();
    for (std::size_t i = 0; i < due.size(); ++i) {
        due[i]->requested = false;
        draw(*due[i], i + 1 == due.size() || due[i + 1]->Target() != due[i]->Target());
    }
}

void SceneRenderer::draw(Camera& camera, bool finishes_picture) {
    const Atmosphere& air = Atmosphere::Current();
    const SeenArea area = FindSeenArea(camera, kShadowDistance);
    ViewBlock view = LookThrough(camera, air, area);
    const bool is_flat = camera.flatLight > 0;
    std::optional<Mat4> from_light;
    if (!is_flat) from_light = shadows.Aim(view, area, camera.Object().Id());
    Film& film = film_for(camera);
    collect(camera, view, std::optional<Frustum>(from_light), film.GetEnlarger());
    upload_shapes();

    gl::Enable(GL_DEPTH_TEST);
    gl::DepthMask(GL_TRUE);
    gl::Disable(GL_BLEND);
    gl::FrontFace(GL_CW);
    if (from_light && shadows.AreDue()) draw_shadows(view, *from_light);

    const Mat4 sight = view.view_projection;
    if (const Enlarger* enlarger = film.GetEnlarger()) {
        view.view_projection = enlarger->Shifted(sight);
        view.view_before = enlarger->ViewBefore();
    }
    upload_view(view);
    film.Expose();
    draw_background(camera, view);
    shadows.Show();
    const SurfacePrograms& surfaces = is_flat || SunLight::Active().empty() ? by_lamps : by_sun;
    draw_pass(opaque, surfaces, Backs::Hidden);
    gl::Enable(GL_BLEND);
    gl::DepthMask(GL_FALSE);
    gl::ColorMaski(1, GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);  // what is behind says how it moves
    gl::BlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    draw_pass(transparent, surfaces, Backs::Hidden);
    gl::ColorMaski(1, GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    quads.Draw(camera, uploads);
    gl::DepthMask(GL_TRUE);

    if (!finishes_picture) return;
    const Mat4 projection = camera.Projection();
    const Vec2 lens = camera.straight ? Vec2(0) : Vec2(2 / projection[0][0], 2 / projection[1][1]);
    const auto& target = camera.Target();
    const DrawTarget& picture = target ? uploads.Target(*target) : screen.Target();
    film.Develop(film_shaders, air, {lens, camera.nearDistance, camera.farDistance, sight}, !target, picture);
    view.view_projection = sight;  // an enlarger's moves in each picture, and the texts would tremble
    upload_view(view);
    quads.DrawTexts(camera, picture, film.Depths(), uploads);
}

void SceneRenderer::draw_shadows(ViewBlock view, const Mat4& from_light) {
    view.view_projection = from_light;
    upload_view(view);
    const auto stand_alike = [](const Item& a, const Item& b) {
        return a.mesh == b.mesh && std::equal(a.record, a.record + 3, b.record);
    };
    if (Window::IsSlow() && (from_light != shadowed.from_light ||
                             !std::ranges::equal(standing.items, shadowed.items, stand_alike))) {
        shadowed = {from_light, standing.items};
        draw_pass(standing, shadows.BeginStanding(), Backs::Drawn);
    }
    draw_pass(casters, shadows.Begin(), Backs::Drawn);
    shadows.Finish();
}

Film& SceneRenderer::film_for(const Camera& camera) {
    const glm::ivec2 size = camera.PixelSize();
    const bool is_small = Window::IsSlow() && !camera.Target();
    DatedFilm& dated = films[{size.x, size.y, is_small}];
    if (!dated.film)
        dated.film = std::make_unique<Film>(
            is_small ? glm::max(glm::ivec2(Vec2(size) * kSmallPicture), 1) : size, size);
    dated.used_in = frame_count;
    return *dated.film;
}

void SceneRenderer::collect(const Camera& camera, const ViewBlock& view, const std::optional<Frustum>& light,
                            Enlarger* enlarger) {
    texels.assign(1, {});  // place 0 stands for none
    opaque.items.clear();
    transparent.items.clear();
    casters.items.clear();
    standing.items.clear();
    const Vec3 stand = camera.Object().Position();
    const Frustum eye(view.view_projection);
    for (Shape* shape : Shape::Active()) {
        shape->Prepare();
        if (!shape->GetModel() || !camera.layers.Has(shape->Object().Layer())) continue;
        const Bounds bounds = shape->WorldBounds();
        const bool seen = eye.Sees(bounds);
        Shadow shadow = Shadow::None;
        if (shape->castsShadow && light && light->Sees(bounds))
            shadow = seen || eye.Sees(with_shadow(bounds, Vec3(view.sun_direction))) ? Shadow::Seen
                                                                                     : Shadow::Unseen;
        if (!seen && (shadow == Shadow::None || (shadow == Shadow::Unseen && !enlarger))) continue;
        Item item{};
        item.distance = glm::distance(bounds.center, stand);
        item.lamps = lamps_reaching(bounds, view);
        add(*shape, item, enlarger, seen, shadow);
    }

    const auto alike = [](const Item& a, const Item& b) {
        return std::tuple(a.double_sided, a.mesh) < std::tuple(b.double_sided, b.mesh);
    };
    // For a card calls are dear; for the processor it is pixels that are covered later.
    if (Window::IsSlow())
        std::ranges::sort(opaque.items, {}, &Item::distance);
    else
        std::ranges::sort(opaque.items, alike);
    std::ranges::sort(casters.items, alike);
    std::ranges::sort(standing.items, alike);
    std::ranges::stable_sort(transparent.items, std::greater{}, &Item::distance);
    for (Pass* pass : {&opaque, &transparent, &casters}) {
        pass->first = static_cast<int>(texels.size() / 6) + 1;
        texels.resize(static_cast<std::size_t>(pass->first) * 6);
        for (const Item& item : pass->items)
            texels.insert(texels.end(), std::begin(item.record), std::end(item.record));
    }
}

void SceneRenderer::add(const Shape& shape, Item item, Enlarger* enlarger, bool seen, Shadow shadow) {
    write_pose(shape.Object().WorldMatrix(), item.record);
    const auto* skinned =
        shape.GetModel()->joints.empty() ? nullptr : dynamic_cast<const SkinnedShape*>(&shape);
    const std::size_t first = texels.size();
    if (skinned) texels.resize(first + shape.GetModel()->joints.size() * 3);
    for (std::size_t i = first; i < texels.size(); i += 3)
        write_pose(skinned->JointMatrix((i - first) / 3), &texels[i]);

    const std::span<const Vec4> poses =
        skinned ? std::span(texels).subspan(first) : std::span(item.record, 3);
    const auto place = static_cast<float>(first), length = static_cast<float>(poses.size());
    item.moves = skinned;
    if (enlarger) {
        const std::vector<Vec4> before = enlarger->Remember(&shape, poses);
        item.moves |= !std::ranges::equal(before, poses);
        if (item.moves) texels.insert(texels.end(), before.begin(), before.end());
    }

    const std::vector<Mesh>& meshes = uploads.Meshes(shape.GetModel());
    for (std::size_t part = 0; part < meshes.size(); ++part) {
        const Material& material = shape.GetMaterial(part);
        const Color base = shape.ShownColor("_BaseColor", {}, part),
                    color = shape.ShownColor("_Color", {}, part);
        const Color glow = shape.ShownColor("_EmissionColor", {0, 0, 0, 1}, part);
        const Color tint = shape.ShownColor("tintColor", {}, part),
                    selection = shape.ShownColor("selectionColor", {0, 0, 0, 1}, part);
        item.mesh = &meshes[part];
        item.double_sided = material.double_sided;
        item.record[3] = Vec4(ToLight(color) * ToLight(base) * ToLight(tint), color.a * base.a);
        item.record[4] = Vec4(ToLight(glow) * number_or(material, "glow", 1) + ToLight(selection),
                              number_or(material, "roughness", 0.7f));
        item.record[5] = {number_or(material, "metal", 0), skinned ? place : -place,
                          material.transparent ? 1 : -length,
                          number_or(material, "catchesSnow", 0) * Atmosphere::Current().snow};
        if (seen) (material.transparent ? transparent : opaque).items.push_back(item);
        // Without a card, shadows of what stands still are kept while the camera moves. So those beside the
        // view count too.
        const bool stands = enlarger && !item.moves;
        if (material.transparent || shadow == Shadow::None || (shadow == Shadow::Unseen && !stands)) continue;
        Pass& pass = stands ? standing : casters;
        pass.items.push_back(item);
        pass.items.back().lamps = {};
    }
}

void SceneRenderer::upload_view(const ViewBlock& view) const {
    gl::Fill(GL_UNIFORM_BUFFER, view_buffer, std::span<const ViewBlock>(&view, 1));
    gl::BindBufferBase(GL_UNIFORM_BUFFER, 0, view_buffer.Name());
}

void SceneRenderer::upload_shapes() const {
    gl::Fill(GL_TEXTURE_BUFFER, shape_buffer, std::span<const Vec4>(texels));
    gl::ActiveTexture(GL_TEXTURE0 + SurfaceProgram::kShapeUnit);
    gl::BindTexture(GL_TEXTURE_BUFFER, shape_texels.Name());
    gl::TexBuffer(GL_TEXTURE_BUFFER, GL_RGBA32F, shape_buffer.Name());
}

void SceneRenderer::draw_pass(const Pass& pass, const SurfacePrograms& surfaces, Backs backs) const {
    const SurfaceProgram* used = nullptr;
    int unflushed = 0;  // triangles
    for (std::size_t begin = 0; begin < pass.items.size();) {
        const Item& item = pass.items[begin];
        std::size_t end = begin + 1;
        while (!Window::IsSlow() && end < pass.items.size() && pass.items[end].mesh == item.mesh &&
               pass.items[end].double_sided == item.double_sided && pass.items[end].lamps == item.lamps &&
               pass.items[end].moves == item.moves)
            ++end;
        if (backs == Backs::Drawn || item.double_sided)
            gl::Disable(GL_CULL_FACE);
        else
            gl::Enable(GL_CULL_FACE);
        const SurfaceProgram& fitting = item.moves ? surfaces.moving : surfaces.still;
        if (!fitting.program) return;
        if (std::exchange(used, &fitting) != &fitting) fitting.program.Use();
        if (Window::IsSlow())
            gl::Uniform4fv(fitting.shape, 6, &item.record[0].x);
        else
            gl::Uniform1i(fitting.first, pass.first + static_cast<int>(begin));
        gl::Uniform3i(fitting.lamps, item.lamps.x, item.lamps.y, item.lamps.z);
        gl::BindVertexArray(item.mesh->array.Name());
        gl::DrawElementsInstanced(GL_TRIANGLES, item.mesh->count, GL_UNSIGNED_INT, nullptr,
                                  static_cast<GLsizei>(end - begin));
        unflushed += item.mesh->count / 3 * static_cast<int>(end - begin);
        if (Window::IsSlow() && unflushed > kTrianglesAtOnce) {
            gl::Flush();
            unflushed = 0;
        }
        begin = end;
    }
}

void SceneRenderer::draw_background(const Camera& camera, const ViewBlock& view) const {
    gl::Clear(GL_DEPTH_BUFFER_BIT);
    if (camera.keepsPicture) return;
    const Vec3 color = ToLight(camera.background) * ToLight(Atmosphere::Current().skyTint);
    const float alpha = camera.background.a;
    gl::ClearColor(color.r * alpha, color.g * alpha, color.b * alpha, alpha);
    gl::Clear(GL_COLOR_BUFFER_BIT);
    if (view.fog_color.w == 0 || !sky) return;
    const Mat4 back = glm::inverse(view.view_projection);
    sky.Use();
    gl::UniformMatrix4fv(sky_back, 1, GL_FALSE, &back[0][0]);
    gl::Uniform4f(sky_background, color.r, color.g, color.b, alpha);
    gl::BindVertexArray(nothing.Name());
    gl::Disable(GL_DEPTH_TEST);
    gl::Disable(GL_CULL_FACE);
    gl::DrawArrays(GL_TRIANGLES, 0, 3);
    gl::Enable(GL_DEPTH_TEST);
}

}  // namespace engine
