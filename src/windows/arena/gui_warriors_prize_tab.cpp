#include "windows/arena/gui_warriors_prize_tab.h"

#include <algorithm>

#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "items/item_data.h"
#include "items/items_manager.h"
#include "town/arena/arena_manager.h"

void GUIWarriorsPrizeTab::ShowArenaReward() {
    if (IsShown()) return;
    show_empty();
    const bool is_won = Level::Instance() && Level::Instance()->State() == Level::LevelState::Win;
    GUIParts::SetText(text, (is_won ? winTextKeyList : loseTextKeyList).GetRandomPhrase());
    GUIParts::SetActive(winDecor, is_won);
    GUIParts::SetActive(loseDecor, !is_won);

    const Reward& prize = ArenaManager::Reward();
    const auto add_money = [this](ItemType type, std::uint64_t amount) {
        if (GUIPrizeSlot* slot = amount > 0 ? next_slot() : nullptr)
            slot->SetItem(ItemsManager::GetFirstInfo(type, ItemSubType::None, 0), amount, true);
    };
    if (GUIPrizeSlot* slot = prize.Exp > 0 ? next_slot() : nullptr) slot->SetExperience(prize.Exp, true);
    add_money(ItemType::Gold, prize.Gold);
    add_money(ItemType::Diamond, prize.Diamonds);
}

void GUIWarriorsPrizeTab::Show(std::string_view text_key, const std::vector<CountedItemData>& items) {
    if (IsShown()) return;
    show_empty();
    setTitle(text_key);
    for (const auto& [item, count] : items)
        if (GUIPrizeSlot* slot = item ? next_slot() : nullptr)
            slot->SetItem(&item->Info(), static_cast<std::uint64_t>(std::max(count, 0)), true);
}

void GUIWarriorsPrizeTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("getButton", getButton);
    fields("winTextKeyList", winTextKeyList);
    fields("loseTextKeyList", loseTextKeyList);
    fields("prizeSlots", prizeSlots);
    fields.Optional("winDecor", winDecor);
    fields.Optional("loseDecor", loseDecor);
}

void GUIWarriorsPrizeTab::Created() {
    GUIBuildingTab::Created();
    on_click(getButton, [this] { Hide(); });
}

void GUIWarriorsPrizeTab::show_empty() {
    Show();
    GUIParts::SetShown(getButton, true);
    filled_slots = 0;
    for (const auto& slot : prizeSlots) GUIParts::SetActive(slot, false);
}

GUIPrizeSlot* GUIWarriorsPrizeTab::next_slot() {
    if (filled_slots == prizeSlots.size()) return nullptr;
    GUIPrizeSlot* const slot = prizeSlots[filled_slots++];
    GUIParts::SetActive(slot, true);
    return slot;
}
