#pragma once

#include <set>
#include <string>
#include <string_view>

#include "core/assets/assets_manager.h"
#include "engine/drawing/sprite.h"

/// Pictures out of an atlas, for the portraits of fighters.
namespace SpriteLoader {

/// Null when one of the names is empty or unknown.
inline engine::Asset<engine::Sprite> GetSprite(std::string_view atlas_path, std::string_view sprite_name) {
    if (atlas_path.empty() || sprite_name.empty()) return nullptr;
    static std::set<std::string> missing;  // the log tells of each once
    const std::string address = std::string(atlas_path) + '[' + std::string(sprite_name) + ']';
    if (missing.contains(address)) return nullptr;
    auto sprite = AssetsManager::Load<engine::Sprite>(address);
    if (!sprite) missing.insert(address);
    return sprite;
}

}  // namespace SpriteLoader
