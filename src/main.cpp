#include <cstdio>

#include "core/files/file_system.h"
#include "core/files/game_log.h"
#include "core/math/game_random.h"
#include "core/texts/localization.h"
#include "engine/app/app.h"
#include "game/start/game_system.h"
#include "game/start/game_system_data.h"
#include "game/start/reset_game.h"
#include "platform/device.h"
#include "platform/services.h"
#include "platform/texts.h"

namespace {

constexpr const char* kName = "Crypt of Wyrmfen";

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
    ResetGame();
    engine::App::Open(*options, kName);
    start_game(*options, folder);
    return engine::App::Run(leave_without_data);
}
