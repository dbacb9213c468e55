#pragma once

#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

#include "core/assets/asset_load_exception.h"
#include "engine/base/xml.h"

inline engine::XmlNode ParseDocument(std::string_view text) {
    engine::XmlError error;
    auto root = engine::ParseXml(text, error);
    if (!root) throw std::runtime_error(error.Message());
    return *std::move(root);
}

/// What `load` complains about in the document; nothing when it takes it.
std::string LoadError(const auto& load, const auto& document) {
    try {
        load(document);
    } catch (const AssetLoadException& error) {
        return error.what();
    }
    return "";
}

/// A document of the game's own content.
inline engine::XmlNode ShippedDocument(const std::string& address) {
    std::ostringstream text;
    text << std::ifstream("data/" + address + ".xml").rdbuf();
    return ParseDocument(text.str());
}

/// Of all documents in a folder and below it, in the order in which the game reads them.
inline std::set<std::string> ShippedAddresses(const std::string& folder) {
    std::set<std::string> addresses;
    for (const auto& file : std::filesystem::recursive_directory_iterator("data/" + folder))
        if (file.path().extension() == ".xml")
            addresses.insert(file.path().lexically_relative("data").replace_extension().generic_string());
    return addresses;
}

inline std::vector<engine::XmlNode> ShippedDocuments(const std::string& folder) {
    std::vector<engine::XmlNode> documents;
    for (const std::string& address : ShippedAddresses(folder)) documents.push_back(ShippedDocument(address));
    return documents;
}
