#pragma once

#include <optional>
#include <string_view>

#include "core/assets/asset_load_exception.h"
#include "core/engine_types.h"

/// What the readers of the documents about levels have in common.
namespace LevelDocuments {

/// Throws the complaint, followed by the element's name, when that is not `name`.
void ExpectTag(const XmlNode& element, std::string_view name, std::string_view complaint);

/// Says in which element an error happened: the context, then the element's id and line.
void AddPlace(AssetLoadException& error, std::string_view context, const XmlNode& element);

/// Calls `load` with each child of this name.
template <class Load>
void LoadEach(const XmlNode& parent, std::string_view name, std::string_view context, Load load) {
    for (const XmlNode& element : parent.children) {
        if (element.name != name) continue;
        try {
            load(element);
        } catch (AssetLoadException& error) {
            AddPlace(error, context, element);
            throw;
        }
    }
}

/// "#RRGGBB", "#RRGGBBAA" or a name such as "red".
std::optional<Color> ParseHtmlColor(std::string_view text);

}  // namespace LevelDocuments
