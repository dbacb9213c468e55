#pragma once

#include <fstream>
#include <sstream>
#include <string>

#include "engine/base/xml.h"

inline engine::XmlNode ParseDocument(std::string_view text) {
    engine::XmlError error;
    return engine::ParseXml(text, error).value();
}

/// A document of the game's own content.
inline engine::XmlNode ShippedDocument(const std::string& address) {
    std::ostringstream text;
    text << std::ifstream("data/" + address + ".xml").rdbuf();
    return ParseDocument(text.str());
}
