#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/enum_words.h"
#include "engine/base/math.h"
#include "engine/base/xml.h"

namespace engine {

/// Reads the attributes of one element. Whatever nobody has asked for is a mistake in the text.
/// Throws XmlError.
class TextElement {
public:
    explicit TextElement(const XmlNode& source) : node(source) {}

    const std::string* Text(std::string_view name);
    bool Flag(std::string_view name);  // "true", or else "false"
    float Number(std::string_view name, float otherwise);
    int Count(std::string_view name, int otherwise, int least, int most);
    Vec2 Pair(std::string_view name, Vec2 otherwise);
    Vec3 Vector(std::string_view name, Vec3 otherwise);
    Vec3 Size(std::string_view name, Vec3 otherwise);  // one number stands for all three
    /// "0 1, 2 3"
    std::vector<Vec2> Points(std::string_view name);
    template <class E>
    E Word(std::string_view name, E otherwise) {
        const std::string* text = Text(name);
        if (!text) return otherwise;
        const auto value = ParseEnum<E>(*text);
        if (!value) Fail(std::string(name) + " can't be \"" + *text + "\"");
        return *value;
    }

    void CheckAllRead() const;
    [[noreturn]] void Fail(const std::string& text) const;

private:
    std::vector<float> numbers(std::string_view name, std::string_view text) const;

    const XmlNode& node;
    std::set<std::string, std::less<>> asked;
};

}  // namespace engine
