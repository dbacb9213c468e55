#include <SDL.h>
#include <fcntl.h>
#include <unistd.h>

#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <cstring>
#include <map>
#include <mutex>
#include <span>
#include <stdexcept>

#include "engine/sound/sound_clip.h"
#include "engine/sound/sound_output.h"

namespace engine {
namespace {

constexpr int kBufferedFrames = 1024;
constexpr int kStopFade = 30;  // milliseconds; an abrupt end clicks

struct Channel {
    Asset<SoundClip> clip;  // held while the mixer may read it
    Mix_Chunk chunk{};
    std::atomic<float> left{0}, right{0};
    // The audio thread's own, once the channel plays.
    float left_now = 0, right_now = 0;
};

constexpr float kHeadroom = 2;  // the mixer adds up half as loud, so that many blows at once fit in

/// Runs on the audio thread: brings the gains to where they should be by the end of the buffer.
void apply_gain(int, void* stream, int length, void* data) {
    Channel& channel = *static_cast<Channel*>(data);
    auto* samples = static_cast<std::int16_t*>(stream);
    const int frames = length / static_cast<int>(2 * sizeof(std::int16_t));
    if (frames == 0) return;
    const float left_step = (channel.left - channel.left_now) / static_cast<float>(frames);
    const float right_step = (channel.right - channel.right_now) / static_cast<float>(frames);
    const auto scaled = [](std::int16_t sample, float gain) {
        return static_cast<std::int16_t>(std::lrint(static_cast<float>(sample) * gain / kHeadroom));
    };
    for (int i = 0; i < frames; ++i) {
        samples[2 * i] = scaled(samples[2 * i], channel.left_now += left_step);
        samples[2 * i + 1] = scaled(samples[2 * i + 1], channel.right_now += right_step);
    }
}

constexpr float kLoudness = 2.2f;  // brings music and steps to the level of other programs

/// Gives the loudness back. In the din of a fight it turns all down for a moment, and what is still too loud
/// is rounded off rather than cut off. Between two samples the wave swings higher than both: that needs room.
void limit(void* data, Uint8* stream, int length) {
    constexpr float most = 0.88f * 32767, knee = 0.8f * most;
    constexpr float down = 0.02f, up = 0.00005f;  // share of the way for each sample
    float& gain = *static_cast<float*>(data);
    const std::span samples(reinterpret_cast<std::int16_t*>(stream), static_cast<std::size_t>(length) / 2);
    int peak = 1;
    for (const std::int16_t sample : samples) peak = std::max(peak, std::abs(sample));
    const float wanted = std::min(kHeadroom * kLoudness, knee / static_cast<float>(peak));
    for (std::int16_t& stored : samples) {
        gain += (wanted - gain) * (wanted < gain ? down : up);
        const float sample = static_cast<float>(stored) * gain;
        const float over = (std::abs(sample) - knee) / (most - knee);
        const float tamed = over > 0 ? std::copysign(knee + (most - knee) * std::tanh(over), sample) : sample;
        stored = static_cast<std::int16_t>(std::lrint(tamed));
    }
}

class Mixer final : public SoundOutput {
public:
    Mixer() {
        Mix_AllocateChannels(kSoundChannels);
        Mix_SetPostMix(limit, &limiter_gain);
    }
    ~Mixer() override {
        Mix_HaltChannel(-1);
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    void Prepare(const std::string& file) override {
        if (!clips.contains(file)) clips.emplace(file, Clip{Assets::Load<SoundClip>(file)});
    }
    void Forget(const std::string& file) override { clips.erase(file); }

    bool Start(int number, const std::string& file, bool loops) override {
        const auto found = clips.find(file);
        const Asset<SoundClip> clip = found == clips.end() ? nullptr : found->second.load.Get();
        if (!clip) return false;
        Mix_HaltChannel(number);
        Channel& channel = channels[static_cast<std::size_t>(number)];
        const auto& samples = clip->variants[found->second.turn++ % clip->variants.size()];
        channel.clip = clip;
        channel.chunk = {.allocated = 0,
                         .abuf = reinterpret_cast<Uint8*>(const_cast<std::int16_t*>(samples.data())),
                         .alen = static_cast<Uint32>(samples.size() * sizeof(samples[0])),
                         .volume = MIX_MAX_VOLUME};
        // A loop begins in the middle of things and would click.
        channel.left_now = loops ? 0 : channel.left.load();
        channel.right_now = loops ? 0 : channel.right.load();
        Mix_Volume(number, MIX_MAX_VOLUME);
        Mix_RegisterEffect(number, apply_gain, nullptr, &channel);
        return Mix_PlayChannel(number, &channel.chunk, loops ? -1 : 0) >= 0;
    }

    void SetGain(int number, float left, float right) override {
        Channel& channel = channels[static_cast<std::size_t>(number)];
        channel.left = left;
        channel.right = right;
    }
    void SetPaused(int number, bool paused) override { paused ? Mix_Pause(number) : Mix_Resume(number); }
    void Stop(int number) override { Mix_FadeOutChannel(number, kStopFade); }
    bool IsSounding(int number) const override { return Mix_Playing(number) != 0; }

private:
    struct Clip {
        AssetLoad<SoundClip> load;
        std::size_t turn = 0;  // goes round the variants
    };

    std::array<Channel, kSoundChannels> channels;
    std::map<std::string, Clip> clips;
    float limiter_gain = kHeadroom * kLoudness;  // the audio thread's
};

/// Without a sound card the system's library prints all that it has tried. The caller says it in one line.
class QuietErrors {
public:
    QuietErrors() {
        const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
        if (errors >= 0) dup2(nowhere, STDERR_FILENO);
        close(nowhere);
    }
    ~QuietErrors() {
        dup2(errors, STDERR_FILENO);
        close(errors);
    }

private:
    const int errors = dup(STDERR_FILENO);
};

/// SDL remembers a thread's last error, and for threads that aren't SDL's nobody else cleans that up.
struct LastErrors {
    ~LastErrors() { SDL_TLSCleanup(); }
};

}  // namespace

std::unique_ptr<SoundOutput> OpenMixer(std::string& error) {
    const QuietErrors quiet;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        if (Mix_OpenAudioDevice(kSampleRate, AUDIO_S16SYS, 2, kBufferedFrames, nullptr, 0) == 0)
            return std::make_unique<Mixer>();
        error = Mix_GetError();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    } else {
        error = SDL_GetError();
    }
    return nullptr;
}

std::vector<std::int16_t> DecodeRecording(const std::string& bytes) {
    static std::mutex mutex;  // the mixer's decoders are made for one thread
    const std::lock_guard lock(mutex);
    thread_local const LastErrors errors;
    const std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)> chunk(
        Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1), Mix_FreeChunk);
    if (!chunk) throw std::runtime_error(Mix_GetError());
    std::vector<std::int16_t> samples(chunk->alen / sizeof(std::int16_t));
    std::memcpy(samples.data(), chunk->abuf, samples.size() * sizeof(samples[0]));
    return samples;
}

}  // namespace engine
