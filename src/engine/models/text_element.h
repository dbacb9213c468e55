#pragma once

#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/base/values.h"
#include "engine/base/xml.h"

namespace engine {

/// Reads the attributes of one element. Whatever nobody has asked for is a mistake in the text.
/// Throws XmlError.
class TextElement {
public:
    explicit TextElement(const XmlNode& source) : node(source) {}

    const std::string* Text(std::string_view name);
    template <class T>
    T Value(std::string_view name, T otherwise) {
        const std::string* text = Text(name);
        if (text && !ParseValue(*text, otherwise))
            Fail(std::string(name) + "=\"" + *text + "\" is no " + std::string(ValueName<T>()));
        return otherwise;
    }
    int Count(std::string_view name, int otherwise, int least, int most);
    /// A row of numbers; a single one stands for all of them.
    template <class Row>
    Row Size(std::string_view name, Row otherwise) {
        const std::string* text = Text(name);
        if (!text || text->find(' ') != std::string::npos) return Value(name, otherwise);
        return Row(Value(name, 0.0f));
    }
    /// "0 1, 2 3"
    std::vector<Vec2> Points(std::string_view name);

    void CheckAllRead() const;
    [[noreturn]] void Fail(const std::string& text) const;

private:
    const XmlNode& node;
    std::set<std::string, std::less<>> asked;
};

/// Parses a file and hands its root to `read`; an XmlError leaves as a line for the log.
template <class Read>
auto ReadElement(const AssetFile& file, Read read) {
    const auto root = AssetKind<XmlNode>::Read(file);
    try {
        return read(*root);
    } catch (const XmlError& error) {
        throw std::runtime_error(error.Message());
    }
}

}  // namespace engine
