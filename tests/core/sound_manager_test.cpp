/*
 * Drives the sound manager with a small bank and settings written as XML, and listens through a
 * recorder in place of a loudspeaker. Tests ask for sounds, let time pass with Run, and compare
 * what has started (Heard) or what is still playing and how loud (heard). The player folder
 * catches the log, where wrong requests show up. The last test reads the game's own sound settings
 * instead.
 */
#include "core/sound/sound_manager.h"

#include <gtest/gtest.h>

#include "core/files/game_log.h"
#include "core/math/scene_math.h"
#include "core/sound/sound_components.h"
#include "engine/content.h"
#include "engine/scene/clock.h"
#include "engine/scene/frame.h"
#include "engine/sound/music_text.h"
#include "engine/sound/sound_text.h"
#include "engine/sound_recorder.h"
#include "player_folder.h"

namespace Scene = engine::Scene;
using engine::SceneObject;

namespace {

class SoundManagerTest : public testing::Test {
protected:
    // The members are built before this body, so the log, the content folder and the recorder are
    // ready when the settings load.
    SoundManagerTest() {
        content.Write("Bank.xml", R"(<SoundBank name="main">
            <Sound name="step_stone" file="step_stone"/><Sound name="step_wood" file="step_wood"/>
            <Sound name="hit" file="hit"/><Sound name="clang" file="clang"/><Sound name="coins" file="coins"/>
            <Sound name="hum" file="hum"/><Sound name="lid" file="lid"/>
            <MusicPlayer name="ambient"><Track name="town" file="town"/><Track name="menu" file="menu"/>
            </MusicPlayer></SoundBank>)");
        // A cell's first and second name the two materials, and "*" or a missing name stands for
        // all of them. The first Hit cell therefore fills its whole table, while Metal on Skeleton
        // gets a sound of its own.
        content.Write("Settings.xml", R"(<SoundSettings bank="Bank" ambientMusicPlayer="ambient" chest="lid">
            <Table kind="Step"><Cell first="*" second="Stone" sound="step_stone"/>
                <Cell first="HumanEnemy" second="Wood" sound="step_wood"/></Table>
            <Table kind="Hit"><Cell sound="hit"/><Cell first="Metal" second="Skeleton" sound="clang"/></Table>
            <Table kind="Collect"><Cell first="Gold" sound="coins"/></Table>
            <Table kind="RangeAttack"><Cell first="Demon" sound="hum"/></Table></SoundSettings>)");
        settings = engine::Assets::LoadNow<SoundSettings>("Settings");
        SoundManager::Init(settings);
    }
    // The manager lets go of its sounds before the engine's sound is reset; the members, and with
    // them the files, go last.
    ~SoundManagerTest() override {
        SoundManager::Reset();
        engine::Sound::Reset();
    }

    void Run(float seconds) {
        // Twenty frames make a second. Rounding keeps a product that lands just below a whole
        // number, as 1.9f * 20 could, from losing a frame.
        for (int i = 0; i < static_cast<int>(std::lround(seconds * 20)); ++i) {
            engine::Frame::Step(0.05f);
            SoundManager::Update();
        }
    }
    /// What has begun since the last call.
    std::vector<std::string> Heard() { return std::exchange(heard.started, {}); }

    using Files = std::vector<std::string>;
    PlayerFolder folder;
    engine::TestContent content;
    engine::SoundRecorder& heard = engine::RecordSound();
    engine::Asset<SoundSettings> settings;
};

}  // namespace

TEST_F(SoundManagerTest, MaterialsDecideWhatIsHeard) {
    using enum CharacterSoundMaterial;
    // The first material counts up within a row of 13, and the second picks the row. The value 2
    // is the place of step_wood in the bank, counted from one.
    EXPECT_EQ(settings->Table(SoundType::Step).cells[15], 2);  // HumanEnemy on Wood: 2 + 1 * 13

    // Player has no Step cell of its own and is covered by "*" on Stone.
    SoundManager::PlaySound3D({}, SoundType::Step, Player, EnvironmentSoundMaterial::Stone);
    SoundManager::PlaySound3D({}, SoundType::Hit, ItemSoundMaterial::Metal, Skeleton);
    // Wood has no cell of its own against Skeleton, so the general hit sound is heard.
    SoundManager::PlaySound3D({}, SoundType::Hit, ItemSoundMaterial::Wood, Skeleton);
    SoundManager::PlaySound(SoundType::Collect, ItemSoundMaterial::Gold);
    SoundManager::PlaySound3D({}, SpecialSoundType::Chest);
    EXPECT_EQ(Heard(), (Files{"step_stone", "clang", "hit", "coins", "lid"}));

    // Empty cells and tables that nobody has filled are silent, and that is no mistake.
    SoundManager::PlaySound3D({}, SoundType::Step, Player, EnvironmentSoundMaterial::Wood);
    SoundManager::PlaySound3D({}, SoundType::Pain, Player);
    SoundManager::PlaySound3D({}, SoundType::HitBlocked, ItemSoundMaterial::Wood, ItemSoundMaterial::Wood);
    SoundManager::PlaySound3D({}, SpecialSoundType::Tired);
    SoundManager::PlaySound(SoundType::Collect, ItemSoundMaterial::Wood);
    // Has to be checked before the next request, because the log keeps everything from the run.
    EXPECT_EQ(folder.Log().find("Invalid sound type"), std::string::npos);
    // A step needs two materials. Giving one is a wrong request, and unlike an empty cell it is
    // logged.
    SoundManager::PlaySound3D({}, SoundType::Step, Player);
    EXPECT_NE(folder.Log().find("Invalid sound type"), std::string::npos);
    EXPECT_EQ(Heard(), Files{});
}

TEST_F(SoundManagerTest, BeforeItsSettingsOnlyNamesAndIdsAreHeard) {
    // Takes the settings away again; the engine still knows the bank, so the id of hum can be
    // found below.
    SoundManager::Reset();
    SceneObject& object = Scene::Create("Shrine");
    const SoundId hum = engine::Sound::Find("hum");
    // Material tables, loops and ambient music need the settings and stay silent, without an error
    // that would end the test.
    SoundManager::PlaySound3D({}, SoundType::RangeAttack, CharacterSoundMaterial::Demon);
    SoundManager::PlaySound3DLooped(object, hum);
    SoundManager::PlayAmbient("town");
    SoundManager::SetVolume(0);
    EXPECT_EQ(Heard(), Files{});
    SoundManager::PlaySound("coins");
    SoundManager::PlaySound(hum);
    EXPECT_EQ(Heard(), (Files{"coins", "hum"}));

    // An empty name and a default id play nothing, but each leaves its own message in the log.
    SoundManager::PlaySound("");
    SoundManager::PlaySound(SoundId{});
    EXPECT_NE(folder.Log().find("sound name shouln't be null"), std::string::npos);
    EXPECT_NE(folder.Log().find("sound id shouln't be None"), std::string::npos);
}

TEST_F(SoundManagerTest, AnObjectHasOneLoopThatFadesOut) {
    SceneObject& demon = Scene::Create("Demon");
    const auto start = [&] {
        SoundManager::PlaySound3DLooped(demon, SoundType::RangeAttack, CharacterSoundMaterial::Demon);
    };
    start();
    // The second request finds the loop running and does not add another.
    start();
    EXPECT_EQ(heard.Count("hum"), 1);

    SoundManager::StopSoundLoopFade(demon, 1);
    Run(0.5f);
    // Half of a one-second fade is over. The tolerance is a little more than one frame's step of
    // 0.05.
    EXPECT_NEAR(heard.Playing("hum").left, 0.5f, 0.06f);
    // The new fade starts at the current 0.5, so half a second later 0.25 is left. Starting from
    // full volume would give 0.5, and keeping the old fade would give silence.
    SoundManager::StopSoundLoopFade(demon, 1);  // from there, another second
    Run(0.5f);
    EXPECT_NEAR(heard.Playing("hum").left, 0.25f, 0.06f);
    // The loop returns to full volume and is still the only one.
    start();  // cuts the fade
    Run(0.1f);
    EXPECT_EQ(heard.Count("hum"), 1);
    EXPECT_NEAR(heard.Playing("hum").left, 1, 0.01f);

    // A fade of 0 seconds ends the loop at once, before any frame has run.
    SoundManager::StopSoundLoopFade(demon, 0);
    EXPECT_EQ(heard.Count("hum"), 0);
    start();
    // Release ends loops that nobody has stopped.
    SoundManager::Release();
    EXPECT_EQ(heard.Count("hum"), 0);
}

TEST_F(SoundManagerTest, MusicThatWaitsGivesWayToMusicThatPlays) {
    // Drops what the set-up may have started, so that the checks below see new music only.
    Heard();
    SoundManager::PlayAmbient("menu", 2);
    engine::Clock::SetTimeScale(0);  // a paused game does not wait for it
    // These three seconds would be enough for the delay of 2 if paused time counted.
    Run(3);
    engine::Clock::SetTimeScale(1);
    Run(1.9f);
    EXPECT_EQ(Heard(), Files{});
    // Brings the unpaused time to 2.2 seconds, past the delay.
    Run(0.3f);
    EXPECT_EQ(Heard(), Files{"menu"});

    SoundManager::PlayAmbient("menu", 1);
    // Music without a delay starts now, ends the menu music that was playing and cancels the menu
    // music still waiting. Otherwise "menu" would be heard again within the 5 seconds.
    SoundManager::PlayAmbient("town");
    Run(5);
    EXPECT_EQ(Heard(), Files{"town"});
    EXPECT_EQ(heard.Count("menu"), 0);

    SoundManager::PlayAmbient("menu", 1);
    // Stopping also cancels music that has not begun yet.
    SoundManager::StopAmbient();
    Run(5);
    EXPECT_EQ(Heard(), Files{});
}

TEST_F(SoundManagerTest, TheMiddleOfTheSliderIsHalfAsLoudAsItsEnd) {
    struct Case {
        float volume, gain;
    };
    // The volume 0 still leaves a gain of 0.0005, and 3 is cut to 1.
    for (const Case c : {Case{1, 1}, {0.5f, 0.5f}, {0, 0.0005f}, {3, 1}}) {
        SoundManager::SetVolume(c.volume);
        SoundManager::PlaySound("coins");
        EXPECT_NEAR(heard.Playing("coins").left, c.gain, 1e-5f) << c.volume;
        // Ends this sound so that the next case measures its own coins and not the earlier ones.
        heard.EndAll();
        Run(0.05f);
    }
}

TEST_F(SoundManagerTest, FloorsTellWhatTheyAreMadeOf) {
    engine::Components::Register([](engine::ComponentList& list) { list.Add<SoundProvider>(); });
    SceneObject& room = content.Place("<Object name='Room'><SoundProvider soundMaterial='Wood'/></Object>");
    // The floor has the collider and its parent has the material, so the search must climb from
    // the object that was hit.
    SceneObject& floor = Scene::Create("Floor", &room);
    floor.SetLayer(UtilsMath::ground_layer);
    // The box puts the floor's top at 0 and reaches 2 to each side.
    floor.Add<engine::BoxCollider>().SetBox({0, -0.5f, 0}, {4, 1, 4});
    const SoundProvider* found = SoundProvider::CastProvider({1, 0, 1});
    ASSERT_TRUE(found);
    EXPECT_EQ(found->SoundMaterial(), EnvironmentSoundMaterial::Wood);
    // Half a unit above the floor is out of reach, and x = 9 is past its edge.
    EXPECT_FALSE(SoundProvider::CastProvider({1, 0.5f, 1}));
    EXPECT_FALSE(SoundProvider::CastProvider({9, 0, 1}));
}

TEST_F(SoundManagerTest, WhatIsSwitchedOnTwiceInAFrameSoundsOnce) {
    engine::Components::Register([](engine::ComponentList& list) { list.Add<PlaySoundOnEnable>(); });
    SceneObject& box = content.Place("<Object name='Box'><PlaySoundOnEnable sound='lid'/></Object>");
    // Placing the object has already switched it on once, so this makes a second time within the
    // same frame.
    box.SetActive(false);
    box.SetActive(true);
    // The sound waits for the next frame, which is how two switches become one sound.
    EXPECT_EQ(Heard(), Files{});
    Run(0.1f);
    EXPECT_EQ(Heard(), Files{"lid"});
}

TEST_F(SoundManagerTest, EverySoundOfTheGameCanBeRead) {
    // Forgets the fixture's files, so that the names below are looked up in the game's own
    // content.
    engine::Assets::Reset();
    const auto game = engine::Assets::LoadNow<SoundSettings>("SoundSettings");
    ASSERT_TRUE(game && game->bank);
    for (const auto& sound : game->bank->sounds)
        EXPECT_TRUE(engine::Assets::LoadNow<engine::SoundText>(sound.file)) << sound.name;
    for (const auto& player : game->bank->music_players)
        for (const auto& track : player.tracks)
            EXPECT_TRUE(engine::Assets::LoadNow<engine::MusicText>(track.file)) << track.name;
    // A file can load and still cause a message, so the log has to be empty as well.
    EXPECT_EQ(content.TakeLog(), std::vector<std::string>{});
}
