/*
 * Helpers for reading XML about levels: they check an element's name, add the place of an error to
 * its exception and turn colour texts into colours.
 */
#include "levels/level_documents.h"

#include <string>
#include <utility>

#include "core/texts/number_forms.h"
#include "engine/base/values.h"

namespace LevelDocuments {
namespace {

constexpr std::pair<std::string_view, std::string_view> kColorNames[] = {
    {"aqua", "#00FFFF"},   {"black", "#000000"},    {"blue", "#0000FF"},    {"brown", "#A52A2A"},
    {"cyan", "#00FFFF"},   {"darkblue", "#00008B"}, {"fuchsia", "#FF00FF"}, {"gray", "#808080"},
    {"green", "#008000"},  {"grey", "#808080"},     {"lime", "#00FF00"},    {"lightblue", "#ADD8E6"},
    {"maroon", "#800000"}, {"magenta", "#FF00FF"},  {"navy", "#000080"},    {"olive", "#808000"},
    {"orange", "#FFA500"}, {"purple", "#800080"},   {"red", "#FF0000"},     {"silver", "#C0C0C0"},
    {"teal", "#008080"},   {"white", "#FFFFFF"},    {"yellow", "#FFFF00"},
};

}  // namespace

void ExpectTag(const XmlNode& element, std::string_view name, std::string_view complaint) {
    if (element.name != name) throw AssetLoadException(std::string(complaint) + element.name);
}

void AddPlace(AssetLoadException& error, std::string_view context, const XmlNode& element) {
    std::string line(context);
    if (const std::string* id = element.Attribute("id")) line += ", id " + *id;
    error.AddMessage(line + ", line " + std::to_string(element.line));
}

std::optional<Color> ParseHtmlColor(std::string_view text) {
    text = NumberForms::Trim(text);
    // A name is swapped for its digits and then parsed like any other text: "Red" becomes
    // "#FF0000". No break is needed, since no name equals a text that starts with '#'.
    for (const auto& [name, digits] : kColorNames)
        if (NumberForms::EqualIgnoringCase(text, name)) text = digits;
    Color color;
    if (!text.starts_with('#') || !engine::ParseValue(text, color)) return {};
    return color;
}

}  // namespace LevelDocuments
