/*
 * Scene components that turn animation events and activation into calls of SoundManager, and find
 * what the floor under a point is made of.
 */
#include "core/sound/sound_components.h"

#include "core/math/scene_math.h"
#include "engine/physics/physics.h"

void AnimationSoundPlayer::OnAnimationEvent(engine::AnimationEvent& event) {
    event("OnPlaySound", [](std::string_view sound) { SoundManager::PlaySound(sound); });
    event("OnPlaySound3D",
          [&](std::string_view sound) { SoundManager::PlaySound3D(Object().Position(), sound); });
}

void PlaySoundOnEnable::Describe(engine::Fields& fields) {
    fields("sound", sound);
}

void PlaySoundOnEnable::Update() {
    // The exchange lowers the flag at once, so the sound starts once for each Enabled.
    if (!std::exchange(need_play, false)) return;
    SoundManager::PlaySound3D(Object().Position(), sound);
}

SoundProvider* SoundProvider::CastProvider(Vec3 position) {
    // Starts 0.1 above, so that a point exactly on the floor still finds it.
    const auto ground =
        engine::Physics::Ray(position + 0.1f * engine::kUp, -engine::kUp, 0.5f, {UtilsMath::ground_layer});
    return ground ? ground->object->FindAbove<SoundProvider>() : nullptr;
}

void SoundProvider::Describe(engine::Fields& fields) {
    fields("soundMaterial", soundMaterial);
}
