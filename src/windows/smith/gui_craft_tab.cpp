#include "windows/smith/gui_craft_tab.h"

#include <string_view>

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_lists.h"
#include "gui/widgets/gui_parts.h"
#include "windows/items/gear_slots.h"

namespace {

constexpr std::string_view kUpgradeTitleKey = "town.blacksmith.craft_tab.upgrade_tab.title";
constexpr std::string_view kMeltTitleKey = "town.blacksmith.craft_tab.melt_tab.title";

bool can_be_worked(const ItemData& item, CraftMode mode) {
    if (mode == CraftMode::Melt) return item.CanBeMelted();
    return item.LevelCanBeIncreased() || item.QualityCanBeImproved();
}

}  // namespace

void GUICraftTab::Show(Mode craft_mode) {
    Show();
    mode = craft_mode;
    setTitle(mode == Mode::Melt ? kMeltTitleKey : kUpgradeTitleKey);
    follow_the_work();
    fill_list();
    if (scrollRect) scrollRect->SetNormalizedPosition({0, 1});
}

void GUICraftTab::Hide() {
    GUIBuildingTab::Hide();
    GameGUIBase::HideItemInfoWindow();
    list_connections.DisconnectAll();
}

void GUICraftTab::SetDisabled(bool disabled) {
    GUIBuildingTab::SetDisabled(disabled);
    for (const auto& slot : slots) GUIParts::SetDisabled(disabled, slot);
}

void GUICraftTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields.Optional("scrollRect", scrollRect);
    fields("slotsContainer", slotsContainer);
    fields("slotPrefab", slotPrefab);
    fields("emptyText", emptyText);
}

void GUICraftTab::follow_the_work() {
    list_connections.DisconnectAll();
    PlayerProfile::GamePlayer().PlayerInventory().EventInventoryChanged().Connect(list_connections,
                                                                                  [this] { fill_list(); });
    // An item that changes where it lies raises no event of the inventory.
    const auto refresh = [this](WindowAction action) {
        if (action == WindowAction::YesClicked) fill_list();
    };
    GameGUIBase::EventItemLevelUpWindowAction().Connect(list_connections, refresh);
    GameGUIBase::EventItemQualityUpWindowAction().Connect(list_connections, refresh);
    GameGUIBase::EventItemMeltWindowAction().Connect(list_connections, [refresh](WindowAction action) {
        if (action == WindowAction::YesClicked) GameGUIBase::HideItemInfoWindow();
        refresh(action);
    });
}

std::vector<SlotIdentifier> GUICraftTab::listed_slots() const {
    const Inventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    std::vector<SlotIdentifier> listed = GearSlots(inventory);
    std::erase_if(listed,
                  [&](SlotIdentifier slot) { return !can_be_worked(*inventory.GetItem(slot), mode); });
    return listed;
}

void GUICraftTab::fill_list() {
    const Inventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    const std::vector<SlotIdentifier> listed = listed_slots();
    GUIParts::FillContainer(
        slotsContainer, slotPrefab, slots, listed.size(), [&](GUICraftSlot& view, std::size_t index) {
            const SlotIdentifier slot = listed[index];
            view.SetItem(inventory.GetItem(slot), inventory.GetNumItems(slot), slot, mode);
        });
    GUIParts::SetActive(emptyText, listed.empty());
}
