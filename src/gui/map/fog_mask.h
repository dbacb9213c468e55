#pragma once

#include <memory>

#include "core/engine_types.h"
#include "engine/drawing/texture.h"

class DataStream;

/// Where the hero has been, as a square of pixels over the whole level: 0 is covered, 255 open. Rows begin in
/// the south.
class FogMask {
public:
    static constexpr int kSize = 256;

    void Clear();
    /// The rim itself stays covered.
    void Open(Vec2Int center, int radius);
    bool IsOpen(Vec2Int pixel) const;

    /// One bit for each pixel, without the last eight.
    void Save(DataStream& stream) const;
    /// False when the bytes end early; those before are taken over.
    bool Load(DataStream& stream);

    std::shared_ptr<const engine::Texture> Texture() const { return texture; }

private:
    std::shared_ptr<engine::Texture> texture =
        std::make_shared<engine::Texture>(kSize, kSize, engine::Texture::Kind::Coverage);
};
