#pragma once

#include <functional>
#include <initializer_list>
#include <vector>

#include "engine/scene/component.h"
#include "gui/front/help_message_settings.h"
#include "gui/widgets/gui_question.h"
#include "items/inventory/inventory_bag.h"
#include "windows/manager/scene_windows.h"

/// Opens the windows of a scene, keeps the game paused while one is open, and carries out what the player
/// chooses in them. The game reaches it only through `GameGUIBase`.
///
/// - game_windows_manager.cpp: which windows are open, and what follows when one closes;
/// - game_windows_opening.cpp: the ways to open them that take more than a line;
/// - game_windows_questions.cpp: the menu, the confirmations and what is done on a yes;
/// - game_windows_items.cpp: the three panels that show an item, and the moves they ask for.
class GameWindowsManager : public engine::Component, public SceneWindows {
public:
    void Init();
    bool IsSomeWindowShown() const { return !opened_windows.empty(); }
    bool IsSomeWindowOpen() const { return TopWindow() != nullptr; }
    /// Of those that are not fading out. Null without one.
    GUIWindow* TopWindow() const;
    GUIInventoryTabType InventoryTab() const { return inventoryWindow->CurrentTab(); }

    void ShowMessage(std::string_view text_key, bool show_button);
    void ShowHelpMessage(std::string_view text_key, const HelpMessageSettings& settings, bool show_button);
    void ShowMessage(std::string_view text_key, std::string_view button_text_key);
    void ShowMessageText(std::string_view text, bool show_button);
    void ShowTitledMessage(std::string_view title_key, std::string_view text_key, bool show_button);
    void ShowBigMessage(std::string_view text_key, bool show_button);
    void ShowSystemMessage(std::string_view text_key);
    void ShowSystemMessageText(std::string_view text);
    void HideSystemMessage() { systemMessage->HideIfOpen(); }
    void ShowItemMessage(std::string_view text, const engine::Asset<engine::Sprite>& icon);
    void ShowItemMessage(std::string_view text, const std::shared_ptr<ItemData>& item);
    void ShowItemMessage(std::string_view text, const CountedItemData& item);
    void ShowItemMessage(std::string_view text, const std::vector<CountedItemData>& items);
    void ShowRewardMessage(std::string_view text, const Reward& reward, RewardMessageMode mode) {
        open(rewardMessage, text, reward, mode);
    }
    void ShowRewardMessage(std::string_view text_key, std::string_view button_text_key, const Reward& reward,
                           RewardMessageMode mode) {
        open(rewardMessage, text_key, button_text_key, reward, mode);
    }
    void ShowRewardMessage(std::string_view text, const CountedItemData& item) {
        open(rewardMessage, text, item);
    }
    void ShowTrainingEndedMessage() { open(trainingEndedMessage); }
    void ShowTownerWindow(std::string_view text_key, TownerImageMode image, TownerMode mode,
                          BuildingType person) {
        open(townerWindow, text_key, image, mode, person);
    }
    void ShowTownerWindow(std::span<const std::string_view> text_keys, TownerImageMode image, TownerMode mode,
                          BuildingType person) {
        open(townerWindow, text_keys, image, mode, person);
    }

    void ShowHelpMessage(std::string_view text_key);
    void ShowMarkedItemHelp(std::string_view text_key);
    void HideHelpMessage() { helpMessageWindow->HideIfOpen(); }

    void ShowInventory() { open(inventoryWindow); }
    void ShowChestWindow(std::string_view title, Inventory& inventory);
    void HideChestWindow() { chestWindow->Hide(); }
    void ShowItemInfo(Inventory& inventory, const SlotIdentifier& slot);
    void ShowItemInfo(const std::shared_ptr<ItemData>& item);
    void ShowLootItemInfo(const std::shared_ptr<ItemData>& item);
    void HideItemInfo();
    void SetItemInfoBackgroundTriggerActive(bool active);
    void UpdateInventoryGUI() { inventoryWindow->UpdateInventoryGUI(); }
    void SetInventoryCloseForbidden(bool forbidden, std::string_view message_key) {
        inventoryWindow->SetCloseForbidden(forbidden, message_key);
    }

    void ShowItemBuyWindow(StoresManager::StoreItemData& offer);
    void ShowConsumablesBuyWindow(StoresManager::StoreItemData& offer);
    void ShowItemSellWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot);
    void ShowItemUpgradeWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot,
                               CraftMode mode);
    void ShowItemLevelUpWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) {
        open(itemLevelUpWindow, item, slot);
    }
    void ShowItemQualityUpWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) {
        open(itemQualityUpWindow, item, slot);
    }
    void ShowItemMeltWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) {
        open(itemMeltWindow, item, slot);
    }
    void ShowTownChestWindow() { open(townChestWindow); }
    void ShowMagicChestWindow(MagicChest::Mode mode) { open(magicChestWindow, mode); }
    void ShowMagicChestInfoWindow(MagicChest::Mode mode) { open(magicChestInfoWindow, mode); }
    void HideMagicChestWindow();
    void ShowDroppedWindow(const std::vector<CountedItemData>& items) { open(itemsDroppedWindow, items); }
    void ShowItemPackInfoWindow(IAPStore::ItemPackType pack) { open(itemPackInfoWindow, pack); }
    void ShowCatInBagInfoWindow() { open(catInBagInfoWindow); }
    void ShowAdsOffInfoWindow() { open(adsOffInfoWindow); }
    void ShowFightInfoWindow(ArenaManager::FightDifficulty difficulty) { open(fightInfoWindow, difficulty); }

    void ShowSkillsWindow() { open(skillsWindow); }
    void ShowSkillPointsWindow();
    void ShowSkillInfoWindow(SkillData& skill) { open(skillInfoWindow, skill, skillsWindow.Get()); }
    void HideSkillInfoWindow() { skillInfoWindow->HideIfOpen(); }
    void SetSkillsWindowInteractable(bool interactable) { skillsWindow->SetInteractable(interactable); }
    void SetSkillsTabsHidden(bool hidden) { skillsWindow->SetSkillsTabsHidden(hidden); }
    void SetSkillsWindowCanImproveStats(bool can_improve) { skillsWindow->SetCanImproveStats(can_improve); }
    void SetSkillsCloseForbidden(bool forbidden, std::string_view message_key) {
        skillsWindow->SetCloseForbidden(forbidden, message_key);
    }
    void ShowConfirmResetPlayerStatsWindow() { open(statsResetWindow); }
    void ShowMasteryInfoWindow(MasteryData& mastery);
    void ShowTrainingWindow(MasteryType mastery) { open(trainingWindow, mastery); }
    void HideTrainingWindow() { trainingWindow->HideIfOpen(); }
    void ShowBreakTrainingConfirmation() { open(breakTrainingConfirmation); }
    void UpdateExpValue();

    void ShowBuffInfoWindow(GUIBuff& buff) { open(buffInfoWindow, buff); }
    void ShowShrineWindow(bool by_shrine);
    void ShowShrineCardInfoWindow(const ShrineCard& card) { open(shrineCardInfoWindow, card); }
    void ShowBackToTownConfirmation();
    void ShowEndLevelConfirmation();
    void ShowEndLevelTextWindow() { open(endLevelTextWindow); }
    void ShowResurrectionWindow() { open(resurrectionWindow); }
    void ShowLevelLootWindow() { open(levelLootWindow); }
    void ShowContinueLevelConfirmation();

    void ShowQuestWindow(Quest& quest) { questWindow->Show(quest); }
    void HideQuestWindow() { questWindow->Hide(); }
    void StashQuestWindow() { questWindow->Stash(); }
    void PopQuestWindow() { questWindow->Pop(); }

    void ShowMenuWindow() { open(menuWindow); }
    void ShowSettingsWindow() { open(settingsWindow); }
    void ShowFacebookWindow(std::string_view lang) { open(facebookWindow, lang, InvitationMode::Button); }
    void ShowFacebookWindow(InvitationMode mode);
    void ShowRateUsWindow(std::string_view lang) { open(rateUsWindow, lang, InvitationMode::Button); }
    void ShowRateUsWindow(InvitationMode mode);
    void ShowChooseStoreWindow() { open(chooseStoreWindow); }
    void ShowPayMethodWindow() { open(payMethodWindow); }

    GameEvent::Event<>& EventInventoryClosed() { return event_inventory_closed; }
    GameEvent::Event<>& EventSkillsClosed() { return event_skills_closed; }
    GameEvent::Event<>& EventTownChestClosed() { return event_chest_closed; }
    GameEvent::Event<>& EventInventoryCloseClicked() { return inventoryWindow->EventCloseClicked(); }
    GameEvent::Event<GUIInventoryTabType>& EventInventoryTabChanged() {
        return inventoryWindow->EventTabChanged();
    }
    WindowEvent& EventMessageWindowAction() { return messageWindow->EventWindowAction(); }
    WindowEvent& EventSystemMessageWindowAction() { return systemMessage->EventWindowAction(); }
    WindowEvent& EventHelpMessageWindowAction() { return helpMessageWindow->EventWindowAction(); }
    WindowEvent& EventChestWindowAction() { return chestWindow->EventWindowAction(); }
    WindowEvent& EventMagicChestWindowAction() { return magicChestWindow->EventWindowAction(); }
    WindowEvent& EventItemMeltWindowAction() { return itemMeltWindow->EventWindowAction(); }
    WindowEvent& EventItemLevelUpWindowAction() { return itemLevelUpWindow->EventWindowAction(); }
    WindowEvent& EventItemQualityUpWindowAction() { return itemQualityUpWindow->EventWindowAction(); }
    WindowEvent& EventTownerWindowAction() { return townerWindow->EventWindowAction(); }
    WindowEvent& EventFacebookWindowAction() { return facebookWindow->EventWindowAction(); }
    WindowEvent& EventChooseStoreWindowAction() { return chooseStoreWindow->EventWindowAction(); }
    WindowEvent& EventPayMethodWindowAction() { return payMethodWindow->EventWindowAction(); }
    WindowEvent& EventRewardMessageAction() { return rewardMessage->EventWindowAction(); }
    WindowEvent& EventItemMessageAction() { return itemMessage->EventWindowAction(); }
    WindowEvent& EventMagicChestDroppedAction() { return itemsDroppedWindow->EventWindowAction(); }

    void Describe(engine::Fields& fields) override;
    void Update() override;

private:
    /// What an item panel was opened for.
    enum class PanelUse { Owned, InLevel, OnlyShown };

    /// Shows it with these arguments and pauses the game.
    template <class Window, class... Arguments>
    void open(const engine::Ref<Window>& window, Arguments&&... arguments) {
        window->Show(std::forward<Arguments>(arguments)...);
        add_window(*window);
    }
    void add_window(GUIWindow& window);
    void remove_window(GUIWindow& window);
    /// Of a group of windows that take each other's place.
    void add_alone(GUIWindow& window, std::initializer_list<GUIWindow*> group);
    void add_message(GUIWindow& message);
    void show_message_over(GUIWindow& parent, std::string_view text_key);
    void react(GUIWindow& window, WindowAction action);
    void on_closed(GUIWindow& window);
    void on_escape();

    void on_menu_action(WindowAction action);
    void ask(std::string_view text_key, GUIWindow* parent, std::function<void()> on_yes,
             std::function<void()> otherwise = {});
    void ask_to_leave(void (*load_next_scene)());
    void reset_stats();
    void offer_skill_points_reset();
    void reset_skill_points();

    void add_panel(GUIWindow& panel, PanelUse use);
    void update_panel_triggers();
    bool is_some_panel_open() const;
    void on_panel_closed(GUIWindow& panel);
    void on_owned_item_action(WindowAction action);
    void on_level_item_action(WindowAction action);
    void on_gem_action(WindowAction action);
    void on_consumable_action(WindowAction action);
    void change_clothes();
    void move_to_town_chest();
    void take_from_town_chest(bool put_on);
    void insert_gem();
    void extract_gem();
    void take_from_chest();
    void after_taking_from_chest();
    void ask_to_delete(GUIWindow& panel);
    void play_collect_sound() const;

    std::vector<engine::Ref<GUIWindow>> all_windows;
    std::vector<engine::Ref<GUIWindow>> opened_windows;  // in the order of their opening

    // What the item panel shows. There is no inventory for an item on the ground, in the loot or in a store.
    Inventory* last_inventory = nullptr;
    SlotIdentifier last_slot;
    std::shared_ptr<ItemData> last_item;
    bool marked_items_insist = false;  // no click beside closes their panel
    PanelUse item_info_use = PanelUse::OnlyShown, consumables_use = PanelUse::OnlyShown;

    GUIQuestion question;  // in the system message
    GameEvent::EventInvoker<> event_inventory_closed, event_skills_closed, event_chest_closed;
};
