#include "characters/player_head_messages_controller.h"

#include <algorithm>
#include <utility>

#include "characters/character_base.h"
#include "characters/game_player.h"
#include "core/math/game_random.h"
#include "core/texts/localization.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "rules/balance/game_variables.h"

using GameVariables::HeadMessages;

void HeadMessageKeys::Describe(engine::Fields& fields) {
    fields("Overweight", Overweight);
    fields("LowHP", LowHP);
    fields("Shrine", Shrine);
    fields("Poison", Poison);
}

PlayerHeadMessagesController::PlayerHeadMessagesController(CharacterBase& speaker, HeadMessageKeys keys,
                                                           HeadMessageMode start_mode)
    : CharacterHeadMessagesController(speaker), head_message_keys(std::move(keys)), mode(start_mode) {
    timer(MessageType::HasOverweight).cooldown = HeadMessages.LowOverweightMessageCooldown;
    timer(MessageType::HasLowHP).cooldown = HeadMessages.LowHpMessageCooldown;
    timer(MessageType::DetectShrine).cooldown = HeadMessages.ShrineMessageCooldown;
    timer(MessageType::GetPoisoned).cooldown = HeadMessages.PoisonedMessageCooldown;
    timer(MessageType::DrinkPotion).cooldown = HeadMessages.UsePotionMessageCooldown;
}

void PlayerHeadMessagesController::SetMode(HeadMessageMode new_mode) {
    if (new_mode == mode) return;
    mode = new_mode;
    if (mode == HeadMessageMode::Disabled) Clear();
}

void PlayerHeadMessagesController::OnTryMoveWithOverweight() {
    const OverweightStatus load = PlayerProfile::GamePlayer().OverweightStatus();
    if (load < OverweightStatus::LowerSpeed ||
        !may_say(MessageType::HasOverweight, HeadMessageMode::Overweight))
        return;
    say_one_of(head_message_keys.Overweight, MessageType::HasOverweight,
               load == OverweightStatus::NoMove ? MessagePriority::High : MessagePriority::Normal);
}

void PlayerHeadMessagesController::OnDetectShrine() {
    if (may_say(MessageType::DetectShrine, HeadMessageMode::DetectShrine))
        say_one_of(head_message_keys.Shrine, MessageType::DetectShrine, MessagePriority::Low);
}

void PlayerHeadMessagesController::OnGetDamageFromPoison() {
    if (character.HPPercent() >= HeadMessages.HpPercentToShowPoisonMessage || character.AttackTarget())
        return;
    if (may_say(MessageType::GetPoisoned, HeadMessageMode::Poison))
        say_one_of(head_message_keys.Poison, MessageType::GetPoisoned, MessagePriority::High);
}

void PlayerHeadMessagesController::OnPlayerDrinkPotion(std::string_view text) {
    constexpr float kDelay = 3;
    if (text.empty() || character.AttackTarget()) return;
    if (may_say(MessageType::DrinkPotion, HeadMessageMode::DrinkPotion))
        show_message({MessageType::DrinkPotion, MessagePriority::Low, std::string(text),
                      HeadMessages.MessageDisplayDuration, kDelay});
}

void PlayerHeadMessagesController::ShowMessage(std::string_view message, Color, float duration) {
    if (mode != HeadMessageMode::Disabled)
        show_message({MessageType::Generic, MessagePriority::Low, std::string(message), duration});
}

void PlayerHeadMessagesController::Update() {
    if (mode == HeadMessageMode::Disabled) return;
    check_player_hp();
    for (MessageTypeTimer& timer : message_timers)
        if (timer.cooldown_time_left > 0) timer.cooldown_time_left -= engine::Clock::Delta();
    show_due_messages();
}

void PlayerHeadMessagesController::Clear() {
    hide(std::exchange(currentHandle, 0));
    delayed_messages.clear();
    for (MessageTypeTimer& timer : message_timers) timer.cooldown_time_left = timer.cooldown;
}

bool PlayerHeadMessagesController::may_say(MessageType type, HeadMessageMode bit) {
    return (static_cast<int>(mode) & static_cast<int>(bit)) != 0 && timer(type).cooldown_time_left <= 0;
}

void PlayerHeadMessagesController::say_one_of(const std::vector<std::string>& keys, MessageType type,
                                              MessagePriority priority) {
    std::string text;
    if (!keys.empty()) {
        const int index = GameRandom::Rand(0, static_cast<int>(keys.size()), GameRandom::Main);
        const std::string& key = keys[static_cast<std::size_t>(index)];
        text = Localization::Translated(key);
    }
    show_message({type, priority, std::move(text), HeadMessages.MessageDisplayDuration});
}

void PlayerHeadMessagesController::check_player_hp() {
    if (character.HPPercent() >= HeadMessages.HpPercentToShowHpMessage || character.AttackTarget()) return;
    if (may_say(MessageType::HasLowHP, HeadMessageMode::LowHP))
        say_one_of(head_message_keys.LowHP, MessageType::HasLowHP, MessagePriority::Critical);
}

void PlayerHeadMessagesController::show_message(Message message) {
    if (std::ranges::count(delayed_messages, message.type, &Message::type) > 0) return;
    if (is_shown(currentHandle)) {
        if (current_type == message.type || current_priority >= message.priority) return;
        hide(std::exchange(currentHandle, 0));
    }
    if (message.delay > 0)
        delayed_messages.push_back(std::move(message));
    else
        show_internal(message);
}

void PlayerHeadMessagesController::show_internal(const Message& message) {
    currentHandle = show(message.text, HeadMessages.TextColor, message.duration);
    current_type = message.type;
    current_priority = message.priority;
    timer(message.type).cooldown_time_left = timer(message.type).cooldown;
}

/// They have passed their tests when they were queued. But two lines would lie one over the other.
void PlayerHeadMessagesController::show_due_messages() {
    for (Message& message : delayed_messages) {
        message.delay -= engine::Clock::Delta();
        if (message.delay <= 0 && !is_shown(currentHandle)) show_internal(message);
    }
    std::erase_if(delayed_messages, [](const Message& message) { return message.delay <= 0; });
}
