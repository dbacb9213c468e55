#include <benchmark/benchmark.h>

#include <cstdlib>
#include <optional>

#include "characters/game_player.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/drawing.h"
#include "engine/drawing/window.h"
#include "engine/interface/canvas.h"
#include "engine/interface/interface.h"
#include "engine/scene/scene.h"
#include "game/start/reset_game.h"
#include "items/items_manager.h"
#include "support/started_game.h"
#include "windows/hero/ui_player.h"
#include "windows/manager/game_windows_manager.h"

using namespace engine;

namespace {

constexpr std::uint16_t kWorn[] = {1110, 502, 430, 431, 432, 433, 434};

HumanInventory& bags() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}

/// A dressed hero with 60 stacks in the bag that opens first.
struct LoadedHero {
    LoadedHero() {
        ResetGame();
        game.emplace("Scenes/Town");
        StartedGame::Run(1);
        bags().Clear();
        for (const std::uint16_t id : kWorn) bags().AddClothes(item(id));
        for (std::size_t i = 0; i < 60; ++i) bags().AddInventoryItem(item(kWorn[i % std::size(kWorn)]));
        StartedGame::Run(1);
    }
    static std::shared_ptr<ItemData> item(std::uint16_t id) {
        return ItemsManager::GetInfo(id)->CreateData(3, ItemQuality::Good);
    }

    std::optional<StartedGame> game;
};

GameWindowsManager& windows() {
    return *Scene::FindAll<GameWindowsManager>().at(0);
}

void lay_out_and_paint() {
    Interface::Arrange();
    benchmark::DoNotOptimize(Interface::Paint());
}

void open_inventory(GameWindowsManager& manager) {
    manager.ShowInventory();
    manager.inventoryWindow->Object().Find<CanvasGroup>()->SetAlpha(1);
    lay_out_and_paint();
}

}  // namespace

static void OpenInventoryFirstTime(benchmark::State& state) {
    std::optional<LoadedHero> hero;
    for (auto _ : state) {
        state.PauseTiming();
        hero.emplace();
        GameWindowsManager& manager = windows();
        state.ResumeTiming();
        open_inventory(manager);
    }
}
BENCHMARK(OpenInventoryFirstTime)->Unit(benchmark::kMillisecond)->Iterations(5);

static void OpenInventoryAgain(benchmark::State& state) {
    const LoadedHero hero;
    GameWindowsManager& manager = windows();
    open_inventory(manager);
    for (auto _ : state) {
        state.PauseTiming();
        manager.inventoryWindow->Hide();
        StartedGame::Step(0.3f);
        state.ResumeTiming();
        open_inventory(manager);
    }
}
BENCHMARK(OpenInventoryAgain)->Unit(benchmark::kMillisecond)->Iterations(200);

/// The first item leaves the bag, so that all others move up.
static void RedrawInventory(benchmark::State& state) {
    const LoadedHero hero;
    open_inventory(windows());
    for (auto _ : state) {
        const auto item = bags().TakeItem({SlotType::Weapons, 0});
        state.PauseTiming();
        bags().AddInventoryItem(item);
        state.ResumeTiming();
    }
}
BENCHMARK(RedrawInventory)->Unit(benchmark::kMillisecond)->Iterations(1000);

/// Only the program's own share counts, so Mesa's drivers are told to do nothing.
static void DrawHeroFigure(benchmark::State& state) {
    setenv("GALLIUM_NOOP", "true", 0);
    if (!Window::Open({.kind = Window::Kind::Hidden}))
        return state.SkipWithError("nothing can be drawn here");
    {
        const LoadedHero hero;
        Camera* const own = UIPlayer::Instance()->FigureCamera();
        for (Camera* camera : Scene::FindAll<Camera>()) camera->SetEnabled(camera == own);
        for (auto _ : state) {
            own->Request();
            Drawing::DrawCameras();
            Drawing::Show();
        }
    }
    Window::Close();
}
BENCHMARK(DrawHeroFigure)->Unit(benchmark::kMillisecond)->Iterations(1000);
