#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "core/animations/animation_base.h"
#include "core/engine_types.h"
#include "engine/drawing/sprite.h"
#include "engine/scene/component.h"
#include "rules/building_type.h"
#include "rules/item_type.h"
#include "rules/price.h"
#include "rules/reward.h"
#include "rules/window_types.h"

namespace engine {
class Button;
class Rectangle;
}  // namespace engine
class GUIAttentionMark;
class GameWindowsManager;

/// How an amount of gold or diamonds is shown.
struct GUICurrencySettings {
    engine::Asset<engine::Sprite> sprite;
    Color color{0, 0, 0, 0};

    void Describe(engine::Fields& fields);
};

/// The interface of the current scene, for whoever has something to show. A level and the town each have
/// their own kind. In a scene without one nothing opens, no event runs, and questions get plain answers.
/// Its source stands with the windows that it opens, in windows/manager/.
class GameGUIBase : public engine::Component {
public:
    GameGUIBase();
    ~GameGUIBase() override;

    /// Null in a scene without an interface.
    static GameGUIBase* Instance();
    /// While one is, the game is paused.
    virtual bool IsSomeWindowShown() const;
    /// Leaves out those that fade out: what the player does now is no longer meant for them.
    virtual bool IsSomeWindowOpen() const;

    // The hud.
    static void ShowHUD();
    static void HideHUD();
    static bool IsHudShown();
    static void ShowInventoryButton();
    static void HideInventoryButton();
    static void ShowMenuButton();
    static void UpdatePlayerHP();
    /// Marks that are made while the game runs pulse with the others.
    static void AddAttentionMark(GUIAttentionMark& mark);
    static void RemoveAttentionMark(GUIAttentionMark& mark);

    // Messages. The plain, the titled and the big one and the help take each other's place.
    /// A text in quotes must not count as the flag.
    static void ShowMessage(std::string_view text_key, std::same_as<bool> auto show_button) {
        show_message(text_key, show_button);
    }
    static void ShowMessage(std::string_view text_key, std::string_view button_text_key);
    static void ShowMessageText(std::string_view text, bool show_button);
    static void ShowTitledMessage(std::string_view title_key, std::string_view text_key, bool show_button);
    static void ShowBigMessage(std::string_view text_key, bool show_button);
    /// A question; its answer comes through `EventSystemMessageWindowAction`.
    static void ShowSystemMessage(std::string_view text_key);
    static void ShowSystemMessageText(std::string_view text);
    /// When there is nothing left to ask.
    static void HideSystemMessage();
    static void ShowItemMessage(std::string_view text, const engine::Asset<engine::Sprite>& icon);
    static void ShowItemMessage(std::string_view text, const std::shared_ptr<ItemData>& item);
    static void ShowItemMessage(std::string_view text, const CountedItemData& item);
    static void ShowItemMessage(std::string_view text, const std::vector<CountedItemData>& items);
    static void ShowRewardMessage(std::string_view text, const Reward& reward, RewardMessageMode mode);
    static void ShowRewardMessage(std::string_view text_key, std::string_view button_text_key,
                                  const Reward& reward, RewardMessageMode mode);
    static void ShowRewardMessage(std::string_view text, const CountedItemData& item);
    static void ShowTrainingEndedMessage();
    static void ShowTownerWindow(std::string_view text_key, TownerImageMode image, TownerMode mode,
                                 BuildingType person);
    static void ShowTownerWindow(std::span<const std::string_view> text_keys, TownerImageMode image,
                                 TownerMode mode, BuildingType person);

    // Help. Its OK button doesn't close it: whoever shows it hides or replaces it.
    static void ShowHelpMessage(std::string_view text_key);
    /// At one of the scene's help positions, whose mark lights up. Without a button only its control can be
    /// used.
    static void ShowHelpMessage(std::string_view text_key, int position, bool show_button);
    static void ShowHelpMessage(std::string_view text_key, engine::SceneObject* position,
                                engine::Rectangle* cutout);
    static void HideHelpMessageAttentionMark(int position);
    /// At the marked item of the open inventory or chest.
    static void ShowMarkedItemHelp(std::string_view text_key);
    static void HideHelpMessage();

    // Items and chests.
    static void ShowInventory();
    static void ShowChestWindow(std::string_view title, Inventory& inventory);
    static void HideChestWindow();
    static void ShowItemInfo(Inventory& inventory, const SlotIdentifier& slot);
    /// Of an item lying in the level: to take it or to wear it.
    static void ShowItemInfo(const std::shared_ptr<ItemData>& item);
    static void ShowLootItemInfo(const std::shared_ptr<ItemData>& item);
    static void HideItemInfoWindow();
    static void SetItemInfoBackgroundTriggerActive(bool active);
    static GUIInventoryTabType InventoryTab();
    static void UpdateInventoryGUI();
    /// Whoever tries to close it meanwhile gets the message.
    static void SetInventoryCloseForbidden(bool forbidden, std::string_view message_key);

    // Stores, smith and chests of the town.
    static void ShowItemBuyWindow(StoresManager::StoreItemData& offer);
    static void ShowConsumablesBuyWindow(StoresManager::StoreItemData& offer);
    static void ShowItemSellWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot);
    static void ShowItemUpgradeWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot,
                                      CraftMode mode);
    static void ShowItemLevelUpWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot);
    static void ShowItemQualityUpWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot);
    static void ShowItemMeltWindow(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot);
    static void ShowTownChestWindow();
    static void ShowMagicChestWindow(MagicChest::Mode mode);
    static void ShowMagicChestInfoWindow(MagicChest::Mode mode);
    static void HideMagicChestWindow();
    static void ShowDroppedWindow(const std::vector<CountedItemData>& items);
    static void ShowItemPackInfoWindow(IAPStore::ItemPackType pack);
    static void ShowCatInBagInfoWindow();
    static void ShowAdsOffInfoWindow();
    static void ShowFightInfoWindow(ArenaManager::FightDifficulty difficulty);

    // How the hero grows.
    static void ShowSkillsWindow();
    static void ShowSkillPointsWindow();
    static void ShowSkillInfoWindow(SkillData& skill);
    static void HideSkillInfoWindow();
    static void SetSkillsWindowInteractable(bool interactable);
    static void SetSkillsTabsHidden(bool hidden);
    static void SetSkillsWindowCanImproveStats(bool can_improve);
    static void SetSkillsWindowCloseForbidden(bool forbidden, std::string_view message_key);
    static void ShowConfirmResetPlayerStatsWindow();
    static void ShowMasteryInfoWindow(MasteryData& mastery);
    static void ShowTrainingWindow(MasteryType mastery);
    static void HideTrainingInfoWindow();
    static void ShowBreakTrainingConfirmation();
    static void UpdateExpValue();

    // In a level and at its end.
    static void ShowBuffInfoWindow(GUIBuff& buff);
    static void ShowShrineWindow(bool by_shrine);
    static void ShowShrineCardInfoWindow(const ShrineCard& card);
    static void ShowBackToTownConfirmation();
    static void ShowEndLevelConfirmation();
    static void ShowEndLevelTextWindow();
    static void ShowResurrectionWindow();
    static void ShowLevelLootWindow();
    /// Whoever doesn't say yes loses the saved run.
    static void ShowContinueLevelConfirmation();

    // The quest tracker. It never pauses the game.
    static void ShowQuestWindow(Quest& quest);
    static void HideQuestWindow();
    static void StashQuestWindow();
    static void PopQuestWindow();

    // Menu, settings and invitations.
    static void ShowMenuWindow();
    static void ShowSettingsWindow();
    static void ShowFacebookWindow(std::string_view lang);
    static void ShowFacebookWindow(InvitationMode mode);
    static void ShowRateUsWindow(std::string_view lang);
    static void ShowRateUsWindow(InvitationMode mode);
    static void ShowChooseStoreWindow();
    static void ShowPayMethodWindow();
    void HideItemInfo() { HideItemInfoWindow(); }
    void HideTrainingWindow() { HideTrainingInfoWindow(); }

    // The events end with their scene.
    static GameEvent::Event<bool>& EventHudShown();
    static GameEvent::Event<AnimationBase::AnimationAction>& EventInventoryButtonAnimation();
    static GameEvent::Event<>& EventInventoryOpen();  // before it opens
    static GameEvent::Event<>& EventItemInfoOpen();   // after it has
    static GameEvent::Event<>& EventInventoryClosed();
    static GameEvent::Event<>& EventInventoryCloseClicked();
    static GameEvent::Event<>& EventSkillsClosed();
    static GameEvent::Event<>& EventTownChestClosed();
    static GameEvent::Event<GUIInventoryTabType>& EventInventoryTabChanged();
    static WindowEvent& EventMessageWindowAction();
    static WindowEvent& EventSystemMessageWindowAction();
    static WindowEvent& EventHelpMessageWindowAction();
    static WindowEvent& EventChestWindowAction();
    static WindowEvent& EventMagicChestWindowAction();
    static WindowEvent& EventItemMeltWindowAction();
    static WindowEvent& EventItemLevelUpWindowAction();
    static WindowEvent& EventItemQualityUpWindowAction();
    static WindowEvent& EventTownerWindowAction();
    static WindowEvent& EventFacebookWindowAction();
    static WindowEvent& EventChooseStoreWindowAction();
    static WindowEvent& EventPayMethodWindowAction();
    static WindowEvent& EventRewardMessageWindowAction();
    static WindowEvent& EventItemMessageWindowAction();
    static WindowEvent& EventMagicChestDroppedAction();

    // Colours and sounds that all windows share.
    static Color GoodColor();
    static Color BadColor();
    static Color NormalEffectTextColor();
    static Color MagicEffectTextColor();
    static Color ForgeEffectTextColor();
    static Color LowLevelItemTooltipColor();
    static Color FitLevelItemTooltipColor();
    static Color HighLevelItemTooltipColor();
    /// White for an unknown quality.
    static Color GetItemQualityColor(ItemQuality quality);
    /// Of the stars that stand for an item's level; grey without star colours.
    static Color GetStarsColor(std::uint64_t level);
    static std::int32_t NumGemStarsColors();
    static GUICurrencySettings GetGUICurrencySettings(CurrencyType currency);
    static void PlayWindowSound();

    void Describe(engine::Fields& fields) override;
    /// Shows the hud at once when the save game is loaded already.
    void Created() override;
    void Update() override;

protected:
    virtual void onSaveLoaded();
    virtual void showHud();
    virtual void hideHud();
    virtual void addAttentionMark(GUIAttentionMark&) {}
    virtual void removeAttentionMark(GUIAttentionMark&) {}
    virtual void updatePlayerHP() = 0;

    // The rule of all buttons of a hud. Either may be missing.
    static void show_button(engine::Button* button, AnimationBase* animation);
    static void hide_button(engine::Button* button, AnimationBase* animation);

private:
    static GameWindowsManager* windows();
    static void show_message(std::string_view text_key, bool show_button);
    void on_inventory_button_click();
    void on_menu_button_click();

    engine::Ref<GameWindowsManager> windowsManager;
    std::vector<HelpMessageSettings> helpMessageSettings;  // by position
    engine::Ref<engine::Button> inventoryButton, menuButton;
    std::unique_ptr<AnimationBase> inventoryButtonShowAnimation, menuButtonShowAnimation;
    std::unique_ptr<AnimationBase> inventoryButtonPressAnimation, menuButtonPressAnimation;

    bool is_hud_shown = false;
    GameEvent::EventInvoker<> event_inventory_open, event_item_info_open;
    GameEvent::EventInvoker<bool> event_hud_shown;
    GameEvent::EventConnections profile_loaded_connection;
};
