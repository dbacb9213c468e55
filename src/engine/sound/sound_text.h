#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/sound_clip.h"
#include "engine/templates/fields.h"

/// Sounds written as text: layers of tones and noise, each with its own course in time. See
/// data/Sounds/README.md.
namespace engine {

/// A value on its way through a layer's time: "440", "90 40", "300 2400 500".
struct Sweep {
    std::array<float, 4> values{};
    int count = 0;

    Sweep() = default;
    explicit Sweep(float value) : values{value}, count(1) {}
    explicit operator bool() const { return count > 0; }
    /// `part` goes from 0 to 1.
    float At(float part) const;
    static bool TryParse(std::string_view text, Sweep& sweep);
};

enum class Wave { Sine, Triangle, Saw, Square, Noise, Pluck };

struct SoundLayer {
    Wave wave = Wave::Sine;
    float level = 1;
    float pan = 0;                                          // -1 left, 1 right
    float at = 0, attack = 0.002f, hold = 0, decay = 0.2f;  // seconds
    bool steady = false;                                    // lasts through a loop
    Sweep pitch{1};                                         // Hz; in an instrument times the note's
    std::vector<float> partials;                            // further sines, as multiples of the pitch
    Vec2 vibrato{0};                                        // semitones, times a second
    Vec2 rough{0};                                          // depth to 1, times a second
    float drive = 0;                                        // bends the wave's tops
    Sweep low, high;                                        // only what is below, above this frequency
    float resonance = 0.7f;                                 // of both
    std::string vowels;                                     // "ao": from one to the next
    float throat = 1;                                       // length; 1 is a man's
    int repeat = 1;                                         // so often, scattered
    float over = 0;                                         // seconds and
    float scatter = 0;                                      // semitones

    void Describe(Fields& fields);
};

struct RoomEcho {
    float amount = 0;
    float seconds = 1;  // until it is silent

    static bool TryParse(std::string_view text, RoomEcho& room);
};

struct SoundText {
    int variants = 1;
    float vary = 0.5f;  // semitones between them
    float loop = 0;     // seconds, for a sound that goes on and on
    RoomEcho room;
    std::vector<SoundLayer> layers;

    void Describe(Fields& fields);
};

SoundClip Render(const SoundText& text);

}  // namespace engine
