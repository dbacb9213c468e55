#pragma once

#include <functional>
#include <initializer_list>
#include <vector>

#include "gui/front/i_windows_manager.h"
#include "gui/widgets/gui_question.h"
#include "items/inventory/inventory_bag.h"
#include "windows/manager/scene_windows.h"

/// Opens the windows of a scene, keeps the game paused while one is open, and carries out what the player
/// chooses in them. The game reaches it only through `GameGUIBase`.
///
/// - game_windows_manager.cpp: which windows are open, and what follows when one closes;
/// - game_windows_opening.cpp: the ways to open them;
/// - game_windows_questions.cpp: the menu, the confirmations and what is done on a yes;
/// - game_windows_items.cpp: the three panels that show an item, and the moves they ask for.
class GameWindowsManager : public IWindowsManager, public SceneWindows {
public:
    void Init() override;
    bool IsSomeWindowShown() const override { return !opened_windows.empty(); }
    bool IsSomeWindowOpen() const override { return TopWindow() != nullptr; }
    /// Of those that are not fading out. Null without one.
    GUIWindow* TopWindow() const;
    GUIInventoryTabType InventoryTab() const override { return inventoryWindow->CurrentTab(); }

    void ShowMessage(std::string_view text_key, bool show_button) override;
    void ShowHelpMessage(std::string_view text_key, const HelpMessageSettings& settings,
                         bool show_button) override;
    void ShowMessage(std::string_view text_key, std::string_view button_text_key) override;
    void ShowMessageText(std::string_view text, bool show_button) override;
    void ShowTitledMessage(std::string_view title_key, std::string_view text_key, bool show_button) override;
    void ShowBigMessage(std::string_view text_key, bool show_button) override;
    void ShowSystemMessage(std::string_view text_key) override;
    void ShowSystemMessageText(std::string_view text) override;
    void ShowItemMessage(std::string_view text, const engine::Asset<engine::Sprite>& icon) override;
    void ShowItemMessage(std::string_view text, const std::shared_ptr<ItemData>& item) override;
    void ShowItemMessage(std::string_view text, const CountedItemData& item) override;
    void ShowItemMessage(std::string_view text, const std::vector<CountedItemData>& items) override;
    void ShowRewardMessage(std::string_view text, const Reward& reward, RewardMessageMode mode) override;
    void ShowRewardMessage(std::string_view text_key, std::string_view button_text_key, const Reward& reward,
                           RewardMessageMode mode) override;
    void ShowRewardMessage(std::string_view text, const CountedItemData& item) override;
    void ShowTrainingEndedMessage() override;
    void ShowTownerWindow(std::string_view text_key, TownerImageMode image, TownerMode mode,
                          BuildingType person) override;
    void ShowTownerWindow(std::span<const std::string_view> text_keys, TownerImageMode image, TownerMode mode,
                          BuildingType person) override;

    void ShowHelpMessage(std::string_view text_key) override;
    void ShowMarkedItemHelp(std::string_view text_key) override;
    void HideHelpMessage() override;

    void ShowInventory() override;
    void ShowChestWindow(std::string_view title, Inventory& inventory) override;
    void HideChestWindow() override;
    void ShowItemInfo(Inventory& inventory, const SlotIdentifier& slot) override;
    void ShowItemInfo(const std::shared_ptr<ItemData>& item) override;
    void ShowLootItemInfo(const std::shared_ptr<ItemData>& item) override;
    void HideItemInfo() override;
    void SetItemInfoBackgroundTriggerActive(bool active) override;
    void UpdateInventoryGUI() override;
    void SetInventoryCloseForbidden(bool forbidden, std::string_view message_key) override;

    void ShowItemBuyWindow(StoresManager::StoreItemData& offer) override;
    void ShowConsumablesBuyWindow(StoresManager::StoreItemData& offer) override;
    void ShowItemSellWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) override;
    void ShowItemUpgradeWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot,
                               CraftMode mode) override;
    void ShowItemLevelUpWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) override;
    void ShowItemQualityUpWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) override;
    void ShowItemMeltWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot) override;
    void ShowTownChestWindow() override;
    void ShowMagicChestWindow(MagicChest::Mode mode) override;
    void ShowMagicChestInfoWindow(MagicChest::Mode mode) override;
    void HideMagicChestWindow() override;
    void ShowDroppedWindow(const std::vector<CountedItemData>& items) override;
    void ShowItemPackInfoWindow(IAPStore::ItemPackType pack) override;
    void ShowCatInBagInfoWindow() override;
    void ShowAdsOffInfoWindow() override;
    void ShowFightInfoWindow(ArenaManager::FightDifficulty difficulty) override;

    void ShowSkillsWindow() override;
    void ShowSkillPointsWindow() override;
    void ShowSkillInfoWindow(SkillData& skill) override;
    void HideSkillInfoWindow() override;
    void SetSkillsWindowInteractable(bool interactable) override;
    void SetSkillsTabsHidden(bool hidden) override;
    void SetSkillsWindowCanImproveStats(bool can_improve) override;
    void SetSkillsCloseForbidden(bool forbidden, std::string_view message_key) override;
    void ShowConfirmResetPlayerStatsWindow() override;
    void ShowMasteryInfoWindow(MasteryData& mastery) override;
    void ShowTrainingWindow(MasteryType mastery) override;
    void HideTrainingWindow() override;
    void ShowBreakTrainingConfirmation() override;
    void UpdateExpValue() override;

    void ShowBuffInfoWindow(GUIBuff& buff) override;
    void ShowShrineWindow(bool by_shrine) override;
    void ShowShrineCardInfoWindow(const ShrineCard& card) override;
    void ShowBackToTownConfirmation() override;
    void ShowEndLevelConfirmation() override;
    void ShowEndLevelTextWindow() override;
    void ShowResurrectionWindow() override;
    void ShowLevelLootWindow() override;
    void ShowContinueLevelConfirmation() override;

    void ShowQuestWindow(Quest& quest) override;
    void HideQuestWindow() override;
    void StashQuestWindow() override;
    void PopQuestWindow() override;

    void ShowMenuWindow() override;
    void ShowSettingsWindow() override;
    void ShowFacebookWindow(std::string_view lang) override;
    void ShowFacebookWindow(InvitationMode mode) override;
    void ShowRateUsWindow(std::string_view lang) override;
    void ShowRateUsWindow(InvitationMode mode) override;
    void ShowChooseStoreWindow() override;
    void ShowPayMethodWindow() override;

    GameEvent::Event<>& EventInventoryClosed() override { return event_inventory_closed; }
    GameEvent::Event<>& EventSkillsClosed() override { return event_skills_closed; }
    GameEvent::Event<>& EventTownChestClosed() override { return event_chest_closed; }
    GameEvent::Event<>& EventInventoryCloseClicked() override { return inventoryWindow->EventCloseClicked(); }
    GameEvent::Event<GUIInventoryTabType>& EventInventoryTabChanged() override {
        return inventoryWindow->EventTabChanged();
    }
    WindowEvent& EventMessageWindowAction() override { return messageWindow->EventWindowAction(); }
    WindowEvent& EventSystemMessageWindowAction() override { return systemMessage->EventWindowAction(); }
    WindowEvent& EventHelpMessageWindowAction() override { return helpMessageWindow->EventWindowAction(); }
    WindowEvent& EventChestWindowAction() override { return chestWindow->EventWindowAction(); }
    WindowEvent& EventMagicChestWindowAction() override { return magicChestWindow->EventWindowAction(); }
    WindowEvent& EventItemMeltWindowAction() override { return itemMeltWindow->EventWindowAction(); }
    WindowEvent& EventItemLevelUpWindowAction() override { return itemLevelUpWindow->EventWindowAction(); }
    WindowEvent& EventItemQualityUpWindowAction() override {
        return itemQualityUpWindow->EventWindowAction();
    }
    WindowEvent& EventTownerWindowAction() override { return townerWindow->EventWindowAction(); }
    WindowEvent& EventFacebookWindowAction() override { return facebookWindow->EventWindowAction(); }
    WindowEvent& EventChooseStoreWindowAction() override { return chooseStoreWindow->EventWindowAction(); }
    WindowEvent& EventPayMethodWindowAction() override { return payMethodWindow->EventWindowAction(); }
    WindowEvent& EventRewardMessageAction() override { return rewardMessage->EventWindowAction(); }
    WindowEvent& EventItemMessageAction() override { return itemMessage->EventWindowAction(); }
    WindowEvent& EventMagicChestDroppedAction() override { return itemsDroppedWindow->EventWindowAction(); }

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
