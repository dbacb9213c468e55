/*
 * Measures the inventory window with a full bag: opened for the first time, opened again, changed
 * by one item, and the hero's figure drawn alone. LoadedHero starts the game and fills the bag,
 * and open_inventory shows the window, lays it out and paints it. Preparation inside the loops
 * runs with the timer paused.
 */
#include <benchmark/benchmark.h>

#include <optional>

#include "engine/drawing/camera.h"
#include "engine/drawing/drawing.h"
#include "engine/interface/canvas.h"
#include "engine/interface/interface.h"
#include "fresh_game.h"
#include "idle_window.h"
#include "windows/hero/ui_player.h"
#include "windows/windows_scene.h"

using namespace engine;

namespace {

constexpr std::uint16_t kWorn[] = {1110, 502, 430, 431, 432, 433, 434};

/// A dressed hero with 60 stacks in the bag that opens first.
struct LoadedHero : FreshGame {
    LoadedHero() : FreshGame("Scenes/Town") {
        Run(1);
        Bags().Clear();
        for (const std::uint16_t id : kWorn) Bags().AddClothes(item(id));
        // Goes round the seven ids: 60 items are eight full rounds and four more, so the first
        // four ids come nine times. Each gets its own data.
        for (std::size_t i = 0; i < 60; ++i) Bags().AddInventoryItem(item(kWorn[i % std::size(kWorn)]));
        Run(1);
    }
    static std::shared_ptr<ItemData> item(std::uint16_t id) {
        return ItemsManager::GetInfo(id)->CreateData(3, ItemQuality::Good);
    }
};

void lay_out_and_paint() {
    Interface::Arrange();
    benchmark::DoNotOptimize(Interface::Paint());
}

void open_inventory(GameWindowsManager& manager) {
    manager.ShowInventory();
    // Makes the window fully opaque at once, so that the paint that follows doesn't depend on a
    // fade.
    manager.inventoryWindow->Object().Find<CanvasGroup>()->SetAlpha(1);
    lay_out_and_paint();
}

}  // namespace

static void OpenInventoryFirstTime(benchmark::State& state) {
    std::optional<LoadedHero> hero;
    for (auto _ : state) {
        state.PauseTiming();
        // Ends the previous game before it starts the next, so two never exist at once. The
        // manager must be fetched anew afterwards.
        hero.emplace();
        GameWindowsManager& manager = Windows();
        state.ResumeTiming();
        open_inventory(manager);
    }
}
BENCHMARK(OpenInventoryFirstTime)->Unit(benchmark::kMillisecond)->Iterations(5);

static void OpenInventoryAgain(benchmark::State& state) {
    const LoadedHero hero;
    GameWindowsManager& manager = Windows();
    // The first opening is done before the loop, so that only repeated ones are timed.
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
    open_inventory(Windows());
    for (auto _ : state) {
        const auto item = Bags().TakeItem({SlotType::Weapons, 0});
        state.PauseTiming();
        // Put back untimed, so each pass starts with the same number of items and only the taking
        // counts.
        Bags().AddInventoryItem(item);
        state.ResumeTiming();
    }
}
BENCHMARK(RedrawInventory)->Unit(benchmark::kMillisecond)->Iterations(1000);

static void DrawHeroFigure(benchmark::State& state) {
    const IdleWindow window(state);
    if (!window.is_open) return;
    const LoadedHero hero;
    Camera* const own = UIPlayer::Instance()->FigureCamera();
    // Leaves only the figure's camera on, so that DrawCameras doesn't draw the town as well.
    for (Camera* camera : Scene::FindAll<Camera>()) camera->SetEnabled(camera == own);
    for (auto _ : state) {
        // The picture is asked for again in every pass, before the cameras are drawn.
        own->Request();
        Drawing::DrawCameras();
        Drawing::Show();
    }
}
BENCHMARK(DrawHeroFigure)->Unit(benchmark::kMillisecond)->Iterations(1000);
