#include "engine/base/xml_audit.h"

#include <algorithm>

#include "engine/base/values.h"

namespace engine {
namespace {

thread_local XmlAudit* current = nullptr;

std::string about(const XmlNode& element) {
    return std::to_string(element.line) + ": <" + element.name + "> ";
}

}  // namespace

XmlAudit::XmlAudit() {
    current = this;
}

XmlAudit::~XmlAudit() {
    current = nullptr;
}

void XmlAudit::NoteAsked(const void* attribute_or_element) {
    if (current) current->asked.insert(attribute_or_element);
}

void XmlAudit::NoteUnreadable(const XmlNode& element, std::string_view text) {
    if (current) current->unreadable.push_back(about(element) + "'" + std::string(text) + "' can't be read");
}

void XmlAudit::NoteUnknownWord(std::string_view word) {
    if (current && !word.empty()) current->unknown_words.emplace(word);
}

bool XmlAudit::has_unknown_word(const std::string& text) const {
    return std::ranges::any_of(
        SplitList(text), [&](std::string_view word) { return unknown_words.contains(std::string(word)); });
}

std::vector<std::string> XmlAudit::Findings(const XmlNode& root) const {
    std::vector<std::string> lines = unreadable;
    find_unasked(root, lines);
    return lines;
}

void XmlAudit::find_unasked(const XmlNode& element, std::vector<std::string>& lines) const {
    for (const XmlAttribute& attribute : element.attributes)
        if (!asked.contains(&attribute))
            lines.push_back(about(element) + "has no value '" + attribute.name + "'");
        else if (has_unknown_word(attribute.value))
            lines.push_back(about(element) + "'" + attribute.value + "' holds an unknown word");
    if (std::ranges::count(element.children, "#text", &XmlNode::name) > 0 && !asked.contains(&element))
        lines.push_back(about(element) + "is read by nobody");
    for (const XmlNode& child : element.children)
        if (child.IsElement())
            find_unasked(child, lines);
        else if (child.name == "#text" && has_unknown_word(child.value))
            lines.push_back(about(element) + "'" + child.value + "' holds an unknown word");
}

}  // namespace engine
