#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/sound/sound_output.h"

namespace engine {

/// Stands in for the audio device and remembers what a player would have heard. The test ends sounds itself.
///
///     SoundRecorder& heard = RecordSound();
class SoundRecorder final : public SoundOutput {
public:
    struct Channel {
        std::string file;  // empty: silent
        bool loops = false, paused = false;
        float left = 0, right = 0;
    };

    std::map<int, Channel> channels;
    std::vector<std::string> started;  // files in order
    bool ready = true;                 // whether sounds have been loaded

    /// The channel that plays this file; a silent one when there is none.
    Channel Playing(const std::string& file) const {
        for (const auto& [number, channel] : channels)
            if (channel.file == file) return channel;
        return {};
    }
    int Count(const std::string& file) const {
        int count = 0;
        for (const auto& [number, channel] : channels) count += channel.file == file;
        return count;
    }
    void EndAll() {
        for (auto& [number, channel] : channels)
            if (!channel.loops) channel.file.clear();
    }

    void Prepare(const std::string&) override {}
    void Forget(const std::string&) override {}
    bool Start(int number, const std::string& file, bool loops) override {
        if (!ready) return false;
        Channel& channel = channels[number];
        channel.file = file;
        channel.loops = loops;
        channel.paused = false;
        started.push_back(file);
        return true;
    }
    void SetGain(int number, float left, float right) override {
        channels[number].left = left;
        channels[number].right = right;
    }
    void SetPaused(int number, bool paused) override { channels[number].paused = paused; }
    void Stop(int number) override { channels[number].file.clear(); }
    bool IsSounding(int number) const override { return !channels.at(number).file.empty(); }
};

inline SoundRecorder& RecordSound() {
    auto made = std::make_unique<SoundRecorder>();
    SoundRecorder& recorder = *made;
    Sound::SetOutput(std::move(made));
    return recorder;
}

}  // namespace engine
