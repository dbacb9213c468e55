#include "core/assets/document_icon.h"

#include "core/assets/assets_manager.h"
#include "core/files/game_log.h"
#include "core/texts/xml_extensions.h"

void DocumentIcon::Load(const XmlNode& element, std::string_view complaint) {
    address = XmlExtensions::GetAttributeString(element, "atlas");
    if (const std::string name = XmlExtensions::GetAttributeString(element, "icon"); !name.empty())
        address += '[' + name + ']';
    if (address.empty()) return;
    AssetsManager::LoadAsync<engine::Sprite>(
        address, [place = sprite, complaint = std::string(complaint), address = address](
                     LoadResult, const engine::Asset<engine::Sprite>& loaded) {
            *place = loaded;
            if (!loaded && !complaint.empty()) GameLog::Error(complaint + address);
        });
}
