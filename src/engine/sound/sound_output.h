#pragma once

#include <memory>
#include <string>

namespace engine {

/// What makes voices heard: SDL's mixer, or a recorder in tests. It has kSoundChannels channels.
class SoundOutput {
public:
    virtual ~SoundOutput() = default;

    /// Begins to load or render it in the background.
    virtual void Prepare(const std::string& file) = 0;
    virtual void Forget(const std::string& file) = 0;
    /// Whatever the channel played before ends. False while the file is not ready, and when it is broken.
    virtual bool Start(int channel, const std::string& file, bool loops) = 0;
    /// A change is smoothed, but not the gain that a start finds.
    virtual void SetGain(int channel, float left, float right) = 0;
    virtual void SetPaused(int channel, bool paused) = 0;
    virtual void Stop(int channel) = 0;
    virtual bool IsSounding(int channel) const = 0;
};

inline constexpr int kSoundVoices = 32;
inline constexpr int kSoundChannels = kSoundVoices + 2;  // music fades from one of the last two to the other

/// Null, with the reason, when there is no device.
std::unique_ptr<SoundOutput> OpenMixer(std::string& error);

namespace Sound {

void SetOutput(std::unique_ptr<SoundOutput> output);

}  // namespace Sound
}  // namespace engine
