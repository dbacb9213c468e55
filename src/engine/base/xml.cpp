#include "engine/base/xml.h"

#include <algorithm>
#include <string>

#include <pugixml.hpp>

#include "engine/base/xml_audit.h"

namespace engine {
namespace {

/// Trees are walked and freed by recursion.
constexpr int kDeepestElement = 200;

std::size_t length_of(const auto& range) {
    return static_cast<std::size_t>(std::distance(range.begin(), range.end()));
}

class TreeBuilder {
public:
    explicit TreeBuilder(std::string_view whole_text) : text(whole_text) {}

    /// Throws XmlError.
    XmlNode Build(const pugi::xml_node& source, int depth = 1) {
        XmlNode node;
        node.line = line_at(start_of(source));
        switch (source.type()) {
            case pugi::node_comment:
                node.name = "#comment";
                node.value = source.value();
                return node;
            case pugi::node_pcdata:
            case pugi::node_cdata:
                node.name = "#text";
                node.value = source.value();
                return node;
            default:
                node.name = source.name();
        }
        if (depth > kDeepestElement) throw XmlError{node.line, "elements are nested too deeply"};
        node.attributes.reserve(length_of(source.attributes()));
        for (const auto& attribute : source.attributes())
            node.attributes.push_back({attribute.name(), attribute.value()});
        check_names(node);
        node.children.reserve(length_of(source.children()));
        for (const auto& child : source) node.children.push_back(Build(child, depth + 1));
        return node;
    }

private:
    std::ptrdiff_t start_of(const pugi::xml_node& source) const {
        const std::ptrdiff_t offset = source.offset_debug();
        if (source.type() != pugi::node_pcdata) return offset;
        return static_cast<std::ptrdiff_t>(
            text.find_first_not_of(" \t\r\n", static_cast<std::size_t>(offset)));
    }

    /// Offsets come in rising order, so every line break is counted once.
    int line_at(std::ptrdiff_t offset) {
        const auto from = text.begin() + counted;
        line += static_cast<int>(std::count(from, text.begin() + offset, '\n'));
        counted = offset;
        return line;
    }

    void check_names(const XmlNode& node) {
        names.clear();
        for (const auto& attribute : node.attributes) names.push_back(attribute.name);
        std::ranges::sort(names);
        const auto twin = std::ranges::adjacent_find(names);
        if (twin != names.end())
            throw XmlError{node.line, "attribute " + std::string(*twin) + " is given twice"};
    }

    std::string_view text;
    std::ptrdiff_t counted = 0;
    int line = 1;
    std::vector<std::string_view> names;
};

XmlNode build_root(std::string_view text, const pugi::xml_document& document) {
    TreeBuilder builder(text);
    std::optional<XmlNode> root;
    for (const auto& source : document) {
        XmlNode node = builder.Build(source);
        if (node.name == "#comment") continue;
        if (!node.IsElement()) throw XmlError{node.line, "text outside the root element"};
        if (root) throw XmlError{node.line, "a second root element"};
        root = std::move(node);
    }
    if (!root) throw XmlError{1, "no root element"};
    return std::move(*root);
}

std::string escaped(std::string_view text) {
    std::string safe;
    for (const char c : text) {
        const auto code = static_cast<unsigned char>(c);
        if (code < ' ' || c == '&' || c == '<' || c == '>' || c == '"')
            safe += "&#" + std::to_string(code) + ';';
        else
            safe += c;
    }
    return safe;
}

/// `line_break` leads to the column of this element.
void write(const XmlNode& node, const std::string& line_break, std::string& text) {
    text += '<' + node.name;
    for (const auto& [name, value] : node.attributes) text += ' ' + name + "=\"" + escaped(value) + '"';
    if (node.children.empty()) {
        text += "/>";
        return;
    }
    text += '>';
    const bool has_text = node.Child("#text");  // then white space would become part of it
    for (const XmlNode& child : node.children) {
        if (child.name == "#text") text += escaped(child.value);
        if (!child.IsElement()) continue;
        if (!has_text) text += line_break + "  ";
        write(child, line_break + "  ", text);
    }
    if (!has_text) text += line_break;
    text += "</" + node.name + '>';
}

}  // namespace

const std::string* XmlNode::Attribute(std::string_view attribute) const {
    const auto found = std::ranges::find(attributes, attribute, &XmlAttribute::name);
    if (found == attributes.end()) return nullptr;
    XmlAudit::NoteAsked(&*found);
    return &found->value;
}

const XmlNode* XmlNode::Child(std::string_view element) const {
    const auto found = std::ranges::find(children, element, &XmlNode::name);
    return found == children.end() ? nullptr : &*found;
}

std::string XmlNode::InnerText() const {
    if (name == "#text") return value;
    XmlAudit::NoteAsked(this);
    std::string text;
    for (const auto& child : children) text += child.InnerText();
    return text;
}

std::optional<XmlNode> ParseXml(std::string_view text, XmlError& error) {
    pugi::xml_document document;
    // As a fragment, so that text and elements beside the root are seen and refused.
    const unsigned options = pugi::parse_default | pugi::parse_comments | pugi::parse_fragment;
    const auto result = document.load_buffer(text.data(), text.size(), options, pugi::encoding_utf8);
    try {
        if (result) return build_root(text, document);
        const auto before = text.substr(0, static_cast<std::size_t>(result.offset));
        error = {1 + static_cast<int>(std::ranges::count(before, '\n')), result.description()};
    } catch (const XmlError& found) {
        error = found;
    }
    return {};
}

std::string WriteXml(const XmlNode& root) {
    std::string text;
    write(root, "\n", text);
    return text + '\n';
}

}  // namespace engine
