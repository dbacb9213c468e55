/*
 * Turns music written as words into a clip of samples. The Describe methods read the fields, bring
 * the numbers into range and drop lines that name something missing; rendering relies on that and
 * doesn't check again. Render lets several Players work on the same text at once, each with its
 * own share of the notes and its own buffer, then adds the buffers up and applies echo and
 * leveling to the sum.
 */
#include "engine/sound/music_text.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <future>
#include <optional>

#include "engine/base/numbers.h"
#include "engine/sound/synth.h"

namespace engine {
namespace {

/// "F#3" in Hz; "x" is 1, so that the layers' own pitches count.
std::optional<float> pitch_of(std::string_view note) {
    if (note == "x") return 1.0f;
    // The place in the string is the number of semitones above C: D is 2, F is 5, B is 11. The
    // dots stand for the black keys and are refused as names.
    constexpr std::string_view names = "C.D.EF.G.A.B";
    const std::size_t key = note.empty() || note[0] == '.' ? names.npos : names.find(note[0]);
    if (key == names.npos) return {};
    note.remove_prefix(1);
    int shift = 0;
    if (note.starts_with('#') || note.starts_with('b')) {
        shift = note[0] == '#' ? 1 : -1;
        note.remove_prefix(1);
    }
    const auto octave = ParseNumber<int>(note);
    if (!octave || *octave < 0 || *octave > 8) return {};
    // Counts semitones from A4, which is 440 Hz. F#3 gives 5 + 1 - 9 - 12 = -15, about 185 Hz. The
    // key is cast to int first, since an unsigned value would wrap below zero.
    return 440 * std::exp2(static_cast<float>(static_cast<int>(key) + shift - 9 + 12 * (*octave - 4)) / 12);
}

struct Note {
    float beat, beats;
    std::vector<float> pitches;
};

/// False when a word is neither a note nor one of the signs.
bool read_notes(const Phrase& phrase, float& beat, std::vector<Note>& notes) {
    // `beat` moves on with each word and is left at the end of the phrase, so that the caller can
    // append the next one.
    std::string_view text = phrase.notes;
    // Starts anew with each phrase: a "-" at the beginning is a rest and doesn't lengthen the last
    // note of the phrase before.
    bool holds = false;
    for (std::string_view word = TakeWord(text); !word.empty(); word = TakeWord(text)) {
        // A bar line is only for the eye and takes no time.
        if (word == "|") continue;
        if (word == "-") {
            // With a step of 0.5, "C4 - - E4" holds C4 for 1.5 beats, and E4 begins at beat 1.5.
            if (holds) notes.back().beats += phrase.step;
        } else if (word == ".") {
            holds = false;
        } else {
            Note note{beat, phrase.step, {}};
            // Splits a chord such as "C4+E4". The `<=` lets a trailing plus yield an empty piece,
            // which pitch_of refuses.
            for (std::size_t start = 0; start <= word.size();) {
                const std::size_t end = std::min(word.find('+', start), word.size());
                const auto pitch = pitch_of(word.substr(start, end - start));
                if (!pitch) return false;
                note.pitches.push_back(*pitch);
                start = end + 1;
            }
            notes.push_back(std::move(note));
            holds = true;
        }
        beat += phrase.step;
    }
    return true;
}

/// A piece is played by several, each on a thread of his own, who take its notes in turn. How many they are
/// doesn't depend on the machine, so that it sounds the same everywhere.
constexpr std::uint32_t kPlayers = 4;

// Shares nothing with the other players but the text, which is only read and must outlive it.
class Player {
public:
    Player(const MusicText& music, std::uint32_t his_seat) : text(music), seat(his_seat) {}

    // Gives its buffer away, so a player plays once.
    StereoSamples Play() && {
        out.goes_round = true;
        // 16 beats at tempo 120 are 8 seconds. Rounding to whole frames comes before the doubling
        // for stereo, so the count stays even.
        out.samples.resize(2 * static_cast<std::size_t>(text.beats * 60 / text.tempo * kSampleRate));
        for (const MusicLine& line : text.lines) play(line);
        return std::move(out);
    }

private:
    void play(const MusicLine& line) {
        // MusicText::Describe has dropped the lines whose names can't be found, so both searches
        // here succeed.
        const Instrument& instrument =
            *std::ranges::find(text.band->instruments, line.instrument, &Instrument::name);
        std::vector<Note> notes;
        float beat = line.at;
        for (const std::string& name : line.plays)
            read_notes(*std::ranges::find(text.phrases, name, &Phrase::name), beat, notes);
        // Every player reads all notes but takes each fourth: seat 1 plays notes 1, 5, 9 and so
        // on. A chord counts as one note.
        for (std::size_t i = seat; i < notes.size(); i += kPlayers) play(instrument, line.level, notes[i]);
    }

    void play(const Instrument& instrument, float level, const Note& note) {
        const float beat = 60 / text.tempo;
        float at = note.beat * beat;
        for (const float pitch : note.pitches) {
            // A hand is never quite on time, and strums a chord from below.
            at += 0.012f * (1 + random.Next());
            const Playing playing{.at = at,
                                  .pitch = pitch,
                                  .level = instrument.level * level * (1 + 0.2f * random.Next()),
                                  .hold = instrument.sustained ? note.beats * beat : 0,
                                  .pan = instrument.pan};
            // All layers share one time, pitch and level, so that they sound as a single stroke.
            for (const SoundLayer& layer : instrument.layers) AddLayer(layer, playing, random, out);
            at += 0.01f;
        }
    }

    const MusicText& text;
    std::uint32_t seat;
    // Needs `seat`, which must therefore be declared before it. The fixed seeds, 7 to 10, make a
    // piece come out the same each time.
    SynthRandom random{7 + seat};
    StereoSamples out;
};

}  // namespace

void Instrument::Describe(Fields& fields) {
    fields("name", name);
    fields("level", level);
    fields("pan", pan);
    fields("sustained", sustained);
    fields.Each("Layer", layers);
}

void Phrase::Describe(Fields& fields) {
    fields("name", name);
    fields("step", step);
    fields("notes", notes);
    // Clamped before the trial reading below, whose notes are thrown away; it only looks for bad
    // words.
    step = std::clamp(step, 0.0625f, 64.0f);
    float beat = 0;
    std::vector<Note> read;
    if (!read_notes(*this, beat, read)) fields.Complain("notes", "have a word that is no note");
}

void MusicLine::Describe(Fields& fields) {
    fields("instrument", instrument);
    fields("at", at);
    fields("level", level);
    fields("plays", plays);
    at = std::max(at, 0.0f);
}

void MusicText::Describe(Fields& fields) {
    fields("tempo", tempo);
    fields("beats", beats);
    fields("room", room);
    fields("band", band);
    fields.Each("Phrase", phrases);
    fields.Each("Line", lines);
    // The tempo comes first, since it is a divisor later and sets the limit for the beats: 5 *
    // tempo beats last five minutes at any tempo.
    tempo = std::clamp(tempo, 20.0f, 300.0f);
    beats = std::clamp(beats, 1.0f, 5 * tempo);
    std::erase_if(lines, [&](const MusicLine& line) {
        // Without a band no line is playable, so the players never reach for a missing one.
        const bool playable = band &&
                              std::ranges::find(band->instruments, line.instrument, &Instrument::name) !=
                                  band->instruments.end() &&
                              std::ranges::all_of(line.plays, [&](const std::string& name) {
                                  return std::ranges::find(phrases, name, &Phrase::name) != phrases.end();
                              });
        if (!playable) fields.Complain("Line", "names an instrument or a phrase that is not there");
        return !playable;
    });
}

SoundClip Render(const MusicText& text) {
    std::vector<std::future<StereoSamples>> others;
    for (std::uint32_t seat = 1; seat < kPlayers; ++seat)
        others.push_back(std::async(std::launch::async, [&text, seat] { return Player(text, seat).Play(); }));
    StereoSamples out = Player(text, 0).Play();
    // Added in seat order, whichever thread is done first, because the rounding of float sums
    // depends on the order. The buffers are equally long, as their size comes from the same text.
    for (auto& other : others)
        std::ranges::transform(out.samples, other.get().samples, out.samples.begin(), std::plus());
    AddEcho(text.room, out);
    return {{Leveled(out)}};
}

}  // namespace engine
