#include "items/objects/item_tooltip.h"

#include "core/animations/alpha_animations.h"
#include "gui/input/object_selector.h"
#include "items/vfx/vfx_fading_effect.h"
#include "save/game_settings.h"

ItemTooltip::ItemTooltip() : showAnimation(std::make_unique<TextAlphaAnimation>()) {}

void ItemTooltip::Describe(engine::Fields& fields) {
    fields("rotateObject", rotateObject);
    fields("showAnimation", showAnimation);
}

void ItemTooltip::Started() {
    tooltip_text = Object().FindBelow<engine::WorldText>();
}

void ItemTooltip::Update() {
    showAnimation->Update();
    IInteractable* const current = GameSettings::NeedShowItemNames() ? ObjectSelector::Current() : nullptr;
    if (!current || !current->NeedShowTooltip())
        hide();
    else if (current != last_interactable.Get())
        show(*current);
    last_interactable = current;
    if (is_shown && rotateObject) FaceCamera(*rotateObject);
}

void ItemTooltip::show(const IInteractable& interactable) {
    Object().SetPosition(interactable.Position());
    if (tooltip_text) tooltip_text->SetContent(interactable.Tooltip());
    showAnimation->Play();
    is_shown = true;
}

void ItemTooltip::hide() {
    if (!is_shown) return;
    showAnimation->PlayReverse();
    is_shown = false;
}
