#pragma once

#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <string>
#include <vector>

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

/// All of one folder, in the order in which the game reads them.
inline std::vector<engine::XmlNode> ShippedDocuments(const std::string& label) {
    std::set<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator("data/" + label))
        if (file.path().extension() == ".xml") names.insert(file.path().stem().string());
    std::vector<engine::XmlNode> documents;
    for (const std::string& name : names) documents.push_back(ShippedDocument(label + "/" + name));
    return documents;
}
