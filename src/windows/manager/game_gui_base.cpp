#include "gui/front/game_gui_base.h"

#include <string>
#include <utility>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/files/game_log.h"
#include "engine/interface/control.h"
#include "gui/front/gui_style.h"
#include "gui/front/help_message_settings.h"
#include "gui/front/silent_events.h"
#include "gui/hud/attention_mark_base.h"
#include "levels/level.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "windows/manager/game_windows_manager.h"

namespace {
engine::Ref<GameGUIBase> instance;
}  // namespace

GameGUIBase::GameGUIBase() = default;
GameGUIBase::~GameGUIBase() = default;

GameGUIBase* GameGUIBase::Instance() {
    return instance;
}

GameWindowsManager* GameGUIBase::windows() {
    return instance ? instance->windowsManager.Get() : nullptr;
}

bool GameGUIBase::IsSomeWindowShown() const {
    return windowsManager && windowsManager->IsSomeWindowShown();
}

bool GameGUIBase::IsSomeWindowOpen() const {
    return windowsManager && windowsManager->IsSomeWindowOpen();
}

void GameGUIBase::ShowHUD() {
    if (instance) instance->showHud();
}

void GameGUIBase::HideHUD() {
    if (instance) instance->hideHud();
}

bool GameGUIBase::IsHudShown() {
    return instance && instance->is_hud_shown;
}

void GameGUIBase::ShowInventoryButton() {
    if (instance) show_button(instance->inventoryButton, instance->inventoryButtonShowAnimation.get());
}

void GameGUIBase::HideInventoryButton() {
    if (instance) hide_button(instance->inventoryButton, instance->inventoryButtonShowAnimation.get());
}

void GameGUIBase::ShowMenuButton() {
    if (instance) show_button(instance->menuButton, instance->menuButtonShowAnimation.get());
}

void GameGUIBase::UpdatePlayerHP() {
    if (instance) instance->updatePlayerHP();
}

void GameGUIBase::AddAttentionMark(GUIAttentionMark& mark) {
    if (instance) instance->addAttentionMark(mark);
}

void GameGUIBase::RemoveAttentionMark(GUIAttentionMark& mark) {
    if (instance) instance->removeAttentionMark(mark);
}

void GameGUIBase::ShowHelpMessage(std::string_view text_key, int position, bool show_button) {
    if (!windows()) return;
    if (position < 0 || std::cmp_greater_equal(position, instance->helpMessageSettings.size()))
        return GameLog::Error("GameGUIBase::ShowHelpMessage: help window settings unavailable: " +
                              std::to_string(position));
    HelpMessageSettings settings = instance->helpMessageSettings[static_cast<std::size_t>(position)];
    settings.Index = position;
    if (!settings.AttentionMark.empty()) AttentionMarkBase::SetMarkActive(settings.AttentionMark, true);
    windows()->ShowHelpMessage(text_key, settings, show_button);
}

void GameGUIBase::ShowHelpMessage(std::string_view text_key, engine::SceneObject* position,
                                  engine::Rectangle* cutout) {
    HelpMessageSettings settings;
    settings.Position = position;
    settings.CutoutRect = cutout;
    if (windows()) windows()->ShowHelpMessage(text_key, settings, false);
}

void GameGUIBase::HideHelpMessageAttentionMark(int position) {
    if (!instance || position < 0 || std::cmp_greater_equal(position, instance->helpMessageSettings.size()))
        return;
    const std::string& key = instance->helpMessageSettings[static_cast<std::size_t>(position)].AttentionMark;
    if (!key.empty()) AttentionMarkBase::SetMarkActive(key, false);
}

GameEvent::Event<bool>& GameGUIBase::EventHudShown() {
    return instance ? instance->event_hud_shown : SilentEvents::Fresh().flag;
}

GameEvent::Event<AnimationBase::AnimationAction>& GameGUIBase::EventInventoryButtonAnimation() {
    if (!instance || !instance->inventoryButtonShowAnimation) return SilentEvents::Fresh().animation;
    return instance->inventoryButtonShowAnimation->EventAction();
}

GameEvent::Event<>& GameGUIBase::EventInventoryOpen() {
    return instance ? instance->event_inventory_open : SilentEvents::Fresh().plain;
}

GameEvent::Event<>& GameGUIBase::EventItemInfoOpen() {
    return instance ? instance->event_item_info_open : SilentEvents::Fresh().plain;
}

void GameGUIBase::Describe(engine::Fields& fields) {
    fields.Optional("windowsManager", windowsManager);
    fields("helpMessageSettings", helpMessageSettings);
    fields.Optional("inventoryButton", inventoryButton);
    fields.Optional("menuButton", menuButton);
    fields("inventoryButtonShowAnimation", inventoryButtonShowAnimation);
    fields("menuButtonShowAnimation", menuButtonShowAnimation);
    fields("inventoryButtonPressAnimation", inventoryButtonPressAnimation);
    fields("menuButtonPressAnimation", menuButtonPressAnimation);
}

void GameGUIBase::Created() {
    instance = this;
    SilentEvents::Fresh();
    if (windowsManager) {
        GUIStyle::SetCurrent(windowsManager->Object().Find<GUIStyle>());
        windowsManager->Init();
    }
    if (inventoryButton)
        inventoryButton->Clicked().Connect(connections, [this] { on_inventory_button_click(); });
    if (menuButton) menuButton->Clicked().Connect(connections, [this] { on_menu_button_click(); });
    if (GameState::IsSaveLoaded())
        onSaveLoaded();
    else
        GameState::EventSaveLoaded().Connect(profile_loaded_connection, [this] { onSaveLoaded(); });
}

void GameGUIBase::Update() {
    for (AnimationBase* animation : {inventoryButtonShowAnimation.get(), menuButtonShowAnimation.get(),
                                     inventoryButtonPressAnimation.get(), menuButtonPressAnimation.get()})
        if (animation) animation->Update();
}

void GameGUIBase::onSaveLoaded() {
    profile_loaded_connection.DisconnectAll();
    showHud();
}

void GameGUIBase::showHud() {
    if (!GameLock::IsLocked(GameLock::Feature::Inventory) && (Level::IsTown() || Level::IsDungeon()))
        show_button(inventoryButton, inventoryButtonShowAnimation.get());
    show_button(menuButton, menuButtonShowAnimation.get());
    is_hud_shown = true;
    event_hud_shown.Run(true);
}

void GameGUIBase::hideHud() {
    hide_button(inventoryButton, inventoryButtonShowAnimation.get());
    hide_button(menuButton, menuButtonShowAnimation.get());
    is_hud_shown = false;
    event_hud_shown.Run(false);
}

void GameGUIBase::show_button(engine::Button* button, AnimationBase* animation) {
    if (animation && !animation->IsEnded()) animation->Play();
    if (button) button->SetInteractable(true);
}

void GameGUIBase::hide_button(engine::Button* button, AnimationBase* animation) {
    if (animation) animation->PlayReverse();
    if (button) button->SetInteractable(false);
}

void GameGUIBase::on_inventory_button_click() {
    if (const Player* player = GamePlayer::Player(); player && player->IsDead()) return;
    ShowInventory();
    if (inventoryButtonPressAnimation) inventoryButtonPressAnimation->Play();
}

void GameGUIBase::on_menu_button_click() {
    ShowMenuWindow();
    if (menuButtonPressAnimation) menuButtonPressAnimation->Play();
}
