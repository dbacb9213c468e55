#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/drawing/sprite.h"
#include "engine/scene/component.h"
#include "rules/building_type.h"
#include "rules/reward.h"
#include "rules/window_types.h"

/// What the front asks of the windows of its scene; `GameGUIBase` tells what each operation is for.
/// The one who knows all the windows is `GameWindowsManager` in windows/manager/.
class IWindowsManager : public engine::Component {
public:
    /// Once, by the front.
    virtual void Init() = 0;
    virtual bool IsSomeWindowShown() const = 0;
    virtual bool IsSomeWindowOpen() const = 0;
    virtual GUIInventoryTabType InventoryTab() const = 0;

    virtual void ShowMessage(std::string_view text_key, bool show_button) = 0;
    virtual void ShowHelpMessage(std::string_view text_key, const HelpMessageSettings& settings,
                                 bool show_button) = 0;
    virtual void ShowMessage(std::string_view text_key, std::string_view button_text_key) = 0;
    virtual void ShowMessageText(std::string_view text, bool show_button) = 0;
    virtual void ShowTitledMessage(std::string_view title_key, std::string_view text_key,
                                   bool show_button) = 0;
    virtual void ShowBigMessage(std::string_view text_key, bool show_button) = 0;
    virtual void ShowSystemMessage(std::string_view text_key) = 0;
    virtual void ShowSystemMessageText(std::string_view text) = 0;
    virtual void ShowItemMessage(std::string_view text, const engine::Asset<engine::Sprite>& icon) = 0;
    virtual void ShowItemMessage(std::string_view text, const std::shared_ptr<ItemData>& item) = 0;
    virtual void ShowItemMessage(std::string_view text, const CountedItemData& item) = 0;
    virtual void ShowItemMessage(std::string_view text, const std::vector<CountedItemData>& items) = 0;
    virtual void ShowRewardMessage(std::string_view text, const Reward& reward, RewardMessageMode mode) = 0;
    virtual void ShowRewardMessage(std::string_view text_key, std::string_view button_text_key,
                                   const Reward& reward, RewardMessageMode mode) = 0;
    virtual void ShowRewardMessage(std::string_view text, const CountedItemData& item) = 0;
    virtual void ShowTrainingEndedMessage() = 0;
    virtual void ShowTownerWindow(std::string_view text_key, TownerImageMode image, TownerMode mode,
                                  BuildingType person) = 0;
    virtual void ShowTownerWindow(std::span<const std::string_view> text_keys, TownerImageMode image,
                                  TownerMode mode, BuildingType person) = 0;

    virtual void ShowHelpMessage(std::string_view text_key) = 0;
    virtual void ShowMarkedItemHelp(std::string_view text_key) = 0;
    virtual void HideHelpMessage() = 0;

    virtual void ShowInventory() = 0;
    virtual void ShowChestWindow(std::string_view title, Inventory& inventory) = 0;
    virtual void HideChestWindow() = 0;
    virtual void ShowItemInfo(Inventory& inventory, const SlotIdentifier& slot) = 0;
    virtual void ShowItemInfo(const std::shared_ptr<ItemData>& item) = 0;
    virtual void ShowLootItemInfo(const std::shared_ptr<ItemData>& item) = 0;
    virtual void HideItemInfo() = 0;
    virtual void SetItemInfoBackgroundTriggerActive(bool active) = 0;
    virtual void UpdateInventoryGUI() = 0;
    virtual void SetInventoryCloseForbidden(bool forbidden, std::string_view message_key) = 0;

    virtual void ShowItemBuyWindow(StoresManager::StoreItemData& offer) = 0;
    virtual void ShowConsumablesBuyWindow(StoresManager::StoreItemData& offer) = 0;
    virtual void ShowItemSellWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) = 0;
    virtual void ShowItemUpgradeWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot,
                                       CraftMode mode) = 0;
    virtual void ShowItemLevelUpWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) = 0;
    virtual void ShowItemQualityUpWindow(const std::shared_ptr<ItemData>& item,
                                         const SlotIdentifier& slot) = 0;
    virtual void ShowItemMeltWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) = 0;
    virtual void ShowTownChestWindow() = 0;
    virtual void ShowMagicChestWindow(MagicChest::Mode mode) = 0;
    virtual void ShowMagicChestInfoWindow(MagicChest::Mode mode) = 0;
    virtual void HideMagicChestWindow() = 0;
    virtual void ShowDroppedWindow(const std::vector<CountedItemData>& items) = 0;
    virtual void ShowItemPackInfoWindow(IAPStore::ItemPackType pack) = 0;
    virtual void ShowCatInBagInfoWindow() = 0;
    virtual void ShowAdsOffInfoWindow() = 0;
    virtual void ShowFightInfoWindow(ArenaManager::FightDifficulty difficulty) = 0;

    virtual void ShowSkillsWindow() = 0;
    virtual void ShowSkillPointsWindow() = 0;
    virtual void ShowSkillInfoWindow(SkillData& skill) = 0;
    virtual void HideSkillInfoWindow() = 0;
    virtual void SetSkillsWindowInteractable(bool interactable) = 0;
    virtual void SetSkillsTabsHidden(bool hidden) = 0;
    virtual void SetSkillsWindowCanImproveStats(bool can_improve) = 0;
    virtual void SetSkillsCloseForbidden(bool forbidden, std::string_view message_key) = 0;
    virtual void ShowConfirmResetPlayerStatsWindow() = 0;
    virtual void ShowMasteryInfoWindow(MasteryData& mastery) = 0;
    virtual void ShowTrainingWindow(MasteryType mastery) = 0;
    virtual void HideTrainingWindow() = 0;
    virtual void ShowBreakTrainingConfirmation() = 0;
    virtual void UpdateExpValue() = 0;

    virtual void ShowBuffInfoWindow(GUIBuff& buff) = 0;
    virtual void ShowShrineWindow(bool by_shrine) = 0;
    virtual void ShowShrineCardInfoWindow(const ShrineCard& card) = 0;
    virtual void ShowBackToTownConfirmation() = 0;
    virtual void ShowEndLevelConfirmation() = 0;
    virtual void ShowEndLevelTextWindow() = 0;
    virtual void ShowResurrectionWindow() = 0;
    virtual void ShowLevelLootWindow() = 0;
    virtual void ShowContinueLevelConfirmation() = 0;

    virtual void ShowQuestWindow(Quest& quest) = 0;
    virtual void HideQuestWindow() = 0;
    virtual void StashQuestWindow() = 0;
    virtual void PopQuestWindow() = 0;

    virtual void ShowMenuWindow() = 0;
    virtual void ShowSettingsWindow() = 0;
    virtual void ShowFacebookWindow(std::string_view lang) = 0;
    virtual void ShowFacebookWindow(InvitationMode mode) = 0;
    virtual void ShowRateUsWindow(std::string_view lang) = 0;
    virtual void ShowRateUsWindow(InvitationMode mode) = 0;
    virtual void ShowChooseStoreWindow() = 0;
    virtual void ShowPayMethodWindow() = 0;

    virtual GameEvent::Event<>& EventInventoryClosed() = 0;
    virtual GameEvent::Event<>& EventInventoryCloseClicked() = 0;
    virtual GameEvent::Event<>& EventSkillsClosed() = 0;
    virtual GameEvent::Event<>& EventTownChestClosed() = 0;
    virtual GameEvent::Event<GUIInventoryTabType>& EventInventoryTabChanged() = 0;
    virtual WindowEvent& EventMessageWindowAction() = 0;
    virtual WindowEvent& EventSystemMessageWindowAction() = 0;
    virtual WindowEvent& EventHelpMessageWindowAction() = 0;
    virtual WindowEvent& EventChestWindowAction() = 0;
    virtual WindowEvent& EventMagicChestWindowAction() = 0;
    virtual WindowEvent& EventItemMeltWindowAction() = 0;
    virtual WindowEvent& EventItemLevelUpWindowAction() = 0;
    virtual WindowEvent& EventItemQualityUpWindowAction() = 0;
    virtual WindowEvent& EventTownerWindowAction() = 0;
    virtual WindowEvent& EventFacebookWindowAction() = 0;
    virtual WindowEvent& EventChooseStoreWindowAction() = 0;
    virtual WindowEvent& EventPayMethodWindowAction() = 0;
    virtual WindowEvent& EventRewardMessageAction() = 0;
    virtual WindowEvent& EventItemMessageAction() = 0;
    virtual WindowEvent& EventMagicChestDroppedAction() = 0;
};
