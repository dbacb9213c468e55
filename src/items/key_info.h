#pragma once

#include <string>

#include "items/item_info.h"

/// Keys open doors and the magic chests. The data have one of each type.
class KeyInfo : public ItemInfo {
public:
    enum class KeyType : std::int32_t { None, Key1, Key2, Key3, Key4, Key5, MagicKey, ChristmasKey };

    using ItemInfo::ItemInfo;

    /// 0 when no key has this type; the miss is logged. Placeholder: none has.
    static std::uint16_t GetKeyId(KeyType type);

    // Keys of the texts for a player who has this key, and for one who has not.
    const std::string& UseKeyMessage() const { return use_key_message_localization_key; }
    const std::string& NoKeyMessage() const { return no_key_message_localization_key; }
    /// May be empty.
    const std::string& UseSound() const { return use_sound; }

private:
    std::string use_key_message_localization_key, no_key_message_localization_key, use_sound;
};
