#include <benchmark/benchmark.h>

#include <filesystem>
#include <thread>

#include "core/assets/assets_manager.h"
#include "core/files/file_system.h"
#include "engine/assets/assets.h"
#include "game/start/game_system.h"
#include "game/start/game_system_data.h"
#include "game/start/game_system_settings.h"

namespace {

/// From the first step of the start until all documents are read and the save game is looked for, without the
/// rest of the frames. Once, since a process starts the game only once.
void BM_StartToDataLoaded(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "measured_start";
    FileSystem::SetPersistentPath(folder.string());
    for (auto _ : state) {
        GameSystem::Init(*AssetsManager::Load<GameSystemSettings>("GameSystem"));
        while (!GameSystem::IsDataLoaded() && GameSystemData::Failure().empty()) {
            engine::Assets::ShowResults();
            GameSystem::Update();
            std::this_thread::yield();
        }
    }
    if (!GameSystem::IsDataLoaded()) state.SkipWithError(GameSystemData::Failure().c_str());
    FileSystem::Reset();
    std::filesystem::remove_all(folder);
}
BENCHMARK(BM_StartToDataLoaded)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
