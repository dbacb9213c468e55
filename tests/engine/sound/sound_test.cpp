/*
 * Checks the sound system by what a listener would hear: a recorder takes the place of the audio
 * device, and the tests read from it which files sound, how loud on each side and in which order
 * they began. The fixture adds one bank and clears sounds and scene after each test. Fades, delays
 * and moved objects take effect as Run steps frames, so the tests call it between a change and its
 * check. The last test takes the output away altogether.
 */
#include "engine/sound/sound.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/scene/clock.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/sound/sound_bank.h"
#include "engine/sound_recorder.h"

namespace engine {
namespace {

class SoundTest : public testing::Test {
protected:
    SoundTest() {
        SoundBank bank;
        bank.name = "test";
        bank.sounds = {{"step", "step", 0.5f}, {"hit", "hit", 1}, {"hum", "hum", 1}};
        // The volumes of player and track multiply: town ends at 0.4 * 1 = 0.4 and cave at 0.4 *
        // 0.5 = 0.2, the levels the music test waits for.
        bank.music_players = {{"ambient", 0.4f, {{"town", "town", 1}, {"cave", "cave", 0.5f}}}};
        Sound::AddBank(std::make_shared<SoundBank>(bank));
        step = Sound::Find("step");
        hit = Sound::Find("hit");
        hum = Sound::Find("hum");
    }
    ~SoundTest() override {
        Sound::Reset();
        Scene::Reset();
    }

    // Steps frames of 0.05 s. The count is rounded, as a product like 0.15 * 20 may fall just
    // below 3 and truncation would lose a frame.
    static void Run(float seconds) {
        for (int i = 0; i < static_cast<int>(std::lround(seconds * 20)); ++i) Frame::Step(0.05f);
    }

    // Initialized before the constructor's body runs, so the recorder is already the output when
    // the bank is added. The sound system receives the recorder itself; this is a borrowed
    // reference.
    SoundRecorder& heard = RecordSound();
    SoundId step, hit, hum;
};

TEST_F(SoundTest, SoundsFadeWithDistanceAndComeFromTheirSide) {
    Sound::SetListener({10, 0, 0}, kRight);
    struct Case {
        Vec3 place;
        float loudest;
        int side;  // -1 left, 1 right
    };
    // Distances count from the listener at x = 10: 4 is still full, 25 is silent, and halfway at
    // 14.5 a quarter is left, so the fade is no straight line. The last place lies 14.5 to the
    // left.
    const Case cases[] = {
        {{10, 0, 0}, 1, 0}, {{10, 0, 4}, 1, 0}, {{10, 0, 14.5f}, 0.25f, 0}, {{10, 0, 25}, 0, 0},
        {{13, 0, 0}, 1, 1}, {{7, 0, 0}, 1, -1}, {{-4.5f, 0, 0}, 0.25f, -1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.place.x);
        SCOPED_TRACE(c.place.z);
        Voice voice = Sound::PlayAt(c.place, hit);
        EXPECT_EQ(voice.IsPlaying(), c.loudest > 0);
        const auto channel = heard.Playing("hit");
        EXPECT_NEAR(std::max(channel.left, channel.right), c.loudest, 0.01f);
        EXPECT_EQ((channel.right > channel.left) - (channel.right < channel.left), c.side);
        // Playing returns the first channel with this file, so a voice left over would be measured
        // in the next round.
        voice.Stop();
    }
}

TEST_F(SoundTest, ALoopFollowsItsObjectAndEndsWithIt) {
    SceneObject& shrine = Scene::Create("Shrine");
    const Voice loop = Sound::PlayLoop(shrine, hum);
    const float near = heard.Playing("hum").right;
    shrine.SetPosition({0, 0, 15});
    Run(0.05f);
    EXPECT_LT(heard.Playing("hum").right, near);

    // Out of earshot it takes no channel, and it is back with the player.
    shrine.SetPosition({0, 0, 100});
    Run(0.05f);
    EXPECT_EQ(heard.Count("hum"), 0);
    EXPECT_TRUE(loop.IsPlaying());
    shrine.SetPosition({0, 0, 1});
    Run(0.1f);
    EXPECT_EQ(heard.Count("hum"), 1);

    shrine.Destroy();
    Run(0.05f);
    EXPECT_EQ(heard.Count("hum"), 0);
    EXPECT_FALSE(loop.IsPlaying());
}

TEST_F(SoundTest, TheQuietestVoiceMakesRoom) {
    std::vector<Voice> voices;
    // Voice 5 is the one quieter voice. A newcomer at 0.3 stays below its 0.4 and is refused,
    // while hit at full volume takes its place.
    for (int i = 0; i < kSoundVoices; ++i) voices.push_back(Sound::Play(step, i == 5 ? 0.4f : 0.8f));
    EXPECT_FALSE(Sound::Play(step, 0.3f).IsPlaying());  // nobody is quieter
    EXPECT_TRUE(Sound::Play(hit).IsPlaying());
    for (int i = 0; i < kSoundVoices; ++i) EXPECT_EQ(voices[i].IsPlaying(), i != 5) << i;
    EXPECT_EQ(heard.Count("step"), kSoundVoices - 1);

    heard.EndAll();
    Run(0.05f);
    EXPECT_FALSE(Sound::IsPlaying(step));
}

TEST_F(SoundTest, DelaysRunInRealTimeUnlessEverythingIsPaused) {
    Clock::SetTimeScale(0);
    // Of the 0.2 s delay 0.1 s passes before the pause, the paused second counts for nothing, and
    // the 0.15 s after it cover the rest. A sound that still waits counts as playing.
    Sound::Play(hit, 1, 0.2f);
    Run(0.1f);
    Sound::PauseAll();
    Run(1);
    EXPECT_TRUE(heard.started.empty());
    EXPECT_TRUE(Sound::IsPlaying(hit));
    Sound::ResumeAll();
    Run(0.15f);
    EXPECT_EQ(heard.Count("hit"), 1);

    Sound::PauseAll();
    EXPECT_TRUE(heard.Playing("hit").paused);
    Sound::ResumeAll();
    EXPECT_FALSE(heard.Playing("hit").paused);
    // The fixture's destructor does not call this, and a time scale of 0 must not reach the next
    // test.
    Clock::Reset();
}

TEST_F(SoundTest, MusicChangesSoftlyWhenTheNextTrackIsReady) {
    // Start now returns false. The fade may not run meanwhile, or the track would break in at full
    // volume after these three seconds.
    heard.ready = false;
    Sound::PlayMusic("ambient", "town");
    Run(3);
    heard.ready = true;
    Run(1);
    EXPECT_NEAR(heard.Playing("town").left, 0.2f, 0.03f);  // it begins softly even now
    Run(2);
    EXPECT_NEAR(heard.Playing("town").left, 0.4f, 0.01f);
    Sound::PlayMusic("ambient", "town");  // goes on
    Sound::PlayMusic("ambient", "cave");
    // Halfway through the change town has fallen from 0.4 to 0.2 and cave has risen to 0.1, half
    // of its 0.2.
    Run(1);
    EXPECT_NEAR(heard.Playing("town").left, 0.2f, 0.03f);
    EXPECT_NEAR(heard.Playing("cave").left, 0.1f, 0.03f);
    Run(2);
    EXPECT_EQ(heard.Count("town"), 0);
    EXPECT_NEAR(heard.Playing("cave").left, 0.2f, 0.01f);
    EXPECT_EQ(heard.started, (std::vector<std::string>{"town", "cave"}));
    Sound::StopMusic();
    Run(3);
    EXPECT_EQ(heard.Count("cave"), 0);
}

TEST_F(SoundTest, WithoutADeviceEverythingSucceedsInSilence) {
    // The recorder is replaced here, so nothing may be read through heard from now on.
    Sound::SetOutput(nullptr);
    SceneObject& shrine = Scene::Create("Shrine");
    Voice loop = Sound::PlayLoop(shrine, hum);
    loop.SetVolume(0.5f);
    Sound::PlayMusic("ambient", "town");
    Sound::PauseAll();
    Sound::ResumeAll();
    Run(0.1f);
    EXPECT_FALSE(loop.IsPlaying());
}

}  // namespace
}  // namespace engine
