#include "engine/sound/synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <numeric>

namespace engine {
namespace {

constexpr float kRate = kSampleRate;
constexpr int kBlock = 16;  // filters, pitch and envelope are worked out once in so many samples
constexpr float kLoopFade = 0.5f;
constexpr float kPi = std::numbers::pi_v<float>;

std::size_t frames_in(float seconds) {
    return static_cast<std::size_t>(std::max(0.0f, seconds) * kRate);
}

float semitones(float count) {
    return std::exp2(count / 12);
}

/// Phase from 0 to 1; close enough to a sine that nobody hears the difference.
float sine_of(float phase) {
    const float x = 1 - 2 * phase;
    const float y = 4 * x * (1 - std::abs(x));
    return 0.225f * (y * std::abs(y) - y) + y;
}

/// Takes the sharp edge out of a jump, which would ring with false tones.
float smooth_jump(float phase, float step) {
    if (phase < step) {
        const float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        const float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

class Filter {
public:
    void Set(float frequency, float resonance) {
        const float g = std::tan(kPi * std::clamp(frequency, 10.0f, 0.45f * kRate) / kRate);
        damping = 1 / resonance;
        a1 = 1 / (1 + g * (g + damping));
        a2 = g * a1;
        a3 = g * a2;
    }
    float Low(float in) {
        step(in);
        return low;
    }
    float High(float in) {
        step(in);
        return in - damping * band - low;
    }
    float Band(float in) {
        step(in);
        return damping * band;
    }

private:
    void step(float in) {
        const float v = in - s2;
        band = a1 * s1 + a2 * v;
        low = s2 + a2 * s1 + a3 * v;
        s1 = 2 * band - s1;
        s2 = 2 * low - s2;
    }

    float damping = 1, a1 = 0, a2 = 0, a3 = 0;
    float s1 = 0, s2 = 0, band = 0, low = 0;
};

/// Rises softly, holds, and falls as a struck thing does, down to nothing.
float envelope_at(const SoundLayer& layer, float hold, float seconds) {
    if (seconds < layer.attack) {
        const float t = seconds / layer.attack;
        return t * t * (3 - 2 * t);
    }
    const float fallen = (seconds - layer.attack - hold) / layer.decay;
    if (fallen <= 0) return 1;
    if (fallen >= 1) return 0;
    constexpr float last = 0.0067f;  // e^-5
    return (std::exp(-5 * fallen) - last) / (1 - last);
}

using Formants = std::array<float, 3>;  // Hz

Formants formants_of(char vowel) {
    switch (vowel) {
        case 'e':
            return {530, 1840, 2480};
        case 'i':
            return {290, 2250, 2950};
        case 'o':
            return {520, 860, 2400};
        case 'u':
            return {310, 800, 2250};
        default:
            return {730, 1150, 2500};
    }
}

/// The throat and mouth that a voice goes through.
class Mouth {
public:
    explicit Mouth(const SoundLayer& shape) : layer(shape) {}

    void Set(float part) {
        const float place = part * static_cast<float>(layer.vowels.size() - 1);
        const auto index = static_cast<std::size_t>(place);
        const Formants from = formants_of(layer.vowels[index]);
        const Formants to = formants_of(layer.vowels[std::min(index + 1, layer.vowels.size() - 1)]);
        for (std::size_t i = 0; i < 3; ++i)
            filters[i].Set(std::lerp(from[i], to[i], place - std::floor(place)) / layer.throat,
                           5.0f + 2 * static_cast<float>(i));
    }
    float Through(float in) {
        return filters[0].Band(in) + 0.9f * filters[1].Band(in) + 0.8f * filters[2].Band(in);
    }

private:
    const SoundLayer& layer;
    std::array<Filter, 3> filters;
};

/// A steady tone in a loop of so many seconds ends where it has begun.
void make_wave(const SoundLayer& layer, const Playing& playing, float loop, SynthRandom& random,
               std::vector<float>& out) {
    const auto total = static_cast<float>(out.size());
    float phase = layer.wave == Wave::Sine ? 0 : 0.5f + 0.5f * random.Next();
    const float vibrato_start = random.Next();
    for (std::size_t start = 0; start < out.size(); start += kBlock) {
        const float part = static_cast<float>(start) / total;
        float pitch = layer.pitch.At(part) * playing.pitch;
        if (layer.vibrato.x > 0) {
            const float turns = layer.vibrato.y * static_cast<float>(start) / kRate + vibrato_start;
            pitch *= semitones(layer.vibrato.x * std::sin(2 * kPi * turns));
        }
        if (layer.steady) pitch = std::round(pitch * loop) / loop;
        const float step = std::clamp(pitch / kRate, 0.0f, 0.45f);
        const std::size_t end = std::min(start + kBlock, out.size());
        for (std::size_t i = start; i < end; ++i) {
            phase += step;
            phase -= phase >= 1 ? 1.0f : 0.0f;
            switch (layer.wave) {
                case Wave::Triangle:
                    out[i] = 4 * std::abs(phase - 0.5f) - 1;
                    break;
                case Wave::Saw:
                    out[i] = 2 * phase - 1 - smooth_jump(phase, step);
                    break;
                case Wave::Square: {
                    const float half = phase < 0.5f ? phase + 0.5f : phase - 0.5f;
                    out[i] =
                        (phase < 0.5f ? 1.0f : -1.0f) + smooth_jump(phase, step) - smooth_jump(half, step);
                    break;
                }
                default:
                    out[i] = sine_of(phase);
            }
        }
    }
}

/// A string: a short noise that runs round and round, and loses its edge on the way.
void make_pluck(const SoundLayer& layer, const Playing& playing, SynthRandom& random,
                std::vector<float>& out) {
    const float pitch = std::clamp(layer.pitch.At(0) * playing.pitch, 20.0f, 4000.0f);
    const float period = kRate / pitch;
    constexpr float blur = 0.35f;  // share of the sample before; it also delays by so much
    const auto length = static_cast<std::size_t>(period - blur - 0.1f);
    const float rest = period - blur - static_cast<float>(length);
    const float all_pass = (1 - rest) / (1 + rest);
    const float keep = std::pow(0.001f, period / kRate / std::max(0.1f, 2 * layer.decay));

    std::vector<float> string(length);
    float soft = 0;
    // The bend under the finger gives every note its ground tone. Noise alone would leave that to chance.
    for (std::size_t i = 0; i < length; ++i) {
        const float bend = 1 - 2 * static_cast<float>(i) / static_cast<float>(length);
        string[i] = soft += 0.5f * (bend + random.Next() - soft);
    }
    // Plucked a sixth along its length, which leaves out every sixth overtone.
    const std::size_t finger = length / 6;
    for (std::size_t i = length; i-- > finger;) string[i] -= string[i - finger];
    const float middle = std::accumulate(string.begin(), string.end(), 0.0f) / static_cast<float>(length);
    float power = 0;
    for (float& sample : string) {
        sample -= middle;
        power += sample * sample;
    }
    const float level = 0.5f / std::sqrt(power / static_cast<float>(length));

    std::size_t at = 0;
    float before = 0, passed_in = 0, passed = 0;
    for (float& sample : out) {
        const float now = string[at];
        const float blurred = keep * ((1 - blur) * now + blur * before);
        before = now;
        passed = all_pass * (blurred - passed) + passed_in;
        passed_in = blurred;
        string[at] = passed;
        at = at + 1 == length ? 0 : at + 1;
        sample = level * now;
    }
}

/// Makes up for what filters take from a noise, so that a layer's level means its loudness.
float noise_gain(const SoundLayer& layer, float part) {
    constexpr float top = kRate / 2;
    const float low = layer.low ? std::min(layer.low.At(part), top) : top;
    const float high = layer.high ? std::min(layer.high.At(part), top) : 0;
    const float width = layer.vowels.empty() ? std::max(low - high, 0.25f * low) : 1200;
    return std::min(8.0f, std::sqrt(top / width));
}

void shape_tone(const SoundLayer& layer, const Playing& playing, SynthRandom& random,
                std::vector<float>& out) {
    const float hold = layer.hold + playing.hold;
    Filter low[2], high;
    Mouth mouth(layer);
    const auto total = static_cast<float>(out.size());
    const float rough_start = random.Next();
    float rough_drift = 0;
    float from = 0;
    for (std::size_t start = 0; start < out.size(); start += kBlock) {
        const float part = static_cast<float>(start) / total;
        const std::size_t end = std::min(start + kBlock, out.size());
        if (layer.low)
            for (Filter& filter : low) filter.Set(layer.low.At(part) * playing.tint, layer.resonance);
        if (layer.high) high.Set(layer.high.At(part) * playing.tint, layer.resonance);
        if (!layer.vowels.empty()) mouth.Set(part);
        float to = layer.steady ? 1 : envelope_at(layer, hold, static_cast<float>(end) / kRate);
        if (layer.wave == Wave::Noise) to *= noise_gain(layer, part);
        if (layer.rough.x > 0) {
            rough_drift += 0.02f * random.Next();  // no throat and no flame is a machine
            const float turns = layer.rough.y * static_cast<float>(end) / kRate + rough_start + rough_drift;
            to *= 1 - layer.rough.x * (0.5f + 0.5f * std::sin(2 * kPi * turns));
        }
        const float step = (to - from) / static_cast<float>(end - start);
        for (std::size_t i = start; i < end; ++i) {
            float sample = out[i];
            if (!layer.vowels.empty()) sample = mouth.Through(sample);
            if (layer.low) sample = low[1].Low(low[0].Low(sample));
            if (layer.high) sample = high.High(sample);
            from += step;
            sample *= from;
            if (layer.drive > 0) {
                const float driven = sample * (1 + layer.drive);
                sample = driven / (1 + std::abs(driven));
            }
            out[i] = sample;
        }
        from = to;
    }
}

/// One sounding of a layer without its repeats and partials.
void add_once(const SoundLayer& layer, const Playing& playing, SynthRandom& random, StereoSamples& out) {
    const float loop = static_cast<float>(out.Frames()) / kRate;
    const float length =
        layer.steady ? loop + kLoopFade : layer.attack + layer.hold + playing.hold + layer.decay;
    std::vector<float>& mono = out.layer;
    mono.resize(frames_in(length));
    if (layer.wave == Wave::Noise)
        for (float& sample : mono) sample = random.Next();
    else if (layer.wave == Wave::Pluck)
        make_pluck(layer, playing, random, mono);
    else
        make_wave(layer, playing, loop, random, mono);
    shape_tone(layer, playing, random, mono);
    if (layer.steady) {
        const std::size_t fade = std::min(frames_in(kLoopFade), mono.size() / 2);
        for (std::size_t i = 0; i < fade; ++i) {
            // Noise that is laid over noise adds up differently from a wave that meets itself.
            const float part = static_cast<float>(i) / static_cast<float>(fade);
            const bool noise = layer.wave == Wave::Noise;
            mono[i] *= noise ? std::sqrt(part) : part;
            mono[mono.size() - fade + i] *= noise ? std::sqrt(1 - part) : 1 - part;
        }
    }
    out.AddLayer(frames_in(static_cast<float>(playing.at)), playing.level * layer.level,
                 std::clamp(playing.pan + layer.pan, -1.0f, 1.0f));
}

}  // namespace

float LengthOf(const SoundLayer& layer) {
    return layer.at + layer.over + layer.attack + layer.hold + layer.decay;
}

void StereoSamples::AddLayer(std::size_t frame, float level, float pan) {
    const float left = level * std::sqrt(1 - pan), right = level * std::sqrt(1 + pan);
    for (const float sample : layer) {
        if (frame >= Frames()) {
            if (!goes_round) return;
            frame %= Frames();
        }
        samples[2 * frame] += left * sample;
        samples[2 * frame + 1] += right * sample;
        ++frame;
    }
}

void AddLayer(const SoundLayer& layer, const Playing& playing, SynthRandom& random, StereoSamples& out) {
    SynthRandom places(playing.scatter);
    for (int i = 0; i < layer.repeat; ++i) {
        Playing one = playing;
        one.at += layer.at;
        if (layer.repeat > 1) {
            const float place = 0.5f + 0.5f * places.Next();
            if (i > 0 || out.goes_round) one.at += layer.over * place;
            one.pitch *= semitones(layer.scatter * places.Next());
            one.level *= 0.7f + 0.3f * places.Next();
        }
        add_once(layer, one, random, out);
        float share = 1;
        for (const float partial : layer.partials) {
            // High partials are weaker and die sooner.
            SoundLayer above = layer;
            above.decay = layer.decay / std::pow(std::max(partial, 0.1f), 0.6f);
            share *= 0.75f;
            Playing higher = one;
            higher.pitch *= partial;
            higher.level *= share;
            add_once(above, higher, random, out);
        }
    }
}

void AddEcho(const RoomEcho& room, StereoSamples& out) {
    if (room.amount <= 0) return;
    constexpr std::size_t lines = 8;
    constexpr std::array<float, lines> lengths{1021, 1193, 1361, 1531, 1733, 1951, 2221, 2473};
    const float size = std::clamp(room.seconds / 1.5f, 0.35f, 1.0f);
    std::array<std::vector<float>, lines> delays;
    std::array<std::size_t, lines> at{};
    std::array<float, lines> keep{}, dull{};
    for (std::size_t i = 0; i < lines; ++i) {
        delays[i].resize(static_cast<std::size_t>(lengths[i] * size) | 1);
        keep[i] = std::pow(0.001f, static_cast<float>(delays[i].size()) / kRate / room.seconds);
    }
    // What goes round hears its own end at its beginning: the first time round only fills the room.
    const std::size_t filling = std::min(out.Frames(), frames_in(room.seconds));
    for (int round = out.goes_round ? 0 : 1; round < 2; ++round) {
        for (std::size_t frame = round == 0 ? out.Frames() - filling : 0; frame < out.Frames(); ++frame) {
            std::array<float, lines> heard;
            for (std::size_t i = 0; i < lines; ++i) {
                dull[i] += 0.6f * (delays[i][at[i]] - dull[i]);  // walls swallow the high tones first
                heard[i] = dull[i];
            }
            float& left = out.samples[2 * frame];
            float& right = out.samples[2 * frame + 1];
            // Every line feeds every other, and the whole stays as loud as its parts.
            float shared = 0;
            for (const float line : heard) shared += line;
            shared *= 2.0f / lines;
            for (std::size_t i = 0; i < lines; ++i) {
                delays[i][at[i]] = (i % 2 ? right : left) + keep[i] * (heard[i] - shared);
                at[i] = at[i] + 1 == delays[i].size() ? 0 : at[i] + 1;
            }
            if (round == 0) continue;
            left += room.amount * 0.5f * (heard[0] - heard[2] + heard[4] - heard[6]);
            right += room.amount * 0.5f * (heard[1] - heard[3] + heard[5] - heard[7]);
        }
    }
}

std::vector<std::int16_t> Leveled(const StereoSamples& out) {
    constexpr float target = 0.16f;
    constexpr std::size_t window = kSampleRate / 10 * 2;
    // Ears, and small loudspeakers more so, are nearly deaf to the lowest tones; ears are keenest above 1.5
    // kHz.
    float low[2] = {}, lower[2] = {}, middle[2] = {};
    float loudest = 0, sum = 0;
    for (std::size_t i = 0; i < out.samples.size(); ++i) {
        const std::size_t side = i % 2;
        float heard = out.samples[i];
        heard -= low[side] += 0.021f * (heard - low[side]);
        heard -= lower[side] += 0.021f * (heard - lower[side]);
        middle[side] += 0.2f * (heard - middle[side]);
        heard += 0.5f * (heard - middle[side]);
        sum += heard * heard;
        if ((i + 1) % window != 0 && i + 1 < out.samples.size()) continue;
        loudest = std::max(loudest, sum / static_cast<float>(window));
        sum = 0;
    }
    const float gain = loudest > 0 ? target / std::sqrt(loudest) : 0;
    std::vector<std::int16_t> samples(out.samples.size());
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const float loud = std::abs(out.samples[i] * gain);
        const float tamed = loud < 0.6f ? loud : 0.6f + 0.38f * std::tanh((loud - 0.6f) / 0.38f);
        samples[i] = static_cast<std::int16_t>(std::copysign(tamed * 32767 + 0.5f, out.samples[i]));
    }
    return samples;
}

}  // namespace engine
