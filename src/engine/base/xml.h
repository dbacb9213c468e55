#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// A parsed XML text as plain values.
namespace engine {

struct XmlAttribute {
    std::string name, value;
};

/// An element, or a piece of text ("#text") or a comment ("#comment") inside one.
/// White space between elements is no node.
struct XmlNode {
    std::string name;
    std::string value;  // of "#text" and "#comment"
    std::vector<XmlAttribute> attributes;
    std::vector<XmlNode> children;
    int line = 0;  // in its file, from 1

    bool IsElement() const { return !name.starts_with('#'); }
    /// Null when there is none of this name.
    const std::string* Attribute(std::string_view attribute) const;
    /// The first child element of this name, or null.
    const XmlNode* Child(std::string_view element) const;
    /// All text and CDATA below, joined.
    std::string InnerText() const;
};

struct XmlError {
    int line = 0;
    std::string text;
    std::string Message() const { return "line " + std::to_string(line) + ": " + text; }
};

/// The root element; on a broken text nothing, and `error` says where and why.
std::optional<XmlNode> ParseXml(std::string_view text, XmlError& error);

/// As a text that ParseXml turns back into the same values. Comments, and texts of spaces alone, are left
/// out.
std::string WriteXml(const XmlNode& root);

}  // namespace engine
