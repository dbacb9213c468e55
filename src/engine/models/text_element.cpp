/*
 * Reads attributes through Text, which notes each name asked for, present or not. CheckAllRead
 * then rejects what is left over, so it belongs after the last read.
 */
#include "engine/models/text_element.h"

namespace engine {

const std::string* TextElement::Text(std::string_view name) {
    asked.emplace(name);
    return node.Attribute(name);
}

// The limits hold for `otherwise` too, even when the attribute is missing.
int TextElement::Count(std::string_view name, int otherwise, int least, int most) {
    const int value = Value(name, otherwise);
    if (value < least || value > most)
        Fail(std::string(name) + " goes from " + std::to_string(least) + " to " + std::to_string(most));
    return value;
}

// A missing attribute gives no points rather than an error; one bad point fails the whole list.
std::vector<Vec2> TextElement::Points(std::string_view name) {
    std::vector<Vec2> points;
    const std::string* text = Text(name);
    if (!text) return points;
    for (const std::string_view part : SplitList(*text))
        if (!ParseValue(part, points.emplace_back()))
            Fail(std::string(name) + ": \"" + std::string(part) + "\" is no point like \"0 1.5\"");
    return points;
}

void TextElement::CheckAllRead() const {
    for (const XmlAttribute& attribute : node.attributes)
        if (!asked.contains(attribute.name)) Fail("<" + node.name + "> has no " + attribute.name);
}

void TextElement::Fail(const std::string& text) const {
    throw XmlError{node.line, text};
}

}  // namespace engine
