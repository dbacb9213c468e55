#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/base/xml.h"

namespace engine {

/// While one lives, it notes which attributes and texts its thread asks nodes for. So an author can be told
/// of a misspelt value, which no loader would ever miss.
class XmlAudit {
public:
    XmlAudit();
    ~XmlAudit();
    XmlAudit(const XmlAudit&) = delete;
    XmlAudit& operator=(const XmlAudit&) = delete;

    static void NoteAsked(const void* attribute_or_element);
    static void NoteUnreadable(const XmlNode& element, std::string_view text);
    /// No enumeration has it. The element is found by the word.
    static void NoteUnknownWord(std::string_view word);

    /// One line each, "12: ...": what can't be read, and what nobody has asked for.
    std::vector<std::string> Findings(const XmlNode& root) const;

private:
    bool has_unknown_word(const std::string& text) const;
    void find_unasked(const XmlNode& element, std::vector<std::string>& lines) const;

    std::set<const void*> asked;
    std::vector<std::string> unreadable;
    std::set<std::string> unknown_words;
};

}  // namespace engine
