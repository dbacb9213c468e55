// The front's ways to the windows of its scene.
#include "gui/front/game_gui_base.h"
#include "gui/front/silent_events.h"
#include "levels/level.h"
#include "windows/manager/game_windows_manager.h"

void GameGUIBase::show_message(std::string_view text_key, bool show_button) {
    if (auto* manager = windows()) manager->ShowMessage(text_key, show_button);
}

void GameGUIBase::ShowInventory() {
    if (!windows()) return;
    Instance()->event_inventory_open.Run();
    windows()->ShowInventory();
}

void GameGUIBase::ShowChestWindow(std::string_view title, Inventory& inventory) {
    if (!windows()) return;
    windows()->ShowChestWindow(title, inventory);
    HideHUD();
}

void GameGUIBase::ShowItemInfo(Inventory& inventory, const SlotIdentifier& slot) {
    if (!windows()) return;
    windows()->ShowItemInfo(inventory, slot);
    Instance()->event_item_info_open.Run();
}

void GameGUIBase::ShowItemInfo(const std::shared_ptr<ItemData>& item) {
    if (!windows() || !item) return;
    windows()->ShowItemInfo(item);
    HideHUD();
    Instance()->event_item_info_open.Run();
}

void GameGUIBase::ShowMenuWindow() {
    if (!windows()) return;
    windows()->ShowMenuWindow();
    HideHUD();
}

void GameGUIBase::ShowQuestWindow(Quest& quest) {
    if (windows() && !Level::IsArena()) windows()->ShowQuestWindow(quest);
}

GUIInventoryTabType GameGUIBase::InventoryTab() {
    return windows() ? windows()->InventoryTab() : GUIInventoryTabType::Unknown;
}

void GameGUIBase::ShowMessage(std::string_view text_key, std::string_view button_text_key) {
    if (auto* manager = windows()) manager->ShowMessage(text_key, button_text_key);
}

void GameGUIBase::ShowMessageText(std::string_view text, bool show_button) {
    if (auto* manager = windows()) manager->ShowMessageText(text, show_button);
}

void GameGUIBase::ShowTitledMessage(std::string_view title_key, std::string_view text_key, bool show_button) {
    if (auto* manager = windows()) manager->ShowTitledMessage(title_key, text_key, show_button);
}

void GameGUIBase::ShowBigMessage(std::string_view text_key, bool show_button) {
    if (auto* manager = windows()) manager->ShowBigMessage(text_key, show_button);
}

void GameGUIBase::ShowSystemMessage(std::string_view text_key) {
    if (auto* manager = windows()) manager->ShowSystemMessage(text_key);
}

void GameGUIBase::ShowSystemMessageText(std::string_view text) {
    if (auto* manager = windows()) manager->ShowSystemMessageText(text);
}

void GameGUIBase::HideSystemMessage() {
    if (auto* manager = windows()) manager->HideSystemMessage();
}

void GameGUIBase::ShowItemMessage(std::string_view text, const engine::Asset<engine::Sprite>& icon) {
    if (auto* manager = windows()) manager->ShowItemMessage(text, icon);
}

void GameGUIBase::ShowItemMessage(std::string_view text, const std::shared_ptr<ItemData>& item) {
    if (auto* manager = windows()) manager->ShowItemMessage(text, item);
}

void GameGUIBase::ShowItemMessage(std::string_view text, const CountedItemData& item) {
    if (auto* manager = windows()) manager->ShowItemMessage(text, item);
}

void GameGUIBase::ShowItemMessage(std::string_view text, const std::vector<CountedItemData>& items) {
    if (auto* manager = windows()) manager->ShowItemMessage(text, items);
}

void GameGUIBase::ShowRewardMessage(std::string_view text, const Reward& reward, RewardMessageMode mode) {
    if (auto* manager = windows()) manager->ShowRewardMessage(text, reward, mode);
}

void GameGUIBase::ShowRewardMessage(std::string_view text_key, std::string_view button_text_key,
                                    const Reward& reward, RewardMessageMode mode) {
    if (auto* manager = windows()) manager->ShowRewardMessage(text_key, button_text_key, reward, mode);
}

void GameGUIBase::ShowRewardMessage(std::string_view text, const CountedItemData& item) {
    if (auto* manager = windows()) manager->ShowRewardMessage(text, item);
}

void GameGUIBase::ShowTrainingEndedMessage() {
    if (auto* manager = windows()) manager->ShowTrainingEndedMessage();
}

void GameGUIBase::ShowTownerWindow(std::string_view text_key, TownerImageMode image, TownerMode mode,
                                   BuildingType person) {
    if (auto* manager = windows()) manager->ShowTownerWindow(text_key, image, mode, person);
}

void GameGUIBase::ShowTownerWindow(std::span<const std::string_view> text_keys, TownerImageMode image,
                                   TownerMode mode, BuildingType person) {
    if (auto* manager = windows()) manager->ShowTownerWindow(text_keys, image, mode, person);
}

void GameGUIBase::ShowHelpMessage(std::string_view text_key) {
    if (auto* manager = windows()) manager->ShowHelpMessage(text_key);
}

void GameGUIBase::ShowMarkedItemHelp(std::string_view text_key) {
    if (auto* manager = windows()) manager->ShowMarkedItemHelp(text_key);
}

void GameGUIBase::HideHelpMessage() {
    if (auto* manager = windows()) manager->HideHelpMessage();
}

void GameGUIBase::HideChestWindow() {
    if (auto* manager = windows()) manager->HideChestWindow();
}

void GameGUIBase::ShowLootItemInfo(const std::shared_ptr<ItemData>& item) {
    if (auto* manager = windows()) manager->ShowLootItemInfo(item);
}

void GameGUIBase::HideItemInfoWindow() {
    if (auto* manager = windows()) manager->HideItemInfo();
}

void GameGUIBase::SetItemInfoBackgroundTriggerActive(bool active) {
    if (auto* manager = windows()) manager->SetItemInfoBackgroundTriggerActive(active);
}

void GameGUIBase::UpdateInventoryGUI() {
    if (auto* manager = windows()) manager->UpdateInventoryGUI();
}

void GameGUIBase::SetInventoryCloseForbidden(bool forbidden, std::string_view message_key) {
    if (auto* manager = windows()) manager->SetInventoryCloseForbidden(forbidden, message_key);
}

void GameGUIBase::ShowItemBuyWindow(StoresManager::StoreItemData& offer) {
    if (auto* manager = windows()) manager->ShowItemBuyWindow(offer);
}

void GameGUIBase::ShowConsumablesBuyWindow(StoresManager::StoreItemData& offer) {
    if (auto* manager = windows()) manager->ShowConsumablesBuyWindow(offer);
}

void GameGUIBase::ShowItemSellWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) {
    if (auto* manager = windows()) manager->ShowItemSellWindow(item, slot);
}

void GameGUIBase::ShowItemUpgradeWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot,
                                        CraftMode mode) {
    if (auto* manager = windows()) manager->ShowItemUpgradeWindow(item, slot, mode);
}

void GameGUIBase::ShowItemLevelUpWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) {
    if (auto* manager = windows()) manager->ShowItemLevelUpWindow(item, slot);
}

void GameGUIBase::ShowItemQualityUpWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) {
    if (auto* manager = windows()) manager->ShowItemQualityUpWindow(item, slot);
}

void GameGUIBase::ShowItemMeltWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) {
    if (auto* manager = windows()) manager->ShowItemMeltWindow(item, slot);
}

void GameGUIBase::ShowTownChestWindow() {
    if (auto* manager = windows()) manager->ShowTownChestWindow();
}

void GameGUIBase::ShowMagicChestWindow(MagicChest::Mode mode) {
    if (auto* manager = windows()) manager->ShowMagicChestWindow(mode);
}

void GameGUIBase::ShowMagicChestInfoWindow(MagicChest::Mode mode) {
    if (auto* manager = windows()) manager->ShowMagicChestInfoWindow(mode);
}

void GameGUIBase::HideMagicChestWindow() {
    if (auto* manager = windows()) manager->HideMagicChestWindow();
}

void GameGUIBase::ShowDroppedWindow(const std::vector<CountedItemData>& items) {
    if (auto* manager = windows()) manager->ShowDroppedWindow(items);
}

void GameGUIBase::ShowItemPackInfoWindow(IAPStore::ItemPackType pack) {
    if (auto* manager = windows()) manager->ShowItemPackInfoWindow(pack);
}

void GameGUIBase::ShowCatInBagInfoWindow() {
    if (auto* manager = windows()) manager->ShowCatInBagInfoWindow();
}

void GameGUIBase::ShowAdsOffInfoWindow() {
    if (auto* manager = windows()) manager->ShowAdsOffInfoWindow();
}

void GameGUIBase::ShowFightInfoWindow(ArenaManager::FightDifficulty difficulty) {
    if (auto* manager = windows()) manager->ShowFightInfoWindow(difficulty);
}

void GameGUIBase::ShowSkillsWindow() {
    if (auto* manager = windows()) manager->ShowSkillsWindow();
}

void GameGUIBase::ShowSkillPointsWindow() {
    if (auto* manager = windows()) manager->ShowSkillPointsWindow();
}

void GameGUIBase::ShowSkillInfoWindow(SkillData& skill) {
    if (auto* manager = windows()) manager->ShowSkillInfoWindow(skill);
}

void GameGUIBase::HideSkillInfoWindow() {
    if (auto* manager = windows()) manager->HideSkillInfoWindow();
}

void GameGUIBase::SetSkillsWindowInteractable(bool interactable) {
    if (auto* manager = windows()) manager->SetSkillsWindowInteractable(interactable);
}

void GameGUIBase::SetSkillsTabsHidden(bool hidden) {
    if (auto* manager = windows()) manager->SetSkillsTabsHidden(hidden);
}

void GameGUIBase::SetSkillsWindowCanImproveStats(bool can_improve) {
    if (auto* manager = windows()) manager->SetSkillsWindowCanImproveStats(can_improve);
}

void GameGUIBase::SetSkillsWindowCloseForbidden(bool forbidden, std::string_view message_key) {
    if (auto* manager = windows()) manager->SetSkillsCloseForbidden(forbidden, message_key);
}

void GameGUIBase::ShowConfirmResetPlayerStatsWindow() {
    if (auto* manager = windows()) manager->ShowConfirmResetPlayerStatsWindow();
}

void GameGUIBase::ShowMasteryInfoWindow(MasteryData& mastery) {
    if (auto* manager = windows()) manager->ShowMasteryInfoWindow(mastery);
}

void GameGUIBase::ShowTrainingWindow(MasteryType mastery) {
    if (auto* manager = windows()) manager->ShowTrainingWindow(mastery);
}

void GameGUIBase::HideTrainingInfoWindow() {
    if (auto* manager = windows()) manager->HideTrainingWindow();
}

void GameGUIBase::ShowBreakTrainingConfirmation() {
    if (auto* manager = windows()) manager->ShowBreakTrainingConfirmation();
}

void GameGUIBase::UpdateExpValue() {
    if (auto* manager = windows()) manager->UpdateExpValue();
}

void GameGUIBase::ShowBuffInfoWindow(GUIBuff& buff) {
    if (auto* manager = windows()) manager->ShowBuffInfoWindow(buff);
}

void GameGUIBase::ShowShrineWindow(bool by_shrine) {
    if (auto* manager = windows()) manager->ShowShrineWindow(by_shrine);
}

void GameGUIBase::ShowShrineCardInfoWindow(const ShrineCard& card) {
    if (auto* manager = windows()) manager->ShowShrineCardInfoWindow(card);
}

void GameGUIBase::ShowBackToTownConfirmation() {
    if (auto* manager = windows()) manager->ShowBackToTownConfirmation();
}

void GameGUIBase::ShowEndLevelConfirmation() {
    if (auto* manager = windows()) manager->ShowEndLevelConfirmation();
}

void GameGUIBase::ShowEndLevelTextWindow() {
    if (auto* manager = windows()) manager->ShowEndLevelTextWindow();
}

void GameGUIBase::ShowResurrectionWindow() {
    if (auto* manager = windows()) manager->ShowResurrectionWindow();
}

void GameGUIBase::ShowLevelLootWindow() {
    if (auto* manager = windows()) manager->ShowLevelLootWindow();
}

void GameGUIBase::ShowContinueLevelConfirmation() {
    if (auto* manager = windows()) manager->ShowContinueLevelConfirmation();
}

void GameGUIBase::HideQuestWindow() {
    if (auto* manager = windows()) manager->HideQuestWindow();
}

void GameGUIBase::StashQuestWindow() {
    if (auto* manager = windows()) manager->StashQuestWindow();
}

void GameGUIBase::PopQuestWindow() {
    if (auto* manager = windows()) manager->PopQuestWindow();
}

void GameGUIBase::ShowSettingsWindow() {
    if (auto* manager = windows()) manager->ShowSettingsWindow();
}

void GameGUIBase::ShowFacebookWindow(std::string_view lang) {
    if (auto* manager = windows()) manager->ShowFacebookWindow(lang);
}

void GameGUIBase::ShowFacebookWindow(InvitationMode mode) {
    if (auto* manager = windows()) manager->ShowFacebookWindow(mode);
}

void GameGUIBase::ShowRateUsWindow(std::string_view lang) {
    if (auto* manager = windows()) manager->ShowRateUsWindow(lang);
}

void GameGUIBase::ShowRateUsWindow(InvitationMode mode) {
    if (auto* manager = windows()) manager->ShowRateUsWindow(mode);
}

void GameGUIBase::ShowChooseStoreWindow() {
    if (auto* manager = windows()) manager->ShowChooseStoreWindow();
}

void GameGUIBase::ShowPayMethodWindow() {
    if (auto* manager = windows()) manager->ShowPayMethodWindow();
}

GameEvent::Event<>& GameGUIBase::EventInventoryClosed() {
    return windows() ? windows()->EventInventoryClosed() : SilentEvents::Fresh().plain;
}

GameEvent::Event<>& GameGUIBase::EventInventoryCloseClicked() {
    return windows() ? windows()->EventInventoryCloseClicked() : SilentEvents::Fresh().plain;
}

GameEvent::Event<>& GameGUIBase::EventSkillsClosed() {
    return windows() ? windows()->EventSkillsClosed() : SilentEvents::Fresh().plain;
}

GameEvent::Event<>& GameGUIBase::EventTownChestClosed() {
    return windows() ? windows()->EventTownChestClosed() : SilentEvents::Fresh().plain;
}

GameEvent::Event<GUIInventoryTabType>& GameGUIBase::EventInventoryTabChanged() {
    return windows() ? windows()->EventInventoryTabChanged() : SilentEvents::Fresh().tab;
}

WindowEvent& GameGUIBase::EventMessageWindowAction() {
    return windows() ? windows()->EventMessageWindowAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventSystemMessageWindowAction() {
    return windows() ? windows()->EventSystemMessageWindowAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventHelpMessageWindowAction() {
    return windows() ? windows()->EventHelpMessageWindowAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventChestWindowAction() {
    return windows() ? windows()->EventChestWindowAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventMagicChestWindowAction() {
    return windows() ? windows()->EventMagicChestWindowAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventItemMeltWindowAction() {
    return windows() ? windows()->EventItemMeltWindowAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventItemLevelUpWindowAction() {
    return windows() ? windows()->EventItemLevelUpWindowAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventItemQualityUpWindowAction() {
    return windows() ? windows()->EventItemQualityUpWindowAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventTownerWindowAction() {
    return windows() ? windows()->EventTownerWindowAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventFacebookWindowAction() {
    return windows() ? windows()->EventFacebookWindowAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventChooseStoreWindowAction() {
    return windows() ? windows()->EventChooseStoreWindowAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventPayMethodWindowAction() {
    return windows() ? windows()->EventPayMethodWindowAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventRewardMessageWindowAction() {
    return windows() ? windows()->EventRewardMessageAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventItemMessageWindowAction() {
    return windows() ? windows()->EventItemMessageAction() : SilentEvents::Fresh().window;
}

WindowEvent& GameGUIBase::EventMagicChestDroppedAction() {
    return windows() ? windows()->EventMagicChestDroppedAction() : SilentEvents::Fresh().window;
}
