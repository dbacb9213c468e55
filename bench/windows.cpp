#include <benchmark/benchmark.h>

#include <optional>

#include "engine/interface/interface.h"
#include "engine/templates/template.h"
#include "fresh_game.h"
#include "windows/windows_scene.h"

using namespace engine;

namespace {

struct Town : FreshGame {
    Town() : FreshGame("Scenes/Town") { Run(1); }
};

/// Until it is laid out and ready to be drawn.
void open_settings(GameWindowsManager& windows) {
    windows.ShowSettingsWindow();
    windows.settingsWindow->Object().Find<CanvasGroup>()->SetAlpha(1);
    Interface::Arrange();
    benchmark::DoNotOptimize(Interface::Paint());
}

}  // namespace

/// What they add to each frame.
static void ClosedWindows(benchmark::State& state) {
    const Town town;
    GameWindowsManager& windows = Windows();
    for (auto _ : state) windows.Update();
}
BENCHMARK(ClosedWindows)->Unit(benchmark::kMicrosecond);

/// Their share in making the scene of a hud.
static void MakeAllWindows(benchmark::State& state) {
    const Town town;
    const auto layout = Assets::LoadNow<Template>("GUI/Windows");
    for (auto _ : state) {
        SceneObject& made = Instantiate(*layout);
        made.Find<GameWindowsManager>()->Init();
        state.PauseTiming();
        made.Destroy();
        StartedGame::Step();
        state.ResumeTiming();
    }
}
BENCHMARK(MakeAllWindows)->Unit(benchmark::kMillisecond);

static void OpenSettingsFirstTime(benchmark::State& state) {
    std::optional<Town> town;
    for (auto _ : state) {
        state.PauseTiming();
        town.emplace();
        GameWindowsManager& windows = Windows();
        state.ResumeTiming();
        open_settings(windows);
    }
}
BENCHMARK(OpenSettingsFirstTime)->Unit(benchmark::kMillisecond)->Iterations(5);

static void OpenSettingsAgain(benchmark::State& state) {
    const Town town;
    GameWindowsManager& windows = Windows();
    for (auto _ : state) {
        open_settings(windows);
        state.PauseTiming();
        windows.settingsWindow->Hide();
        StartedGame::Step(0.3f);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenSettingsAgain)->Unit(benchmark::kMillisecond)->Iterations(200);

/// With the hole that is cut for it.
static void ShowHelpBubble(benchmark::State& state) {
    const Town town;
    auto* control = Scene::FindNamed("EnterButton")->Find<Rectangle>();
    for (auto _ : state) GameGUIBase::ShowHelpMessage("click_to_gate", nullptr, control);
}
BENCHMARK(ShowHelpBubble)->Unit(benchmark::kMillisecond);
