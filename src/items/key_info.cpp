/*
 * Loads the kinds of keys and finds them again by type. Loading and lookup share one linear search
 * through the catalog, so a type resolves only to a key that the catalog already holds. Loading
 * refuses a second key of the same type, and that is why the first match is good enough for a
 * lookup.
 */
#include "items/key_info.h"

#include "core/assets/asset_load_exception.h"
#include "core/files/game_log.h"
#include "core/texts/words.h"
#include "core/texts/xml_extensions.h"
#include "engine/base/enum_words.h"
#include "items/items_manager.h"

namespace {

const KeyInfo* find_key(KeyInfo::KeyType type) {
    for (const KeyInfo* key : ItemsManager::GetInfoList<KeyInfo>())
        if (key->Type() == type) return key;
    return nullptr;
}

}  // namespace

void KeyInfo::Load(const XmlNode& element) {
    using XmlExtensions::GetAttributeString;
    StackableItemInfo::Load(element);
    key_type = GetKeyType(GetAttributeString(element, "keyType"));
    // Text that can't be parsed has become None by now, so a misspelt type stops the loading here
    // too.
    if (key_type == KeyType::None)
        throw AssetLoadException("KeyInfo::Load: key should have keyType (Key1/Key2/Key3/Key4/Key5)!");
    // This key's own type is already set, so it must not be in the catalog yet, or it would find
    // itself and throw.
    if (const KeyInfo* const other = find_key(key_type))
        throw AssetLoadException("KeyInfo::Load: key " + std::to_string(other->Id()) +
                                 " already has keyType " + std::string(engine::EnumText(key_type)));
    no_key_message_localization_key = GetAttributeString(element, "noKeyMessage");
    use_key_message_localization_key = GetAttributeString(element, "useKeyMessage");
    use_sound = GetAttributeString(element, "useSound");
}

std::uint16_t KeyInfo::GetKeyId(KeyType type) {
    if (const KeyInfo* const key = find_key(type)) return key->Id();
    GameLog::Error("Key with type " + std::string(engine::EnumText(type)) + " was not found!");
    return 0;
}

KeyInfo::KeyType KeyInfo::GetKeyType(std::string_view text) {
    return Words::Parse<KeyType>(text).value_or(KeyType::None);
}
