/*
 * Builds a sprite's address from an element's attributes and requests the picture, so that atlas
 * UI/Map with icon cave becomes UI/Map[cave].
 */
#include "core/assets/document_icon.h"

#include "core/assets/assets_manager.h"
#include "core/files/game_log.h"
#include "core/texts/xml_extensions.h"

void DocumentIcon::Load(const XmlNode& element, std::string_view owner) {
    address = XmlExtensions::GetAttributeString(element, "atlas");
    if (const std::string name = XmlExtensions::GetAttributeString(element, "icon"); !name.empty())
        address += '[' + name + ']';
    // With neither name given nothing is requested, and the sprite stays as it was.
    if (address.empty()) return;
    AssetsManager::LoadAsync<engine::Sprite>(
        address, [place = sprite, owner = std::string(owner), address = address](
                     LoadResult, const engine::Asset<engine::Sprite>& loaded) {
            *place = loaded;
            if (!loaded) GameLog::Error(owner + "::Load: can't load icon at " + address);
        });
}
