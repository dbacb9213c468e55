#include "engine/models/palette.h"

#include <charconv>

namespace engine {
namespace {

std::optional<Color> HexColor(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
    float parts[4] = {1, 1, 1, 1};
    for (std::size_t i = 1, part = 0; i < text.size(); i += 2, ++part) {
        unsigned value = 0;
        const auto result = std::from_chars(text.data() + i, text.data() + i + 2, value, 16);
        if (result.ptr != text.data() + i + 2) return {};
        parts[part] = static_cast<float>(value) / 255;
    }
    return Color{parts[0], parts[1], parts[2], parts[3]};
}

}  // namespace

Palette::Palette(const XmlNode& root) {
    if (root.name != "Palette") throw XmlError{root.line, "expected <Palette>"};
    for (const XmlNode& entry : root.children) {
        if (!entry.IsElement()) continue;
        const std::string* name = entry.Attribute("name");
        const std::string* value = entry.Attribute("value");
        if (entry.name != "Color" || !name || !value)
            throw XmlError{entry.line, "expected <Color name value>"};
        const auto color = HexColor(*value);
        if (!color) throw XmlError{entry.line, "\"" + *value + "\" is no colour like #8a6440"};
        if (!colors.emplace(*name, *color).second)
            throw XmlError{entry.line, "a second colour \"" + *name + "\""};
    }
}

std::optional<Color> Palette::Find(std::string_view text) const {
    if (text.starts_with('#')) return HexColor(text);
    const auto found = colors.find(text);
    if (found == colors.end()) return {};
    return found->second;
}

}  // namespace engine
