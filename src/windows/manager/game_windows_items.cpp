#include "characters/game_player.h"
#include "core/sound/sound_manager.h"
#include "gui/front/game_gui_base.h"
#include "gui/input/object_selector.h"
#include "items/equipment/dress_item_data.h"
#include "items/gem_info.h"
#include "levels/level.h"
#include "levels/levels_statistics.h"
#include "windows/manager/game_windows_manager.h"

namespace {

constexpr auto kAmulet = ClothesSlotsIndex::Neck;

HumanInventory& bags() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}

/// The amulet that he wears stands for the gem in it. Any other has to be shown, or nobody could take it.
std::shared_ptr<ItemData> shown_for(const Inventory& inventory, const SlotIdentifier& slot) {
    const std::shared_ptr<ItemData> item = inventory.GetItem(slot);
    const auto* amulet = dynamic_cast<const DressItemData*>(item.get());
    if (!amulet || slot != SlotOf(kAmulet)) return item;
    return amulet->NumGems() > 0 ? amulet->GetGem(0) : nullptr;
}

ItemState state_of(const Inventory& inventory, const SlotIdentifier& slot) {
    if (slot.Type == SlotType::Inventory) return Level::Instance() ? ItemState::Chest : ItemState::TownChest;
    if (slot.Type != SlotType::Cloth) return ItemState::Inventory;
    return inventory.GetItem(slot) == inventory.BackItem() ? ItemState::OnBack : ItemState::Dressed;
}

/// One piece. False when the hero has no room for it.
bool give_to_hero(const std::shared_ptr<ItemData>& item, bool put_on) {
    const bool is_money = item->ItemType() == ItemType::Gold || item->ItemType() == ItemType::Diamond;
    if (put_on && item->IsDressItem())
        bags().AddClothes(item);
    else if (is_money)
        bags().AddInventoryItems(item, 1);
    else
        return bags().AddInventoryItem(item).has_value();
    return true;
}

}  // namespace

void GameWindowsManager::ShowItemInfo(Inventory& inventory, const SlotIdentifier& slot) {
    if (&inventory == last_inventory && slot == last_slot && is_some_panel_open()) return;
    const std::shared_ptr<ItemData> item = shown_for(inventory, slot);
    if (!item) return;
    last_inventory = &inventory;
    last_slot = slot;
    last_item = item;

    const ItemState state = state_of(inventory, slot);
    if (item->Info().IsConsumable()) {
        consumablesInfo->ShowInfoWindow(item, state);
        add_panel(*consumablesInfo, PanelUse::Owned);
    } else if (item->ItemType() == ItemType::Gem) {
        if (slot.Type == SlotType::Inventory)
            gemInfo->ShowInfo(item, state);
        else
            gemInfo->Show(inventory, slot, item);
        add_panel(*gemInfo, PanelUse::Owned);
    } else if (state == ItemState::Chest) {
        itemInfo->Show(item, state, chestWindow);
        add_panel(*itemInfo, PanelUse::InLevel);
    } else {
        itemInfo->Show(item, state, inventoryWindow);
        add_panel(*itemInfo, PanelUse::Owned);
    }
}

void GameWindowsManager::ShowItemInfo(const std::shared_ptr<ItemData>& item) {
    if (!item) return;
    last_inventory = nullptr;
    last_item = item;
    itemInfo->Show(item, ItemState::World, inventoryWindow);
    add_panel(*itemInfo, PanelUse::InLevel);
}

void GameWindowsManager::ShowLootItemInfo(const std::shared_ptr<ItemData>& item) {
    if (!item) return;
    last_inventory = nullptr;
    last_item = item;
    if (item->Info().IsConsumable()) {
        consumablesInfo->ShowInfoWindow(item, ItemState::Loot);
        add_panel(*consumablesInfo, PanelUse::OnlyShown);
    } else if (item->ItemType() == ItemType::Gem) {
        gemInfo->ShowLootInfo(item);
        add_panel(*gemInfo, PanelUse::OnlyShown);
    } else {
        itemInfo->Show(item, ItemState::Loot, levelLootWindow);
        add_panel(*itemInfo, PanelUse::OnlyShown);
    }
}

// The panels buy, sell and lead to the smith by themselves.
void GameWindowsManager::ShowItemBuyWindow(StoresManager::StoreItemData& offer) {
    last_inventory = nullptr;
    itemInfo->Show(offer);
    add_panel(*itemInfo, PanelUse::OnlyShown);
}

void GameWindowsManager::ShowConsumablesBuyWindow(StoresManager::StoreItemData& offer) {
    last_inventory = nullptr;
    consumablesInfo->ShowBuyWindow(offer);
    add_panel(*consumablesInfo, PanelUse::OnlyShown);
}

void GameWindowsManager::ShowItemSellWindow(const std::shared_ptr<ItemData>& item,
                                            const SlotIdentifier& slot) {
    last_inventory = nullptr;
    itemInfo->Show(item, slot);
    add_panel(*itemInfo, PanelUse::OnlyShown);
}

void GameWindowsManager::ShowItemUpgradeWindow(const std::shared_ptr<ItemData>& item,
                                               const SlotIdentifier& slot, CraftMode mode) {
    last_inventory = nullptr;
    itemInfo->ShowUpgrade(item, slot, mode);
    add_panel(*itemInfo, PanelUse::OnlyShown);
}

void GameWindowsManager::HideItemInfo() {
    itemInfo->HideIfOpen();
    gemInfo->HideIfOpen();
    consumablesInfo->HideIfOpen();
}

void GameWindowsManager::SetItemInfoBackgroundTriggerActive(bool active) {
    marked_items_insist = !active;
    update_panel_triggers();
}

void GameWindowsManager::update_panel_triggers() {
    // A lesson may insist on its own item. Any other may be one that he can't take.
    const bool active = !(marked_items_insist && last_item && last_item->IsMarked());
    itemInfo->SetBackgroundTriggerActive(active);
    gemInfo->SetBackgroundTriggerActive(active);
    consumablesInfo->SetBackgroundTriggerActive(active);
}

void GameWindowsManager::add_panel(GUIWindow& panel, PanelUse use) {
    if (&panel == itemInfo) item_info_use = use;
    if (&panel == consumablesInfo) consumables_use = use;
    update_panel_triggers();
    add_alone(panel, {itemInfo, gemInfo, consumablesInfo});
}

bool GameWindowsManager::is_some_panel_open() const {
    return itemInfo->IsOpen() || gemInfo->IsOpen() || consumablesInfo->IsOpen();
}

void GameWindowsManager::on_panel_closed(GUIWindow& panel) {
    // One that has faded out behind the next must leave that one its item.
    if (!is_some_panel_open()) {
        inventoryWindow->RemoveSlotSelection();
        last_inventory = nullptr;
    }
    if (&panel != itemInfo || item_info_use != PanelUse::InLevel) return;
    if (!chestWindow->IsShown()) GameGUIBase::ShowHUD();
    ObjectSelector::EnableSelection();
}

void GameWindowsManager::on_owned_item_action(WindowAction action) {
    if (!last_inventory || !last_inventory->GetItem(last_slot)) return;
    switch (action) {
        case WindowAction::YesClicked:
            return change_clothes();
        case WindowAction::InventoryToTownChest:
            return move_to_town_chest();
        case WindowAction::FromTownChestToInventory:
            return take_from_town_chest(false);
        case WindowAction::DressFromTownChest:
            return take_from_town_chest(true);
        case WindowAction::DeleteItem:
            return ask_to_delete(*itemInfo);
        case WindowAction::ShieldToBack:
            return bags().SetShieldPosition(ShieldPosition::OnBack);
        case WindowAction::ShieldFromBack:
            return bags().SetShieldPosition(ShieldPosition::InHand);
        default:
            return;
    }
}

void GameWindowsManager::on_level_item_action(WindowAction action) {
    if (action != WindowAction::Dress && action != WindowAction::FromLevelToInventory) return;
    if (!GamePlayer::Player() || !last_item) return;
    const bool put_on = action == WindowAction::Dress;
    if (last_inventory && !put_on && last_inventory->GetNumItems(last_slot) > 1) {
        take_from_chest();
    } else if (give_to_hero(last_item, put_on)) {
        play_collect_sound();
        if (last_inventory) {
            last_inventory->TakeItem(last_slot);
            after_taking_from_chest();
        } else {
            ObjectSelector::EndInteraction();
        }
    }
    last_item = nullptr;
    last_inventory = nullptr;
}

void GameWindowsManager::on_gem_action(WindowAction action) {
    if (!last_inventory) return;
    if (action == WindowAction::NoClicked) ask_to_delete(*gemInfo);
    if (action == WindowAction::FromLevelToInventory) take_from_chest();
    if (action != WindowAction::YesClicked) return;
    last_slot.Type == SlotType::Cloth ? extract_gem() : insert_gem();
    last_inventory = nullptr;
}

void GameWindowsManager::on_consumable_action(WindowAction action) {
    if (!last_inventory) return;
    if (action == WindowAction::FromLevelToInventory) take_from_chest();
    if (action != WindowAction::YesClicked) return;
    const std::shared_ptr<ItemData> item = last_inventory->GetItem(last_slot);
    auto* consumable = dynamic_cast<IConsumablesData*>(item.get());
    if (!consumable) return;
    last_inventory->TakeItem(last_slot);
    consumable->Use(PlayerProfile::GamePlayer());
    if (item->ItemType() == ItemType::Potion) LevelsStatistics::AddPotionUse();
}

void GameWindowsManager::change_clothes() {
    const auto new_slot =
        last_slot.Type == SlotType::Cloth ? bags().ToInventory(last_slot) : bags().ToClothSlot(last_slot);
    last_inventory = nullptr;
    if (!new_slot) return;
    last_slot = *new_slot;
    inventoryWindow->SelectSlot(last_slot, last_slot.Type == SlotType::Cloth);
    play_collect_sound();
}

void GameWindowsManager::move_to_town_chest() {
    if (!PlayerProfile::GamePlayer().TownChest().AddInventoryItem(last_inventory->GetItem(last_slot)))
        return ShowMessage("town_chest_full", false);
    last_inventory->TakeItem(last_slot);
    play_collect_sound();
}

void GameWindowsManager::take_from_town_chest(bool put_on) {
    // Out of the chest first: a quest that hears of his gain saves both, and his own bags always have room.
    const std::shared_ptr<ItemData> item = last_inventory->TakeItem(last_slot);
    if (!item) return;
    give_to_hero(item, put_on);
    play_collect_sound();
}

void GameWindowsManager::insert_gem() {
    const auto gem = std::dynamic_pointer_cast<GemData>(bags().GetItem(last_slot));
    if (!gem) return;
    if (!bags().GetItem(SlotOf(kAmulet))) return ShowMessage("gem.no_amulet", false);
    bags().AddInventoryItem(bags().TakeGem(kAmulet, 0));  // the one that it had, if any
    if (!bags().AddGem(kAmulet, gem)) return ShowMessage("too_many_gems", false);
    bags().TakeItem(last_slot);
    last_slot = SlotOf(kAmulet);
    inventoryWindow->SelectSlot(last_slot, true);
    play_collect_sound();
}

void GameWindowsManager::extract_gem() {
    if (!bags().AddInventoryItem(bags().TakeGem(kAmulet, 0))) return;
    inventoryWindow->SelectSlot(last_slot, true);
    play_collect_sound();
}

/// The whole stack from a level's chest, one piece from the town's.
void GameWindowsManager::take_from_chest() {
    if (last_inventory == &PlayerProfile::GamePlayer().TownChest()) return take_from_town_chest(false);
    const auto [item, count] = last_inventory->TakeAllItems(last_slot);
    if (!item) return;
    bags().AddInventoryItems(item, count);
    play_collect_sound();
    after_taking_from_chest();
}

void GameWindowsManager::after_taking_from_chest() {
    chestWindow->RemoveSlotSelection();
    if (last_inventory && last_inventory->IsEmpty()) chestWindow->HideIfOpen();
}

void GameWindowsManager::ask_to_delete(GUIWindow& panel) {
    const auto enable_parents = [this] { systemMessage->SetParetsDisabled(false); };
    const auto throw_away = [this, enable_parents] {
        const auto item = last_inventory ? last_inventory->GetItem(last_slot) : nullptr;
        if (item) {
            last_inventory->ClearSlot(last_slot);
            bags().MoveGemsToBag(*item);
        }
        enable_parents();
        HideItemInfo();
    };
    ask("delete_item_confirmation", &panel, throw_away, enable_parents);
    systemMessage->SetParetsDisabled(true);
}

void GameWindowsManager::play_collect_sound() const {
    if (last_item) SoundManager::PlaySound(SoundType::Collect, last_item->Info().GetItemSoundMaterial());
}
