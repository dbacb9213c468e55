/*
 * Plays sounds through the real mixer into a file instead of a loudspeaker and recognizes them by
 * counting their waves. The count of the whole recording must equal the sum of the counts of the
 * variants that should have played.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <thread>

#include "engine/content.h"
#include "engine/sound/sound_clip.h"
#include "engine/sound/sound_output.h"

namespace engine {
namespace {

// Counts the rises from below zero to zero or above. It looks at every second sample, so at one of
// two interleaved channels. Fewer than three samples give 0.
int WavesIn(const std::vector<std::int16_t>& samples) {
    int waves = 0;
    for (std::size_t i = 2; i < samples.size(); i += 2) waves += samples[i - 2] < 0 && samples[i] >= 0;
    return waves;
}

/// What a device would have played, as fast as it can be mixed.
std::vector<std::int16_t> Recorded(const std::vector<std::string>& files) {
    const TemporaryFolder folder;
    const std::string tape = folder.path / "tape";
    // SDL's disk driver writes to the file what would go to a device, and a delay of 0 spares the
    // wait for real time. These must be set before the mixer is opened.
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", tape.c_str(), 1);
    setenv("SDL_DISKAUDIODELAY", "0", 1);
    std::string error;
    auto mixer = OpenMixer(error);
    if (!mixer) throw std::runtime_error(error);
    mixer->SetGain(0, 0.2f, 0.2f);
    // Start fails until the clip has been loaded, so loading results are taken in between. Waiting
    // for silence keeps the sounds apart, as the waves of overlapping ones could not be added up.
    for (const std::string& file : files) {
        mixer->Prepare(file);
        while (!mixer->Start(0, file, false)) Assets::ShowResults();
        while (mixer->IsSounding(0)) std::this_thread::yield();
    }
    // Closes the output, so the file is complete before its size is taken.
    mixer.reset();

    std::vector<std::int16_t> samples(std::filesystem::file_size(tape) / sizeof(std::int16_t));
    std::ifstream(tape, std::ios::binary)
        .read(reinterpret_cast<char*>(samples.data()), static_cast<std::streamsize>(samples.size() * 2));
    return samples;
}

TEST(Mixer, EachSoundGoesRoundItsOwnVariants) {
    TestContent content;
    content.Write("Swing.xml", "<Sound><Layer pitch='600' decay='0.1'/></Sound>");
    content.Write("Cry.xml", "<Sound variants='2' vary='12'><Layer pitch='900' decay='0.1'/></Sound>");
    const auto swing = Assets::LoadNow<SoundClip>("Swing"), cry = Assets::LoadNow<SoundClip>("Cry");
    ASSERT_TRUE(swing && cry);
    const int first = WavesIn(cry->variants[0]), second = WavesIn(cry->variants[1]);
    // The variants must differ by more than the tolerance of 5 below. With one counter for all
    // sounds, Cry would get turns 0 and 2, play its first variant twice and miss the sum by more
    // than 10.
    ASSERT_GT(std::abs(first - second), 10);
    EXPECT_NEAR(WavesIn(Recorded({"Cry", "Swing", "Cry", "Swing"})),
                first + second + 2 * WavesIn(swing->variants[0]), 5);
}

}  // namespace
}  // namespace engine
