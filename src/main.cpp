#include <chrono>
#include <cstdio>
#include <filesystem>

#include "core/files/file_system.h"
#include "core/files/game_log.h"
#include "core/math/game_random.h"
#include "core/texts/localization.h"
#include "engine/app/app.h"
#include "engine/drawing/window.h"
#include "game/start/game_system.h"
#include "game/start/game_system_data.h"
#include "game/start/reset_game.h"
#include "platform/device.h"
#include "platform/services.h"
#include "platform/texts.h"
#include "platform/web_client.h"
#include "services/cloud/game_services.h"

namespace {

constexpr const char* kName = "Crypt of Wyrmfen";

/// False, with a line for the player, when it can't be the cloud.
bool choose_cloud(const std::string& cloud, const std::string& folder) {
    std::error_code failure;
    const bool is_off = cloud == "off";
    const std::filesystem::path full_path = is_off ? "" : std::filesystem::canonical(cloud, failure);
    if (!is_off && !std::filesystem::is_directory(full_path, failure)) {
        std::fprintf(stderr, "--cloud needs a folder that exists, and %s is none.\n", cloud.c_str());
        return false;
    }
    if (platform::SetCloudFolder(folder, full_path)) return true;
    std::fprintf(stderr, "--cloud can't be remembered in %s.\n", folder.c_str());
    return false;
}

void start_game(const engine::LaunchOptions& options, const std::string& folder) {
    platform::StartLocalServices(folder);
    GameLog::SetDevice(platform::Device::Describe());
    Localization::device_locale = platform::Device::Locale();
    platform::Texts::SetTranslator(Localization::Translate);
    GameSystem::StartSound();
    if (!options.seed) return;
    for (const auto stream : {GameRandom::Main, GameRandom::Level})
        GameRandom::SetSeed(*options.seed, stream);
}

void leave_without_data() {
    const std::string& failure = GameSystemData::Failure();
    if (failure.empty()) return;
    std::fprintf(stderr, "The game can't start without its data.\n%s", failure.c_str());
    engine::App::Quit(1);
}

void after_frame() {
    leave_without_data();
    if (!engine::Window::IsOpen() || engine::Window::IsHidden())
        GameServices::AwaitRead(std::chrono::milliseconds(1000 / 60));
}

}  // namespace

int main(int count, char** words) {
    std::string error;
    const auto options = engine::LaunchOptions::Parse(count, words, error);
    if (!options) {
        std::fprintf(stderr, "%s\n%s", error.c_str(), engine::LaunchOptions::Help());
        return 2;
    }
    if (options->help) {
        std::fputs(engine::LaunchOptions::Help(), stdout);
        return 0;
    }
    const std::string folder =
        options->save.empty() ? platform::Device::WritableFolder(kName) : options->save;
    FileSystem::SetPersistentPath(folder);
    if (!FileSystem::Lock()) {
        std::fprintf(stderr, "%s is running already.\n", kName);
        return 1;
    }
    if (!options->cloud.empty() && !choose_cloud(options->cloud, folder)) return 2;
    engine::App::Open(*options, kName);
    ResetGame();  // once the clock is set: the play time counts from here
    start_game(*options, folder);
    const int exit_code = engine::App::Run(after_frame);
    GameServices::Finish();
    platform::WebClient::Reset();
    return exit_code;
}
