#include "gui/front/game_gui_base.h"
#include "gui/input/object_selector.h"
#include "gui/widgets/gui_parts.h"
#include "windows/manager/game_windows_manager.h"

void GameWindowsManager::ShowMessage(std::string_view text_key, bool show_button) {
    messageWindow->Show(text_key, show_button);
    add_message(*messageWindow);
    ObjectSelector::EnableSelection();
}

void GameWindowsManager::ShowHelpMessage(std::string_view text_key, const HelpMessageSettings& settings,
                                         bool show_button) {
    helpMessageWindow->Show(text_key, settings, show_button);
    add_message(*helpMessageWindow);
}

void GameWindowsManager::ShowMessage(std::string_view text_key, std::string_view button_text_key) {
    messageWindow->Show(text_key, button_text_key);
    add_message(*messageWindow);
}

void GameWindowsManager::ShowMessageText(std::string_view text, bool show_button) {
    messageWindow->ShowText(text, nullptr, show_button);
    add_message(*messageWindow);
}

void GameWindowsManager::ShowTitledMessage(std::string_view title_key, std::string_view text_key,
                                           bool show_button) {
    titledMessageWindow->Show(title_key, text_key, show_button);
    add_message(*titledMessageWindow);
}

void GameWindowsManager::ShowBigMessage(std::string_view text_key, bool show_button) {
    bigMessageWindow->Show(text_key, show_button);
    add_message(*bigMessageWindow);
}

void GameWindowsManager::ShowSystemMessage(std::string_view text_key) {
    ShowSystemMessageText(GUIParts::Translated(text_key));
}

void GameWindowsManager::ShowSystemMessageText(std::string_view text) {
    systemMessage->SetText(text);
    open(systemMessage);
}

void GameWindowsManager::ShowItemMessage(std::string_view text, const engine::Asset<engine::Sprite>& icon) {
    itemMessage->SetTextAndIcon(text, icon);
    open(itemMessage);
}

void GameWindowsManager::ShowItemMessage(std::string_view text, const std::shared_ptr<ItemData>& item) {
    itemMessage->SetTextAndItem(text, item);
    open(itemMessage);
}

void GameWindowsManager::ShowItemMessage(std::string_view text, const CountedItemData& item) {
    itemMessage->SetTextAndItem(text, item);
    open(itemMessage);
}

void GameWindowsManager::ShowItemMessage(std::string_view text, const std::vector<CountedItemData>& items) {
    itemMessage->SetTextAndItems(text, items);
    open(itemMessage);
}

void GameWindowsManager::ShowRewardMessage(std::string_view text, const Reward& reward,
                                           RewardMessageMode mode) {
    open(rewardMessage, text, reward, mode);
}

void GameWindowsManager::ShowRewardMessage(std::string_view text_key, std::string_view button_text_key,
                                           const Reward& reward, RewardMessageMode mode) {
    open(rewardMessage, text_key, button_text_key, reward, mode);
}

void GameWindowsManager::ShowRewardMessage(std::string_view text, const CountedItemData& item) {
    open(rewardMessage, text, item);
}

void GameWindowsManager::ShowTrainingEndedMessage() {
    open(trainingEndedMessage);
}

void GameWindowsManager::ShowTownerWindow(std::string_view text_key, TownerImageMode image, TownerMode mode,
                                          BuildingType person) {
    open(townerWindow, text_key, image, mode, person);
}

void GameWindowsManager::ShowTownerWindow(std::span<const std::string_view> text_keys, TownerImageMode image,
                                          TownerMode mode, BuildingType person) {
    open(townerWindow, text_keys, image, mode, person);
}

void GameWindowsManager::ShowHelpMessage(std::string_view text_key) {
    helpMessageWindow->Show(text_key);
    add_message(*helpMessageWindow);
}

void GameWindowsManager::ShowMarkedItemHelp(std::string_view text_key) {
    if (inventoryWindow->IsOpen())
        inventoryWindow->ShowMarkedItemHelp(text_key);
    else if (chestWindow->IsOpen())
        chestWindow->ShowMarkedItemHelp(text_key);
}

void GameWindowsManager::HideHelpMessage() {
    helpMessageWindow->HideIfOpen();
}

void GameWindowsManager::ShowInventory() {
    open(inventoryWindow);
}

void GameWindowsManager::ShowChestWindow(std::string_view title, Inventory& inventory) {
    open(chestWindow, title, inventory);
    if (questWindow->IsShown()) questWindow->SetDisabled(true);
}

void GameWindowsManager::HideChestWindow() {
    chestWindow->Hide();
}

void GameWindowsManager::UpdateInventoryGUI() {
    inventoryWindow->UpdateInventoryGUI();
}

void GameWindowsManager::SetInventoryCloseForbidden(bool forbidden, std::string_view message_key) {
    inventoryWindow->SetCloseForbidden(forbidden, message_key);
}

void GameWindowsManager::ShowItemLevelUpWindow(const std::shared_ptr<ItemData>& item,
                                               const SlotIdentifier& slot) {
    open(itemLevelUpWindow, item, slot);
}

void GameWindowsManager::ShowItemQualityUpWindow(const std::shared_ptr<ItemData>& item,
                                                 const SlotIdentifier& slot) {
    open(itemQualityUpWindow, item, slot);
}

void GameWindowsManager::ShowItemMeltWindow(const std::shared_ptr<ItemData>& item,
                                            const SlotIdentifier& slot) {
    open(itemMeltWindow, item, slot);
}

void GameWindowsManager::ShowTownChestWindow() {
    open(townChestWindow);
}

void GameWindowsManager::ShowMagicChestWindow(MagicChest::Mode mode) {
    open(magicChestWindow, mode);
}

void GameWindowsManager::ShowMagicChestInfoWindow(MagicChest::Mode mode) {
    open(magicChestInfoWindow, mode);
}

void GameWindowsManager::HideMagicChestWindow() {
    magicChestInfoWindow->HideIfOpen();
    magicChestWindow->Hide();
}

void GameWindowsManager::ShowDroppedWindow(const std::vector<CountedItemData>& items) {
    open(itemsDroppedWindow, items);
}

void GameWindowsManager::ShowItemPackInfoWindow(IAPStore::ItemPackType pack) {
    open(itemPackInfoWindow, pack);
}

void GameWindowsManager::ShowCatInBagInfoWindow() {
    open(catInBagInfoWindow);
}

void GameWindowsManager::ShowAdsOffInfoWindow() {
    open(adsOffInfoWindow);
}

void GameWindowsManager::ShowFightInfoWindow(ArenaManager::FightDifficulty difficulty) {
    open(fightInfoWindow, difficulty);
}

void GameWindowsManager::ShowSkillsWindow() {
    open(skillsWindow);
}

void GameWindowsManager::ShowSkillPointsWindow() {
    open(skillPointsWindow, skillsWindow->MasteryType());
    skillInfoWindow->HideIfOpen();
}

void GameWindowsManager::ShowSkillInfoWindow(SkillData& skill) {
    open(skillInfoWindow, skill, skillsWindow.Get());
}

void GameWindowsManager::HideSkillInfoWindow() {
    skillInfoWindow->HideIfOpen();
}

void GameWindowsManager::SetSkillsWindowInteractable(bool interactable) {
    skillsWindow->SetInteractable(interactable);
}

void GameWindowsManager::SetSkillsTabsHidden(bool hidden) {
    skillsWindow->SetSkillsTabsHidden(hidden);
}

void GameWindowsManager::SetSkillsWindowCanImproveStats(bool can_improve) {
    skillsWindow->SetCanImproveStats(can_improve);
}

void GameWindowsManager::SetSkillsCloseForbidden(bool forbidden, std::string_view message_key) {
    skillsWindow->SetCloseForbidden(forbidden, message_key);
}

void GameWindowsManager::ShowConfirmResetPlayerStatsWindow() {
    open(statsResetWindow);
}

void GameWindowsManager::ShowMasteryInfoWindow(MasteryData& mastery) {
    open(masteryInfoWindow, mastery);
    skillInfoWindow->HideIfOpen();
}

void GameWindowsManager::ShowTrainingWindow(MasteryType mastery) {
    open(trainingWindow, mastery);
}

void GameWindowsManager::HideTrainingWindow() {
    trainingWindow->HideIfOpen();
}

void GameWindowsManager::ShowBreakTrainingConfirmation() {
    open(breakTrainingConfirmation);
}

void GameWindowsManager::UpdateExpValue() {
    inventoryWindow->UpdateExpValue();
    skillsWindow->UpdateExpValue();
}

void GameWindowsManager::ShowBuffInfoWindow(GUIBuff& buff) {
    open(buffInfoWindow, buff);
}

void GameWindowsManager::ShowShrineWindow(bool by_shrine) {
    GameGUIBase::HideHUD();
    open(shrineWindow, by_shrine);
}

void GameWindowsManager::ShowShrineCardInfoWindow(const ShrineCard& card) {
    open(shrineCardInfoWindow, card);
}

void GameWindowsManager::ShowEndLevelTextWindow() {
    open(endLevelTextWindow);
}

void GameWindowsManager::ShowResurrectionWindow() {
    open(resurrectionWindow);
}

void GameWindowsManager::ShowLevelLootWindow() {
    open(levelLootWindow);
}

void GameWindowsManager::ShowQuestWindow(Quest& quest) {
    questWindow->Show(quest);
}

void GameWindowsManager::HideQuestWindow() {
    questWindow->Hide();
}

void GameWindowsManager::StashQuestWindow() {
    questWindow->Stash();
}

void GameWindowsManager::PopQuestWindow() {
    questWindow->Pop();
}

void GameWindowsManager::ShowMenuWindow() {
    open(menuWindow);
}

void GameWindowsManager::ShowSettingsWindow() {
    open(settingsWindow);
}

void GameWindowsManager::ShowFacebookWindow(std::string_view lang) {
    open(facebookWindow, lang, InvitationMode::Button);
}

void GameWindowsManager::ShowFacebookWindow(InvitationMode mode) {
    open(facebookWindow, Localization::Lang(), mode);
}

void GameWindowsManager::ShowRateUsWindow(std::string_view lang) {
    open(rateUsWindow, lang, InvitationMode::Button);
}

void GameWindowsManager::ShowRateUsWindow(InvitationMode mode) {
    open(rateUsWindow, Localization::Lang(), mode);
}

void GameWindowsManager::ShowChooseStoreWindow() {
    open(chooseStoreWindow);
}

void GameWindowsManager::ShowPayMethodWindow() {
    open(payMethodWindow);
}
