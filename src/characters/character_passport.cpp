/*
 * Reads who somebody is from XML and hands it out for display. Load keeps just the keys and paths;
 * the name is translated at each call, while the sprite is fetched on the first request and kept.
 */
#include "characters/character_passport.h"

#include "core/assets/sprite_loader.h"
#include "core/texts/localization.h"
#include "core/texts/xml_extensions.h"

void CharacterPassport::Load(const XmlNode& element) {
    using namespace XmlExtensions;
    if (const XmlNode* const node = Find(element, "Name")) name = GetValueString(*node);
    if (const XmlNode* const node = Find(element, "Portrait")) {
        portrait_path = GetAttributeString(*node, "path");
        portrait_name = GetAttributeString(*node, "icon_name");
    }
    if (const XmlNode* const node = Find(element, "Face")) face_id = GetValueUShort(*node);
}

std::string CharacterPassport::Name() const {
    return Localization::Translated(name);
}

const engine::Asset<engine::Sprite>& CharacterPassport::Portrait() const {
    // An empty result isn't remembered: the next call asks the loader again.
    if (!portrait) portrait = SpriteLoader::GetSprite(portrait_path, portrait_name);
    return portrait;
}
