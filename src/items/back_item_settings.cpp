#include "items/back_item_settings.h"

#include <map>
#include <string>

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/texts/number_forms.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"

void BackItemSettings::Load(const XmlNode& element) {
    for (const XmlNode& child : element.children) {
        if (child.name == "Position") Position = XmlExtensions::GetValueVector3(child, {0, 0, 0});
        if (child.name == "Rotation") Rotation = XmlExtensions::GetValueVector3(child, {0, 0, 0});
        if (child.name == "Scale") Scale = XmlExtensions::GetValueVector3(child, {1, 1, 1});
    }
}

namespace BackItemSettingsManager {
namespace {

std::map<BackItemType, BackItemSettings> settings_list;

}  // namespace

void Reset() {
    settings_list.clear();
}

void Load(const XmlNode& root) {
    if (root.name != "BackItemSettings")
        throw AssetLoadException("BackItemSetingsManager::Load: wrong xml tag: " + root.name);
    for (const XmlNode& child : root.children) {
        if (child.name != "Settings") continue;
        const std::string text = XmlExtensions::GetAttributeString(child, "type");
        const BackItemType type = GetBackItemType(text);
        if (type == BackItemType::Unknown)
            throw AssetLoadException("BackItemSetingsManager::Load: unknown back item type = " + text);
        const auto [place, is_new] = settings_list.try_emplace(type);
        if (!is_new)
            throw AssetLoadException("BackItemSetingsManager::Load: dublicate back item settings type = " +
                                     std::string(engine::EnumText(type)));
        place->second.Load(child);
    }
}

const BackItemSettings* GetBackItemSettings(BackItemType type) {
    const auto found = settings_list.find(type);
    if (found != settings_list.end()) return &found->second;
    GameLog::Error(
        "BackItemSetingsManager::GetBackItemSettings Can't find back item type settings for type = " +
        std::string(engine::EnumText(type)));
    return nullptr;
}

BackItemType GetBackItemType(std::string_view text) {
    // The one shape with two names.
    if (NumberForms::EqualIgnoringCase(NumberForms::Trim(text), "muromecshield"))
        return BackItemType::ZizurezShield;
    return Words::ParseAnyCase<BackItemType>(text).value_or(BackItemType::Unknown);
}

}  // namespace BackItemSettingsManager
