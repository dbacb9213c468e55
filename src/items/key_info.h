#pragma once

#include <string>

#include "items/item_info.h"

/// Keys open doors and the magic chests. There is at most one kind for each type.
class KeyInfo : public StackableItemInfo {
public:
    static constexpr ::ItemType kType = ::ItemType::Key;
    enum class KeyType : std::int32_t { None, Key1, Key2, Key3, Key4, Key5, MagicKey, ChristmasKey };

    void Load(const XmlNode& element) override;

    KeyType Type() const { return key_type; }
    /// The id of the kind of this type; 0 when there is none, which is logged.
    static std::uint16_t GetKeyId(KeyType type);
    static KeyType GetKeyType(std::string_view text);

    // Keys of the texts for a player who has this key, and for one who has not.
    const std::string& UseKeyMessage() const { return use_key_message_localization_key; }
    const std::string& NoKeyMessage() const { return no_key_message_localization_key; }
    /// May be empty.
    const std::string& UseSound() const { return use_sound; }

private:
    KeyType key_type = KeyType::None;
    std::string use_key_message_localization_key, no_key_message_localization_key, use_sound;
};
