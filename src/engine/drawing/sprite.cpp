#include "engine/drawing/sprite.h"

#include <map>
#include <mutex>
#include <stdexcept>
#include <utility>

#include "engine/drawing/sketch.h"
#include "engine/models/text_element.h"

namespace engine {
namespace {

/// The sprites of one atlas are asked for one by one, on several threads.
std::shared_ptr<const Sketchbook> open_atlas(const AssetFile& file) {
    static std::mutex guard;
    // Never destroyed: the program may end while a worker still reads sprites.
    static auto& opened = *new std::map<std::string, std::shared_ptr<const Sketchbook>>;
    const std::lock_guard lock(guard);
    auto& atlas = opened[file.path];
    if (!atlas)
        atlas = ReadElement(file, [](const XmlNode& root) {
            return std::make_shared<Sketchbook>(root, *Assets::LoadNow<Palette>(Palette::kAddress));
        });
    return atlas;
}

/// Painting takes longer than all else that a scene loads, so each sprite is painted once while the program
/// runs.
Sprite painted(const AssetFile& file) {
    static std::mutex guard;
    static auto& known = *new std::map<std::pair<std::string, std::string>, Sprite>;
    const std::pair<std::string, std::string> key(file.path, file.part);
    {
        const std::lock_guard lock(guard);
        if (const auto found = known.find(key); found != known.end()) return found->second;
    }
    const auto sprite = open_atlas(file)->Draw(file.part);
    const std::lock_guard lock(guard);
    return known.emplace(key, *sprite).first->second;
}

}  // namespace

std::shared_ptr<Texture> AssetKind<Texture>::Read(const AssetFile& file) {
    const std::string bytes = file.Read();
    auto texture = Texture::Decode(std::as_bytes(std::span(bytes)));
    if (!texture) throw std::runtime_error("not a picture");
    return texture;
}

std::shared_ptr<Sprite> AssetKind<Sprite>::Read(const AssetFile& file) {
    if (file.path.ends_with(".xml")) {
        try {
            return std::make_shared<Sprite>(painted(file));
        } catch (const XmlError& error) {
            throw std::runtime_error(error.Message());
        }
    }
    const std::shared_ptr<const Texture> texture = AssetKind<Texture>::Read(file);
    const Rect whole{0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    return std::make_shared<Sprite>(Sprite{texture, whole});
}

}  // namespace engine
