#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "characters/i_interactable.h"
#include "engine/animation/animator.h"
#include "engine/drawing/shape.h"
#include "engine/sound/sound.h"

/// A thing of a level that the player selects and uses: a chest, a door, a button, a shrine. Its animator
/// opens it, and the clips say when it sounds.
class InteractableObject : public engine::Component, public IInteractable, public engine::AnimationListener {
public:
    void StartInteraction(GamePlayer*) override { setAnimationVariable(true); }
    void EndInteraction(GamePlayer*) override { setAnimationVariable(false); }

    bool IsActive() const override { return is_active; }
    /// Whether it can be selected.
    void SetActive(bool active) { is_active = active; }
    bool IsSelected() const override { return is_selected; }
    void SetSelected(bool selected) override { is_selected = selected; }
    void SetSelectionColor(std::string_view parameter, Color color) override;
    void SetSelectionObjectsLayer(int layer);

    Vec3 Position() const override { return Object().Position(); }
    InteractionSetup GetInteractionSetup(const CharacterBase&) const override {
        return {Position(), 0.5f, 0};
    }
    bool NeedShowTooltip() const override { return false; }
    std::string Tooltip() const override { return {}; }

    void OnStartInteractionSound() const { play(interactionSounds); }
    void OnEndInteractionSound() const { play(endInteractionSounds); }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void OnAnimationEvent(engine::AnimationEvent& event) override;

protected:
    void setAnimationVariable(bool is_opened);
    /// For one that is restored as it was left.
    void mute() { is_muted = true; }
    /// From now on it doesn't show that it is selected.
    void stopHighlighting();

private:
    void play(std::span<const engine::SoundId> sounds) const;

    std::vector<engine::Ref<engine::Shape>> selectionRenderers;
    std::vector<engine::SoundId> interactionSounds, endInteractionSounds;
    engine::Ref<engine::Animator> animator;
    bool is_selected = false;
    bool is_active = true;
    bool is_muted = false;
    bool highlights = true;
};

/// Stands beside an animator that is not on the object itself, and passes the events of its clips up.
class InteractableObjectAnimationEventsReciever : public engine::Component, public engine::AnimationListener {
public:
    void Created() override;
    void OnAnimationEvent(engine::AnimationEvent& event) override;

private:
    engine::Ref<InteractableObject> interactable;
};
