#pragma once

#include <string_view>

#include "core/engine_types.h"
#include "core/sound/sound_settings.h"
#include "engine/sound/sound.h"

using engine::SoundId;

/// The game's one way to its sounds: by name, or by what happens between which materials. Nothing here fails;
/// what can't be heard is at most logged.
namespace SoundManager {

void Reset();
/// The first settings stay for the whole run. Before them, only sounds by name or id are heard.
void Init(engine::Asset<SoundSettings> settings);
/// Each frame: fades, and music that waits. Both stand still while the game is paused.
void Update();
/// Ends all loops; a scene does it when it goes.
void Release();

/// From 0 to 1.
void SetVolume(float volume);
/// The player's ears, or the camera's while there is no player.
void SetListener(Vec3 position, Vec3 right);
void Pause();
void UnPause();

/// Everywhere.
void PlaySound(std::string_view name, float volume = 1);
void PlaySound(SoundId sound, float volume = 1, float delay = 0);  // real seconds
void PlaySound(SoundType type, ItemSoundMaterial item);            // only Collect sounds everywhere
bool IsSoundPlaying(SoundId sound);

/// At a place.
void PlaySound3D(Vec3 position, std::string_view name, float volume = 1);
void PlaySound3D(Vec3 position, SoundId sound);
void PlaySound3D(Vec3 position, SpecialSoundType type);
void PlaySound3D(Vec3 position, SoundType type, SoundMaterial material);
void PlaySound3D(Vec3 position, SoundType type, SoundMaterial first, SoundMaterial second);

/// With an object, which has one loop at most. One that runs already stays.
void PlaySound3DLooped(engine::SceneObject& target, SoundId sound);
void PlaySound3DLooped(engine::SceneObject& target, SoundType type, CharacterSoundMaterial material);
void StopSoundLoop(engine::SceneObject& target);
void StopSoundLoopFade(engine::SceneObject& target, float duration);
void PauseSoundLoop(engine::SceneObject& target);
void UnPauseSoundLoop(engine::SceneObject& target);

/// Without a delay it takes the place of all music that still waits.
void PlayAmbient(std::string_view track);
void PlayAmbient(std::string_view track, float delay);
void StopAmbient();

}  // namespace SoundManager
