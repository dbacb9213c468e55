#pragma once

#include "core/sound/sound_manager.h"
#include "engine/animation/animator.h"

/// The chest that its window shows: it knocks, flies open and pours out light.
class GUIMagicChest : public engine::Component, public engine::AnimationListener {
public:
    void Open();
    void Close();

    // The lid's clips call them.
    void OnOpenSound();
    void OnCloseSound();

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void OnAnimationEvent(engine::AnimationEvent& event) override;

private:
    SoundId knockSound, openSound, closeSound;
    engine::Ref<engine::SceneObject> light;  // what shines while it stands open
    engine::Ref<engine::Animator> animator;
};
