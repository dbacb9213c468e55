#pragma once

#include <string>
#include <vector>

#include "engine/sound/sound_text.h"

/// Pieces of music written as text: instruments, phrases and who plays them when. See data/Sounds/README.md.
namespace engine {

struct Instrument {
    std::string name;
    float level = 1;
    float pan = 0;
    bool sustained = false;  // sounds for as long as a note is written
    std::vector<SoundLayer> layers;

    void Describe(Fields& fields);
};

/// The instruments that several pieces share.
struct Band {
    std::vector<Instrument> instruments;

    void Describe(Fields& fields) { fields.Each("Instrument", instruments); }
};

/// "D4 - A3 . | F4+A4 x": notes, "-" holds, "." is a rest, "+" joins a chord, "x" is the instrument's own
/// pitch.
struct Phrase {
    std::string name, notes;
    float step = 1;  // beats for each

    void Describe(Fields& fields);
};

struct MusicLine {
    std::string instrument;
    float at = 0;  // beat on which it begins
    float level = 1;
    std::vector<std::string> plays;  // phrases, one after the other

    void Describe(Fields& fields);
};

struct MusicText {
    float tempo = 60;  // beats a minute
    float beats = 64;  // then it begins again
    RoomEcho room;
    Asset<Band> band;
    std::vector<Phrase> phrases;
    std::vector<MusicLine> lines;

    void Describe(Fields& fields);
};

SoundClip Render(const MusicText& text);

}  // namespace engine
