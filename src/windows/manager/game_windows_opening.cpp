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

void GameWindowsManager::ShowChestWindow(std::string_view title, Inventory& inventory) {
    open(chestWindow, title, inventory);
    if (questWindow->IsShown()) questWindow->SetDisabled(true);
}

void GameWindowsManager::HideMagicChestWindow() {
    magicChestInfoWindow->HideIfOpen();
    magicChestWindow->Hide();
}

void GameWindowsManager::ShowSkillPointsWindow() {
    open(skillPointsWindow, skillsWindow->MasteryType());
    skillInfoWindow->HideIfOpen();
}

void GameWindowsManager::ShowMasteryInfoWindow(MasteryData& mastery) {
    open(masteryInfoWindow, mastery);
    skillInfoWindow->HideIfOpen();
}

void GameWindowsManager::UpdateExpValue() {
    inventoryWindow->UpdateExpValue();
    skillsWindow->UpdateExpValue();
}

void GameWindowsManager::ShowShrineWindow(bool by_shrine) {
    GameGUIBase::HideHUD();
    open(shrineWindow, by_shrine);
}

void GameWindowsManager::ShowFacebookWindow(InvitationMode mode) {
    open(facebookWindow, Localization::Lang(), mode);
}

void GameWindowsManager::ShowRateUsWindow(InvitationMode mode) {
    open(rateUsWindow, Localization::Lang(), mode);
}
