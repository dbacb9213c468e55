/*
 * Keeps the running loops, their fades and the waiting music in one shared state, and hands sounds
 * on to engine::Sound. A request by kind and material reads a number from the settings' tables,
 * which id_of joins with the bank that Init added. An object's loop is either in looped or in
 * fading_looped: PlaySound3DLooped puts it in the first, StopSoundLoopFade moves it to the second.
 * Fades and delayed music advance only through Update.
 */
#include "core/sound/sound_manager.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <vector>

#include "core/files/game_log.h"
#include "engine/scene/clock.h"

using engine::ObjectId;
using engine::SceneObject;
using engine::Voice;
using engine::Sound::Play;

namespace SoundManager {
namespace {

// The volume falls in a straight line from start_volume to 0 while timer runs from 0 to duration,
// which must be above 0.
struct FadingSoundLoop {
    ObjectId target;
    Voice voice;
    float duration, timer, start_volume;
};

struct DelayedMusic {
    std::string track;
    float delay;  // seconds left
};

struct State {
    engine::Asset<SoundSettings> settings;
    int bank = 0;
    // One loop for each object; an object listed here has no entry in fading_looped.
    std::map<ObjectId, Voice> looped;
    std::vector<FadingSoundLoop> fading_looped;
    std::vector<DelayedMusic> delayed_music;
};
State state;

// A table's 0 means silence and gives the empty id; number 3 in bank 1 gives SoundId{1, 3}.
SoundId id_of(int number) {
    return number > 0 ? SoundId{state.bank, number} : SoundId{};
}

SoundId find_sound(std::string_view name) {
    SoundId sound;
    if (!SoundId::TryParse(name, sound))
        GameLog::Warning("SoundManager::PlaySound: no sound is called " + std::string(name));
    return sound;
}

// True for the kinds whose table has a single row. Must agree with sides_of in sound_settings.cpp,
// which gives these kinds a lone "*" as second side.
bool has_one_material(SoundType type) {
    switch (type) {
        case SoundType::Whoosh:
        case SoundType::Collect:
        case SoundType::Pain:
        case SoundType::Death:
        case SoundType::Attack:
        case SoundType::RangeAttack:
            return true;
        default:
            return false;
    }
}

void stop_fading_loop(ObjectId target) {
    // The voice is stopped inside the test, because once its entry is gone nothing here can reach
    // it.
    std::erase_if(state.fading_looped, [&](FadingSoundLoop& loop) {
        if (loop.target != target) return false;
        loop.voice.Stop();
        return true;
    });
}

/// The engine ends a loop whose object has died.
void forget_ended_loops() {
    // An ended voice left in looped would make PlaySound3DLooped believe that the object still has
    // its loop, and return early.
    std::erase_if(state.looped, [](const auto& loop) { return !loop.second.IsPlaying(); });
    std::erase_if(state.fading_looped, [](const FadingSoundLoop& loop) { return !loop.voice.IsPlaying(); });
}

void update_fading_loops() {
    std::erase_if(state.fading_looped, [](FadingSoundLoop& loop) {
        loop.timer += engine::Clock::Delta();
        // Half a second into a fade of 2 seconds part is 0.25, so a loop that began at 0.8 is set
        // to 0.6. The clamp keeps a long last frame from giving a negative volume.
        const float part = std::clamp(loop.timer / loop.duration, 0.0f, 1.0f);
        loop.voice.SetVolume(loop.start_volume * (1 - part));
        if (part < 1) return false;
        loop.voice.Stop();
        return true;
    });
}

void start_music(std::string_view track) {
    engine::Sound::PlayMusic(state.settings->ambientMusicPlayer, track);
}

void update_delayed_music() {
    auto& waiting = state.delayed_music;
    for (DelayedMusic& music : waiting) music.delay -= engine::Clock::Delta();
    // Only the tracks whose time has run out leave the list; starting one doesn't drop the others.
    std::erase_if(waiting, [](const DelayedMusic& music) {
        if (music.delay > 0) return false;
        start_music(music.track);
        return true;
    });
}

}  // namespace

// Forgets the settings too, so that Init takes new ones. Voices are not stopped here; that is
// Release's part.
void Reset() {
    state = {};
}

void Init(engine::Asset<SoundSettings> settings) {
    if (state.settings || !settings) return;
    state.settings = std::move(settings);
    if (state.settings->bank) state.bank = engine::Sound::AddBank(state.settings->bank);
}

void Update() {
    if (!state.settings) return;
    // Ended loops go first, so that the fades don't work on voices that are over.
    forget_ended_loops();
    update_fading_loops();
    update_delayed_music();
}

// Settings and delayed music stay, so a track that waits can still start afterwards.
void Release() {
    for (auto& [target, voice] : state.looped) voice.Stop();
    for (FadingSoundLoop& loop : state.fading_looped) loop.voice.Stop();
    state.looped.clear();
    state.fading_looped.clear();
}

void SetVolume(float volume) {
    if (!state.settings) return;
    const float correction = state.settings->masterVolumeCorrection;
    // With a correction of 2, volume 1 gives 6.02 dB here and 0 after the subtraction below;
    // volume 0.5 ends at -6.02. Volume 0 is raised to 0.001, which keeps the logarithm finite, and
    // ends near -66. SoundSettings::Describe keeps the correction at 1 or more, so the bounds of
    // the clamp are in order.
    const float decibels = 20 * std::log10(std::clamp(correction * volume, 0.001f, correction));
    // The mixer can't amplify: its loudest stands for the end of the slider.
    engine::Sound::SetMasterGain(decibels - 20 * std::log10(correction));
}

void SetListener(Vec3 position, Vec3 right) {
    engine::Sound::SetListener(position, right);
}

void Pause() {
    engine::Sound::PauseAll();
}

void UnPause() {
    engine::Sound::ResumeAll();
}

void PlaySound(std::string_view name, float volume) {
    if (name.empty()) return GameLog::Error("SoundManager::PlaySound: sound name shouln't be null");
    Play(find_sound(name), volume);
}

void PlaySound(SoundId sound, float volume, float delay) {
    if (!sound) return GameLog::Error("SoundManager::PlaySound: sound id shouln't be None");
    Play(sound, volume, delay);
}

void PlaySound(SoundType type, ItemSoundMaterial item) {
    // Other kinds are dropped without a log. The id goes straight to Play, so a silent cell
    // doesn't log the error that PlaySound has for an empty id.
    if (state.settings && type == SoundType::Collect) Play(id_of(state.settings->Table(type).GetSound(item)));
}

bool IsSoundPlaying(SoundId sound) {
    return engine::Sound::IsPlaying(sound);
}

void PlaySound3D(Vec3 position, std::string_view name, float volume) {
    if (name.empty()) return GameLog::Error("SoundManager::PlaySound3D: sound name shouln't be null");
    engine::Sound::PlayAt(position, find_sound(name), volume);
}

void PlaySound3D(Vec3 position, SoundId sound) {
    engine::Sound::PlayAt(position, sound);
}

void PlaySound3D(Vec3 position, SpecialSoundType type) {
    if (!state.settings) return;
    switch (type) {
        case SpecialSoundType::Tired:
            return PlaySound3D(position, id_of(state.settings->tired));
        case SpecialSoundType::Chest:
            return PlaySound3D(position, id_of(state.settings->chest));
        case SpecialSoundType::EffectPain:
            return PlaySound3D(position, id_of(state.settings->effectPain));
    }
}

void PlaySound3D(Vec3 position, SoundType type, SoundMaterial material) {
    if (!state.settings) return;
    // With one material only the first row of a table can be read, so a kind that needs a pair is
    // refused.
    if (!has_one_material(type)) return GameLog::Warning("Invalid sound type");
    PlaySound3D(position, id_of(state.settings->Table(type).GetSound(material)));
}

void PlaySound3D(Vec3 position, SoundType type, SoundMaterial first, SoundMaterial second) {
    if (!state.settings) return;
    // A table with one row has nothing for a second material: any above 0 would point beyond its
    // end.
    if (has_one_material(type)) return GameLog::Warning("Invalid sound type");
    PlaySound3D(position, id_of(state.settings->Table(type).GetSound(first, second)));
}

void PlaySound3DLooped(SceneObject& target, SoundId sound) {
    if (!sound || !state.settings) return;
    // A loop that still fades is cut, not revived, so that the object never has two voices.
    stop_fading_loop(target.Id());
    if (state.looped.contains(target.Id())) return;
    const Voice voice = engine::Sound::PlayLoop(target, sound);
    // A loop that didn't start isn't kept, so the next call can try again.
    if (voice.IsPlaying()) state.looped.emplace(target.Id(), voice);
}

void PlaySound3DLooped(SceneObject& target, SoundType type, CharacterSoundMaterial material) {
    if (!state.settings) return;
    if (!has_one_material(type))
        return GameLog::Warning("SoundManager::PlaySound3DLooped: Invalid sound type");
    PlaySound3DLooped(target, id_of(state.settings->Table(type).GetSound(material)));
}

// Both places are searched, since a loop that fades is no longer in looped.
void StopSoundLoop(SceneObject& target) {
    stop_fading_loop(target.Id());
    const auto found = state.looped.find(target.Id());
    if (found == state.looped.end()) return;
    found->second.Stop();
    state.looped.erase(found);
}

void StopSoundLoopFade(SceneObject& target, float duration) {
    if (!state.settings) return;
    // Negated so that NaN stops at once as well; a duration of 0 would be a division by 0 in
    // update_fading_loops.
    if (!(duration > 0)) return StopSoundLoop(target);
    const auto fading = std::ranges::find(state.fading_looped, target.Id(), &FadingSoundLoop::target);
    // A second call starts the fade anew from the volume reached so far: a loop already down to
    // 0.4 goes from 0.4 to 0 in the new duration.
    if (fading != state.fading_looped.end()) {
        *fading = {target.Id(), fading->voice, duration, 0, fading->voice.Volume()};
        return;
    }
    const auto found = state.looped.find(target.Id());
    if (found == state.looped.end()) return;
    state.fading_looped.push_back({target.Id(), found->second, duration, 0, found->second.Volume()});
    state.looped.erase(found);
}

// Finds only loops in looped; one that is fading goes on fading.
void PauseSoundLoop(SceneObject& target) {
    const auto found = state.looped.find(target.Id());
    if (found != state.looped.end()) found->second.Pause();
}

void UnPauseSoundLoop(SceneObject& target) {
    const auto found = state.looped.find(target.Id());
    if (found != state.looped.end()) found->second.Resume();
}

void PlayAmbient(std::string_view track) {
    if (!state.settings) return;
    state.delayed_music.clear();
    start_music(track);
}

void PlayAmbient(std::string_view track, float delay) {
    // No real delay means now, which also drops the waiting tracks; a delayed one joins them.
    if (!(delay > 0)) return PlayAmbient(track);
    if (state.settings) state.delayed_music.push_back({std::string(track), delay});
}

void StopAmbient() {
    if (!state.settings) return;
    // Otherwise a waiting track would start after the stop.
    state.delayed_music.clear();
    engine::Sound::StopMusic();
}

}  // namespace SoundManager
