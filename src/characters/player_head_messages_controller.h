#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "characters/head_messages_controller.h"
#include "rules/head_message_mode.h"

namespace engine {
class Fields;
}

/// Keys of the lines among which the hero picks one to say.
struct HeadMessageKeys {
    std::vector<std::string> Overweight, LowHP, Shrine, Poison;

    void Describe(engine::Fields& fields);
};

/// What the hero says to himself. He doesn't repeat himself for a while, says one thing at a time, and breaks
/// off for something more urgent.
class PlayerHeadMessagesController : public CharacterHeadMessagesController {
public:
    PlayerHeadMessagesController(CharacterBase& speaker, HeadMessageKeys keys, HeadMessageMode start_mode);

    void SetMode(HeadMessageMode new_mode);

    void OnTryMoveWithOverweight();
    void OnDetectShrine();
    void OnGetDamageFromPoison();
    /// He says it a little later, unless he is speaking then.
    void OnPlayerDrinkPotion(std::string_view text);
    /// All his lines have the same colour.
    void ShowMessage(std::string_view message, Color color, float duration) override;

    void Update() override;
    /// Afterwards he is silent for a whole cooldown of each kind of line.
    void Clear() override;

private:
    enum class MessageType : std::int32_t {
        Generic,
        HasOverweight,
        HasLowHP,
        DetectShrine,
        GetPoisoned,
        DrinkPotion,
        Count
    };
    enum class MessagePriority : std::int32_t { Low, Normal, High, Critical };

    struct Message {
        MessageType type;
        MessagePriority priority;
        std::string text;
        float duration;
        float delay = 0;
    };
    struct MessageTypeTimer {
        float cooldown = 0;
        float cooldown_time_left = 0;
    };

    MessageTypeTimer& timer(MessageType type) { return message_timers[static_cast<std::size_t>(type)]; }
    bool may_say(MessageType type, HeadMessageMode bit);
    void say_one_of(const std::vector<std::string>& keys, MessageType type, MessagePriority priority);
    void check_player_hp();
    void show_message(Message message);
    void show_internal(const Message& message);
    void show_due_messages();

    HeadMessageKeys head_message_keys;
    HeadMessageMode mode;
    std::array<MessageTypeTimer, static_cast<std::size_t>(MessageType::Count)> message_timers;
    std::vector<Message> delayed_messages;
    // Of the line with `currentHandle`, as long as that is shown.
    MessageType current_type = MessageType::Generic;
    MessagePriority current_priority = MessagePriority::Low;
};
