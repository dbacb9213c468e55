#include "platform/services.h"

#include "platform/device.h"
#include "platform/local_files.h"
#include "platform/outside.h"

namespace platform {
namespace {

struct ServicesTest : OutsideTest {
    static CloudSave& Cloud() { return *Outside().cloud_save; }
    static void SignIn() {
        Cloud().SignIn([](bool) {});
        Frames();
    }
    /// Its description and bytes.
    static std::string Read() {
        std::string read = "nothing heard";
        Cloud().Open("save", [&](CloudStatus status, const SavedGame& game) {
            if (status != CloudStatus::Success) return void(read = "can't open");
            Cloud().Read(game, [&read, game](CloudStatus, const std::string& bytes) {
                read = game.description + bytes;
            });
        });
        Frames(2);
        return read;
    }
};

}  // namespace

TEST_F(ServicesTest, TheCloudKeepsASavedGameWhenThePlayersFolderIsLost) {
    EXPECT_EQ(Read(), "can't open");
    SignIn();
    EXPECT_NE(Cloud().UserId(), "");
    EXPECT_EQ(Read(), "");

    std::optional<CloudStatus> written;
    Cloud().Write({"save", "", true}, std::string("a\0b", 3), 61.5, "Cellar, ",
                  [&](CloudStatus status, const SavedGame& game) {
                      written = status;
                      EXPECT_FALSE(game.is_open);
                  });
    Frames();
    EXPECT_EQ(written, CloudStatus::Success);
    std::filesystem::remove_all(PlayersFolder());
    StartLocalServices(PlayersFolder() + "/");
    SignIn();
    EXPECT_EQ(Read(), std::string("Cellar, a\0b", 11));

    Answers::HoldBack();
    Cloud().Write({"save", "", true}, "c", 0, "",
                  [&](CloudStatus status, const SavedGame&) { written = status; });
    Answers::Give(Request::WriteSavedGame, Outcome::Failure);
    Frames();
    EXPECT_EQ(written, CloudStatus::Unreachable);
}

TEST_F(ServicesTest, WhatIsToldOfThePlayerStaysReadableInHisFolder) {
    struct Listener : Attribution::Listener {
        std::string heard;
        void ConversionDataArrived(const std::string& data) override { heard += data; }
        void ConversionDataFailed(const std::string& error) override { heard += error; }
        void OpenedByLink(const std::string& data) override { heard += data; }
        void OpenedByLinkFailed(const std::string& error) override { heard += error; }
    } listener;
    Outside().statistics->Start({.key = "secret"});
    Outside().statistics->SendEvent("LevelStart", R"({"Day":"1"})");
    Outside().attribution->Start("secret", "", listener);
    Outside().attribution->SendEvent("login", {{"day", "1"}});
    std::optional<std::string> id;
    Outside().statistics->FetchDeviceId([&](const auto& found, const std::string&) { id = found; });
    Frames();
    EXPECT_EQ(listener.heard, R"({"source":"this computer"})");
    ASSERT_TRUE(id);
    EXPECT_EQ(id->size(), 32u);

    const std::string told = LocalFiles::Read(PlayersFolder() + "/Outside/statistics.txt");
    EXPECT_NE(told.find(" LevelStart {\"Day\":\"1\"}\n"), std::string::npos);
    EXPECT_NE(told.find(" login day=1\n"), std::string::npos);
    EXPECT_EQ(told.find("secret"), std::string::npos);
    Restart();
    EXPECT_EQ(Outside().attribution->DeviceId(), *id);
}

TEST_F(ServicesTest, TheDeviceKnowsThePlayersLanguageAndHisFolder) {
    setenv("LANG", "pt_BR.UTF-8", 1);
    unsetenv("LANGUAGE");
    EXPECT_EQ(Device::Locale(), "pt-BR");
    setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
    EXPECT_EQ(Device::WritableFolder("Cellar"), (folder.path / "Cellar").string());
    EXPECT_TRUE(std::filesystem::is_directory(folder.path / "Cellar"));
    EXPECT_GT(Device::Describe().memory, 0);
}

}  // namespace platform
