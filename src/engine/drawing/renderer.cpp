#include "engine/drawing/renderer.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/drawing/lights.h"
#include "engine/drawing/shaders.h"
#include "engine/drawing/window.h"

namespace engine {
namespace {

constexpr int kSunShadowSize = 2048;
constexpr int kHeightsSize = 512;
constexpr int kShadeSize = 256;        // its shadows are soft
constexpr float kShadowDistance = 40;  // metres before the camera
constexpr float kCasterHeight = 2;     // in a room only what is lower casts shadows: no ceilings

constexpr int kSunUnit = 2, kLampUnit = 3, kFloorUnit = 4, kRecordUnit = 5;

void Bind(int unit, GLuint texture) {
    gl::ActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    gl::BindTexture(GL_TEXTURE_2D, texture);
}

void WritePose(const Mat4& pose, Vec4* rows) {
    for (int i = 0; i < 3; ++i) rows[i] = {pose[0][i], pose[1][i], pose[2][i], pose[3][i]};
}

float NumberOr(const Material& material, std::string_view name, float missing) {
    const auto found = material.numbers.find(name);
    return found == material.numbers.end() ? missing : found->second;
}

template <class T>
void Fill(GLenum target, const gl::Buffer& buffer, std::span<const T> content) {
    gl::BindBuffer(target, buffer.Name());
    gl::BufferData(target, static_cast<GLsizeiptr>(content.size_bytes()), content.data(), GL_STREAM_DRAW);
}

const void* Offset(std::size_t bytes) {
    return reinterpret_cast<const void*>(bytes);
}

}  // namespace

unsigned SceneRenderer::frame_count = 0;

SceneRenderer::SurfaceProgram SceneRenderer::make_surface(const char* label, const std::string& fragment) {
    SurfaceProgram made{gl::Program(label, shaders::SurfaceVertex(), fragment), -1};
    if (!made.program) return made;
    made.program.Use();
    made.program.BindBlock("View", 0);
    made.first = made.program.Place("first");
    gl::Uniform1i(made.program.Place("shapes"), kRecordUnit);
    gl::Uniform1i(made.program.Place("sun_shadow"), kSunUnit);
    gl::Uniform1i(made.program.Place("lamp_shade"), kLampUnit);
    gl::Uniform1i(made.program.Place("floor_shade"), kFloorUnit);
    return made;
}

SceneRenderer::SceneRenderer()
    : by_sun(make_surface("surfaces by day", shaders::SurfaceFragment(shaders::Shadows::Sun))),
      by_lamps(make_surface("surfaces by lamplight", shaders::SurfaceFragment(shaders::Shadows::Lamps))),
      depth_only(make_surface("sun shadows", shaders::kDepthFragment)),
      heights_only(make_surface("heights", shaders::kHeightFragment)),
      sky("sky", shaders::kScreenVertex, shaders::SkyFragment()),
      floor_shade("lamp shadows", shaders::kScreenVertex, shaders::FloorShadeFragment()),
      quad_program("particles and sprites", shaders::QuadVertex(), shaders::kQuadFragment),
      interface_program("interface", shaders::kInterfaceVertex, shaders::kInterfaceFragment) {
    std::ranges::fill(white.Edit(), std::uint8_t{255});

    sky.BindBlock("View", 0);
    sky_back = sky.Place("back");
    sky_background = sky.Place("background");
    floor_shade.BindBlock("View", 0);
    shade_area = floor_shade.Place("area");
    quad_program.BindBlock("View", 0);
    quad_look = quad_program.Place("look");
    interface_size = interface_program.Place("size");
    interface_look = interface_program.Place("look");
    interface_glow = interface_program.Place("glow");

    sun_shadow = DrawTarget({kSunShadowSize, kSunShadowSize}, 0, GL_DEPTH_COMPONENT24);
    gl::BindTexture(GL_TEXTURE_2D, sun_shadow.depth.Name());
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    heights = DrawTarget({kHeightsSize, kHeightsSize}, GL_R16F, GL_DEPTH_COMPONENT24);
    gl::BindTexture(GL_TEXTURE_2D, heights.color.Name());
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    shade = DrawTarget({kShadeSize, kShadeSize}, GL_RGBA8);
    shade.AddColor(more_shade, GL_RGBA8);

    gl::BindVertexArray(quad_array.Name());
    gl::BindBuffer(GL_ARRAY_BUFFER, quad_buffer.Name());
    constexpr GLsizei quad = sizeof(QuadVertex);
    gl::VertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, quad, Offset(offsetof(QuadVertex, position)));
    gl::VertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, quad, Offset(offsetof(QuadVertex, uv)));
    gl::VertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, quad, Offset(offsetof(QuadVertex, color)));
    gl::VertexAttribPointer(3, 2, GL_FLOAT, GL_FALSE, quad, Offset(offsetof(QuadVertex, light)));
    for (GLuint i = 0; i < 4; ++i) gl::EnableVertexAttribArray(i);

    gl::BindVertexArray(interface_array.Name());
    gl::BindBuffer(GL_ARRAY_BUFFER, interface_buffer.Name());
    constexpr GLsizei flat = sizeof(BatchVertex);
    gl::VertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, flat, Offset(offsetof(BatchVertex, position)));
    gl::VertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, flat, Offset(offsetof(BatchVertex, uv)));
    gl::VertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, flat, Offset(offsetof(BatchVertex, color)));
    for (GLuint i = 0; i < 3; ++i) gl::EnableVertexAttribArray(i);
}

void SceneRenderer::DrawCameras() {
    ++frame_count;
    uploads.Tidy();
    if (screen.size != Window::Size()) screen = DrawTarget(Window::Size(), GL_RGBA8);

    static std::vector<Camera*> due;
    due.clear();
    for (Camera* camera : Camera::Active())
        if (!camera->onRequest || camera->requested) due.push_back(camera);
    // Textures first: what is on the screen may show them.
    std::ranges::stable_sort(due, {}, [](const Camera* camera) {
        return std::tuple(!camera->Target(), camera->Target().get(), camera->order);
    });
    const bool screen_drawn = !due.empty() && !due.back()->Target();
    if (!screen_drawn) {
        screen.DrawInto();
        gl::ClearColor(0, 0, 0, 1);
        gl::Clear(GL_COLOR_BUFFER_BIT);
    }
    for (std::size_t i = 0; i < due.size(); ++i) {
        due[i]->requested = false;
        draw(*due[i], i + 1 == due.size() || due[i + 1]->Target() != due[i]->Target());
    }
}

Film& SceneRenderer::film_for(glm::ivec2 size) {
    auto& film = films[{size.x, size.y}];
    if (!film) film = std::make_unique<Film>(size);
    return *film;
}

void SceneRenderer::draw(Camera& camera, bool finishes_picture) {
    const Atmosphere& air = Atmosphere::Current();
    const SeenArea area = FindSeenArea(camera, kShadowDistance);
    ViewBlock view = LookThrough(camera, air, area);
    const bool sunny = !SunLight::Active().empty();

    Mat4 from_light;
    if (sunny) {
        const Vec3 toward = Vec3(view.sun_direction);
        const Vec3 up = std::abs(toward.y) > 0.99f ? kForward : kUp;
        const Mat4 turned = glm::lookAtLH(Vec3(0), -toward, up);
        // Steps of whole texels, so that edges do not crawl.
        const float texel = 2 * area.radius / kSunShadowSize;
        view.sun_color.w = texel;
        Vec3 center(turned * Vec4(area.center, 1));
        center = glm::floor(center / texel) * texel;
        from_light =
            glm::orthoLH_NO(center.x - area.radius, center.x + area.radius, center.y - area.radius,
                            center.y + area.radius, center.z - area.radius - 30, center.z + area.radius) *
            turned;
    } else {
        const float texel = 2 * area.radius / kHeightsSize;
        const Vec3 center = glm::floor(area.center / texel) * texel;
        from_light = glm::orthoLH_NO(center.x - area.radius, center.x + area.radius, center.z - area.radius,
                                     center.z + area.radius, -kCasterHeight, 1.0f) *
                     glm::lookAtLH(Vec3(0), -kUp, kForward);
    }
    view.shadow_map = glm::translate(Mat4(1), Vec3(0.5f)) * glm::scale(Mat4(1), Vec3(0.5f)) * from_light;

    collect(camera, view, &from_light);

    // The shadow pass looks through the light, with the same shaders.
    ViewBlock light_view = view;
    light_view.view_projection = from_light;
    gl::Enable(GL_DEPTH_TEST);
    gl::DepthMask(GL_TRUE);
    gl::Disable(GL_BLEND);
    gl::FrontFace(GL_CW);
    upload(light_view);
    if (sunny)
        draw_sun_shadow();
    else
        draw_lamp_shade(area);

    Fill(GL_UNIFORM_BUFFER, view_buffer, std::span<const ViewBlock>(&view, 1));
    Film& film = film_for(camera.PixelSize());
    film.Expose();
    if (camera.keepsPicture) {
        gl::Clear(GL_DEPTH_BUFFER_BIT);
    } else {
        const Vec3 background = ToLight(camera.background);
        gl::ClearColor(background.r, background.g, background.b, camera.background.a);
        gl::Clear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
        if (view.fog_color.w > 0) draw_sky(camera, view);
    }
    Bind(kSunUnit, sun_shadow.depth.Name());
    Bind(kLampUnit, shade.color.Name());
    Bind(kFloorUnit, more_shade.Name());
    const SurfaceProgram& surfaces = sunny ? by_sun : by_lamps;
    draw_pass(opaque, surfaces.program, surfaces.first, Backs::Hidden);
    gl::Enable(GL_BLEND);
    gl::DepthMask(GL_FALSE);
    gl::BlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    draw_pass(transparent, surfaces.program, surfaces.first, Backs::Hidden);
    draw_quads(camera);
    gl::DepthMask(GL_TRUE);

    if (!finishes_picture) return;
    const Mat4 projection = camera.Projection();
    const Vec2 lens = camera.straight ? Vec2(0) : Vec2(2 / projection[0][0], 2 / projection[1][1]);
    const auto& target = camera.Target();
    film.Develop(film_shaders, air, {lens, camera.nearDistance, camera.farDistance}, !target,
                 target ? uploads.Framebuffer(*target) : screen.framebuffer.Name());
}

void SceneRenderer::collect(const Camera& camera, const ViewBlock& view, const Mat4* shadow) {
    texels.clear();
    opaque.items.clear();
    transparent.items.clear();
    casters.items.clear();
    const Frustum frustum(view.view_projection), light(*shadow);
    const Vec3 eye(view.eye);
    for (Shape* shape : Shape::Active()) {
        shape->Prepare();
        if (!shape->GetModel() || !camera.layers.Has(shape->Object().Layer())) continue;
        const Bounds bounds = shape->WorldBounds();
        const bool seen = frustum.Sees(bounds), casts = shape->castsShadow && light.Sees(bounds);
        if (seen) shape->seen_in = frame_count;
        if (seen || casts) add(*shape, glm::distance(bounds.center, eye), seen, casts);
    }

    const auto alike = [](const Item& a, const Item& b) {
        return std::tuple(a.texture, a.double_sided, a.mesh) < std::tuple(b.texture, b.double_sided, b.mesh);
    };
    std::ranges::sort(opaque.items, alike);
    std::ranges::sort(casters.items, alike);
    std::ranges::stable_sort(transparent.items, std::greater{}, &Item::distance);
    for (Pass* pass : {&opaque, &transparent, &casters}) {
        pass->first = static_cast<int>(texels.size() / 6) + 1;
        texels.resize(static_cast<std::size_t>(pass->first) * 6);
        for (const Item& item : pass->items)
            texels.insert(texels.end(), std::begin(item.record), std::end(item.record));
    }
}

void SceneRenderer::add(const Shape& shape, float distance, bool seen, bool casts) {
    Item item{};
    item.distance = distance;
    WritePose(shape.Object().WorldMatrix(), item.record);
    float joints = -1;
    if (!shape.GetModel()->joints.empty()) {
        if (const auto* skinned = dynamic_cast<const SkinnedShape*>(&shape)) {
            joints = static_cast<float>(texels.size());
            for (std::size_t i = 0; i < shape.GetModel()->joints.size(); ++i) {
                texels.resize(texels.size() + 3);
                WritePose(skinned->JointMatrix(i), &texels[texels.size() - 3]);
            }
        }
    }

    const std::vector<Mesh>& meshes = uploads.Meshes(shape.GetModel());
    for (std::size_t part = 0; part < meshes.size(); ++part) {
        const Material& material = shape.GetMaterial(part);
        const Color base = shape.ShownColor("_BaseColor", {}, part),
                    color = shape.ShownColor("_Color", {}, part);
        const Color glow = shape.ShownColor("_EmissionColor", {0, 0, 0, 1}, part);
        item.mesh = &meshes[part];
        const Texture* texture = material.texture.empty() ? nullptr : uploads.Find(material.texture);
        item.texture = uploads.Name(texture ? *texture : white);
        item.double_sided = material.double_sided;
        item.record[3] = Vec4(ToLight(color) * ToLight(base), color.a * base.a);
        item.record[4] =
            Vec4(ToLight(glow) * NumberOr(material, "glow", 1), NumberOr(material, "roughness", 0.7f));
        item.record[5] = {NumberOr(material, "metal", 0), joints, 0, 0};
        if (seen) (material.transparent ? transparent : opaque).items.push_back(item);
        if (casts && !material.transparent) casters.items.push_back(item);
    }
}

void SceneRenderer::upload(const ViewBlock& view) {
    Fill(GL_UNIFORM_BUFFER, view_buffer, std::span<const ViewBlock>(&view, 1));
    gl::BindBufferBase(GL_UNIFORM_BUFFER, 0, view_buffer.Name());
    Fill(GL_TEXTURE_BUFFER, record_buffer, std::span<const Vec4>(texels));
    gl::ActiveTexture(GL_TEXTURE0 + kRecordUnit);
    gl::BindTexture(GL_TEXTURE_BUFFER, records.Name());
    gl::TexBuffer(GL_TEXTURE_BUFFER, GL_RGBA32F, record_buffer.Name());
}

void SceneRenderer::draw_pass(const Pass& pass, const gl::Program& program, GLint first, Backs backs) const {
    if (!program || pass.items.empty()) return;
    program.Use();
    for (std::size_t begin = 0; begin < pass.items.size();) {
        const Item& item = pass.items[begin];
        std::size_t end = begin + 1;
        while (end < pass.items.size() && pass.items[end].mesh == item.mesh &&
               pass.items[end].texture == item.texture && pass.items[end].double_sided == item.double_sided)
            ++end;
        if (backs == Backs::Drawn || item.double_sided)
            gl::Disable(GL_CULL_FACE);
        else
            gl::Enable(GL_CULL_FACE);
        Bind(0, item.texture);
        gl::Uniform1i(first, pass.first + static_cast<int>(begin));
        gl::BindVertexArray(item.mesh->array.Name());
        gl::DrawElementsInstanced(GL_TRIANGLES, item.mesh->count, GL_UNSIGNED_INT, nullptr,
                                  static_cast<GLsizei>(end - begin));
        begin = end;
    }
}

void SceneRenderer::draw_sky(const Camera& camera, const ViewBlock& view) {
    if (!sky) return;
    const Vec3 background = ToLight(camera.background);
    const Mat4 back = glm::inverse(view.view_projection);
    sky.Use();
    gl::UniformMatrix4fv(sky_back, 1, GL_FALSE, &back[0][0]);
    gl::Uniform4f(sky_background, background.r, background.g, background.b, camera.background.a);
    gl::BindVertexArray(nothing.Name());
    gl::Disable(GL_DEPTH_TEST);
    gl::DrawArrays(GL_TRIANGLES, 0, 3);
    gl::Enable(GL_DEPTH_TEST);
}

void SceneRenderer::draw_sun_shadow() {
    sun_shadow.DrawInto();
    gl::Clear(GL_DEPTH_BUFFER_BIT);
    gl::Enable(GL_POLYGON_OFFSET_FILL);
    gl::PolygonOffset(1.5f, 2);
    draw_pass(casters, depth_only.program, depth_only.first, Backs::Drawn);
    gl::Disable(GL_POLYGON_OFFSET_FILL);
}

void SceneRenderer::draw_lamp_shade(const SeenArea& area) {
    heights.DrawInto();
    gl::ClearColor(0, 0, 0, 0);
    gl::Clear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    draw_pass(casters, heights_only.program, heights_only.first, Backs::Drawn);
    Bind(0, heights.color.Name());
    gl::GenerateMipmap(GL_TEXTURE_2D);

    shade.DrawInto();
    if (!floor_shade) {
        gl::ClearColor(1, 1, 1, 1);
        gl::Clear(GL_COLOR_BUFFER_BIT);
        return;
    }
    gl::Disable(GL_DEPTH_TEST);
    floor_shade.Use();
    const float texel = 2 * area.radius / kHeightsSize;
    const Vec3 corner = glm::floor(area.center / texel) * texel - area.radius;
    gl::Uniform4f(shade_area, corner.x, corner.z, 2 * area.radius, 2 * area.radius);
    Bind(0, heights.color.Name());
    gl::BindVertexArray(nothing.Name());
    gl::DrawArrays(GL_TRIANGLES, 0, 3);
    gl::Enable(GL_DEPTH_TEST);
}

void SceneRenderer::draw_quads(const Camera& camera) {
    static std::vector<const QuadSource*> sources;
    sources.clear();
    for (const QuadSource* source : QuadSource::Active())
        if (!source->Place() || camera.layers.Has(source->Place()->Layer())) sources.push_back(source);
    if (sources.empty() || !quad_program) return;
    const SceneObject& stand = camera.Object();
    const QuadSource::Eye eye{stand.Position(), stand.Right(), stand.Up(), stand.Forward()};
    std::ranges::stable_sort(sources, std::greater{}, [&](const QuadSource* source) {
        return source->Place() ? glm::dot(source->Place()->Position() - eye.place, eye.forward) : -1e30f;
    });

    quad_vertices.clear();
    static std::vector<std::size_t> ends;
    ends.clear();
    for (const QuadSource* source : sources) {
        source->AddTriangles(eye, quad_vertices);
        ends.push_back(quad_vertices.size());
    }
    if (quad_vertices.empty()) return;
    gl::BlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    gl::Disable(GL_CULL_FACE);
    quad_program.Use();
    gl::BindVertexArray(quad_array.Name());
    Fill(GL_ARRAY_BUFFER, quad_buffer, std::span<const QuadVertex>(quad_vertices));
    std::size_t begin = 0;
    for (std::size_t i = 0; i < sources.size(); ++i) {
        const Texture* texture = sources[i]->GetTexture();
        const BatchLook look = sources[i]->Look();
        const bool is_hidden = sources[i]->IsHiddenBySolids();
        if (i + 1 < sources.size() && sources[i + 1]->GetTexture() == texture &&
            sources[i + 1]->Look() == look && sources[i + 1]->IsHiddenBySolids() == is_hidden)
            continue;
        if (ends[i] > begin) {
            if (!is_hidden) gl::Disable(GL_DEPTH_TEST);
            Bind(0, uploads.Name(texture ? *texture : white));
            gl::Uniform1i(quad_look, static_cast<GLint>(look));
            gl::DrawArrays(GL_TRIANGLES, static_cast<GLint>(begin), static_cast<GLsizei>(ends[i] - begin));
            if (!is_hidden) gl::Enable(GL_DEPTH_TEST);
        }
        begin = ends[i];
    }
}

void SceneRenderer::DrawInterface(std::span<const Batch> batches) {
    if (!interface_program || screen.size.x == 0) return;
    static std::vector<BatchVertex> vertices;
    vertices.clear();
    for (const Batch& batch : batches)
        vertices.insert(vertices.end(), batch.vertices.begin(), batch.vertices.end());
    if (vertices.empty()) return;

    screen.DrawInto();
    gl::Disable(GL_DEPTH_TEST);
    gl::Disable(GL_CULL_FACE);
    gl::Enable(GL_BLEND);
    gl::BlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    interface_program.Use();
    gl::Uniform2f(interface_size, static_cast<float>(screen.size.x), static_cast<float>(screen.size.y));
    gl::BindVertexArray(interface_array.Name());
    Fill(GL_ARRAY_BUFFER, interface_buffer, std::span<const BatchVertex>(vertices));
    GLint first = 0;
    for (const Batch& batch : batches) {
        const auto count = static_cast<GLsizei>(batch.vertices.size());
        if (batch.clip) {
            const Vec2 low = glm::round(Vec2(batch.clip->x, batch.clip->y));
            const Vec2 size =
                glm::round(Vec2(batch.clip->x + batch.clip->width, batch.clip->y + batch.clip->height)) - low;
            gl::Enable(GL_SCISSOR_TEST);
            gl::Scissor(static_cast<GLint>(low.x), static_cast<GLint>(low.y),
                        static_cast<GLsizei>(std::max(size.x, 0.0f)),
                        static_cast<GLsizei>(std::max(size.y, 0.0f)));
        }
        Bind(0, uploads.Name(batch.texture ? *batch.texture : white));
        gl::Uniform1i(interface_look, static_cast<GLint>(batch.look));
        gl::Uniform3f(interface_glow, batch.glow.r, batch.glow.g, batch.glow.b);
        if (count > 0) gl::DrawArrays(GL_TRIANGLES, first, count);
        if (batch.clip) gl::Disable(GL_SCISSOR_TEST);
        first += count;
    }
}

void SceneRenderer::Show() {
    gl::BindFramebuffer(GL_READ_FRAMEBUFFER, screen.framebuffer.Name());
    gl::BindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    gl::BlitFramebuffer(0, 0, screen.size.x, screen.size.y, 0, 0, screen.size.x, screen.size.y,
                        GL_COLOR_BUFFER_BIT, GL_NEAREST);
    Window::Swap();
}

Picture SceneRenderer::ReadPicture() {
    Picture picture{screen.size.x, screen.size.y, {}};
    const std::size_t row = static_cast<std::size_t>(screen.size.x) * 4;
    picture.pixels.resize(row * static_cast<std::size_t>(screen.size.y));
    gl::BindFramebuffer(GL_FRAMEBUFFER, screen.framebuffer.Name());
    gl::PixelStorei(GL_PACK_ALIGNMENT, 1);
    for (int y = 0; y < screen.size.y; ++y)
        gl::ReadPixels(0, screen.size.y - 1 - y, screen.size.x, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                       &picture.pixels[row * static_cast<std::size_t>(y)]);
    return picture;
}

}  // namespace engine
