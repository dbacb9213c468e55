#include "engine/models/text_element.h"

#include "engine/base/numbers.h"

namespace engine {

const std::string* TextElement::Text(std::string_view name) {
    asked.emplace(name);
    return node.Attribute(name);
}

bool TextElement::Flag(std::string_view name) {
    const std::string* text = Text(name);
    if (text && *text != "true" && *text != "false") Fail(std::string(name) + " is true or false");
    return text && *text == "true";
}

float TextElement::Number(std::string_view name, float otherwise) {
    const std::string* text = Text(name);
    if (!text) return otherwise;
    const auto values = numbers(name, *text);
    if (values.size() != 1) Fail(std::string(name) + " takes one number");
    return values[0];
}

int TextElement::Count(std::string_view name, int otherwise, int least, int most) {
    const std::string* text = Text(name);
    if (!text) return otherwise;
    const auto value = ParseNumber<int>(*text);
    if (!value || *value < least || *value > most)
        Fail(std::string(name) + " takes a whole number from " + std::to_string(least) + " to " +
             std::to_string(most));
    return *value;
}

Vec2 TextElement::Pair(std::string_view name, Vec2 otherwise) {
    const std::string* text = Text(name);
    if (!text) return otherwise;
    const auto values = numbers(name, *text);
    if (values.size() != 2) Fail(std::string(name) + " takes two numbers");
    return {values[0], values[1]};
}

Vec3 TextElement::Vector(std::string_view name, Vec3 otherwise) {
    const std::string* text = Text(name);
    if (!text) return otherwise;
    const auto values = numbers(name, *text);
    if (values.size() != 3) Fail(std::string(name) + " takes three numbers");
    return {values[0], values[1], values[2]};
}

Vec3 TextElement::Size(std::string_view name, Vec3 otherwise) {
    const std::string* text = Text(name);
    if (!text || text->find(' ') != std::string::npos) return Vector(name, otherwise);
    return Vec3(Number(name, 1));
}

std::vector<Vec2> TextElement::Points(std::string_view name) {
    const std::string* text = Text(name);
    std::vector<Vec2> points;
    for (std::size_t start = 0; text && start <= text->size();) {
        const std::size_t end = std::min(text->find(',', start), text->size());
        const auto values = numbers(name, std::string_view(*text).substr(start, end - start));
        if (values.size() != 2) Fail(std::string(name) + " takes points like \"0 1, 2 3\"");
        points.emplace_back(values[0], values[1]);
        start = end + 1;
    }
    return points;
}

std::vector<float> TextElement::numbers(std::string_view name, std::string_view text) const {
    std::vector<float> values;
    while (true) {
        text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
        if (text.empty()) return values;
        const std::string_view word = text.substr(0, text.find_first_of(" \t\r\n"));
        const auto value = ParseNumber<float>(word);
        if (!value) Fail(std::string(name) + ": \"" + std::string(word) + "\" is no number");
        values.push_back(*value);
        text.remove_prefix(word.size());
    }
}

void TextElement::CheckAllRead() const {
    for (const XmlAttribute& attribute : node.attributes)
        if (!asked.contains(attribute.name)) Fail("<" + node.name + "> has no " + attribute.name);
}

void TextElement::Fail(const std::string& text) const {
    throw XmlError{node.line, text};
}

}  // namespace engine
