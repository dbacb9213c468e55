#include <exception>
#include <optional>

#include "gui/cameras/town_camera.h"
#include "gui/front/silent_events.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "save/game_settings.h"
#include "town/building_windows.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "town/feasts/town_decoration.h"
#include "windows/town/town_gui_parts.h"

// What others ask of the town's front, handed on to the part that does it.

namespace {

WindowEvent& actions_of(GUIWindow* window) {
    return window ? window->EventWindowAction() : SilentEvents::Fresh().window;
}

/// Only two of the stores have to be started first.
bool is_chosen_store_ready() {
    using enum IAP::StoreType;
    const IAP::StoreType chosen = GameSettings::ParametersCurrent().StoreType;
    if (chosen == RuStore) return IAP::IsInit(RuStore);
    return (chosen != Google && chosen != Unknown) || IAP::IsInit(Google);
}

}  // namespace

TownGUI::Parts* TownGUI::current_parts() {
    auto* const town = dynamic_cast<TownGUI*>(Instance());
    return town ? town->parts.get() : nullptr;
}

void TownGUI::ShowBuildingWindow(BuildingType building) {
    Parts* const town = current_parts();
    if (town && GameState::IsSaveLoaded()) town->windows.ShowBuilding(building);
}

void TownGUI::ShowSpecials() {
    Parts* const town = current_parts();
    if (town && !SeasonsAndHolidaysManager::ShowSpecialBuildingWindow(BuildingType::Store))
        town->windows.ShowTab(BuildingType::Store, GameLock::StoreTabs::Specials);
}

void TownGUI::GoToSpecials() {
    ShowSpecials();
    if (auto* town = dynamic_cast<TownGUI*>(Instance()))
        town->townCamera->SetCameraToBuilding(BuildingType::Store);
}

void TownGUI::ShowTrainingTab() {
    if (Parts* town = current_parts())
        town->windows.ShowTab(BuildingType::Watchtower, GameLock::WatchtowerTabs::Training);
}

void TownGUI::UpdateLocked(BuildingType building) {
    if (Parts* town = current_parts()) town->windows.UpdateLocked(building);
}

void TownGUI::WarriorsWindowSetMode(WarriorsWindowMode mode, std::string_view text_key) {
    if (Parts* town = current_parts()) town->windows.SetWarriorsMode(mode, text_key);
}

void TownGUI::SetNeedShowHello(bool need) {
    if (Parts* town = current_parts()) town->windows.SetNeedShowHello(need);
}

void TownGUI::SetWindowCloseButtonState(BuildingType building, bool is_shown) {
    Parts* const town = current_parts();
    if (!town || building == BuildingType::Board) return;
    if (GUITownBuildingWindow* window = town->windows.WindowOf(building))
        window->SetCloseButtonVisible(is_shown);
}

void TownGUI::SetBlacksmithStoreType(StoresManager::StoreType type) {
    if (Parts* town = current_parts(); town && town->windows.blacksmithStoreTab)
        town->windows.blacksmithStoreTab->SetStoreType(type);
}

void TownGUI::SetMainStoreType(StoresManager::StoreType type) {
    if (Parts* town = current_parts(); town && town->windows.mainStoreTab)
        town->windows.mainStoreTab->SetStoreType(type);
}

void TownGUI::ShowTownRewardWindow(BuildingType person, std::string_view text_key,
                                   const std::vector<CountedItemData>& items) {
    if (Parts* town = current_parts()) town->windows.ShowReward(person, text_key, items);
}

void TownGUI::ShowLevelWindow(LevelData& level, std::uint16_t map_level_id, bool left_position,
                              GUIWindow* parent_window) {
    if (Parts* town = current_parts(); town && town->windows.levelWindow)
        town->windows.levelWindow->Show(level, map_level_id, left_position, parent_window);
}

void TownGUI::InitiateIAPPurchase(IAP::IAPProduct product) {
    if (product == IAP::IAPProduct::Unknown) return ShowMessage("something_went_wrong", "ok_button");
    if (!is_chosen_store_ready()) return ShowMessage("iap.error.no_init_message", "ok_button");
    try {
        IAP::InitiatePurchase(product);
    } catch (const std::exception&) {
        ShowMessage("something_went_wrong", "ok_button");
    }
}

void TownGUI::SetManualHolidayObjectEnabled(std::string_view key, bool enabled) {
    TownDecoration::SetManualHolidayObjectEnabled(key, enabled);
}

void TownGUI::ShowSkillsButton() {
    if (Parts* town = current_parts()) town->hud.skills.Show();
}

void TownGUI::ShowChestButton() {
    if (Parts* town = current_parts()) town->hud.chest.Show();
}

void TownGUI::HideChestButton() {
    if (Parts* town = current_parts()) town->hud.chest.Hide();
}

void TownGUI::ShowMagicChestButton() {
    if (Parts* town = current_parts()) town->hud.magicChest.Show();
}

void TownGUI::HideMagicChestButton() {
    if (Parts* town = current_parts()) town->hud.magicChest.Hide();
}

void TownGUI::ShowIapStoreButton() {
    if (Parts* town = current_parts()) town->hud.iapStore.Show();
}

void TownGUI::SetTutorialSwipeShown(bool shown) {
    if (Parts* town = current_parts()) town->hud.SetSwipeShown(shown);
}

void TownGUI::ShowHelpMessage(std::string_view text_key, HelpMessageMode position, bool show_button) {
    if (current_parts()) ShowHelpMessage(text_key, static_cast<int>(position), show_button);
}

void TownGUI::HideHelpMessageAttentionMark(HelpMessageMode position) {
    if (current_parts()) HideHelpMessageAttentionMark(static_cast<int>(position));
}

GameEvent::Event<BuildingType, WindowAction>& TownGUI::EventBuildingAction() {
    return BuildingWindows::EventBuildingAction;
}

GameEvent::Event<BuildingType, std::int32_t>& TownGUI::EventBuildingTabOpened() {
    return BuildingWindows::EventBuildingTabOpened;
}

WindowEvent& TownGUI::EventGuildWindowAction() {
    return actions_of(current_parts() ? current_parts()->windows.guildWindow.Get() : nullptr);
}

WindowEvent& TownGUI::EventLevelWindowAction() {
    return actions_of(current_parts() ? current_parts()->windows.levelWindow.Get() : nullptr);
}

WindowEvent& TownGUI::EventTownRewardWindowAction() {
    return actions_of(current_parts() ? current_parts()->windows.townRewardWindow.Get() : nullptr);
}

GameEvent::Event<StoreMode>& TownGUI::EventBlacksmithStoreShowAction() {
    GUIStoreTab* const tab = current_parts() ? current_parts()->windows.blacksmithStoreTab.Get() : nullptr;
    static std::optional<GameEvent::EventInvoker<StoreMode>> silent;
    return tab ? tab->EventShowAction() : silent.emplace();
}

GameEvent::Event<>& TownGUI::EventSkillsButtonClick() {
    return current_parts() ? current_parts()->hud.skills.event_click : SilentEvents::Fresh().plain;
}

GameEvent::Event<>& TownGUI::EventChestButtonClick() {
    return current_parts() ? current_parts()->hud.chest.event_click : SilentEvents::Fresh().plain;
}

GameEvent::Event<>& TownGUI::EventMagicChestButtonClick() {
    return current_parts() ? current_parts()->hud.magicChest.event_click : SilentEvents::Fresh().plain;
}
