/*
 * Runs the potion buttons of the HUD: Created() wires their events, and Update() runs down the two
 * timers those events start. Pressing the main button gives the additional buttons their slots,
 * holding it unfolds them, and a tap on one of the buttons goes through on_tap() to drink(). A
 * drink starts a cooldown, at whose end update_cooldown() reactivates the buttons and folds the
 * additional ones. The static calls reach the HUD through `instance`, which is set only when there
 * is at least one button.
 */
#include "gui/hud/potions/hud_potion_buttons_manager.h"

#include "characters/game_player.h"
#include "engine/scene/clock.h"
#include "gui/front/game_gui_base.h"
#include "gui/input/game_controls.h"
#include "items/inventory/potion_slot_manager.h"
#include "levels/levels_statistics.h"

namespace {

// Seconds.
constexpr float kCooldownTime = 0.7f;
constexpr float kAdditionalShowTime = 5;

// An empty slot or a hero without health returns false before anything leaves the inventory. The
// use is counted in the statistics only after the potion has taken effect.
bool drink(std::int32_t slot) {
    const CountedItemInfo potion = PotionSlotManager::GetDrinkPotion(slot);
    if (potion.Count == 0 || !potion.Item) return false;
    GamePlayer& player = PlayerProfile::GamePlayer();
    if (player.HP() == 0) return false;
    const auto item = player.PlayerInventory().TakeItem(potion.Item->Id(), 0);
    auto* const consumable = dynamic_cast<IConsumablesData*>(item.get());
    if (!consumable || item->ItemType() != ItemType::Potion) return false;
    consumable->Use(player);
    LevelsStatistics::AddPotionUse();
    return true;
}

/// The left half belongs to the stick.
bool is_tap_beside_buttons() {
    Vec3 position;
    // IsTouchClick() fills `position` with values from 0 to 1, so `position.x` may be read only
    // after that call.
    return !HUDPotionButton::CurrentSelected() && GameControls::IsTouchClick(position) && position.x > 0.5f;
}

}  // namespace

void HUDPotionButtonsManager::SetMode(Mode new_mode) {
    if (!instance) return;
    instance->mode = new_mode;
    for (const auto& button : instance->buttons) button->SetMode(new_mode);
}

GameEvent::Event<>* HUDPotionButtonsManager::EventAdditionalShow() {
    return instance ? &instance->event_additional_show : nullptr;
}

void HUDPotionButtonsManager::Describe(engine::Fields& fields) {
    fields("buttons", buttons);
}

void HUDPotionButtonsManager::Created() {
    // Null entries go first, because main_button() and the loops use the pointers unchecked. With
    // no button left, `instance` stays unset and buttons.front() is never reached.
    std::erase(buttons, nullptr);
    if (buttons.empty()) return SetEnabled(false);
    instance = this;
    for (HUDPotionButton* button : buttons) {
        button->SetCooldownTime(kCooldownTime);
        button->EventPointerClick().Connect(connections, [this, button] { on_tap(*button); });
    }
    // The slots are dealt on the press itself, so they are already right when the long click
    // unfolds the buttons.
    main_button().EventPointerDown().Connect(connections, [this] { assign_slots(); });
    main_button().EventLongClick().Connect(connections, [this] { unfold(); });
    main_button().SetSlotIndex(0);
    fold();
}

void HUDPotionButtonsManager::Started() {
    GameGUIBase::EventInventoryOpen().Connect(connections, [this] { fold(); });
}

void HUDPotionButtonsManager::Update() {
    update_cooldown();
    if (is_additional_buttons_shown) update_folding();
}

void HUDPotionButtonsManager::assign_slots() {
    // Slot 0 belongs to the main button. If slot 1 is empty and 2 and 3 are filled, the first two
    // additional buttons get 2 and 3, and the rest get kNoSlot.
    std::int32_t slot = 1;
    for (const auto& button : additional_buttons()) {
        while (slot < PotionSlotManager::MaxSaveSlots && PotionSlotManager::GetCurrentPotion(slot).Count <= 0)
            ++slot;
        button->SetSlotIndex(slot < PotionSlotManager::MaxSaveSlots ? slot++ : HUDPotionButton::kNoSlot);
    }
}

void HUDPotionButtonsManager::unfold() {
    if (mode == Mode::ShortClickTutorial) return;
    additional_hide_timer = kAdditionalShowTime;
    // Holding again while the buttons are shown only restarts their time; the event runs once for
    // each unfolding.
    if (std::exchange(is_additional_buttons_shown, true)) return;
    for (const auto& button : additional_buttons()) button->Show();
    event_additional_show.Run();
}

void HUDPotionButtonsManager::fold() {
    for (const auto& button : additional_buttons()) button->Hide();
    is_additional_buttons_shown = false;
}

void HUDPotionButtonsManager::on_tap(HUDPotionButton& button) {
    const bool is_main = &button == &main_button();
    if (is_main && mode == Mode::LongClickTutorial) return;
    if (button.Count() > 0) {
        click_disable_timer = kCooldownTime;
        button.OnClick();
        button.Cooldown();
        // A failed drink leaves the other buttons as they are until the cooldown ends and folds
        // them.
        if (!drink(button.SlotIndex())) return;
        if (!is_main) main_button().Cooldown();
    }
    // A tapped additional button stays visible during its cooldown; fold() in update_cooldown()
    // hides it afterwards.
    for (const auto& other : additional_buttons())
        if (other != &button) other->Hide();
    is_additional_buttons_shown = false;
}

void HUDPotionButtonsManager::update_cooldown() {
    if (click_disable_timer <= 0) return;
    click_disable_timer -= engine::Clock::RealDelta();
    // The timer crosses zero once for each cooldown, so the buttons are reactivated once and not
    // in each frame.
    if (click_disable_timer > 0) return;
    main_button().SetActive(true);
    for (const auto& button : additional_buttons())
        if (button->Count() > 0) button->SetActive(true);
    fold();
}

void HUDPotionButtonsManager::update_folding() {
    additional_hide_timer -= engine::Clock::Delta();
    // In the tutorial modes a tap elsewhere doesn't fold the buttons; only the timer does so here.
    if (additional_hide_timer <= 0 || (mode == Mode::Normal && is_tap_beside_buttons())) fold();
}
