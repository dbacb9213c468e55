#pragma once

#include <memory>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/drawing/renderer/draw_target.h"
#include "engine/models/model.h"

namespace engine {

/// Triangles on the graphics card.
struct Mesh {
    Mesh(std::span<const ModelVertex> model_vertices, std::span<const std::uint32_t> model_indices);

    gl::VertexArray array;
    gl::Buffer vertices, indices;
    GLsizei count;
};

/// The card's copies of models and textures: made at the first use, gone soon after the originals.
class Uploads {
public:
    Uploads();

    /// One mesh for each part of the model.
    const std::vector<Mesh>& Meshes(const Asset<Model>& model);
    /// The texture's name on the card, with its newest pixels. Null stands for plain white.
    GLuint Name(const Texture* texture);
    /// For drawing into a texture of the kind Target.
    const DrawTarget& Target(const Texture& texture);

    /// Once a frame.
    void Tidy();

private:
    struct ModelCopy {
        std::weak_ptr<const Model> original;
        std::vector<Mesh> meshes;
    };
    struct TextureCopy {
        std::weak_ptr<const char> original;
        unsigned version = 0;
        DrawTarget picture;
    };
    TextureCopy& find(const Texture& texture);

    Texture white{1, 1};
    std::unordered_map<const Model*, ModelCopy> models;
    std::unordered_map<const Texture*, TextureCopy> textures;
};

}  // namespace engine
