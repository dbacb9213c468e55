/*
 * Checks sounds and music that are written as XML and become samples when loaded. Each test writes
 * its files into a TestContent, loads a SoundClip by name and measures the samples with the
 * helpers at the top. Samples are 16 bit with left and right in turn, so a frame takes two
 * entries: LoudnessOf takes in both sides, the two pitch helpers only the left one.
 */
#include "engine/sound/sound_text.h"

#include <gtest/gtest.h>

#include <cmath>
#include <complex>
#include <numbers>

#include "engine/content.h"
#include "engine/sound/music_text.h"

namespace engine {
namespace {

// Root mean square between two times in seconds. Doubling after the cast keeps the first index
// even, so it starts on a left sample. The end is cut to the clip's length, but from must lie
// before it, or the division has no samples to count.
float LoudnessOf(const std::vector<std::int16_t>& samples, double from, double to) {
    double sum = 0;
    const auto first = static_cast<std::size_t>(from * kSampleRate) * 2;
    const auto last = std::min(static_cast<std::size_t>(to * kSampleRate) * 2, samples.size());
    for (std::size_t i = first; i < last; ++i) sum += samples[i] * samples[i];
    return static_cast<float>(std::sqrt(sum / static_cast<double>(last - first)));
}

/// How often a wave rises through the middle, a second.
double PitchOf(const std::vector<std::int16_t>& samples) {
    int rises = 0;
    for (std::size_t i = 2; i < samples.size(); i += 2) rises += samples[i - 2] < 0 && samples[i] >= 0;
    // Half the entries are frames, so the clip lasts size / 2 / kSampleRate seconds; with 2 *
    // kSampleRate entries the result is just the number of rises.
    return rises * 2.0 * kSampleRate / static_cast<double>(samples.size());
}

/// How much of a sound's power lies at this pitch, of 1.
double ShareOfTone(const std::vector<std::int16_t>& samples, double pitch) {
    std::complex<double> tone = 0;
    double power = 0;
    // Reads a fifth of a second without checking the size, so the clip must last at least that
    // long.
    constexpr std::size_t frames = kSampleRate / 5;
    for (std::size_t i = 0; i < frames; ++i) {
        const double sample = samples[2 * i];
        tone += std::polar(sample, 2 * std::numbers::pi * pitch * static_cast<double>(i) / kSampleRate);
        power += sample * sample;
    }
    // Scaled so that a pure tone gives 1: with amplitude A over N frames the squared sum is about
    // A²N²/4 and the power A²N/2, and 2 * (A²N²/4) / (N * A²N/2) = 1.
    return 2 * std::norm(tone) / (frames * power);
}

TEST(SoundText, VariantsAreEquallyLoudDifferAndEndInSilence) {
    TestContent content;
    content.Write("Hit.xml", R"(<Sound variants="3" vary="3" room="0.2 0.5">
        <Layer level="0.001" pitch="300 100" decay="0.2"/><Layer wave="Noise" level="0.002" low="3000"/></Sound>)");
    const auto clip = Assets::LoadNow<SoundClip>("Hit");
    ASSERT_TRUE(clip);
    ASSERT_EQ(clip->variants.size(), 3u);
    EXPECT_NE(clip->variants[0], clip->variants[1]);
    for (const auto& samples : clip->variants) {
        // The layers have levels of 0.001 and 0.002, so this holds only if levels weigh layers
        // against each other and the clip is then raised as a whole.
        EXPECT_GT(LoudnessOf(samples, 0, 0.1), 2000);
        EXPECT_LT(std::abs(samples.front()), 500);
        EXPECT_LT(std::abs(samples.back()), 10);
    }
}

TEST(SoundText, ALoopEndsWhereItBegins) {
    TestContent content;
    // One second holds 110.3 waves, no whole number, so a loop that was merely cut off would jump
    // at the seam.
    content.Write("Hum.xml", R"(<Sound loop="1" room="0.3 1"><Layer steady="true" pitch="110.3"/></Sound>)");
    const auto clip = Assets::LoadNow<SoundClip>("Hum");
    ASSERT_TRUE(clip);
    const auto& samples = clip->variants[0];
    ASSERT_EQ(samples.size(), 2u * kSampleRate);
    int largest_step = 0;
    for (std::size_t i = 2; i < samples.size(); i += 2)
        largest_step = std::max(largest_step, std::abs(samples[i] - samples[i - 2]));
    // The step from the last left sample back to the first may be hardly larger than the largest
    // step inside. The next check wants the room's echo at the start too, as if the loop had been
    // running already.
    EXPECT_LE(std::abs(samples[0] - samples[samples.size() - 2]), largest_step + 10);
    EXPECT_NEAR(LoudnessOf(samples, 0, 0.1), LoudnessOf(samples, 0.5, 0.6), 500);
}

TEST(SoundText, EveryPluckedNoteHasItsGroundTone) {
    TestContent content;
    for (const int pitch : {82, 196, 440}) {
        SCOPED_TRACE(pitch);
        const std::string name = "String" + std::to_string(pitch);
        content.Write(name + ".xml", "<Sound variants='8' vary='0'><Layer wave='Pluck' decay='1' pitch='" +
                                         std::to_string(pitch) + "'/></Sound>");
        const auto clip = Assets::LoadNow<SoundClip>(name);
        ASSERT_TRUE(clip);
        for (const auto& samples : clip->variants) EXPECT_GT(ShareOfTone(samples, pitch), 0.05);
    }
}

TEST(MusicText, NotesSoundWhereAndAsHighAsTheyAreWritten) {
    TestContent content;
    content.Write(
        "Band.xml",
        R"(<Band><Instrument name="Pipe" sustained="true"><Layer decay="0.05"/></Instrument></Band>)");
    // At tempo 60 a beat lasts a second. The line begins at beat 1, and A4 with its hold fills two
    // steps of 0.5, so it sounds from 1 s to 2 s; then come rests.
    content.Write("Song.xml", R"(<Music tempo="60" beats="4" band="Band">
        <Phrase name="a" step="0.5" notes="A4 - | . ."/><Line instrument="Pipe" at="1" plays="a"/></Music>)");
    const auto song = Assets::LoadNow<SoundClip>("Song");
    ASSERT_TRUE(song);
    const auto& samples = song->variants[0];
    EXPECT_EQ(LoudnessOf(samples, 0, 0.9), 0);
    EXPECT_GT(LoudnessOf(samples, 1.1, 1.9), 2000);
    EXPECT_EQ(LoudnessOf(samples, 2.2, 4), 0);
    // Both ends are doubled frame numbers, so the slice begins with a left sample, and it lies
    // within the held note.
    EXPECT_NEAR(PitchOf({samples.begin() + 2 * 50000, samples.begin() + 2 * 80000}), 440, 2);

    // Two mistakes, the note H4 and an instrument the band lacks, give one log line each, and the
    // clip loads all the same.
    content.Write("Broken.xml", R"(<Music band="Band"><Phrase name="a" notes="A4 H4"/>
        <Line instrument="Drum" plays="a"/></Music>)");
    EXPECT_TRUE(Assets::LoadNow<SoundClip>("Broken"));
    EXPECT_EQ(content.TakeLog().size(), 2u);
}

}  // namespace
}  // namespace engine
