#include "engine/drawing/renderer/quad_painter.h"

#include <algorithm>
#include <cstddef>

#include "engine/drawing/camera.h"
#include "engine/drawing/renderer/shaders.h"
#include "engine/drawing/renderer/view.h"

namespace engine {
namespace {

/// From the furthest to the nearest; those without a place come last.
std::vector<QuadSource*> visible_sources(const Camera& camera, const QuadSource::Eye& eye, bool texts) {
    std::vector<QuadSource*> sources;
    const Frustum view(camera.Projection() * camera.View());
    for (QuadSource* source : QuadSource::Active()) {
        if (source->IsText() != texts) continue;
        if (source->Place() && !camera.layers.Has(source->Place()->Layer())) continue;
        if (const auto reach = source->Reach(); reach && !view.Sees(*reach)) continue;
        source->Prepare();
        sources.push_back(source);
    }
    std::ranges::stable_sort(sources, std::greater{}, [&](const QuadSource* source) {
        return source->Place() ? glm::dot(source->Place()->Position() - eye.place, eye.forward) : -1e30f;
    });
    return sources;
}

bool are_drawn_together(const QuadSource& a, const QuadSource& b) {
    return a.GetTexture() == b.GetTexture() && a.IsHiddenBySolids() == b.IsHiddenBySolids();
}

}  // namespace

QuadPainter::QuadPainter()
    : program("particles and sprites", shaders::QuadVertex(), shaders::kQuadFragment),
      text_program("texts in the world", shaders::QuadVertex(), shaders::kTextFragment),
      picture_size(text_program.Place("size")) {
    program.BindBlock("View", 0);
    text_program.BindBlock("View", 0);
    if (text_program) {
        text_program.Use();
        gl::Uniform1i(text_program.Place("depths"), 1);
    }
    gl::BindVertexArray(array.Name());
    gl::BindBuffer(GL_ARRAY_BUFFER, buffer.Name());
    constexpr GLsizei stride = sizeof(QuadVertex);
    gl::VertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, stride, gl::Offset(offsetof(QuadVertex, position)));
    gl::VertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, stride, gl::Offset(offsetof(QuadVertex, uv)));
    gl::VertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, gl::Offset(offsetof(QuadVertex, color)));
    gl::VertexAttribPointer(3, 2, GL_FLOAT, GL_FALSE, stride, gl::Offset(offsetof(QuadVertex, light)));
    for (GLuint i = 0; i < 4; ++i) gl::EnableVertexAttribArray(i);
}

void QuadPainter::Draw(const Camera& camera, Uploads& uploads) {
    if (!program) return;
    program.Use();
    draw(camera, uploads, false);
}

void QuadPainter::DrawTexts(const Camera& camera, const DrawTarget& picture, const gl::TextureName& depths,
                            Uploads& uploads) {
    if (!text_program) return;
    picture.DrawInto();
    gl::Enable(GL_BLEND);
    text_program.Use();
    gl::Uniform2f(picture_size, static_cast<float>(picture.size.x), static_cast<float>(picture.size.y));
    gl::Bind(1, depths.Name());
    gl::ActiveTexture(GL_TEXTURE0);  // new letters are uploaded through whichever place is active
    draw(camera, uploads, true);
}

void QuadPainter::draw(const Camera& camera, Uploads& uploads, bool texts) {
    const SceneObject& stand = camera.Object();
    const QuadSource::Eye eye{stand.Position(), stand.Right(), stand.Up(), stand.Forward()};
    const std::vector<QuadSource*> sources = visible_sources(camera, eye, texts);
    triangles.clear();
    std::vector<std::size_t> ends;
    for (const QuadSource* source : sources) {
        source->AddTriangles(eye, triangles);
        ends.push_back(triangles.size());
    }
    if (triangles.empty()) return;

    gl::BlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    gl::Disable(GL_CULL_FACE);
    gl::BindVertexArray(array.Name());
    gl::Fill(GL_ARRAY_BUFFER, buffer, std::span<const QuadVertex>(triangles));
    std::size_t begin = 0;
    for (std::size_t i = 0; i < sources.size(); ++i) {
        if (i + 1 < sources.size() && are_drawn_together(*sources[i], *sources[i + 1])) continue;
        if (ends[i] > begin) {
            const bool is_hidden = sources[i]->IsHiddenBySolids();
            if (!is_hidden) gl::Disable(GL_DEPTH_TEST);
            gl::Bind(0, uploads.Name(sources[i]->GetTexture()));
            gl::DrawArrays(GL_TRIANGLES, static_cast<GLint>(begin), static_cast<GLsizei>(ends[i] - begin));
            if (!is_hidden) gl::Enable(GL_DEPTH_TEST);
        }
        begin = ends[i];
    }
}

}  // namespace engine
