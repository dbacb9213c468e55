/*
 * Shows one of three pictures according to two flags and the pointer. The setters store what they
 * are given and pick the picture afresh. A press shows the active picture without touching the
 * flags, so that the release can bring back what they call for.
 */
#include "gui/widgets/gui_triple_state_button.h"

#include "engine/interface/interface.h"
#include "engine/templates/fields.h"

void TSBSpriteList::Describe(engine::Fields& fields) {
    fields("mainSprite", mainSprite);
    fields("activeSprite", activeSprite);
    fields("disabledSprite", disabledSprite);
}

void GUITripleStateButton::SetActive(bool active) {
    is_active = active;
    choose_sprite();
}

void GUITripleStateButton::SetDisabled(bool disabled) {
    is_disabled = disabled;
    choose_sprite();
}

void GUITripleStateButton::SetSpriteList(const TSBSpriteList& list) {
    sprites = list;
    choose_sprite();
}

void GUITripleStateButton::Describe(engine::Fields& fields) {
    GUIButtonBase::Describe(fields);
    fields("image", image);
    sprites.Describe(fields);
}

void GUITripleStateButton::PointerPressed(const engine::PointerEvent&) {
    if (answers()) show(sprites.activeSprite);
}

void GUITripleStateButton::PointerReleased(const engine::PointerEvent&) {
    // Interactability is not asked here: a button that lost it while held must still drop its
    // pressed picture.
    if (!is_disabled) choose_sprite();
}

void GUITripleStateButton::PointerClicked(const engine::PointerEvent&) {
    if (answers()) event_click.Run();
}

bool GUITripleStateButton::answers() const {
    return !is_disabled && engine::Interface::IsInteractable(Object());
}

void GUITripleStateButton::choose_sprite() {
    // Disabled wins over active. Without a picture for it, the choice falls to the other two.
    if (is_disabled && sprites.disabledSprite) return show(sprites.disabledSprite);
    show(is_active && sprites.activeSprite ? sprites.activeSprite : sprites.mainSprite);
}

void GUITripleStateButton::show(const engine::Asset<engine::Sprite>& sprite) {
    // An absent sprite leaves the earlier picture standing.
    if (image && sprite) image->SetSprite(sprite);
}
