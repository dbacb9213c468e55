/*
 * Puts a game.cfg into a player's folder, starts the settings and compares what they hold and what
 * the file contains afterwards. The helper below stands for one launch, so a test writes its file
 * before calling it. The language takes longer to settle: the settings are read first, the list of
 * languages comes later, and the result is checked after the data is reported as loaded.
 */
#include "save/game_settings.h"

#include <gtest/gtest.h>

#include "core/documents.h"
#include "core/player_folder.h"
#include "core/texts/localization.h"
#include "game/start/game_system.h"
#include "rules/game_state.h"
#include "services/purchases/iap.h"

namespace {

// The settings are static and outlive a test, so Reset has to come before Init or values of the
// launch before would remain.
void Start() {
    GameSettings::Reset();
    GameSettings::Init();
}

TEST(GameSettings, ReadWhatTheFileSaysAndWriteItInOrder) {
    PlayerFolder player;
    // Numbers are held between 0 and 1: 1.5 becomes 1 and -0.2 becomes 0. A comma works as a
    // decimal point, and case and blanks around TRUE don't matter, but "yes" doesn't count as
    // true.
    player.Write("game.cfg", R"(<config><store>RuStore</store><lang>deu</lang><unknown>1</unknown>
        <sfx_volume>-0.2</sfx_volume><music_volume>0,25</music_volume><volume>1.5</volume>
        <show_damage> TRUE </show_damage><show_item_names>yes</show_item_names></config>)");
    Start();
    const auto& read = GameSettings::ParametersCurrent();
    EXPECT_EQ(read.Volume, 1);
    EXPECT_EQ(read.MusicVolume, 0.25f);
    EXPECT_EQ(read.SfxVolume, 0);
    EXPECT_FALSE(read.ShowItemNames);
    EXPECT_TRUE(read.ShowDamage);
    EXPECT_EQ(IAP::CurrentStoreType(), IAP::StoreType::RuStore);

    // Nothing is saved by hand here: the start itself has rewritten the file. The unknown element
    // is gone, and options that were absent, such as vibration_enabled, appear with their
    // defaults.
    std::string written;
    for (const auto& option : ParseDocument(player.Read("game.cfg")).children)
        written += option.name + "=" + option.InnerText() + " ";
    EXPECT_EQ(written,
              "volume=1 music_volume=0.25 sfx_volume=0 lang=deu show_item_names=False show_damage=True "
              "vibration_enabled=True improved_shaders_enabled=True store=RuStore ");
}

TEST(GameSettings, AnUnreadableFileGivesTheDefaultsAndStays) {
    PlayerFolder player;
    // One bad value spoils the whole file: in the first text show_damage is a readable False, yet
    // it is expected to be True again.
    for (const char* text : {"<config><show_damage>False</show_damage><volume>loud</volume></config>",
                             "<config><volume>nan</volume></config>", "<config><volume>", "<settings/>"}) {
        SCOPED_TRACE(text);
        player.Write("game.cfg", text);
        Start();
        EXPECT_EQ(GameSettings::ParametersCurrent().Volume, 1);
        EXPECT_TRUE(GameSettings::ParametersCurrent().ShowDamage);
        EXPECT_EQ(player.Read("game.cfg"), text);
    }
    std::filesystem::remove(player.path / "game.cfg");
    Start();
    EXPECT_FALSE(std::filesystem::exists(player.path / "game.cfg"));
}

TEST(GameSettings, TheLanguageIsAlwaysOneThatTheGameSpeaks) {
    struct Case {
        const char* in_file;
        const char* device;
        const char* languages;
        const char* expected;
    };
    // The rows go down the order of choice: the language in the file, that of the device, the
    // "eng" given to Init, and last the first in the list. In the third row "eng" stands second,
    // so it can't win by its place.
    const Case cases[] = {
        {"fra", "de_DE", "<Language name='eng'/><Language name='deu'/><Language name='fra'/>", "fra"},
        {"xyz", "de_DE", "<Language name='eng'/><Language name='deu'/>", "deu"},
        {"xyz", "de_DE", "<Language name='rus'/><Language name='eng'/>", "eng"},
        {"xyz", "de_DE", "<Language name='rus'/><Language name='pol'/>", "rus"},
    };
    PlayerFolder player;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.expected);
        GameState::Reset();
        GameSystem::Reset();
        Localization::Reset();
        Localization::Init("eng");
        Localization::device_locale = c.device;
        player.Write("game.cfg", "<config><lang>" + std::string(c.in_file) + "</lang></config>");
        Start();
        Localization::LoadLocalizationInfo(
            ParseDocument("<LocalizationInfo>" + std::string(c.languages) + "</LocalizationInfo>"));
        GameState::OnDataLoaded();
        EXPECT_EQ(Localization::Lang(), c.expected);
        EXPECT_EQ(GameSettings::ParametersCurrent().Lang, c.expected);
    }
}

}  // namespace
