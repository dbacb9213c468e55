#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/sound/sound_text.h"

/// The parts that sounds and music are rendered with.
namespace engine {

/// Quick and always the same for one seed, so that a sound doesn't change from start to start.
class SynthRandom {
public:
    explicit SynthRandom(std::uint32_t seed) : bits(seed * 2654435761u + 0x9e3779b9u) {}
    /// From -1 to 1.
    float Next() {
        bits ^= bits << 13;
        bits ^= bits >> 17;
        bits ^= bits << 5;
        return static_cast<float>(static_cast<std::int32_t>(bits)) * (1.0f / 2147483648.0f);
    }

private:
    std::uint32_t bits;
};

/// Left and right in turn.
struct StereoSamples {
    std::vector<float> samples;
    std::vector<float> layer;  // the one that is being made, in the middle
    bool goes_round = false;   // what is added beyond the end continues at the beginning

    std::size_t Frames() const { return samples.size() / 2; }
    void AddLayer(std::size_t frame, float level, float pan);
};

/// What one layer is to sound like this time.
struct Playing {
    std::uint32_t scatter = 0;  // layers with the same one scatter their repeats alike
    double at = 0;              // seconds
    float pitch = 1;            // times the layer's
    float tint = 1;             // times the frequencies of its filters
    float level = 1;
    float hold = 0;  // seconds more than the layer's
    float pan = 0;
};

/// Seconds from the layer's beginning until it is silent.
float LengthOf(const SoundLayer& layer);
void AddLayer(const SoundLayer& layer, const Playing& playing, SynthRandom& random, StereoSamples& out);
/// Adds the echo of a room. In samples that go round it goes round too.
void AddEcho(const RoomEcho& room, StereoSamples& out);
/// Brings everything to the same loudness, whatever its text says.
std::vector<std::int16_t> Leveled(const StereoSamples& samples);

}  // namespace engine
