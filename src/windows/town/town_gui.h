#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "gui/front/game_gui_base.h"
#include "services/purchases/iap.h"
#include "town/stores/store_type.h"
#include "windows/town/buildings/store_mode.h"

class GUIWindow;
class LevelData;
class TownCamera;

/// The town's front: its hud and the windows of its buildings.
/// Outside the town nothing opens, and the events that it hands out never run.
class TownGUI : public GameGUIBase {
public:
    /// Whether the watchtower opens as a building, or its captain only speaks, or asks the hero to join.
    enum class WarriorsWindowMode : std::int32_t { Normal, Text, Task };
    /// The town's help positions. Those from 10 to 14 belong to the skills window's own overview.
    enum class HelpMessageMode : std::int32_t {
        Inventory,
        Weapons,
        Items,
        Gems,
        Potions,
        Weight,
        Character,
        Stats,
        Skills,
        SkillsOverview,
        Chest = 15,
        MagicChest,
        UseMagicKey,
        PotionsTab,
    };

    TownGUI();
    ~TownGUI() override;

    // The town's own windows count too.
    bool IsSomeWindowShown() const override;
    bool IsSomeWindowOpen() const override;

    // The buildings.
    /// One of the six, or the holiday's. The guard answers for a locked gate, and a holiday may speak first.
    static void ShowBuildingWindow(BuildingType building);
    /// The trader's offers.
    static void ShowSpecials();
    /// The same from somewhere else: the camera jumps to the store.
    static void GoToSpecials();
    static void ShowTrainingTab();
    static void UpdateLocked(BuildingType building);
    static void WarriorsWindowSetMode(WarriorsWindowMode mode, std::string_view text_key);
    /// Each keeper greets the hero at his next visit.
    static void SetNeedShowHello(bool need);
    /// Not for board and gate.
    static void SetWindowCloseButtonState(BuildingType building, bool is_shown);
    static void SetBlacksmithStoreType(StoresManager::StoreType type);
    static void SetMainStoreType(StoresManager::StoreType type);

    /// Of things that the hero has got already.
    static void ShowTownRewardWindow(BuildingType person, std::string_view text_key,
                                     const std::vector<CountedItemData>& items);
    static void ShowLevelWindow(LevelData& level, std::uint16_t map_level_id, bool left_position,
                                GUIWindow* parent_window);
    /// Whatever keeps it from starting is told in a message.
    static void InitiateIAPPurchase(IAP::IAPProduct product);
    static void SetManualHolidayObjectEnabled(std::string_view key, bool enabled);

    // The hud.
    static void ShowSkillsButton();
    static void ShowChestButton();
    static void HideChestButton();
    static void ShowMagicChestButton();
    static void HideMagicChestButton();
    static void ShowIapStoreButton();
    static void SetTutorialSwipeShown(bool shown);
    using GameGUIBase::HideHelpMessageAttentionMark;
    using GameGUIBase::ShowHelpMessage;
    static void ShowHelpMessage(std::string_view text_key, HelpMessageMode position, bool show_button);
    static void HideHelpMessageAttentionMark(HelpMessageMode position);

    /// The building is the one that was opened last. These two outlast the scene.
    static GameEvent::Event<BuildingType, WindowAction>& EventBuildingAction();
    static GameEvent::Event<BuildingType, std::int32_t>& EventBuildingTabOpened();
    static WindowEvent& EventGuildWindowAction();
    static WindowEvent& EventLevelWindowAction();
    static WindowEvent& EventTownRewardWindowAction();
    static GameEvent::Event<StoreMode>& EventBlacksmithStoreShowAction();
    static GameEvent::Event<>& EventSkillsButtonClick();
    static GameEvent::Event<>& EventChestButtonClick();
    static GameEvent::Event<>& EventMagicChestButtonClick();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;

private:
    struct Parts;
    friend class TownHud;  // its buttons come and go by the rule of all others

    /// Null outside the town.
    static Parts* current_parts();

    void onSaveLoaded() override;
    void showHud() override;
    void hideHud() override;
    void addAttentionMark(GUIAttentionMark& mark) override;
    void removeAttentionMark(GUIAttentionMark& mark) override;
    void updatePlayerHP() override;

    void listen_to_the_street();
    void save_when_windows_close();

    engine::Ref<TownCamera> townCamera;
    std::string ambientSound;  // music
    std::unique_ptr<Parts> parts;
};
