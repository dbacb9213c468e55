#include "engine/sound/sound_text.h"

#include <algorithm>
#include <cmath>

#include "engine/base/numbers.h"
#include "engine/sound/synth.h"

namespace engine {
namespace {

constexpr float kLongest = 30;  // seconds

/// Ends where nothing can be heard any more, without a click.
void cut_silent_end(std::vector<std::int16_t>& samples) {
    constexpr int silent = 25;
    constexpr std::size_t fade = 256;  // frames
    std::size_t frames = samples.size() / 2;
    while (frames > fade && std::abs(samples[2 * frames - 1]) < silent &&
           std::abs(samples[2 * frames - 2]) < silent)
        --frames;
    samples.resize(2 * frames);
    for (std::size_t i = 0; i < 2 * std::min(fade, frames); ++i) {
        std::int16_t& sample = samples[samples.size() - 1 - i];
        sample = static_cast<std::int16_t>(sample * static_cast<int>(i / 2) / static_cast<int>(fade));
    }
}

}  // namespace

float Sweep::At(float part) const {
    const float place = std::clamp(part, 0.0f, 1.0f) * static_cast<float>(count - 1);
    const int index = std::min(static_cast<int>(place), std::max(count - 2, 0));
    const float from = values[static_cast<std::size_t>(index)];
    if (count == 1) return from;
    const float to = values[static_cast<std::size_t>(index) + 1];
    return from * std::pow(to / from, place - static_cast<float>(index));
}

bool Sweep::TryParse(std::string_view text, Sweep& sweep) {
    Sweep read;
    for (std::string_view word = TakeWord(text); !word.empty(); word = TakeWord(text)) {
        const auto value = ParseNumber<float>(word);
        if (!value || *value <= 0 || read.count == static_cast<int>(read.values.size())) return false;
        read.values[static_cast<std::size_t>(read.count++)] = *value;
    }
    if (!read) return false;
    sweep = read;
    return true;
}

bool RoomEcho::TryParse(std::string_view text, RoomEcho& room) {
    Vec2 values;
    if (!ParseValue(text, values) || values.x < 0 || values.y <= 0 || values.y > 10) return false;
    room = {values.x, values.y};
    return true;
}

void SoundLayer::Describe(Fields& fields) {
    fields("wave", wave);
    fields("level", level);
    fields("pan", pan);
    fields("at", at);
    fields("attack", attack);
    fields("hold", hold);
    fields("decay", decay);
    fields("steady", steady);
    fields("pitch", pitch);
    fields("partials", partials);
    fields("vibrato", vibrato);
    fields("rough", rough);
    fields("drive", drive);
    fields("low", low);
    fields("high", high);
    fields("resonance", resonance);
    fields("vowels", vowels);
    fields("throat", throat);
    fields("repeat", repeat);
    fields("over", over);
    fields("scatter", scatter);
    if (vowels.find_first_not_of("aeiou") != std::string::npos)
        fields.Complain("vowels", "are a, e, i, o and u");
    // Whatever a text says, a layer takes a sensible time and stays within the numbers.
    at = std::clamp(at, 0.0f, kLongest);
    attack = std::clamp(attack, 0.0005f, kLongest);
    hold = std::clamp(hold, 0.0f, kLongest);
    decay = std::clamp(decay, 0.002f, kLongest);
    over = std::clamp(over, 0.0f, kLongest);
    repeat = std::clamp(repeat, 0, 200);
    resonance = std::clamp(resonance, 0.5f, 50.0f);
    throat = std::clamp(throat, 0.2f, 5.0f);
}

void SoundText::Describe(Fields& fields) {
    fields("variants", variants);
    fields("vary", vary);
    fields("loop", loop);
    fields("room", room);
    fields.Each("Layer", layers);
    variants = std::clamp(variants, 1, 8);
    loop = std::clamp(loop, 0.0f, kLongest);
}

SoundClip Render(const SoundText& text) {
    SoundClip clip;
    float length = text.loop;
    if (length <= 0) {
        for (const SoundLayer& layer : text.layers) length = std::max(length, LengthOf(layer));
        if (text.room.amount > 0) length += text.room.seconds;
    }
    for (int variant = 0; variant < text.variants; ++variant) {
        SynthRandom random(static_cast<std::uint32_t>(variant));
        StereoSamples out;
        out.goes_round = text.loop > 0;
        out.samples.resize(2 * std::max<std::size_t>(1, static_cast<std::size_t>(length * kSampleRate)));
        const float pitch = std::exp2(text.vary * random.Next() / 12);
        for (const SoundLayer& layer : text.layers) {
            const float level = text.variants > 1 ? 1 + 0.2f * random.Next() : 1;
            AddLayer(layer,
                     {.scatter = static_cast<std::uint32_t>(variant),
                      .pitch = pitch,
                      .tint = pitch,
                      .level = level},
                     random, out);
        }
        AddEcho(text.room, out);
        clip.variants.push_back(Leveled(out));
        if (!out.goes_round) cut_silent_end(clip.variants.back());
    }
    return clip;
}

}  // namespace engine
