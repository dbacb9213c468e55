#pragma once

#include <optional>
#include <string>

#include "core/assets/asset_load_exception.h"
#include "core/engine_types.h"
#include "engine/assets/assets.h"

/// An XML text that was parsed by a worker. A broken one arrives as well, so that its loader can say what is
/// wrong with it.
struct XmlDocument {
    /// Throws an AssetLoadException that calls the document by this name when it is broken.
    const XmlNode& Root(const std::string& name) const {
        if (root) return *root;
        throw AssetLoadException("AssetLoader::LoadXml: can't read asset xml from " + name + ": " +
                                 error.text + ", line " + std::to_string(error.line));
    }

    std::optional<XmlNode> root;
    engine::XmlError error;
};

template <>
struct engine::AssetKind<XmlDocument> {
    static constexpr std::string_view kExtensions[] = {".xml"};
    static std::shared_ptr<XmlDocument> Read(const AssetFile& file) {
        auto document = std::make_shared<XmlDocument>();
        document->root = ParseXml(file.Read(), document->error);
        return document;
    }
};
