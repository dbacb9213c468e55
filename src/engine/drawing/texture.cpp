#include "engine/drawing/texture.h"

#include <cstring>
#include <utility>

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#include <stb_image.h>

namespace engine {

Texture::Texture(int width_, int height_, Kind kind_) : width(width_), height(height_), kind(kind_) {
    const std::size_t channels = kind == Kind::Color ? 4 : kind == Kind::Coverage ? 1 : 0;
    pixels.resize(channels * static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
}

Texture::Texture(int width_, int height_, Painter painter_)
    : width(width_), height(height_), kind(Kind::Color), painter(std::move(painter_)) {}

void Texture::paint() const {
    pixels.resize(4 * static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    painter(pixels);
}

std::shared_ptr<Texture> Texture::Decode(std::span<const std::byte> file) {
    int width = 0, height = 0, channels = 0;
    stbi_uc* decoded = stbi_load_from_memory(reinterpret_cast<const stbi_uc*>(file.data()),
                                             static_cast<int>(file.size()), &width, &height, &channels, 4);
    if (!decoded) return nullptr;
    auto texture = std::make_shared<Texture>(width, height);
    const std::size_t row = 4 * static_cast<std::size_t>(width);
    for (int y = 0; y < height; ++y)  // files begin with the highest row
        std::memcpy(&texture->pixels[row * static_cast<std::size_t>(height - 1 - y)],
                    decoded + row * static_cast<std::size_t>(y), row);
    stbi_image_free(decoded);
    return texture;
}

}  // namespace engine
