#pragma once

#include <string>
#include <string_view>

#include "core/assets/assets_manager.h"
#include "engine/drawing/sprite.h"

/// Pictures out of an atlas, for the portraits of fighters.
namespace SpriteLoader {

/// Null when one of the names is empty or unknown.
inline engine::Asset<engine::Sprite> GetSprite(std::string_view atlas_path, std::string_view sprite_name) {
    if (atlas_path.empty() || sprite_name.empty()) return nullptr;
    return AssetsManager::Load<engine::Sprite>(std::string(atlas_path) + '[' + std::string(sprite_name) +
                                               ']');
}

}  // namespace SpriteLoader
