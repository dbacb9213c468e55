/*
 * Shows in prize slots what the player receives and, if asked to, puts the reward into his
 * inventory. Each `Show` with a text starts from `show_empty`, which opens the window and switches
 * all slots off; `next_slot` then takes the first one that is off and switches it on. That switch
 * is the only record here of which slots are taken.
 */
#include "windows/messages/gui_reward_message.h"

#include "characters/game_player.h"
#include "gui/widgets/gui_parts.h"
#include "items/items_manager.h"

void GUIRewardMessage::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("ribbon", ribbon);
    fields("title", title);
    fields("takeButton", takeButton);
    fields("prizeSlots", prizeSlots);
}

void GUIRewardMessage::Init() {
    GUIWindow::Init();
    on_click(takeButton, [this] { Hide(); });
}

void GUIRewardMessage::Show(std::string_view text, const Reward& reward, Mode mode) {
    show_empty(text);
    const auto add = [this](const ItemInfo* item, std::uint64_t count) {
        if (!item || count == 0) return;
        // Prizes beyond the last slot are not displayed, but `AddReward` below still receives the
        // whole reward.
        if (GUIPrizeSlot* slot = next_slot()) slot->SetItem(item, count, true);
    };
    add(ItemsManager::GetFirstInfo(ItemType::Gold, ItemSubType::None, 0), reward.Gold);
    add(ItemsManager::GetFirstInfo(ItemType::Diamond, ItemSubType::None, 0), reward.Diamonds);
    if (GUIPrizeSlot* slot = reward.Exp != 0 ? next_slot() : nullptr) slot->SetExperience(reward.Exp, true);
    // An id that comes twice takes two slots of one item each; ids without info are passed over.
    for (const std::uint16_t id : reward.Items)
        if (ItemsManager::HasInfo(id)) add(ItemsManager::GetInfo(id), 1);
    // A copy: what the new items set off may end the owner of the reward.
    if (mode == Mode::AddToInventory) PlayerProfile::GamePlayer().PlayerInventory().AddReward(Reward(reward));
}

void GUIRewardMessage::Show(std::string_view text_key, std::string_view button_text_key, const Reward& reward,
                            Mode mode) {
    Show(GUIParts::Translated(text_key), reward, mode);
    // `show_empty` has just switched the ribbon on, so this has to come after.
    GUIParts::SetActive(ribbon, false);
    if (takeButton) takeButton->SetText(button_text_key);
}

void GUIRewardMessage::Show(std::string_view text, const CountedItemData& item) {
    show_empty(text);
    if (GUIPrizeSlot* slot = next_slot()) slot->SetBigItem(item);
}

void GUIRewardMessage::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, takeButton);
}

void GUIRewardMessage::show_empty(std::string_view text) {
    Show();
    GUIParts::SetActive(ribbon, true);
    GUIParts::SetText(title, text);
    GUIParts::SetShown(takeButton, true);
    for (const auto& slot : prizeSlots) GUIParts::SetActive(slot, false);
}

GUIPrizeSlot* GUIRewardMessage::next_slot() {
    for (const auto& slot : prizeSlots) {
        if (!slot || slot->Object().IsSwitchedOn()) continue;
        slot->Object().SetActive(true);
        return slot;
    }
    return nullptr;
}
