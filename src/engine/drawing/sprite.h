#pragma once

#include <string_view>

#include "engine/assets/assets.h"
#include "engine/drawing/texture.h"

/// Pictures by address. `UI/Common[button]` is one sprite of an atlas, a text that draws its sprites from
/// shapes (see drawing/sketch.h); an address without brackets is a whole picture file.
///
///     const Asset<Sprite> coin = Assets::LoadNow<Sprite>("UI/Common[coin]");
namespace engine {

template <>
struct AssetKind<Texture> {
    static constexpr std::string_view kExtensions[] = {".png", ".jpg"};
    static std::shared_ptr<Texture> Read(const AssetFile& file);
};

template <>
struct AssetKind<Sprite> {
    static constexpr std::string_view kExtensions[] = {".xml", ".png", ".jpg"};
    static std::shared_ptr<Sprite> Read(const AssetFile& file);
};

}  // namespace engine
