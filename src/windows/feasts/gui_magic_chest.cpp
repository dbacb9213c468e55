/*
 * Open and Close only set the animator's IsOpened flag. The sounds and the light follow from
 * events that the animation sends to OnAnimationEvent, which keeps them in step with the lid.
 */
#include "windows/feasts/gui_magic_chest.h"

#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"

void GUIMagicChest::Open() {
    if (animator) animator->Set("IsOpened", true);
}

void GUIMagicChest::Close() {
    if (animator) animator->Set("IsOpened", false);
}

void GUIMagicChest::OnOpenSound() {
    SoundManager::PlaySound(openSound);
    GUIParts::SetActive(light, true);
}

void GUIMagicChest::OnCloseSound() {
    SoundManager::PlaySound(closeSound);
    GUIParts::SetActive(light, false);
}

void GUIMagicChest::Describe(engine::Fields& fields) {
    fields("knockSound", knockSound);
    fields("openSound", openSound);
    fields("closeSound", closeSound);
    fields("light", light);
}

void GUIMagicChest::Created() {
    // If no animator is found, Open and Close do nothing.
    animator = Object().Find<engine::Animator>();
}

void GUIMagicChest::OnAnimationEvent(engine::AnimationEvent& event) {
    event("OnKnock", [this] { SoundManager::PlaySound(knockSound); });
    event("OnOpenSound", [this] { OnOpenSound(); });
    event("OnCloseSound", [this] { OnCloseSound(); });
}
