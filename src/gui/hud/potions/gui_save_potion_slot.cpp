#include "gui/hud/potions/gui_save_potion_slot.h"

#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/hud/potions/potion_look.h"
#include "items/inventory/potion_slot_manager.h"

void GUISavePotionSlot::Init(std::int32_t slot) {
    Shutdown();
    slot_index = slot;
    if (backgroundImage && !default_background_sprite)
        default_background_sprite = backgroundImage->GetSprite();
    const auto connect_arrow = [this](GUITripleStateButton* arrow, void (*step)(int)) {
        if (!arrow) return;
        arrow->EventClick().Connect(connections, [this, step] {
            step(slot_index);
            GameGUIBase::PlayWindowSound();
        });
    };
    connect_arrow(rightArrow, PotionSlotManager::GoToNextPotion);
    connect_arrow(leftArrow, PotionSlotManager::GoToPreviousPotion);
    PotionSlotManager::EventChanged().Connect(connections, [this] { refresh(); });
    PotionSlotManager::EventSavedChanged().Connect(connections, [this] { refresh(); });
    refresh();
}

void GUISavePotionSlot::SetDisabled(bool disabled) {
    if (icon) icon->SetTakesHits(!disabled);
}

void GUISavePotionSlot::Describe(engine::Fields& fields) {
    fields("backgroundImage", backgroundImage);
    fields("icon", icon);
    fields("countText", countText);
    fields("defaultBackgroundAlpha", defaultBackgroundAlpha);
    fields("missedItemBackgroundAlpha", missedItemBackgroundAlpha);
    fields("rightArrow", rightArrow);
    fields("leftArrow", leftArrow);
}

void GUISavePotionSlot::refresh() {
    const CountedItemInfo potion = PotionSlotManager::GetCurrentPotion(slot_index);
    const bool is_empty = potion.Count <= 0;
    const ItemInfo* const missed = is_empty ? PotionSlotManager::GetSavedPotion(slot_index) : nullptr;
    show_background(is_empty, missed);
    PotionLook::ShowIcon(icon, potion.Item);
    PotionLook::ShowCount(countText, potion.Count);
    if (countText && is_empty && !missed) countText->SetContent("");

    // A choice that has run out is none of those to step through.
    const bool has_other = PotionSlotManager::GetNumPossibleSlotPotions(slot_index) >= (missed ? 1 : 2);
    for (GUITripleStateButton* arrow : {rightArrow.Get(), leftArrow.Get()})
        if (arrow) arrow->SetDisabled(!has_other);
}

void GUISavePotionSlot::show_background(bool is_empty, const ItemInfo* missed) {
    if (!backgroundImage) return;
    backgroundImage->SetEnabled(is_empty);
    backgroundImage->SetSprite(missed ? missed->Icon() : *default_background_sprite);
    Color color = backgroundImage->GetColor();
    color.a = missed ? missedItemBackgroundAlpha : defaultBackgroundAlpha;
    backgroundImage->SetColor(color);
}
