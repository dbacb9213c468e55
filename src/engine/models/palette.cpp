/*
 * Keeps named colours from a text and answers lookups in them, a listed name winning over the same
 * text read as numbers. Attributes are read through TextElement, so they count as asked for and
 * errors carry the element's line.
 */
#include "engine/models/palette.h"

#include "engine/models/text_element.h"

namespace engine {

Palette::Palette(const XmlNode& root) {
    if (root.name != "Palette") throw XmlError{root.line, "expected <Palette>"};
    for (const XmlNode& node : root.children) {
        if (!node.IsElement()) continue;
        TextElement entry(node);
        const std::string name = entry.Value("name", std::string());
        const Color color = entry.Value("value", Color());
        // Has to follow both reads, since it rejects attributes that no one has asked for yet.
        entry.CheckAllRead();
        if (node.name != "Color" || name.empty()) entry.Fail("expected <Color name value>");
        if (!colors.emplace(name, color).second) entry.Fail("a second colour \"" + name + "\"");
    }
}

std::optional<Color> Palette::Find(std::string_view text) const {
    const auto found = colors.find(text);
    if (found != colors.end()) return found->second;
    Color color;
    if (ParseValue(text, color)) return color;
    return {};
}

// `otherwise` covers a missing attribute only; text that names no colour throws instead of falling
// back.
Color Palette::Read(TextElement& element, std::string_view attribute, Color otherwise) const {
    const std::string* text = element.Text(attribute);
    if (!text) return otherwise;
    const auto color = Find(*text);
    if (!color) element.Fail("no colour is called \"" + *text + "\"");
    return *color;
}

std::shared_ptr<Palette> AssetKind<Palette>::Read(const AssetFile& file) {
    return ReadElement(file, [](const XmlNode& root) { return std::make_shared<Palette>(root); });
}

}  // namespace engine
