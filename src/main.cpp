#include <cstdio>

#include "core/components.h"
#include "core/files/file_system.h"
#include "core/files/game_log.h"
#include "core/math/game_random.h"
#include "core/texts/localization.h"
#include "engine/app/app.h"
#include "engine/components.h"
#include "engine/templates/component_list.h"
#include "game/components.h"
#include "game/game_layer.h"
#include "game/scenes/demo.h"
#include "game/start/game_system_data.h"
#include "gui/components.h"
#include "items/components.h"
#include "platform/components.h"
#include "platform/device.h"
#include "platform/services.h"
#include "platform/texts.h"
#include "windows/components.h"

namespace {

constexpr const char* kName = "Crypt of Wyrmfen";

void start_game(const engine::LaunchOptions& options) {
    const std::string folder = options.save.empty() ? platform::Device::WritableFolder(kName) : options.save;
    FileSystem::SetPersistentPath(folder);
    platform::StartLocalServices(folder);
    GameLog::SetDevice(platform::Device::Describe());
    Localization::device_locale = platform::Device::Locale();
    platform::Texts::SetTranslator(Localization::Translate);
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
    for (const auto add_components :
         {engine::AddEngineComponents, platform::AddPlatformComponents, AddCoreComponents, AddGameComponents,
          AddGuiComponents, AddItemComponents, AddWindowComponents, AddDemoComponents})
        engine::Components::Register(add_components);
    engine::Layers::SetNames(engine::EnumWords<GameLayer::Layer>());
    engine::App::Open(*options, kName);
    start_game(*options);
    return engine::App::Run(leave_without_data);
}
