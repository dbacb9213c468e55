#include "gui/hud/combat_buttons.h"

#include <algorithm>

#include "characters/game_player.h"
#include "engine/interface/interface.h"
#include "gui/input/game_controls.h"
#include "gui/input/object_selector.h"
#include "gui/input/pointer_reach.h"
#include "items/equipment/weapon_info.h"

void GUIFightButton::OnButtonDown() {
    GUICallbackButton::OnButtonDown();
    play_press();
}

void GUIFightButton::DoTransition(State state) {
    GUICallbackButton::DoTransition(state);
    if (state == State::Pressed) play_press();
}

void GUIFightButton::Describe(engine::Fields& fields) {
    GUICallbackButton::Describe(fields);
    fields("buttonPressAnimation", buttonPressAnimation);
    fields("iconPressAnimation", iconPressAnimation);
}

void GUIFightButton::Update() {
    buttonPressAnimation.Update();
    iconPressAnimation.Update();
}

void GUIFightButton::play_press() {
    buttonPressAnimation.PlayUnlessPlaying();
    iconPressAnimation.PlayUnlessPlaying();
}

void GUIAttackButton::WeaponIcons::Describe(engine::Fields& fields) {
    fields("WeaponType", WeaponType);
    fields("Icon", Icon);
}

void GUIAttackButton::Describe(engine::Fields& fields) {
    GUIFightButton::Describe(fields);
    fields("weaponImage", weaponImage);
    fields("icons", icons);
}

void GUIAttackButton::Created() {
    GUIFightButton::Created();
    instance = this;
}

void GUIAttackButton::Started() {
    PlayerProfile::GamePlayer().PlayerInventory().EventInventoryChanged().Connect(
        connections, [this](const std::shared_ptr<ItemData>& item, InventoryStatus status) {
            if (status == InventoryStatus::Dressed && item && item->ItemType() == ItemType::Weapon)
                show_weapon();
        });
    show_weapon();
}

void GUIAttackButton::show_weapon() {
    const Inventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    const auto held = inventory.RightHandItem() ? inventory.RightHandItem() : inventory.LeftHandItem();
    const auto* const weapon = held ? dynamic_cast<const WeaponInfo*>(&held->Info()) : nullptr;
    if (!weapon || !weaponImage || icons.empty()) return;
    const auto found = std::ranges::find(icons, weapon->WeaponType(), &WeaponIcons::WeaponType);
    weaponImage->SetSprite((found == icons.end() ? icons.front() : *found).Icon);
}

void GUIBlockButton::Created() {
    GUIFightButton::Created();
    instance = this;
}

void GUICollectButton::OnButtonDown() {
    is_press_used = false;
    if (!interactable) return;
    GUICallbackButton::OnButtonDown();
    buttonPressAnimation.PlayUnlessPlaying();
}

void GUICollectButton::DoTransition(State state) {
    // The key may come up after the thing is gone.
    if (interactable || state == State::Normal) GUICallbackButton::DoTransition(state);
    if (interactable && state == State::Pressed) buttonPressAnimation.PlayUnlessPlaying();
}

void GUICollectButton::Describe(engine::Fields& fields) {
    GUICallbackButton::Describe(fields);
    fields("collectButton", collectButton);
    fields("buttonPressAnimation", buttonPressAnimation);
    fields("buttonActivateAnimation", buttonActivateAnimation);
}

void GUICollectButton::Created() {
    GUICallbackButton::Created();
    instance = this;
    if (!collectButton) return;
    collectButton->Clicked().Connect(connections, [this] {
        if (!is_press_used) use();
    });
}

void GUICollectButton::Update() {
    const bool can_use = ObjectSelector::Current() && engine::Interface::IsInteractable(Object());
    if (can_use && !interactable) buttonActivateAnimation.Play();
    interactable = can_use;
    if (collectButton) collectButton->SetInteractable(interactable);
    buttonActivateAnimation.Update();
    buttonPressAnimation.Update();
    const bool is_pressed = interactable && GameControls::ClearActionState(ControlAction::Collect) > 0;
    // The action has a key of its own, which knows nothing of windows.
    if (is_pressed && PointerReach::IsUncovered(Object())) use();
}

void GUICollectButton::use() {
    is_press_used = true;
    buttonPressAnimation.PlayUnlessPlaying();
    event_used.Run();
    ObjectSelector::StartInteraction();
}
