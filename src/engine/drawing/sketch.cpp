/*
 * Indexes the sprites of an atlas by name and makes pictures from them on demand. Drawing runs a
 * pen over the sprite once without pixels, to find mistakes, and gives the texture a closure that
 * runs another pen with pixels. The index holds bare pointers into this atlas and the included
 * ones, so the closure shares ownership of the book to keep them alive.
 */
#include "engine/drawing/sketch.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "engine/assets/assets.h"
#include "engine/drawing/sketch_pen.h"
#include "engine/models/text_element.h"

namespace engine {

Sketchbook::Sketchbook(XmlNode atlas, const Palette& colors) : root(std::move(atlas)), palette(colors) {
    if (root.name != "Atlas") throw XmlError{root.line, "an atlas begins with <Atlas>"};
    TextElement element(root);
    scale = std::clamp(element.Value("scale", scale), 0.25f, 8.0f);
    element.CheckAllRead();
    for (const XmlNode& node : root.children) {
        if (!node.IsElement()) continue;
        if (node.name == "Include") {
            TextElement include(node);
            const std::string address = include.Value("atlas", std::string());
            include.CheckAllRead();
            included.push_back(Assets::LoadNow<XmlNode>(address));
            if (!included.back()) include.Fail("there is no atlas " + address);
            continue;
        }
        const std::string* name = node.Attribute("name");
        if (node.name != "Sprite" || !name) throw XmlError{node.line, "an atlas holds only <Sprite name>"};
        if (!sprites.emplace(*name, &node).second)
            throw XmlError{node.line, "a second sprite \"" + *name + "\""};
    }
    // Only after the book's own sprites: emplace keeps what is there, so they win over included
    // ones of the same name, and an earlier atlas over a later. Inside the loop above, such a name
    // would count as a second sprite.
    for (const auto& other : included)
        for (const XmlNode& node : other->children)
            if (const std::string* name = node.Attribute("name")) sprites.emplace(*name, &node);
}

std::shared_ptr<Sprite> Sketchbook::Draw(std::string_view name) const {
    const auto found = sprites.find(name);
    if (found == sprites.end()) throw XmlError{root.line, "there is no sprite \"" + std::string(name) + "\""};
    const XmlNode& node = *found->second;
    TextElement element(node);
    element.Text("name");
    const Vec2 size = element.Value("size", Vec2(32));
    // Negated so that NaN fails too. With a scale of at most 8, a side stays within 8192 pixels.
    if (!(size.x > 0 && size.y > 0 && size.x <= 1024 && size.y <= 1024))
        element.Fail("a sprite is up to 1024 units long");
    const Vec4 border = element.Size("border", Vec4(0));
    element.CheckAllRead();
    const int width = static_cast<int>(std::ceil(size.x * scale));
    const int height = static_cast<int>(std::ceil(size.y * scale));
    // On an empty sheet all of it is read, so a mistake shows now and not when somebody looks at the picture.
    Sketch::Layer nothing(0, 0);
    const Sketch::Transform whole{{scale, 0}, {0, scale}, {0, 0}};
    Sketch::Pen(*this, 0, 0).DrawAll(node, whole, nothing);
    // The book must be owned by a shared_ptr, or shared_from_this throws.
    const auto paint = [book = shared_from_this(), &node, whole, width,
                        height](std::span<std::uint8_t> bytes) {
        Sketch::Layer layer(width, height);
        Sketch::Pen(*book, width, height).DrawAll(node, whole, layer);
        layer.Write(bytes);
    };

    auto sprite = std::make_shared<Sprite>();
    sprite->texture = std::make_shared<Texture>(width, height, paint);
    sprite->area = {0, 0, static_cast<float>(width), static_cast<float>(height)};
    sprite->density = scale;
    // The second and fourth numbers change places: 1 2 3 4 at scale 2 becomes 2 8 6 4.
    sprite->border = Vec4(border.x, border.w, border.z, border.y) * scale;
    return sprite;
}

}  // namespace engine
