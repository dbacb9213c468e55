#pragma once

#include <cstdint>
#include <string_view>

#include "engine/assets/assets.h"
#include "engine/base/math.h"
#include "engine/scene/scene_object.h"

/// Everything to be heard. Without an audio device all of it succeeds in silence.
///
///     Sound::Play(sound);                                // everywhere
///     Sound::PlayAt(door.Position(), sound);             // loud nearby, silent far away
///     Voice hum = Sound::PlayLoop(shrine, hum_sound);    // goes with the shrine and ends with it
///     hum.SetVolume(0.5f);
namespace engine {

struct SoundBank;

/// One sound of a bank; the default names none. Components take it by name:
///     fields("openSound", open_sound);
struct SoundId {
    int bank = 0;
    int number = 0;  // in its bank, from 1

    explicit operator bool() const { return bank > 0 && number > 0; }
    bool operator==(const SoundId&) const = default;
    /// False when the banks have no such sound. Before there is a bank, every name means silence.
    static bool TryParse(std::string_view name, SoundId& sound);
};

/// A sound while it plays. Once it has ended, or where none could begin, the calls do nothing.
class Voice {
public:
    Voice() = default;
    explicit Voice(std::uint64_t its_id) : id(its_id) {}

    /// Also while it waits or is paused.
    bool IsPlaying() const;
    float Volume() const;
    void SetVolume(float volume);  // times that of the bank
    void Pause();
    void Resume();
    void Stop();

private:
    std::uint64_t id = 0;
};

namespace Sound {

/// Ends everything and closes the device.
void Reset();
/// For the start of the program; runs without a window leave it out. False without a device, which is logged.
bool OpenDevice();

/// Its sounds are rendered from here on, in the background. Gives the bank's number for SoundId.
int AddBank(Asset<SoundBank> bank);
/// In any bank; none when there is no such sound.
SoundId Find(std::string_view name);

/// `delay` is in real seconds.
Voice Play(SoundId sound, float volume = 1, float delay = 0);
Voice PlayAt(Vec3 place, SoundId sound, float volume = 1);
Voice PlayLoop(SceneObject& followed, SoundId sound);
bool IsPlaying(SoundId sound);

/// Whose ears these are: where they are, and where their right is.
void SetListener(Vec3 place, Vec3 right);

/// Fades softly from whatever plays to this track of a bank's music player; one that plays already goes on.
void PlayMusic(std::string_view player, std::string_view track);
void StopMusic();

/// 0 is the loudest.
void SetMasterGain(float decibels);
/// Everything, music and delays included.
void PauseAll();
void ResumeAll();

/// Called by the frame.
void Step();

}  // namespace Sound
}  // namespace engine
