#include "engine/sound/sound.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <optional>
#include <vector>

#include <glm/geometric.hpp>

#include "engine/base/log.h"
#include "engine/scene/clock.h"
#include "engine/sound/sound_bank.h"
#include "engine/sound/sound_output.h"

namespace engine {
namespace {

constexpr float kFullWithin = 4;
constexpr float kSilentAt = 25;
constexpr float kInaudible = 0.001f;
constexpr float kMusicFade = 2;  // seconds

struct PlayingVoice {
    std::uint64_t id = 0;
    SoundId sound;
    float volume = 1;
    float delay = 0;  // real seconds until it begins
    bool loops = false;
    bool paused = false;
    std::optional<Vec3> place{};  // none: heard everywhere
    Ref<SceneObject> followed{};  // of a loop
    int channel = -1;             // loops out of earshot have none
};

struct MusicDeck {
    std::string file;  // empty: free
    float volume = 0;
    float level = 0;  // fades between 0 and 1
    bool wanted = false;
    bool started = false;
};

struct State {
    std::unique_ptr<SoundOutput> output;
    std::vector<Asset<SoundBank>> banks;
    std::deque<std::string> unprepared;  // files; one a frame, or music and data would wait for them all
    std::vector<PlayingVoice> voices;
    std::uint64_t last_id = 0;
    MusicDeck decks[2];
    Vec3 ears{0}, right = kRight;
    float master = 1;
    bool paused = false;
};
State state;

const BankSound* find_sound(SoundId sound) {
    if (!sound || sound.bank > static_cast<int>(state.banks.size())) return nullptr;
    const auto& sounds = state.banks[static_cast<std::size_t>(sound.bank) - 1]->sounds;
    if (sound.number > static_cast<int>(sounds.size())) return nullptr;
    return &sounds[static_cast<std::size_t>(sound.number) - 1];
}

PlayingVoice* find_voice(std::uint64_t id) {
    const auto found = std::ranges::find(state.voices, id, &PlayingVoice::id);
    return found == state.voices.end() ? nullptr : &*found;
}

struct Gain {
    float left, right;
    float Loudness() const { return std::max(left, right); }
};

Gain gain_of(const PlayingVoice& voice) {
    const float volume = voice.volume * find_sound(voice.sound)->volume;
    if (!voice.place) return {volume, volume};
    const Vec3 way = *voice.place - state.ears;
    const float distance = glm::length(way);
    const float near = std::clamp((kSilentAt - distance) / (kSilentAt - kFullWithin), 0.0f, 1.0f);
    // Whatever is close around the ears is on both sides.
    const float side = 0.7f * glm::dot(way, state.right) / std::max(distance, kFullWithin);
    const float loudness = volume * near * near;
    return {loudness * std::min(1.0f, 1 - side), loudness * std::min(1.0f, 1 + side)};
}

void set_gain(int channel, Gain gain) {
    state.output->SetGain(channel, gain.left * state.master, gain.right * state.master);
}

void mute(PlayingVoice& voice) {
    if (voice.channel >= 0) state.output->Stop(voice.channel);
    voice.channel = -1;
}

/// The free channel, or that of the quietest voice if it is quieter than the new one; otherwise -1.
int take_channel(float loudness) {
    bool busy[kSoundVoices] = {};
    PlayingVoice* quietest = nullptr;
    float least = loudness;
    for (PlayingVoice& voice : state.voices) {
        if (voice.channel < 0) continue;
        busy[voice.channel] = true;
        const float its_loudness = gain_of(voice).Loudness();
        if (its_loudness >= least) continue;
        least = its_loudness;
        quietest = &voice;
    }
    const auto free = std::ranges::find(busy, false);
    if (free != std::end(busy)) return static_cast<int>(free - busy);
    if (!quietest) return -1;
    const int channel = quietest->channel;
    mute(*quietest);
    return channel;
}

void begin_voice(PlayingVoice& voice) {
    const Gain gain = gain_of(voice);
    if (gain.Loudness() < kInaudible) return;
    const int channel = take_channel(gain.Loudness());
    if (channel < 0) return;
    set_gain(channel, gain);
    if (!state.output->Start(channel, find_sound(voice.sound)->file, voice.loops)) return;
    voice.channel = channel;
    if (voice.paused || state.paused) state.output->SetPaused(channel, true);
}

/// A voice that could not begin or has lost its channel; loops may get another one.
bool is_over(const PlayingVoice& voice) {
    return voice.channel < 0 && !voice.loops && voice.delay <= 0;
}

Voice add(PlayingVoice voice) {
    if (!state.output || !find_sound(voice.sound)) return {};
    voice.id = ++state.last_id;
    if (voice.delay <= 0) begin_voice(voice);
    std::erase_if(state.voices, is_over);
    if (is_over(voice)) return {};
    state.voices.push_back(std::move(voice));
    return Voice(state.last_id);
}

void step_voice(PlayingVoice& voice) {
    if (voice.loops) {
        if (!voice.followed) {
            mute(voice);
            voice.loops = false;
            return;
        }
        voice.place = voice.followed->Position();
    }
    if (voice.delay > 0) {
        if (!state.paused && !voice.paused) voice.delay -= Clock::RealDelta();
        if (voice.delay <= 0) begin_voice(voice);
        return;
    }
    if (voice.channel < 0) return begin_voice(voice);
    const Gain gain = gain_of(voice);
    if (!state.output->IsSounding(voice.channel) || (voice.loops && gain.Loudness() < kInaudible))
        mute(voice);
    else
        set_gain(voice.channel, gain);
}

void step_music(MusicDeck& deck, int channel) {
    if (deck.file.empty()) return;
    if (deck.wanted && !deck.started) {
        set_gain(channel, {0, 0});
        deck.started = state.output->Start(channel, deck.file, true);
    }
    const float change = state.paused ? 0 : Clock::RealDelta() / kMusicFade;
    if (deck.started) deck.level = std::clamp(deck.level + (deck.wanted ? change : -change), 0.0f, 1.0f);
    if (!deck.wanted && deck.level <= 0) {
        if (deck.started) state.output->Stop(channel);
        state.output->Forget(deck.file);
        deck = {};
        return;
    }
    const float volume = deck.volume * deck.level;
    set_gain(channel, {volume, volume});
}

void set_all_paused(bool paused) {
    state.paused = paused;
    if (!state.output) return;
    for (const PlayingVoice& voice : state.voices)
        if (voice.channel >= 0) state.output->SetPaused(voice.channel, paused || voice.paused);
    for (int i = 0; i < 2; ++i)
        if (state.decks[i].started) state.output->SetPaused(kSoundVoices + i, paused);
}

}  // namespace

bool SoundId::TryParse(std::string_view name, SoundId& sound) {
    sound = Sound::Find(name);
    return sound || name.empty() || state.banks.empty();
}

bool Voice::IsPlaying() const {
    return find_voice(id);
}

float Voice::Volume() const {
    const PlayingVoice* voice = find_voice(id);
    return voice ? voice->volume : 0;
}

void Voice::SetVolume(float volume) {
    if (PlayingVoice* voice = find_voice(id)) voice->volume = volume;
}

void Voice::Pause() {
    PlayingVoice* voice = find_voice(id);
    if (!voice) return;
    voice->paused = true;
    if (voice->channel >= 0) state.output->SetPaused(voice->channel, true);
}

void Voice::Resume() {
    PlayingVoice* voice = find_voice(id);
    if (!voice) return;
    voice->paused = false;
    if (voice->channel >= 0) state.output->SetPaused(voice->channel, state.paused);
}

void Voice::Stop() {
    PlayingVoice* voice = find_voice(id);
    if (!voice) return;
    mute(*voice);
    std::erase_if(state.voices, [&](const PlayingVoice& other) { return other.id == id; });
}

namespace Sound {

void Reset() {
    state = {};
}

bool OpenDevice() {
    std::string error;
    SetOutput(OpenMixer(error));
    if (!state.output) log::Warning("Sound: no audio device, the game stays silent: " + error);
    return state.output != nullptr;
}

void SetOutput(std::unique_ptr<SoundOutput> output) {
    state.voices.clear();
    for (MusicDeck& deck : state.decks) deck = {};
    state.output = std::move(output);
    if (!state.output) return;
    for (const auto& bank : state.banks)
        for (const BankSound& sound : bank->sounds) state.unprepared.push_back(sound.file);
}

int AddBank(Asset<SoundBank> bank) {
    const auto known = std::ranges::find(state.banks, bank);
    if (known != state.banks.end()) return static_cast<int>(known - state.banks.begin()) + 1;
    if (state.output)
        for (const BankSound& sound : bank->sounds) state.unprepared.push_back(sound.file);
    state.banks.push_back(std::move(bank));
    return static_cast<int>(state.banks.size());
}

SoundId Find(std::string_view name) {
    for (std::size_t i = 0; i < state.banks.size(); ++i)
        if (const int number = state.banks[i]->Number(name)) return {static_cast<int>(i) + 1, number};
    return {};
}

Voice Play(SoundId sound, float volume, float delay) {
    return add({.sound = sound, .volume = volume, .delay = delay});
}

Voice PlayAt(Vec3 place, SoundId sound, float volume) {
    return add({.sound = sound, .volume = volume, .place = place});
}

Voice PlayLoop(SceneObject& followed, SoundId sound) {
    return add({.sound = sound, .loops = true, .place = followed.Position(), .followed = followed});
}

bool IsPlaying(SoundId sound) {
    return std::ranges::find(state.voices, sound, &PlayingVoice::sound) != state.voices.end();
}

void SetListener(Vec3 place, Vec3 right) {
    state.ears = place;
    state.right = right;
}

void PlayMusic(std::string_view player, std::string_view track) {
    if (!state.output) return;
    const MusicPlayer* found_player = nullptr;
    const BankSound* found = nullptr;
    for (const auto& bank : state.banks)
        for (const MusicPlayer& its_player : bank->music_players)
            for (const BankSound& its_track : its_player.tracks)
                if (its_player.name == player && its_track.name == track) {
                    found_player = &its_player;
                    found = &its_track;
                }
    if (!found)
        return log::Warning("Sound: no music player '" + std::string(player) + "' with a track '" +
                            std::string(track) + "'");

    StopMusic();
    MusicDeck* deck = std::ranges::find(state.decks, found->file, &MusicDeck::file);
    if (deck == std::end(state.decks)) {
        // The other one is free, or fading out for longer than this one.
        deck = std::ranges::min_element(state.decks, {}, &MusicDeck::level);
        if (deck->started) state.output->Stop(kSoundVoices + static_cast<int>(deck - state.decks));
        if (!deck->file.empty()) state.output->Forget(deck->file);
        *deck = {.file = found->file, .volume = found_player->volume * found->volume};
        state.output->Prepare(deck->file);
    }
    deck->wanted = true;
}

void StopMusic() {
    for (MusicDeck& deck : state.decks) deck.wanted = false;
}

void SetMasterGain(float decibels) {
    state.master = std::pow(10.0f, std::min(decibels, 0.0f) / 20);
}

void PauseAll() {
    set_all_paused(true);
}

void ResumeAll() {
    set_all_paused(false);
}

void Step() {
    if (!state.output) return;
    if (!state.unprepared.empty()) {
        state.output->Prepare(state.unprepared.front());
        state.unprepared.pop_front();
    }
    for (std::size_t i = 0; i < state.voices.size(); ++i) step_voice(state.voices[i]);
    std::erase_if(state.voices, is_over);
    for (int i = 0; i < 2; ++i) step_music(state.decks[i], kSoundVoices + i);
}

}  // namespace Sound
}  // namespace engine
