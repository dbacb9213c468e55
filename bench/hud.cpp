#include <benchmark/benchmark.h>

#include "engine/interface/interface.h"
#include "engine/scene/frame.h"
#include "engine/scene/scene.h"
#include "engine/templates/scenes.h"
#include "gui/map/fog_mask.h"
#include "gui/map/game_map.h"
#include "rules/game_state.h"
#include "support/running_game.h"

using namespace engine;

namespace {

/// A frame at the start of the first dungeon, the interface's triangles included: without HUD and windows
/// (0), with the HUD and its open map (1), and with the closed windows as well (2).
void DungeonFrameWithHud(benchmark::State& state) {
    RunningGame game;
    game.SkipLessons();
    game.Enter(2);
    Scene::FindAll<GameMap>().at(0)->Show();
    game.Run(5);
    if (GameState::IsPaused()) return state.SkipWithError("a window is open");
    Scene::FindNamed("Hud")->SetActive(state.range(0) >= 1);
    Scene::FindNamed("Windows")->SetActive(state.range(0) >= 2);
    for (auto _ : state) {
        Frame::Step(1 / 60.f);
        benchmark::DoNotOptimize(Interface::Paint().size());
    }
}
BENCHMARK(DungeonFrameWithHud)->DenseRange(0, 2)->Iterations(3000)->Unit(benchmark::kMicrosecond);

/// HUD and windows from their loaded texts, up to the end of their first frame.
void MakeHudScene(benchmark::State& state) {
    RunningGame game;
    game.SkipLessons();
    game.Enter(2);
    for (auto _ : state) {
        state.PauseTiming();
        for (const char* name : {"Hud", "Windows"}) Scene::FindNamed(name)->Destroy();
        game.Step();
        state.ResumeTiming();
        const SceneLoad load = Scenes::Add("GUIScene");
        game.RunUntil([&] { return load.Status() != LoadStatus::Running; }, 1);
        game.Step();
    }
}
BENCHMARK(MakeHudScene)->Iterations(30)->Unit(benchmark::kMillisecond);

/// 8 m around the hero in a small level, where that is many pixels.
void OpenFog(benchmark::State& state) {
    FogMask fog;
    for (auto _ : state) fog.Open({128, 128}, 50);
}
BENCHMARK(OpenFog)->Unit(benchmark::kMicrosecond);

}  // namespace
