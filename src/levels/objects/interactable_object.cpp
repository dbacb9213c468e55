#include "levels/objects/interactable_object.h"

#include "core/sound/sound_manager.h"
#include "engine/templates/fields.h"

void InteractableObject::Describe(engine::Fields& fields) {
    fields.Optional("selectionRenderers", selectionRenderers);
    fields("interactionSounds", interactionSounds);
    fields("endInteractionSounds", endInteractionSounds);
}

void InteractableObject::Created() {
    animator = Object().FindBelow<engine::Animator>();
}

void InteractableObject::OnAnimationEvent(engine::AnimationEvent& event) {
    event("OnStartInteractionSound", [&] { OnStartInteractionSound(); });
    event("OnEndInteractionSound", [&] { OnEndInteractionSound(); });
}

void InteractableObject::SetSelectionColor(std::string_view parameter, Color color) {
    if (!highlights) return;
    for (engine::Shape* const shape : selectionRenderers)
        if (shape) shape->OverrideColor(parameter, color);
}

void InteractableObject::stopHighlighting() {
    highlights = false;
    for (engine::Shape* const shape : selectionRenderers)
        if (shape) shape->ClearOverrides();
}

void InteractableObject::SetSelectionObjectsLayer(int layer) {
    for (engine::Shape* const shape : selectionRenderers)
        if (shape) shape->Object().SetLayer(layer);
}

void InteractableObject::setAnimationVariable(bool is_opened) {
    if (animator) animator->Set("IsOpened", is_opened);
}

void InteractableObject::play(std::span<const SoundId> sounds) const {
    if (is_muted) return;
    for (const SoundId sound : sounds) SoundManager::PlaySound3D(Position(), sound);
}

void InteractableObjectAnimationEventsReciever::Created() {
    interactable = Object().FindAbove<InteractableObject>(engine::Inactive::Included);
    if (!interactable) SetEnabled(false);
}

void InteractableObjectAnimationEventsReciever::OnAnimationEvent(engine::AnimationEvent& event) {
    if (interactable) interactable->OnAnimationEvent(event);
}
