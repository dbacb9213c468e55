#include "windows/manager/game_windows_manager.h"

#include <algorithm>

#include "engine/input/input.h"
#include "gui/front/game_gui_base.h"
#include "gui/input/object_selector.h"
#include "rules/game_state.h"
#include "town/masteries/mastery_manager.h"

void GameWindowsManager::Describe(engine::Fields& fields) {
    ForEach([&fields](std::string_view name, auto& window) { fields(name, window); });
}

void GameWindowsManager::Init() {
    ForEach([this](std::string_view, auto& window) {
        if (window) all_windows.emplace_back(window.Get());
    });
    for (GUIWindow* window : all_windows) window->Init();
    for (GUIWindow* window : all_windows)
        if (window != questWindow)
            window->EventWindowAction().Connect(
                connections, [this, window](WindowAction action) { react(*window, action); });
}

void GameWindowsManager::Update() {
    if (engine::Input::WentDown(engine::Key::Escape)) on_escape();
    for (GUIWindow* window : all_windows)
        if (window) window->Tick();
}

void GameWindowsManager::add_window(GUIWindow& window) {
    // One that is still fading out comes to the top again, and a lesson may have let the game go on under it.
    std::erase_if(opened_windows, [&window](const GUIWindow* opened) { return opened == &window; });
    opened_windows.emplace_back(window);
    GameState::SetPaused(true);
}

void GameWindowsManager::remove_window(GUIWindow& window) {
    if (window.IsOpen()) return;  // somebody who heard of its closing has opened it again
    std::erase_if(opened_windows, [&window](const GUIWindow* opened) { return opened == &window; });
    const GameGUIBase* front = GameGUIBase::Instance();
    if (!(front ? front->IsSomeWindowShown() : IsSomeWindowShown())) GameState::SetPaused(false);
}

void GameWindowsManager::add_alone(GUIWindow& window, std::initializer_list<GUIWindow*> group) {
    add_window(window);
    for (GUIWindow* other : group)
        if (other && other != &window) other->HideIfOpen();
}

void GameWindowsManager::add_message(GUIWindow& message) {
    add_alone(message, {messageWindow, titledMessageWindow, helpMessageWindow, bigMessageWindow});
}

void GameWindowsManager::show_message_over(GUIWindow& parent, std::string_view text_key) {
    messageWindow->Show(text_key, &parent, false);
    messageWindow->SetParetsDisabled(true);
    add_alone(*messageWindow, {titledMessageWindow});
}

void GameWindowsManager::react(GUIWindow& window, WindowAction action) {
    using enum WindowAction;
    if (action == Closed) return on_closed(window);
    const auto is = [&window](const GUIWindow* other) { return &window == other; };

    if (is(menuWindow)) {
        on_menu_action(action);
    } else if (is(itemInfo)) {
        if (item_info_use == PanelUse::Owned) on_owned_item_action(action);
        if (item_info_use == PanelUse::InLevel) on_level_item_action(action);
    } else if (is(gemInfo)) {
        on_gem_action(action);
    } else if (is(consumablesInfo)) {
        if (consumables_use == PanelUse::Owned) on_consumable_action(action);
    } else if (is(inventoryWindow) || is(townChestWindow) || is(levelLootWindow)) {
        if (action == BackgroundClicked || action == TabChanged) HideItemInfo();
    } else if (is(skillsWindow)) {
        if (action == BackgroundClicked) skillInfoWindow->HideIfOpen();
    } else if (is(itemMessage) || is(shrineWindow)) {
        ObjectSelector::EnableSelection();
    } else if (is(resurrectionWindow)) {
        if (action == LackOfResources) show_message_over(window, "lack_of_resources");
        if (action == AdsNotReady) show_message_over(window, "ads.text.not_ready");
    } else if (action == YesClicked) {
        if (is(statsResetWindow)) reset_stats();
        if (is(skillPointsWindow)) offer_skill_points_reset();
        if (is(skillPointsResetWindow)) reset_skill_points();
        if (is(breakTrainingConfirmation)) MasteryManager::BreakTraining();
    }
}

void GameWindowsManager::on_closed(GUIWindow& window) {
    const auto is = [&window](const GUIWindow* other) { return &window == other; };

    // While it still counts as open.
    if (is(messageWindow) || is(helpMessageWindow) || is(systemMessage)) window.SetParetsDisabled(false);
    if (is(chestWindow)) ObjectSelector::EndInteraction();
    if (is(inventoryWindow) || is(chestWindow) || is(levelLootWindow)) HideItemInfo();
    if (is(skillsWindow)) skillInfoWindow->HideIfOpen();
    if (is(inventoryWindow)) event_inventory_closed.Run();
    if (is(skillsWindow)) event_skills_closed.Run();
    if (is(townChestWindow)) event_chest_closed.Run();

    remove_window(window);

    if (is(itemInfo) || is(gemInfo) || is(consumablesInfo)) on_panel_closed(window);
    if (is(chestWindow) && questWindow->IsShown()) questWindow->SetDisabled(false);
    if (is(chestWindow) || is(shrineWindow) || is(settingsWindow) ||
        (is(menuWindow) && !settingsWindow->IsOpen()))
        GameGUIBase::ShowHUD();
}

GUIWindow* GameWindowsManager::TopWindow() const {
    const auto last = std::find_if(opened_windows.rbegin(), opened_windows.rend(),
                                   [](const GUIWindow* window) { return window && window->IsOpen(); });
    return last != opened_windows.rend() ? last->Get() : nullptr;
}

void GameWindowsManager::on_escape() {
    if (GUIWindow* const window = TopWindow()) window->OnEscape();
}
