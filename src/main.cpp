#include <cstdio>

#include "core/components.h"
#include "engine/app/app.h"
#include "engine/components.h"
#include "engine/templates/component_list.h"
#include "game/demo.h"
#include "platform/components.h"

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
    engine::Components::Register(engine::AddEngineComponents);
    engine::Components::Register(platform::AddPlatformComponents);
    engine::Components::Register(AddCoreComponents);
    engine::Components::Register(AddDemoComponents);
    engine::App::Open(*options);
    return engine::App::Run();
}
