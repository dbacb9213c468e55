/*
 * Turns an XML tree into a Material: the root's attributes set the two flags, then each child
 * element stores one named colour or number, with colours read through the palette, and a child of
 * another kind ends the reading with an error.
 */
#include "engine/models/material.h"

#include "engine/models/palette.h"
#include "engine/models/text_element.h"

namespace engine {
namespace {

std::shared_ptr<Material> read_material(const XmlNode& root) {
    if (root.name != "Material") throw XmlError{root.line, "expected <Material>"};
    const auto palette = Assets::LoadNow<Palette>(Palette::kAddress);
    auto material = std::make_shared<Material>();
    TextElement element(root);
    material->transparent = element.Value("transparent", false);
    material->double_sided = element.Value("doubleSided", false);
    element.CheckAllRead();
    for (const XmlNode& child : root.children) {
        if (!child.IsElement()) continue;
        TextElement entry(child);
        const std::string* name = entry.Text("name");
        if (!name) entry.Fail("<" + child.name + "> needs a name");
        if (child.name == "Color") {
            const Color color = palette->Read(entry, "value", {});
            const float strength = entry.Value("strength", 1.0f);  // above 1 it outshines white
            // Strength scales the three colour parts and leaves alpha alone: (1, 0.5, 0, 1) at
            // strength 4 becomes (4, 2, 0, 1). If a name comes twice, the later entry replaces the
            // earlier.
            material->colors[*name] = {color.r * strength, color.g * strength, color.b * strength, color.a};
        } else if (child.name == "Number") {
            material->numbers[*name] = entry.Value("value", 0.0f);
        } else {
            entry.Fail("a material has colours and numbers, not <" + child.name + ">");
        }
        entry.CheckAllRead();
    }
    return material;
}

}  // namespace

std::shared_ptr<Material> AssetKind<Material>::Read(const AssetFile& file) {
    return ReadElement(file, read_material);
}

}  // namespace engine
