#include "engine/drawing/sprite.h"

#include <map>
#include <mutex>
#include <stdexcept>

#include "engine/drawing/sketch.h"
#include "engine/models/text_element.h"

namespace engine {
namespace {

/// Painting takes longer than all else that a scene loads, so each sprite is painted once while the program
/// runs.
struct Atlas {
    std::shared_ptr<const Sketchbook> sketches;
    std::map<std::string, Sprite> painted;
};

/// The sprites of one atlas are asked for one by one, on several threads.
Sprite paint(const AssetFile& file) {
    static std::mutex guard;
    // Never destroyed: the program may end while a worker still reads sprites.
    static auto& atlases = *new std::map<std::string, Atlas>;
    std::unique_lock lock(guard);
    Atlas& atlas = atlases[file.path];
    if (!atlas.sketches)
        atlas.sketches = ReadElement(file, [](const XmlNode& root) {
            return std::make_shared<Sketchbook>(root, *Assets::LoadNow<Palette>(Palette::kAddress));
        });
    if (const auto found = atlas.painted.find(file.part); found != atlas.painted.end()) return found->second;

    lock.unlock();
    const auto sprite = atlas.sketches->Draw(file.part);
    lock.lock();
    return atlas.painted.emplace(file.part, *sprite).first->second;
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
            return std::make_shared<Sprite>(paint(file));
        } catch (const XmlError& error) {
            throw std::runtime_error(error.Message());
        }
    }
    const std::shared_ptr<const Texture> texture = AssetKind<Texture>::Read(file);
    const Rect whole{0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    return std::make_shared<Sprite>(Sprite{texture, whole});
}

}  // namespace engine
