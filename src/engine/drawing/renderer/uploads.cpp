#include "engine/drawing/renderer/uploads.h"

#include <algorithm>
#include <cstddef>

#include "engine/drawing/window.h"

namespace engine {
namespace {

/// All pixels, or to a copy that is there already only these rows.
void upload(const Texture& texture, bool is_new, int first_row, int rows) {
    gl::PixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const bool coverage = texture.GetKind() == Texture::Kind::Coverage;
    const GLenum format = coverage ? GL_RED : GL_RGBA;
    const std::uint8_t* pixels = texture.Pixels().empty() ? nullptr : texture.Pixels().data();
    if (is_new) {
        gl::TexImage2D(GL_TEXTURE_2D, 0, coverage ? GL_R8 : GL_RGBA8, texture.Width(), texture.Height(), 0,
                       format, GL_UNSIGNED_BYTE, pixels);
    } else if (pixels && rows > 0) {
        const std::ptrdiff_t row = static_cast<std::ptrdiff_t>(texture.Width()) * (coverage ? 1 : 4);
        gl::TexSubImage2D(GL_TEXTURE_2D, 0, 0, first_row, texture.Width(), rows, format, GL_UNSIGNED_BYTE,
                          pixels + row * first_row);
    }
    const bool shrinks = texture.GetKind() == Texture::Kind::Color && !texture.sharp;
    if (texture.halves_once) gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 1);
    if (shrinks) gl::GenerateMipmap(GL_TEXTURE_2D);
    const GLint near_filter = texture.sharp ? GL_NEAREST : GL_LINEAR;
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, near_filter);
    const GLint far_filter = Window::IsSlow() ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_LINEAR;
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, shrinks ? far_filter : near_filter);
    const GLint edge = texture.repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    gl::TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
}

}  // namespace

Mesh::Mesh(std::span<const ModelVertex> model_vertices, std::span<const std::uint32_t> model_indices)
    : count(static_cast<GLsizei>(model_indices.size())) {
    gl::BindVertexArray(array.Name());
    gl::BindBuffer(GL_ARRAY_BUFFER, vertices.Name());
    gl::BufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(model_vertices.size_bytes()),
                   model_vertices.data(), GL_STATIC_DRAW);
    gl::BindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices.Name());
    gl::BufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(model_indices.size_bytes()),
                   model_indices.data(), GL_STATIC_DRAW);
    constexpr GLsizei stride = sizeof(ModelVertex);
    gl::VertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, stride, gl::Offset(offsetof(ModelVertex, position)));
    gl::VertexAttribPointer(1, 3, GL_FLOAT, GL_FALSE, stride, gl::Offset(offsetof(ModelVertex, normal)));
    gl::VertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride,
                            gl::Offset(offsetof(ModelVertex, color)));
    gl::VertexAttribIPointer(3, 4, GL_UNSIGNED_BYTE, stride, gl::Offset(offsetof(ModelVertex, joints)));
    gl::VertexAttribPointer(4, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride,
                            gl::Offset(offsetof(ModelVertex, weights)));
    for (GLuint i = 0; i < 5; ++i) gl::EnableVertexAttribArray(i);
}

Uploads::Uploads() {
    std::ranges::fill(white.Edit(), std::uint8_t{255});
}

const std::vector<Mesh>& Uploads::Meshes(const Asset<Model>& model) {
    ModelCopy& copy = models[model.get()];
    if (copy.original.expired()) {
        copy.original = model;
        copy.meshes.clear();
        copy.meshes.reserve(model->parts.size());
        for (const auto& part : model->parts) copy.meshes.emplace_back(part.vertices, part.indices);
    }
    return copy.meshes;
}

Uploads::TextureCopy& Uploads::find(const Texture& texture) {
    TextureCopy& copy = textures[&texture];
    if (copy.original.expired()) {
        copy = {};
        copy.original = texture.life;
    }
    if (copy.version != texture.version) {
        gl::BindTexture(GL_TEXTURE_2D, copy.picture.color.Name());
        upload(texture, copy.version == 0, texture.changed_from, texture.changed_to - texture.changed_from);
        copy.version = texture.version;
        texture.changed_from = texture.height;
        texture.changed_to = 0;
    }
    return copy;
}

GLuint Uploads::Name(const Texture* texture) {
    return find(texture ? *texture : white).picture.color.Name();
}

const DrawTarget& Uploads::Target(const Texture& texture) {
    DrawTarget& picture = find(texture).picture;
    if (!picture.framebuffer) {
        picture.size = {texture.Width(), texture.Height()};
        gl::BindFramebuffer(GL_FRAMEBUFFER, picture.framebuffer.Name());
        gl::FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture.color.Name(),
                                 0);
    }
    return picture;
}

void Uploads::Tidy() {
    std::erase_if(models, [](const auto& entry) { return entry.second.original.expired(); });
    std::erase_if(textures, [](const auto& entry) { return entry.second.original.expired(); });
}

}  // namespace engine
