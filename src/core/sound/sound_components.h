#pragma once

#include "core/sound/sound_manager.h"
#include "engine/animation/animation_events.h"
#include "engine/scene/component.h"

/// Plays what the clips of its object's animator ask for. Fighters do that themselves.
class AnimationSoundPlayer : public engine::Component, public engine::AnimationListener {
public:
    void OnAnimationEvent(engine::AnimationEvent& event) override;
};

/// Sounds each time its object is switched on.
class PlaySoundOnEnable : public engine::Component {
public:
    void Describe(engine::Fields& fields) override;
    void Enabled() override { need_play = true; }
    void Update() override;

private:
    SoundId sound;
    bool need_play = false;
};

/// Tells what a floor is made of, for the steps on it.
class SoundProvider : public engine::Component {
public:
    /// Of the floor under a point; null when there is none.
    static SoundProvider* CastProvider(Vec3 position);

    EnvironmentSoundMaterial SoundMaterial() const { return soundMaterial; }
    void Describe(engine::Fields& fields) override;

private:
    EnvironmentSoundMaterial soundMaterial = EnvironmentSoundMaterial::Stone;
};
