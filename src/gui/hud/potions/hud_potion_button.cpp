#include "gui/hud/potions/hud_potion_button.h"

#include "engine/interface/interface.h"
#include "engine/scene/clock.h"
#include "gui/hud/potions/potion_look.h"
#include "items/inventory/potion_slot_manager.h"

namespace {

constexpr float kLongClickTime = 0.2f;  // seconds
constexpr float kEmptyAlpha = 0.7f;

}  // namespace

void HUDPotionButton::SetSlotIndex(std::int32_t index) {
    slot_index = index;
    refresh();
}

void HUDPotionButton::Show() {
    if (slot_index != kNoSlot) Object().SetActive(true);
}

void HUDPotionButton::SetActive(bool active) {
    is_active = active;
    if (!buttonGroup) return;
    buttonGroup->SetInteractable(active);
    buttonGroup->SetAlpha(last_count > 0 ? 1 : kEmptyAlpha);
}

void HUDPotionButton::OnClick() {
    buttonPressAnimation.PlayUnlessPlaying();
    iconPressAnimation.PlayUnlessPlaying();
}

void HUDPotionButton::Cooldown() {
    SetActive(false);
    cooldownAnimation.Play();
}

void HUDPotionButton::Describe(engine::Fields& fields) {
    fields("icon", icon);
    fields("overlayImage", overlayImage);
    fields("background", background);
    fields("countText", countText);
    fields("normalColor", normalColor);
    fields("selectedColor", selectedColor);
    fields("buttonGroup", buttonGroup);
    fields("buttonPressAnimation", buttonPressAnimation);
    fields("iconPressAnimation", iconPressAnimation);
    fields("cooldownAnimation", cooldownAnimation);
}

void HUDPotionButton::Created() {
    PotionSlotManager::EventChanged().Connect(connections, [this] { refresh(); });
    PotionSlotManager::EventSavedChanged().Connect(connections, [this] { refresh(); });
}

void HUDPotionButton::Update() {
    update_long_click();
    buttonPressAnimation.Update();
    iconPressAnimation.Update();
    cooldownAnimation.Update();
}

void HUDPotionButton::Disabled() {
    deselect();
    cooldownAnimation.Stop();
    cooldownAnimation.ToEndValue();
}

void HUDPotionButton::PointerEntered(const engine::PointerEvent&) {
    is_hovered = true;
    if (is_active) select(this);
}

void HUDPotionButton::PointerExited(const engine::PointerEvent&) {
    is_hovered = false;
    deselect();
}

void HUDPotionButton::PointerPressed(const engine::PointerEvent&) {
    if (!answers()) return;
    is_down = true;
    is_long_click = false;
    click_timer = -frame_time();  // this frame's had passed before he pressed
    select(this);
    event_pointer_down.Run();
}

void HUDPotionButton::PointerReleased(const engine::PointerEvent&) {
    is_down = false;
    if (!is_hovered) deselect();  // a key's finger never leaves it
}

void HUDPotionButton::PointerClicked(const engine::PointerEvent&) {
    if (answers() && !is_long_click) event_pointer_click.Run();
}

bool HUDPotionButton::answers() const {
    return is_active && engine::Interface::IsInteractable(Object());
}

void HUDPotionButton::refresh() {
    if (slot_index == kNoSlot) return;
    const CountedItemInfo potion = PotionSlotManager::GetDrinkPotion(slot_index);
    last_count = potion.Count;
    const bool is_wanted = slot_index == 0 || last_count > 0;
    // An unfolded button keeps the picture of its last potion until it has gone.
    if (is_wanted) {
        PotionLook::ShowIcon(icon, potion.Item);
        if (overlayImage) {
            overlayImage->SetEnabled(potion.Item);
            if (potion.Item) overlayImage->SetSprite(potion.Item->Icon());
        }
    }
    PotionLook::ShowCount(countText, last_count);
    if (!cooldownAnimation.IsPlaying()) SetActive(is_wanted);
}

void HUDPotionButton::update_long_click() {
    if (!is_down || !is_active || is_long_click) return;
    click_timer += frame_time();
    is_long_click = click_timer > kLongClickTime;
    if (is_long_click) event_long_click.Run();
}

/// Lessons pause the game.
float HUDPotionButton::frame_time() const {
    return mode == HUDPotionMode::Normal ? engine::Clock::Delta() : engine::Clock::RealDelta();
}

void HUDPotionButton::deselect() {
    if (current_selected == this) select(nullptr);
}

void HUDPotionButton::select(HUDPotionButton* button) {
    if (const HUDPotionButton* const before = current_selected; before && before->background)
        before->background->SetColor(before->normalColor);
    current_selected = button;
    if (button && button->background) button->background->SetColor(button->selectedColor);
}
