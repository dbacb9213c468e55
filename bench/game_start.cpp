#include <benchmark/benchmark.h>

#include <filesystem>
#include <thread>

#include "core/assets/assets_manager.h"
#include "core/files/file_system.h"
#include "engine/assets/assets.h"
#include "engine/drawing/drawing.h"
#include "engine/drawing/window.h"
#include "engine/scene/frame.h"
#include "engine/templates/scenes.h"
#include "game/start/game_system.h"
#include "game/start/game_system_data.h"
#include "game/start/game_system_settings.h"
#include "game/start/reset_game.h"
#include "platform/answers.h"
#include "rules/game_state.h"

namespace {

/// From the first step of the start until all documents are read and the save game is looked for, without the
/// rest of the frames. Once, since a process starts the game only once.
void StartToDataLoaded(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "measured_start";
    FileSystem::SetPersistentPath(folder.string());
    ResetGame();
    for (auto _ : state) {
        GameSystem::Init(*AssetsManager::Load<GameSystemSettings>("GameSystem"));
        while (!GameState::IsDataLoaded() && GameSystemData::Failure().empty()) {
            engine::Assets::ShowResults();
            GameSystem::Update();
            std::this_thread::yield();
        }
    }
    if (!GameState::IsDataLoaded()) state.SkipWithError(GameSystemData::Failure().c_str());
    platform::Answers::Reset();  // they would come in the next measurement
    FileSystem::Reset();
    std::filesystem::remove_all(folder);
}
BENCHMARK(StartToDataLoaded)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();

/// From nothing to the first picture of an empty scene, with the driver's own start.
void StartToFirstFrame(benchmark::State& state) {
    for (auto _ : state) {
        if (!engine::Window::Open({.kind = engine::Window::Kind::Hidden}))
            return state.SkipWithError("nothing can be drawn here");
        const engine::SceneLoad load = engine::Scenes::Load("empty");
        while (load.Status() == engine::LoadStatus::Running) engine::Frame::Step(1 / 60.0f);
        benchmark::DoNotOptimize(engine::Drawing::TakePicture());
    }
    engine::Window::Close();
}
BENCHMARK(StartToFirstFrame)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
