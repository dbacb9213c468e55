#pragma once

#include <string>
#include <vector>

#include "engine/templates/fields.h"

/// Banks name the sounds and the music of the game and say where each lies and how loud it is:
///
///     <SoundBank name="main">
///       <Sound name="door_open" file="Sounds/door_open" volume="0.5"/>
///       <MusicPlayer name="ambient" volume="0.35">
///         <Track name="town" file="Sounds/Music/town"/>
///       </MusicPlayer>
///     </SoundBank>
namespace engine {

struct BankSound {
    std::string name, file;
    float volume = 1;

    void Describe(Fields& fields) {
        fields("name", name);
        fields("file", file);
        fields("volume", volume);
    }
};

struct MusicPlayer {
    std::string name;
    float volume = 1;
    std::vector<BankSound> tracks;

    void Describe(Fields& fields) {
        fields("name", name);
        fields("volume", volume);
        fields.Each("Track", tracks);
    }
};

struct SoundBank {
    std::string name;
    std::vector<BankSound> sounds;  // numbered from 1
    std::vector<MusicPlayer> music_players;

    void Describe(Fields& fields) {
        fields("name", name);
        fields.Each("Sound", sounds);
        fields.Each("MusicPlayer", music_players);
    }

    /// 0 when it has no such sound.
    int Number(std::string_view sound) const {
        const auto found = std::ranges::find(sounds, sound, &BankSound::name);
        return found == sounds.end() ? 0 : static_cast<int>(found - sounds.begin()) + 1;
    }
};

}  // namespace engine
