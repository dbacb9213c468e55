/*
 * Checks what the local services leave in the player's folder and what the device says of its
 * surroundings. Statistics and attribution are started and sent one event each; after a frame
 * their answers have arrived and their text can be read from a single file.
 */
#include "platform/services.h"

#include "platform/device.h"
#include "platform/local_files.h"
#include "platform/outside.h"

namespace platform {
namespace {

struct ServicesTest : OutsideTest {};

}  // namespace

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
    // The answer comes through the callback during the next frame, so the id must be checked
    // before it is read.
    Outside().statistics->FetchDeviceId([&](const auto& found, const std::string&) { id = found; });
    Frames();
    EXPECT_EQ(listener.heard, R"({"source":"this computer"})");
    ASSERT_TRUE(id);
    EXPECT_EQ(id->size(), 32u);

    const std::string told = LocalFiles::Read(PlayersFolder() + "/Outside/statistics.txt");
    EXPECT_NE(told.find(" LevelStart {\"Day\":\"1\"}\n"), std::string::npos);
    EXPECT_NE(told.find(" login day=1\n"), std::string::npos);
    // Both services were started with this word as their key, and it must not reach the readable
    // file.
    EXPECT_EQ(told.find("secret"), std::string::npos);
    // The services are started anew on the same folder, so the id has to outlast the objects that
    // gave it.
    Restart();
    EXPECT_EQ(Outside().attribution->DeviceId(), *id);
}

TEST_F(ServicesTest, TheDeviceKnowsThePlayersLanguageAndHisFolder) {
    setenv("LANG", "pt_BR.UTF-8", 1);
    // A LANGUAGE set on the machine could otherwise speak against LANG. From pt_BR.UTF-8 the
    // encoding is dropped and the underscore becomes a hyphen.
    unsetenv("LANGUAGE");
    EXPECT_EQ(Device::Locale(), "pt-BR");
    setenv("XDG_DATA_HOME", folder.path.c_str(), 1);
    EXPECT_EQ(Device::WritableFolder("Cellar"), (folder.path / "Cellar").string());
    EXPECT_TRUE(std::filesystem::is_directory(folder.path / "Cellar"));
    EXPECT_GT(Device::Describe().memory, 0);
}

}  // namespace platform
